namespace Frameward.Game.Battle.Units.Heroes;

/// <summary>Unused by the game itself. Lua scripts can create it to store the data of an item button.</summary>
public sealed class BattlePropSolt
{
    public BATTLE_PROP_SLOT slot;
    public int configId;
    public int count;
}

public enum BATTLE_PROP_SLOT
{
    Main = 0,
    Left = 1,
    Top = 2,
}
