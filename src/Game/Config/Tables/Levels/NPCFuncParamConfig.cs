namespace Frameward.Game.Config.Tables.Levels;

/// <summary>What using an NPC costs and how often it can be used.</summary>
public sealed class NPCFuncParamConfig
{
    public int id;
    public NPCFunParamCostItem[]? costItem;
    public int dropPoolId;
    public int gameDif;
    public int interactiveCount;
}

public sealed class NPCFunParamsConfig : KeyedTable<NPCFuncParamConfig>;

/// <summary>An item that using an NPC costs.</summary>
public sealed class NPCFunParamCostItem
{
    public int type;
    public int id;
    public int count;
}

/// <summary>An older form of <c>NPCFuncParamConfig</c>; no table holds it.</summary>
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
