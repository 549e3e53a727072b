namespace Frameward.Game.Battle.Units.Heroes;

public partial class BattleItem
{
    public void Use() { }
}

public enum BATTLEITEM_MAINTYPE
{
    Medicine = 6,
    RebornCoin = 12,
    Rss = 13,
}

public enum BATTLEITEM_USE_FAIL_REASON
{
    None = 0,
    Count = 1,
}
