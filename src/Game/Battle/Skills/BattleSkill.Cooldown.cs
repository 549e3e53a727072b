namespace Frameward.Game.Battle.Skills;

public partial class BattleSkill
{
}
