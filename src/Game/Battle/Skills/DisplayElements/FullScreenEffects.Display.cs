using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Skills.DisplayElements;

/// <summary>Allows only one hero at a time to show full-screen skill effects. The local hero has priority.</summary>
internal static class FullScreenEffects
{
    /// <summary>
    /// Tries to replace the full-screen effects of other casts with those of the actor's current cast. Returns false if the actor's effect must not be shown.
    /// </summary>
    /// <param name="skillHash">The hash code of the skill object that is being cast, or 0. All casts of this object have the same hash code.</param>
    public static bool TryBeginFullScreenEffect(BattleActor actor, out int skillHash)
    {
        var skill = actor.SkillController.m_CurFreeSkill;
        skillHash = skill?.m_HashCode ?? 0;
        if (BattleHelper.IsSpectatorCatchingUpWhileLoading() || IsCastingSecondAwakeningSkill(actor) && !BattleQualitySetting.ShowAwake2Animation2d(actor))
            return false;
        if (actor is not BattleHero || skill == null)
            return true;

        var scene = actor.CurScene;
        bool isMain = actor.IsMainActor();
        bool isRefused = ShouldHideEffects(actor);
        if (isMain && !scene.IsSelfFreeingAwakeTwo)
        {
            if (!isRefused && scene.IsFreeingAwakeTwo)
                EndFullScreenEffects(scene, null);
        }
        else if (isMain || !scene.IsSelfFreeingAwakeTwo && (scene.IsFreeingAwakeTwo || !isRefused))
        {
            EndFullScreenEffects(scene, scene.CurrFreeSkillHashCode);
        }

        if (isRefused)
        {
            // Another full-screen effect is active, so this one is hidden. Also hide all later full-screen effects of this cast, even if the other effect has
            // ended by then.
            if (!scene.ListFreeingLogHashCose.Contains(skillHash))
                scene.ListFreeingLogHashCose.Add(skillHash);
            return false;
        }
        scene.CurrFreeSkillHashCode = skillHash;
        scene.IsFreeingAwakeTwo = true;
        scene.IsSelfFreeingAwakeTwo |= isMain;
        return true;
    }

    /// <summary>Returns whether the full-screen effects of the actor's current cast must stay hidden.</summary>
    public static bool ShouldHideEffects(BattleActor actor)
    {
        if (actor is not BattleHero || actor.SkillController.m_CurFreeSkill is not { } skill)
            return false;
        var scene = actor.CurScene;
        if (!actor.IsMainActor() && scene.IsSelfFreeingAwakeTwo)
            return true;
        bool isTaken = actor.IsMainActor() ? scene.IsSelfFreeingAwakeTwo : scene.IsFreeingAwakeTwo;
        return isTaken ? skill.m_HashCode != scene.CurrFreeSkillHashCode : scene.ListFreeingLogHashCose.Contains(skill.m_HashCode);
    }

    public static bool IsCastingSecondAwakeningSkill(BattleActor actor) => actor.SkillController.m_CurFreeSkill?.RealSkillConfig is { isSkillWake2: true };

    /// <summary>Attaches a full-screen effect to the UI. A mirrored effect is rotated by 180 degrees around its vertical axis.</summary>
    public static void AttachToUi(SceneObject effectObject, Vec3 position, Vec3 euler, Vec3 scale, bool isMirrored)
    {
        effectObject.SetParent(World.Find("UI/UIRoot"));
        effectObject.Scale = scale;
        effectObject.Position = isMirrored ? new Vec3(-position.X, position.Y, 0) : position;
        effectObject.EulerAngles = isMirrored ? euler + new Vec3(0, 180, 0) : euler;
        effectObject.Active = true;
    }

    /// <summary>Ends all full-screen effects except those of the given skill.</summary>
    private static void EndFullScreenEffects(BattleScene scene, int? keptSkillHash)
    {
        // Copy the lists, because EndFullScreenEffect removes elements from them.
        foreach (var element in scene.FreeingPainting.Concat(scene.FreeingPaintingEffect).ToList())
            if (element is IFullScreenEffect effectObject && effectObject.SkillHashCode != keptSkillHash)
                effectObject.EndFullScreenEffect();
    }
}

/// <summary>A timeline element that shows a full-screen effect.</summary>
internal interface IFullScreenEffect
{
    /// <summary>The hash code of the skill that shows the effect. It is the same for every cast of the skill.</summary>
    int SkillHashCode { get; }

    void EndFullScreenEffect();
}
