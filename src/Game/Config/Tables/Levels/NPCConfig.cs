using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Levels;

/// <summary>A non-combat character or object, such as a shopkeeper, a quest giver or a chest.</summary>
public sealed class NPCConfig
{
    public int id;
    public string? name;
    [RefersTo(typeof(LanguageConfig))] public string? charName;
    public string? functionName;
    [RefersTo(typeof(Prefab), ResourceDefine.MODEL_NPC)] public string? resId;
    public string? npcBust;
    [RefersTo(typeof(NPCFuncType))] public int functionType;
    public int functionPara;
    public string? aniRes; // folder of the animation clips
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniRes}")] public string? defaultAni;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniRes}")] public string? interAni;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniRes}")] public string? afterAni;
    public string? interactingIcon;
}

public sealed class NPCsConfig : KeyedTable<NPCConfig>;

/// <summary>The function of an NPC. The battle code handles only the wishing well, the grim reaper and the greed chest.</summary>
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
