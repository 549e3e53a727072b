namespace Frameward.Game.Battle.Units.Heroes;

public partial class BattleHero : BattleActor
{
}

public static partial class MoveAngleDefine
{
}

public partial struct JoyVec
{
}
