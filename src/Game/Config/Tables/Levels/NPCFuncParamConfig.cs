namespace Frameward.Game.Config.Tables.Levels;

/// <summary>The cost of using an NPC and the number of allowed uses.</summary>
public sealed class NPCFuncParamConfig
{
    public int id;
    public NPCFunParamCostItem[]? costItem;
    public int dropPoolId;
    public int gameDif;
    public int interactiveCount;
}

public sealed class NPCFunParamsConfig : KeyedTable<NPCFuncParamConfig>;

/// <summary>An item that must be paid to use an NPC.</summary>
public sealed class NPCFunParamCostItem
{
    public int type;
    public int id;
    public int count;
}

/// <summary>An older version of <c>NPCFuncParamConfig</c> that no table uses.</summary>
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
