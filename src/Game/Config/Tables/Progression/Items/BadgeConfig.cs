namespace Frameward.Game.Config.Tables.Progression.Items;

public sealed class BadgeConfig
{
    public int id;
    [RefersTo(typeof(LanguageConfig))] public string? name;
    public int quality;
}

public sealed class BadgesConfig : KeyedTable<BadgeConfig>;
