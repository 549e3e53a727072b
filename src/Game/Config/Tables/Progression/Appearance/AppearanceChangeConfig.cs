using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Config.Tables.Progression.Appearance;

/// <summary>An appearance that players can select for a cosmetic slot. It is shown instead of the equipped cosmetic item.</summary>
public sealed class AppearanceChangeConfig
{
    public int id;
    public int type; // cosmetic slot; 6 = weapon
    public int typeAttr; // BATTLE_TYPE in which the attributes apply
    public BasicAttr[]? basicAttrs;
    public Attr[]? attrs;
    public string? manModelResId;
    public string? womanModelResId;
    public AttachedEffect[]? manEffects;
    public AttachedEffect[]? womanEffects;
    public LowDetailModelClip? manLowModelAni;
    public LowDetailModelClip? womanLowModelAni;
    public WeaponEffectVector[]? effOffsets; // offset of the effect with the same index, for weapons only
    public WeaponEffectVector[]? effRotations;
    public string? wingBind; // attachment point, not used for weapons
    public int wearShow;
    [RefersTo(typeof(EquipPartAniConfig))] public int aniShowId;
    public string? efResources; // aura effect
    public AniDelayMs? aniDelayMs; // additional animation that starts later
    public bool isComponent; // whether the appearance consists of AppearanceComponentConfig rows
    public int[]? componentIDs;

    /// <summary>Assigns an attribute set (EquipAttrConfig id) to heroes with a certain job.</summary>
    public sealed class BasicAttr
    {
        public int job;
        [RefersTo(typeof(EquipAttrConfig))] public int attr;
    }

    /// <summary>A job and the bonus effect (EquipRandConfig id) that heroes with this job receive.</summary>
    public sealed class Attr
    {
        public int job;
        [RefersTo(typeof(EquipRandConfig))] public int attr;
    }

    /// <summary>An additional animation that starts after a delay.</summary>
    public sealed class AniDelayMs
    {
        public int ms;
        [RefersTo(typeof(EquipPartAniConfig))] public int ani;
    }
}

public sealed class AppearanceChangesConfig : KeyedTable<AppearanceChangeConfig>;
