namespace Frameward.Game.Config.Tables.Levels;

/// <summary>Unused. The price of each interaction with an NPC, and the maximum number of interactions.</summary>
public sealed class NPCFuncParamConfig
{
    public int id;
    public NPCFunParamCostItem[]? costItem;
    public int dropPoolId;
    public int gameDif;
    public int interactiveCount;
}

public sealed class NPCFunParamsConfig : KeyedTable<NPCFuncParamConfig>;

/// <summary>Unused. An item that players must spend to interact with an NPC.</summary>
public sealed class NPCFunParamCostItem
{
    public int type;
    public int id;
    public int count;
}

/// <summary>Unused. An older version of <c>NPCFuncParamConfig</c>.</summary>
public sealed class NPCFunParamConfig
{
    public int id;
    public CostItem[]? costItems;
    public int interactiveCount;

    public sealed class CostItem
    {
        public int type;
        public int id;
        public int count;
    }
}
