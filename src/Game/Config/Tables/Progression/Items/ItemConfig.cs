using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Progression.Items;

/// <summary>An item.</summary>
public sealed class ItemConfig
{
    public int id;
    [RefersTo(typeof(LanguageConfig))] public string? itemName;
    public int itemType; // 2 = drops again with a doubled greed reward
    public int quality;
    public int overlay; // most pieces in a stack
    [RefersTo(typeof(BATTLEITEM_MAINTYPE))] public int itemOpType;
    public int itemOpSubType; // 2 = inspires
    [Milliseconds] public int useCd;
    public bool canUseInBattle;
    [RefersTo(typeof(AudioConfig))] public int audioId;
    [RefersTo(typeof(SkillConfig))] public int triggerSkillId; // skill cast on use; 0 = none
    [RefersTo(typeof(BattlePandoraConfig))] public int pandoraId; // battle script opened on use, for a fallen user with its next life; 0 = none
    public AttrEntry[]? inspireAttrs;
    public AttrEntry[]? oracleInspireAttrs;
    public int oracleInspireAttrCondition; // quality of the equipment that oracleInspireAttrs need
    [RefersTo(typeof(DAMAGE_ELEMENT_TYPE))] public int[]? enchantElements; // that an enchanted weapon gains
    public int enchantScore;
    [RefersTo(typeof(RuneItemConfig))] public int runeAttr;
    [RefersTo(typeof(EquipRandConfig))] public int[]? randAttrs;
    [RefersTo(typeof(Prefab), ResourceDefine.BATTLE_DROP)] public string? dropRes; // below "Models/Drop"; empty = the common model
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
