namespace Frameward.Game.Battle.Players;

public partial class FashionData
{
}

public partial class AppearFashionData
{
}
