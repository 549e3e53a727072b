using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>A piece of equipment.</summary>
public sealed class EquipConfig
{
    public int id;
    [RefersTo(typeof(LanguageConfig))] public string? name;
    [RefersTo(typeof(EquipType))] public int equipType;
    [RefersTo(typeof(EquipPositionType))] public int equippositionType;
    public int equipLv;
    public int quality;
    public int weaponType; // 0 = not a weapon
    public int weaponLocate; // 2 = one model in each hand
    [RefersTo(typeof(WeaponShapeTypeConfig))] public int weaponShapeId; // WeaponShapeTypeConfig.typeId
    public int equipNail; // armour type
    public int equipProficient; // maximum proficiency level that has an effect
    public bool equipHoly; // whether the piece counts as holy equipment
    [RefersTo(typeof(DAMAGE_ELEMENT_TYPE))] public int[]? equipElements; // damage elements of the weapon's hits
    public AttrEntry? equipAttackSpeedRate;
    public AttrEntry? equipAntiMagicAttr;
    public int attachRateScore; // score of attributes with perfect rolls
    [RefersTo(typeof(EquipAttrConfig))] public int equipBasicAttr; // EquipAttrConfig, like equipMainAttr; affects only the score
    [RefersTo(typeof(EquipAttrConfig))] public int equipMainAttr;
    [RefersTo(typeof(EquipRandConfig))] public int[]? equipRands;
    public int refine; // maximum refine level that has an effect
    [RefersTo(typeof(EquipSympathizeConfig))] public int resonatorId;
    [RefersTo(typeof(EquipSuitConfig))] public int suit;
    public bool equipSuitDecrease; // equipment sets with suitChange need one piece fewer
    [RefersTo(typeof(EffectConfig))] public int[]? preloadEffectResIds;
    [RefersTo(typeof(EquipPartAniConfig))] public int aniShowId;
    public AniDelayMs? aniDelayMs; // additional animation that starts later
    [RefersTo(typeof(EquipMatConfig))] public int equipMatId; // material of the model with an upgrade level
    [RefersTo(typeof(EquipMatConfig))] public int equipGrowthMatId; // material of the model with a growth level; overrides equipMatId
    [RefersTo(typeof(Prefab), ResourceDefine.MODEL_Weapon)] public string? modelResId;
    [RefersTo(typeof(Prefab), ResourceDefine.MODEL_Weapon)] public string? subModelResId;
    [RefersTo(typeof(Prefab), ResourceDefine.BATTLE_DROP)] public string? dropModel; // path below "Models/Drop"
    public float dropNameOffset; // height of the name above the dropped item
    public DropModelOffset? dropModelOffset;
    public DropModelRotation? dropModelRotation;
    public DropModelRotateOffset? dropModelRotateOffset;
    public DropModelscale? dropModelscale;

    /// <summary>An additional animation that starts after a delay.</summary>
    public sealed class AniDelayMs
    {
        public int ms;
        [RefersTo(typeof(EquipPartAniConfig))] public int ani;
    }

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

public sealed class EquipsConfig : KeyedTable<EquipConfig>;
