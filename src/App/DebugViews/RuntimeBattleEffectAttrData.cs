using Frameward.Game.Config.Tables.Skills;

namespace Frameward.App.DebugViews;

/// <summary>Data for an inspector of hit attributes. Only the selected skill is set, by the battle editor.</summary>
public static class RuntimeBattleEffectAttrData
{
    public static bool isShowAll;
    public static int selectSkillId;

    /// <summary>Maps skill ids to their hits.</summary>
    public static readonly Dictionary<int, RuntimeBattleSkillInfo> infos = [];
}

/// <summary>The hit attributes of one skill.</summary>
public sealed class RuntimeBattleSkillInfo
{
    public bool isFoldOut;
    public List<RuntimeBattleEffectAttrInfo> attrList = [];
}

/// <summary>Attributes of one hit: the configured values and the current ones.</summary>
public sealed class RuntimeBattleEffectAttrInfo
{
    public int skillId;
    public int battleEffectId;
    public BattleEffectAttrConfig? sourceConfig;
    public BattleEffectAttrConfig? curConfig;
    public List<AttrChangeInfo> changeList = [];
    public BATTLE_EFFECT_ATTR_TYPE selectType;
}

/// <summary>A changed attribute of a hit.</summary>
public sealed class AttrChangeInfo
{
    public BATTLE_EFFECT_ATTR_TYPE type;
    public int sourceValue;
    public int newValue;
}
