namespace Frameward.Game.Battle.Session;

public partial class NetLogicBattle
{
}
