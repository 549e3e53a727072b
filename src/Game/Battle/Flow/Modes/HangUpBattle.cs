namespace Frameward.Game.Battle.Flow.Modes;

public class HangUpBattle : BaseBattle
{
}

public class HangUpEliteBattle : BaseBattle
{
}
