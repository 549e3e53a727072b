namespace Frameward.Game.Config.Tables.Levels;

/// <summary>A character that is no fighter: shop, mission giver, chest.</summary>
public sealed class NPCConfig
{
    public int id;
    public string? name;
    public string? charName; // language key
    public string? functionName;
    public string? resId;
    public string? npcBust;
    public int functionType; // NPCFuncType
    public int functionPara;
    public string? aniRes; // folder of the clips
    public string? defaultAni;
    public string? interAni;
    public string? afterAni;
    public string? interactingIcon;
}

public sealed class NPCsConfig : KeyedTable<NPCConfig>;

/// <summary>What an NPC is for. The battle itself knows the wishing pool, the grim reaper and the greed chest.</summary>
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
