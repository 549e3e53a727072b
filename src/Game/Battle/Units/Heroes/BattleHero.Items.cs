namespace Frameward.Game.Battle.Units.Heroes;

public partial class BattleHero
{
    public BattleItem? GetItem(int configId) => null;
}
