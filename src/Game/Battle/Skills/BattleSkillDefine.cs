namespace Frameward.Game.Battle.Skills;

/// <summary>Global speed factors for skills, and the names of icons that are shown above units.</summary>
public static class BattleSkillDefine
{
    /// <summary>Unused. The game uses FGlobalAtkSpeedFactor.</summary>
    public const float GlobalAtkSpeedFactor = 1;
    /// <summary>Unused. The game uses FGlobalCastSpeedFactor.</summary>
    public const float GlobalCastSpeedFactor = 1;
    public const string HUD_HEAD_IMG_GRAB = "Icon_zhuaqu";
    public const string HUD_HEAD_IMG_ADSORB = "Icon_xifu";
    /// <summary>The icon for a counter hit, which interrupts a skill during a vulnerable part of its timeline.</summary>
    public const string HUD_HEAD_IMG_BREAKHURT = "Icon_pozhao";

    /// <summary>The speed multiplier for the main phase of a skill, after any cast time.</summary>
    public static FFactor FGlobalAtkSpeedFactor => FFactor.one;
    public static FFactor FGlobalCastSpeedFactor => FFactor.one;
}
