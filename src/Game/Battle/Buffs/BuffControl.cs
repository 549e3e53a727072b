namespace Frameward.Game.Battle.Buffs;

public partial class BuffControl
{
}
