namespace Frameward.Game.Battle.Players;

public partial class RuneData
{
}
