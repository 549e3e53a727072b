namespace Frameward.Game.Config.Tables.Progression.Items;

public partial class CurrencyConfig
{
}

public partial class CurrencysConfig : ConfigContainer
{
}
