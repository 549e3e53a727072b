namespace Frameward.Game.Battle.Units;

public static partial class BindOffsets
{
}
