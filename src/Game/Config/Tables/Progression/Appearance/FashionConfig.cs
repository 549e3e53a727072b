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
    public BoundEffect[]? manEffects;
    public BoundEffect[]? womanEffects;
    public BoundEffect[]? battleManEffects;
    public BoundEffect[]? battleWomanEffects;
    public LowModelAni? manLowModelAni;
    public LowModelAni? womanLowModelAni;
    public OutfitVector[]? effOffsets; // placement of the effect at the same index, weapons only
    public OutfitVector[]? effRotations;
    public string? wingBind; // binding point of wings
    public string? haloEff;
    public int wearShow;
    public int aniShowId; // EquipPartAniConfig; 0 = none
}

public sealed class FashionsConfig : KeyedTable<FashionConfig>;
