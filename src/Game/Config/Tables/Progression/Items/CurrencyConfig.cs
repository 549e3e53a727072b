namespace Frameward.Game.Config.Tables.Progression.Items;

/// <summary>A currency.</summary>
public sealed class CurrencyConfig
{
    public int id;
    [RefersTo(typeof(LanguageConfig))] public string? itemName;
    public int quality;
    public bool showDropMotel; // false = its drops are not shown
}

public sealed class CurrencysConfig : KeyedTable<CurrencyConfig>;
