namespace Frameward.App.DebugViews;

public static partial class RuntimeBattleEffectAttrData
{
}

public partial class RuntimeBattleSkillInfo
{
}

public partial class RuntimeBattleEffectAttrInfo
{
}

public partial class AttrChangeInfo
{
}
