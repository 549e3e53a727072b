using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Config.Tables.Progression.Appearance;

/// <summary>A look that replaces a piece of fashion.</summary>
public sealed class AppearanceChangeConfig
{
    public int id;
    public int type; // position; 6 = weapon
    public int typeAttr; // BATTLE_TYPE in which it adds attributes
    public BasicAttr[]? basicAttrs;
    public Attr[]? attrs;
    public string? manModelResId;
    public string? womanModelResId;
    public BoundEffect[]? manEffects;
    public BoundEffect[]? womanEffects;
    public LowModelAni? manLowModelAni;
    public LowModelAni? womanLowModelAni;
    public OutfitVector[]? effOffsets; // placement of the effect at the same index, weapons only
    public OutfitVector[]? effRotations;
    public string? wingBind; // binding point of wings
    public int wearShow;
    [RefersTo(typeof(EquipPartAniConfig))] public int aniShowId;
    public string? efResources; // halo
    public AniDelayMs? aniDelayMs; // a second clip, later
    public bool isComponent; // made of AppearanceComponentConfig
    public int[]? componentIDs;

    /// <summary>The EquipAttrConfig for a job.</summary>
    public sealed class BasicAttr
    {
        public int job;
        [RefersTo(typeof(EquipAttrConfig))] public int attr;
    }

    /// <summary>The EquipRandConfig for a job.</summary>
    public sealed class Attr
    {
        public int job;
        [RefersTo(typeof(EquipRandConfig))] public int attr;
    }

    /// <summary>An EquipPartAniConfig that starts <c>ms</c> later.</summary>
    public sealed class AniDelayMs
    {
        public int ms;
        [RefersTo(typeof(EquipPartAniConfig))] public int ani;
    }
}

public sealed class AppearanceChangesConfig : KeyedTable<AppearanceChangeConfig>;
