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
    public int weaponType; // 0 = no weapon
    public int weaponLocate; // 2 = a model in each hand
    [RefersTo(typeof(WeaponShapeTypeConfig))] public int weaponShapeId; // WeaponShapeTypeConfig.typeId
    public int equipNail; // kind of armour
    public int equipProficient; // highest proficiency level that counts
    public bool equipHoly; // counts as holy
    [RefersTo(typeof(DAMAGE_ELEMENT_TYPE))] public int[]? equipElements; // of a weapon's hits
    public AttrEntry? equipAttackSpeedRate;
    public AttrEntry? equipAntiMagicAttr;
    public int attachRateScore; // score of a full roll
    [RefersTo(typeof(EquipAttrConfig))] public int equipBasicAttr; // EquipAttrConfig, as equipMainAttr; it only scores
    [RefersTo(typeof(EquipAttrConfig))] public int equipMainAttr;
    [RefersTo(typeof(EquipRandConfig))] public int[]? equipRands;
    public int refine; // highest refine level that counts
    [RefersTo(typeof(EquipSympathizeConfig))] public int resonatorId;
    [RefersTo(typeof(EquipSuitConfig))] public int suit;
    public bool equipSuitDecrease; // suits with suitChange need one piece less
    [RefersTo(typeof(EffectConfig))] public int[]? preloadEffectResIds;
    [RefersTo(typeof(EquipPartAniConfig))] public int aniShowId;
    public AniDelayMs? aniDelayMs; // a second clip, later
    [RefersTo(typeof(EquipMatConfig))] public int equipMatId; // of a strengthened piece
    [RefersTo(typeof(EquipMatConfig))] public int equipGrowthMatId; // of a grown piece, goes before the other
    [RefersTo(typeof(Prefab), ResourceDefine.MODEL_Weapon)] public string? modelResId;
    [RefersTo(typeof(Prefab), ResourceDefine.MODEL_Weapon)] public string? subModelResId;
    [RefersTo(typeof(Prefab), ResourceDefine.BATTLE_DROP)] public string? dropModel; // below "Models/Drop"
    public float dropNameOffset; // height of the name over a drop
    public DropModelOffset? dropModelOffset;
    public DropModelRotation? dropModelRotation;
    public DropModelRotateOffset? dropModelRotateOffset;
    public DropModelscale? dropModelscale;

    /// <summary>An EquipPartAniConfig that starts <c>ms</c> later.</summary>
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
