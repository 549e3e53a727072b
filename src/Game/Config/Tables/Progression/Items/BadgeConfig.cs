namespace Frameward.Game.Config.Tables.Progression.Items;

/// <summary>A badge.</summary>
public sealed class BadgeConfig
{
    public int id;
    public string? name; // language key
    public int quality;
}

public sealed class BadgesConfig : KeyedTable<BadgeConfig>;
