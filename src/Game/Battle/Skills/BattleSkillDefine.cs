namespace Frameward.Game.Battle.Skills;

/// <summary>Global speed factors for skills, and the names of icons that are shown above units.</summary>
public static class BattleSkillDefine
{
    public const float GlobalAtkSpeedFactor = 1;
    public const float GlobalCastSpeedFactor = 1;
    public const string HUD_HEAD_IMG_GRAB = "Icon_zhuaqu";
    public const string HUD_HEAD_IMG_ADSORB = "Icon_xifu";
    public const string HUD_HEAD_IMG_BREAKHURT = "Icon_pozhao";

    public static FFactor FGlobalAtkSpeedFactor => FFactor.one;
    public static FFactor FGlobalCastSpeedFactor => FFactor.one;
}
