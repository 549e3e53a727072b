namespace Frameward.Game.Config.Tables.Progression.Items;

public sealed class CurrencyConfig
{
    public int id;
    [RefersTo(typeof(LanguageConfig))] public string? itemName;
    public int quality;
    public bool showDropMotel; // whether drops of this currency are visible
}

public sealed class CurrencysConfig : KeyedTable<CurrencyConfig>;
