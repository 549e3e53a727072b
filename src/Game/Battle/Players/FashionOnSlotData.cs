namespace Frameward.Game.Battle.Players;

public partial class FashionOnSlotData
{
}

public partial struct FashionOnSlopPosData
{
}
