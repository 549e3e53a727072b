using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Config.Tables.Progression.Appearance;

/// <summary>The special idle animation and portraits of a hero who wears a complete cosmetic set.</summary>
public sealed class FashionShapeTypeConfig
{
    public int suitId;
    [RefersTo(typeof(Sex))] public int sex;
    [RefersTo(typeof(FashionShapeAnimePathType))] public int type;
    public string? modelAni; // folder of the animation clips
    [RefersTo(typeof(EffectConfig))] public int[]? effectChangeRess; // effects of the special idle animation
    public SuitChangePerformance? suitChangePerformance;
    public SuitChangeIcon[]? suitChangeIcons;

    /// <summary>
    /// The special idle animation of a cosmetic set. It is played every <c>time</c> ms if the hero wears at least <c>num</c> items of the set.
    /// </summary>
    public sealed class SuitChangePerformance
    {
        public int num;
        public string? aniName;
        public int time;
    }

    /// <summary>The portrait icon for a character class (job).</summary>
    public sealed class SuitChangeIcon
    {
        public int job;
        public string? battle;
    }
}

public sealed class FashionShapeTypesConfig : MultiKeyTable<FashionShapeTypeConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["suitId", "sex"];

    public FashionShapeTypeConfig? GetData(int suitId, int sex) => Find(suitId, sex);
}
