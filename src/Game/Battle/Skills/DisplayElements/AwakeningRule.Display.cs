using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;

namespace Frameward.Game.Battle.Skills.DisplayElements;

/// <summary>Only one awakening fills the screen at a time, and that of the own hero goes before all others.</summary>
internal static class AwakeningRule
{
    /// <summary>Asks for the screen for what an actor casts, and takes it from others where the rule says so.</summary>
    /// <param name="actor">The caster.</param>
    /// <param name="skillHash">What the painting is known by from now on.</param>
    public static bool Claim(BattleActor actor, out int skillHash)
    {
        var skill = actor.SkillController.m_CurFreeSkill;
        skillHash = skill?.m_HashCode ?? 0;
        if (BattleHelper.IsWatchCatchingUp() || IsAwakening(actor) && !BattleQualitySetting.ShowAwake2Animation2d(actor))
            return false;
        if (actor is not BattleHero || skill == null)
            return true;

        var scene = actor.CurScene;
        bool isMain = actor.IsMainActor();
        bool isRefused = IsRefused(actor);
        if (isMain && !scene.IsSelfFreeingAwakeTwo)
        {
            if (!isRefused && scene.IsFreeingAwakeTwo)
                EndPaintings(scene, null);
        }
        else if (isMain || !scene.IsSelfFreeingAwakeTwo && (scene.IsFreeingAwakeTwo || !isRefused))
        {
            EndPaintings(scene, scene.CurrFreeSkillHashCode);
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
    public static bool IsRefused(BattleActor actor)
    {
        if (actor is not BattleHero || actor.SkillController.m_CurFreeSkill is not { } skill)
            return false;
        var scene = actor.CurScene;
        if (!actor.IsMainActor() && scene.IsSelfFreeingAwakeTwo)
            return true;
        bool isTaken = actor.IsMainActor() ? scene.IsSelfFreeingAwakeTwo : scene.IsFreeingAwakeTwo;
        return isTaken ? skill.m_HashCode != scene.CurrFreeSkillHashCode : scene.ListFreeingLogHashCose.Contains(skill.m_HashCode);
    }

    public static bool IsAwakening(BattleActor actor) => actor.SkillController.m_CurFreeSkill?.RealSkillConfig is { isSkillWake2: true };

    /// <summary>Hangs a painting on the interface; a mirrored one is turned about its upright axis.</summary>
    public static void Hang(SceneObject painting, Vec3 at, Vec3 euler, Vec3 scale, bool isMirrored)
    {
        painting.SetParent(World.Find("UI/UIRoot"));
        painting.Scale = scale;
        painting.Position = isMirrored ? new Vec3(-at.X, at.Y, 0) : at;
        painting.EulerAngles = isMirrored ? euler + new Vec3(0, 180, 0) : euler;
        painting.Active = true;
    }

    // A painting that ends leaves its list.
    private static void EndPaintings(BattleScene scene, int? sparedHash)
    {
        foreach (var element in scene.FreeingPainting.Concat(scene.FreeingPaintingEffect).ToList())
            if (element is IPainting painting && painting.SkillHashCode != sparedHash)
                painting.EndPainting();
    }
}

/// <summary>An element that fills the screen for a cast.</summary>
internal interface IPainting
{
    int SkillHashCode { get; }

    void EndPainting();
}
