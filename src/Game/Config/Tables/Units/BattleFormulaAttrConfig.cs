namespace Frameward.Game.Config.Tables.Units;

public partial class BattleFormulaAttrConfig
{
    public partial class Translate
    {
    }
}

public partial class BattleFormulaAttrsConfig : ConfigContainer
{
}
