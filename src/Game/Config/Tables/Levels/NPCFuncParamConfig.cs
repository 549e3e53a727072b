namespace Frameward.Game.Config.Tables.Levels;

public partial class NPCFuncParamConfig
{
}

public partial class NPCFunParamsConfig : ConfigContainer
{
}

public partial class NPCFunParamCostItem
{
}

public partial class NPCFunParamConfig
{
    public partial class CostItem
    {
    }
}
