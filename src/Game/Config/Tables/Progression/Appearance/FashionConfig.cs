using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Progression.Appearance;

/// <summary>A cosmetic item with its attributes and its appearance for male and female heroes.</summary>
public sealed class FashionConfig
{
    public int id;
    [RefersTo(typeof(LanguageConfig))] public string? manName; // language keys
    [RefersTo(typeof(LanguageConfig))] public string? womanName;
    public int quality;
    public int type; // cosmetic slot; 6 = weapon
    [RefersTo(typeof(EquipAttrConfig))] public int basicAttr;
    [RefersTo(typeof(FashionSuitConfig))] public int suitId;
    public int score;
    public string? manModelResId;
    public string? womanModelResId;
    [RefersTo(typeof(Prefab), ResourceDefine.MODEL_ACTOR)] public string? battleManModelResId;
    [RefersTo(typeof(Prefab), ResourceDefine.MODEL_ACTOR)] public string? battleWomanModelResId;
    public AttachedEffect[]? manEffects;
    public AttachedEffect[]? womanEffects;
    public AttachedEffect[]? battleManEffects;
    public AttachedEffect[]? battleWomanEffects;
    public LowDetailModelClip? manLowModelAni;
    public LowDetailModelClip? womanLowModelAni;
    public WeaponEffectVector[]? effOffsets; // offset of the effect with the same index, for weapons only
    public WeaponEffectVector[]? effRotations;
    public string? wingBind; // attachment point, not used for weapons
    public string? haloEff;
    public int wearShow;
    [RefersTo(typeof(EquipPartAniConfig))] public int aniShowId;
}

public sealed class FashionsConfig : KeyedTable<FashionConfig>;
