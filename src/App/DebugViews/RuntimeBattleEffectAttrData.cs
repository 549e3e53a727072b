using Frameward.Game.Config.Tables.Skills;

namespace Frameward.App.DebugViews;

/// <summary>Debug data about the hit attributes of skills. Nothing reads the data yet.</summary>
public static class RuntimeBattleEffectAttrData
{
    public static bool isShowAll;
    public static int selectSkillId;

    /// <summary>The hit attributes of each skill, keyed by skill id.</summary>
    public static readonly Dictionary<int, RuntimeBattleSkillInfo> infos = [];
}

/// <summary>The hit attributes of one skill.</summary>
public sealed class RuntimeBattleSkillInfo
{
    public bool isFoldOut;
    public List<RuntimeBattleEffectAttrInfo> attrList = [];
}

/// <summary>The configured attributes of a hit, its current attributes, and a list of the differences between them.</summary>
public sealed class RuntimeBattleEffectAttrInfo
{
    public int skillId;
    public int battleEffectId;
    public BattleEffectAttrConfig? sourceConfig;
    public BattleEffectAttrConfig? curConfig;
    public List<AttrChangeInfo> changeList = [];
    public BATTLE_EFFECT_ATTR_TYPE selectType;
}

/// <summary>A change to one attribute of a hit.</summary>
public sealed class AttrChangeInfo
{
    public BATTLE_EFFECT_ATTR_TYPE type;
    public int sourceValue;
    public int newValue;
}
