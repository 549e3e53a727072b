namespace Frameward.Game.Config.Tables.Progression.Pets;

/// <summary>A pet.</summary>
public sealed class PetConfig
{
    public int id;
    public int skill; // passive skill for the hero; 0 = none
    public string? skillAction; // skill action file
    public int[]? works; // 1 = as the main pet, 2 = as any other
    public string? resId; // model
    public string? aniClipPath; // folder of the clips
    public string[]? idleAniNames;
    public string[]? runAniNames;
    public string? footEffect;
    public float footEffectSize;
    public Effect[]? effects;
    public int score;

    /// <summary>An effect and its binding point.</summary>
    public sealed class Effect
    {
        public string? bind;
        public string? eff;
    }
}

public sealed class PetsConfig : KeyedTable<PetConfig>;
