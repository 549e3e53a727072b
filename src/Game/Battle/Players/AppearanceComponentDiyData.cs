namespace Frameward.Game.Battle.Players;

public partial struct AppearanceComponentDiyData
{
}
