namespace Frameward.Game.Battle.Units.Heroes;

public partial class BattleHero
{
    public BattleItem? GetItem(int configId) => null;

    /// <summary>Lets the main hero take medicine by itself when its HP is low.</summary>
    public void CheckAutoUseHpItem()
    {
    }
}
