namespace Frameward.Game.Battle.Skills;

public partial class BattleSkillData
{
}

public static partial class BattleSkillDefine
{
}
