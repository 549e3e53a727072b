namespace Frameward.Game.Config.Tables.Units;

public partial class BattlePrewordConfig
{
}

public partial class BattlePrewordsConfig : ConfigContainer
{
}
