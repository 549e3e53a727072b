namespace Frameward.Game.Battle.Units.Heroes;

/// <summary>Data for an item button in the Lua UI.</summary>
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
