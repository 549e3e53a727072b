using Frameward.Game.Config.Tables.Skills;

namespace Frameward.App.DebugViews;

/// <summary>What an inspector of hit numbers would show. The editor tells it the selected skill; nothing fills the rest.</summary>
public static class RuntimeBattleEffectAttrData
{
    public static bool isShowAll;
    public static int selectSkillId;

    /// <summary>By skill.</summary>
    public static readonly Dictionary<int, RuntimeBattleSkillInfo> infos = [];
}

/// <summary>The hits of one skill.</summary>
public sealed class RuntimeBattleSkillInfo
{
    public bool isFoldOut;
    public List<RuntimeBattleEffectAttrInfo> attrList = [];
}

/// <summary>The numbers of one hit, as its table has them and as they are now.</summary>
public sealed class RuntimeBattleEffectAttrInfo
{
    public int skillId;
    public int battleEffectId;
    public BattleEffectAttrConfig? sourceConfig;
    public BattleEffectAttrConfig? curConfig;
    public List<AttrChangeInfo> changeList = [];
    public BATTLE_EFFECT_ATTR_TYPE selectType;
}

/// <summary>One number of a hit that was changed.</summary>
public sealed class AttrChangeInfo
{
    public BATTLE_EFFECT_ATTR_TYPE type;
    public int sourceValue;
    public int newValue;
}
