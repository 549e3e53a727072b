namespace Frameward.Game.Config.Tables.Skills;

/// <summary>A speech bubble over a unit.</summary>
public sealed class BattleBubbletConfig
{
    public int id;
    public string? desc; // language key
    public int camp; // shown for 3 * camp ms; 0 = until another comes
    public Offset? offset;
    public string? icon;
    public int sound; // AudioConfig; 0 = none
    public int priority; // replaces bubbles of a lower one

    public sealed class Offset
    {
        public int x;
        public int y;
    }
}

public sealed class BattleBubbletsConfig : KeyedTable<BattleBubbletConfig>;
