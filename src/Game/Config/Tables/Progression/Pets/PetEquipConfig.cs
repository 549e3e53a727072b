using Frameward.Game.Config.Tables.Progression.Equipment;

namespace Frameward.Game.Config.Tables.Progression.Pets;

/// <summary>Equipment of a pet.</summary>
public sealed class PetEquipConfig
{
    public int id;
    public bool isCore; // its looks and skill take the place of the pet's
    public int skill; // passive skill for the hero; 0 = none
    public string? skillAction; // skill action file
    public int[]? works; // 1 = on the main pet, 2 = on any other
    public string? resId; // model
    public string? aniClipPath; // folder of the clips
    public string[]? idleAniNames;
    public string[]? runAniNames;
    public string? footEffect;
    public float footEffectSize;
    public Effect[]? effects;
    [Names(typeof(EquipAttrConfig))] public int equipBasicAttr;
    [Names(typeof(EquipAttrConfig))] public int equipMainAttr;
    public int score;

    /// <summary>An effect and its binding point.</summary>
    public sealed class Effect
    {
        public string? bind;
        public string? eff;
    }
}

public sealed class PetEquipsConfig : KeyedTable<PetEquipConfig>;
