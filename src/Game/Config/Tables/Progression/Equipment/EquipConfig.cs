namespace Frameward.Game.Config.Tables.Progression.Equipment;

/// <summary>A piece of equipment.</summary>
public sealed class EquipConfig
{
    public int id;
    public string? name; // language key
    public int equipType; // EquipType
    public int equippositionType; // EquipPositionType
    public int equipLv;
    public int quality;
    public int weaponType; // 0 = no weapon
    public int weaponLocate; // 2 = a model in each hand
    public int weaponShapeId; // WeaponShapeTypeConfig.typeId
    public int equipNail; // kind of armour
    public int equipProficient; // highest proficiency level that counts
    public bool equipHoly; // counts as holy
    public int[]? equipElements; // DAMAGE_ELEMENT_TYPE of a weapon's hits
    public AttrEntry? equipAttackSpeedRate;
    public AttrEntry? equipAntiMagicAttr;
    public int attachRateScore; // score of a full roll
    public int equipBasicAttr; // EquipAttrConfig, as equipMainAttr; it only scores
    public int equipMainAttr;
    public int[]? equipRands; // EquipRandConfig
    public int refine; // highest refine level that counts
    public int resonatorId; // EquipSympathizeConfig; 0 = none
    public int suit; // EquipSuitConfig; 0 = none
    public bool equipSuitDecrease; // suits with suitChange need one piece less
    public int[]? preloadEffectResIds; // EffectConfig
    public int aniShowId; // EquipPartAniConfig; 0 = none
    public AniDelayMs? aniDelayMs; // a second clip, later
    public int equipMatId; // EquipMatConfig of a strengthened piece
    public int equipGrowthMatId; // EquipMatConfig of a grown piece, goes before the other
    public string? modelResId;
    public string? subModelResId;
    public string? dropModel; // below "Models/Drop"
    public float dropNameOffset; // height of the name over a drop
    public DropModelOffset? dropModelOffset;
    public DropModelRotation? dropModelRotation;
    public DropModelRotateOffset? dropModelRotateOffset;
    public DropModelscale? dropModelscale;

    /// <summary>An EquipPartAniConfig that starts <c>ms</c> later.</summary>
    public sealed class AniDelayMs
    {
        public int ms;
        public int ani;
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
