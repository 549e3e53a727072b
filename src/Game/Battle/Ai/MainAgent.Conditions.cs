namespace Frameward.Game.Battle.Ai;

public partial class MainAgent
{
}
