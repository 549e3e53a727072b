namespace Frameward.Game.Config.Tables.Progression.Items;

/// <summary>A rune that a role owns.</summary>
public sealed class RuneItemConfig
{
    public int id;
    public int runeType; // 11 = an affix counts only for heroes that have its skill
}

public sealed class RuneItemsConfig : KeyedTable<RuneItemConfig>;
