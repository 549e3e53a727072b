namespace Frameward.Game.Battle.Flow.Modes;

public partial class HangUpBattle : BaseBattle
{
}

public partial class HangUpEliteBattle : BaseBattle
{
}
