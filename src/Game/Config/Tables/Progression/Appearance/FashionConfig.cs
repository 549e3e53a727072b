namespace Frameward.Game.Config.Tables.Progression.Appearance;

/// <summary>A piece of fashion: what it adds and how it looks on men and women.</summary>
public sealed class FashionConfig
{
    public int id;
    public string? manName; // language keys
    public string? womanName;
    public int quality;
    public int type; // position; 6 = weapon
    public int basicAttr; // EquipAttrConfig
    public int suitId; // FashionSuitConfig; 0 = none
    public int score;
    public string? manModelResId;
    public string? womanModelResId;
    public string? battleManModelResId;
    public string? battleWomanModelResId;
    public ManEffect[]? manEffects;
    public WomanEffect[]? womanEffects;
    public BattleManEffect[]? battleManEffects;
    public BattleWomanEffect[]? battleWomanEffects;
    public ManLowModelAni? manLowModelAni;
    public WomanLowModelAni? womanLowModelAni;
    public EffOffset[]? effOffsets; // placement of the effect at the same index, weapons only
    public EffRotation[]? effRotations;
    public string? wingBind; // binding point of wings
    public string? haloEff;
    public int wearShow;
    public int aniShowId; // EquipPartAniConfig; 0 = none

    public sealed class ManEffect
    {
        public string? eff;
        public string? bind;
    }

    public sealed class WomanEffect
    {
        public string? eff;
        public string? bind;
    }

    public sealed class BattleManEffect
    {
        public string? eff;
        public string? bind;
    }

    public sealed class BattleWomanEffect
    {
        public string? eff;
        public string? bind;
    }

    /// <summary>Clip of the simple model.</summary>
    public sealed class ManLowModelAni
    {
        public string? path;
        public string? name;
    }

    /// <summary>Clip of the simple model.</summary>
    public sealed class WomanLowModelAni
    {
        public string? path;
        public string? name;
    }

    public sealed class EffOffset
    {
        public float x, y, z;
    }

    public sealed class EffRotation
    {
        public float x, y, z;
    }
}

public sealed class FashionsConfig : KeyedTable<FashionConfig>;
