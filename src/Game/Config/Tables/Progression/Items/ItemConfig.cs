using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Progression.Items;

public sealed class ItemConfig
{
    public int id;
    [RefersTo(typeof(LanguageConfig))] public string? itemName;
    public int itemType; // 2 = the item can drop again when the greed reward is doubled
    public int quality;
    public int overlay; // maximum stack size
    [RefersTo(typeof(BATTLEITEM_MAINTYPE))] public int itemOpType;
    public int itemOpSubType; // 2 = inspiration item
    [Milliseconds] public int useCd;
    public bool canUseInBattle;
    [RefersTo(typeof(AudioConfig))] public int audioId;
    [RefersTo(typeof(SkillConfig))] public int triggerSkillId; // skill that is cast when the item is used; 0 = none
    // The battle script that starts when the item is used. If the user is dead, the script starts after they have been revived. 0 = none.
    [RefersTo(typeof(BattlePandoraConfig))]
    public int pandoraId;
    public AttrEntry[]? inspireAttrs;
    public AttrEntry[]? oracleInspireAttrs;
    public int oracleInspireAttrCondition; // required equipment quality for oracleInspireAttrs
    [RefersTo(typeof(DAMAGE_ELEMENT_TYPE))] public int[]? enchantElements; // damage elements that an enchanted weapon gains
    public int enchantScore;
    [RefersTo(typeof(RuneItemConfig))] public int runeAttr;
    [RefersTo(typeof(EquipRandConfig))] public int[]? randAttrs;
    [RefersTo(typeof(Prefab), ResourceDefine.BATTLE_DROP)] public string? dropRes; // path below "Models/Drop"; empty = default model
    public DropModelOffset? dropModelOffset;
    public DropModelRotation? dropModelRotation;
    public DropModelRotateOffset? dropModelRotateOffset;
    public DropModelscale? dropModelscale;

    public sealed class DropModelOffset
    {
        public float x, y, z;
    }

    public sealed class DropModelRotation
    {
        public float x, y, z;
    }

    public sealed class DropModelRotateOffset
    {
        public float x, y, z;
    }

    public sealed class DropModelscale
    {
        public float x, y, z;
    }
}

public sealed class ItemsConfig : KeyedTable<ItemConfig>;
