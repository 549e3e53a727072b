using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Skills.DisplayElements;

/// <summary>Only one awakening fills the screen at a time, and that of the own hero goes before all others.</summary>
internal static class AwakeningScreen
{
    /// <summary>Asks for the screen for what an actor casts, and takes it from others where the rule says so.</summary>
    /// <param name="actor">The caster.</param>
    /// <param name="skillHash">What the painting is known by from now on.</param>
    public static bool TryClaimScreen(BattleActor actor, out int skillHash)
    {
        var skill = actor.SkillController.m_CurFreeSkill;
        skillHash = skill?.m_HashCode ?? 0;
        if (BattleHelper.IsSpectatorCatchingUp() || IsCastingAwakeningSkill(actor) && !BattleQualitySetting.ShowAwake2Animation2d(actor))
            return false;
        if (actor is not BattleHero || skill == null)
            return true;

        var scene = actor.CurScene;
        bool isMain = actor.IsMainActor();
        bool isRefused = IsClaimedByOtherCast(actor);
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
            // A cast that was refused once shows nothing later either, when the screen may be free.
            if (!scene.ListFreeingLogHashCose.Contains(skillHash))
                scene.ListFreeingLogHashCose.Add(skillHash);
            return false;
        }
        scene.CurrFreeSkillHashCode = skillHash;
        scene.IsFreeingAwakeTwo = true;
        scene.IsSelfFreeingAwakeTwo |= isMain;
        return true;
    }

    /// <summary>The screen belongs to another cast than that of this hero.</summary>
    public static bool IsClaimedByOtherCast(BattleActor actor)
    {
        if (actor is not BattleHero || actor.SkillController.m_CurFreeSkill is not { } skill)
            return false;
        var scene = actor.CurScene;
        if (!actor.IsMainActor() && scene.IsSelfFreeingAwakeTwo)
            return true;
        bool isTaken = actor.IsMainActor() ? scene.IsSelfFreeingAwakeTwo : scene.IsFreeingAwakeTwo;
        return isTaken ? skill.m_HashCode != scene.CurrFreeSkillHashCode : scene.ListFreeingLogHashCose.Contains(skill.m_HashCode);
    }

    public static bool IsCastingAwakeningSkill(BattleActor actor) => actor.SkillController.m_CurFreeSkill?.RealSkillConfig is { isSkillWake2: true };

    /// <summary>Hangs a painting on the interface; a mirrored one is turned about its upright axis.</summary>
    public static void AttachToUi(SceneObject effectObject, Vec3 position, Vec3 euler, Vec3 scale, bool isMirrored)
    {
        effectObject.SetParent(World.Find("UI/UIRoot"));
        effectObject.Scale = scale;
        effectObject.Position = isMirrored ? new Vec3(-position.X, position.Y, 0) : position;
        effectObject.EulerAngles = isMirrored ? euler + new Vec3(0, 180, 0) : euler;
        effectObject.Active = true;
    }

    // A painting that ends leaves its list.
    private static void EndFullScreenEffects(BattleScene scene, int? keptSkillHash)
    {
        foreach (var element in scene.FreeingPainting.Concat(scene.FreeingPaintingEffect).ToList())
            if (element is IFullScreenEffect effectObject && effectObject.SkillHashCode != keptSkillHash)
                effectObject.EndFullScreenEffect();
    }
}

/// <summary>An element that fills the screen for a cast.</summary>
internal interface IFullScreenEffect
{
    int SkillHashCode { get; }

    void EndFullScreenEffect();
}
