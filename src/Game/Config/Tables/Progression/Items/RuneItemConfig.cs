namespace Frameward.Game.Config.Tables.Progression.Items;

/// <summary>A rune that a player owns.</summary>
public sealed class RuneItemConfig
{
    public int id;
    public int runeType; // 11 = an affix that affects only heroes with its skill
}

public sealed class RuneItemsConfig : KeyedTable<RuneItemConfig>;
