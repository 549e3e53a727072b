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
    public ManEffect[]? manEffects;
    public WomanEffect[]? womanEffects;
    public ManLowModelAni? manLowModelAni;
    public WomanLowModelAni? womanLowModelAni;
    public EffOffset[]? effOffsets; // placement of the effect at the same index, weapons only
    public EffRotation[]? effRotations;
    public string? wingBind; // binding point of wings
    public int wearShow;
    public int aniShowId; // EquipPartAniConfig; 0 = none
    public string? efResources; // halo
    public AniDelayMs? aniDelayMs; // a second clip, later
    public bool isComponent; // made of AppearanceComponentConfig
    public int[]? componentIDs;

    /// <summary>The EquipAttrConfig for a job.</summary>
    public sealed class BasicAttr
    {
        public int job;
        public int attr;
    }

    /// <summary>The EquipRandConfig for a job.</summary>
    public sealed class Attr
    {
        public int job;
        public int attr;
    }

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

    /// <summary>An EquipPartAniConfig that starts <c>ms</c> later.</summary>
    public sealed class AniDelayMs
    {
        public int ms;
        public int ani;
    }
}

public sealed class AppearanceChangesConfig : KeyedTable<AppearanceChangeConfig>;
