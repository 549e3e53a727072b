namespace Frameward.Game.Battle.Units.Heroes;

public partial class BattleItem
{
    public int Count;

    /// <summary>A request to use the item is on its way.</summary>
    public bool IsNetLock;

    public void Use() { }
}

public enum BATTLEITEM_USE_FAIL_REASON
{
    None = 0,
    Count = 1,
}
