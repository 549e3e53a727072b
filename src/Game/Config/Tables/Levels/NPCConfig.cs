namespace Frameward.Game.Config.Tables.Levels;

public partial class NPCConfig
{
}

public partial class NPCsConfig : ConfigContainer
{
}

public enum NPCFuncType
{
    None = 0,
    SellDesk = 6,
    DrugSellDesk = 8,
    EquipSellDesk = 9,
    FashionSellDesk = 10,
    Mission = 11,
    ChapterLevel = 12,
    EndlessLevel = 13,
    Talent = 15,
    Talk = 16,
    ChapterManager = 17,
    EndlessManager = 18,
    TeamManager = 19,
    EquipDeal = 20,
    WishingPool = 21,
    GreedCorridorGrimReaper = 44,
    CloisterOfGreedChest = 45,
}
