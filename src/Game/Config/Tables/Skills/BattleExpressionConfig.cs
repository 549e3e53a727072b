namespace Frameward.Game.Config.Tables.Skills;

public partial class BattleExpressionConfig
{
}

public partial class BattleExpressionsConfig : ConfigContainer
{
}
