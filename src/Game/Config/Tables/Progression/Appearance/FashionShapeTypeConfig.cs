using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Config.Tables.Progression.Appearance;

/// <summary>The shape that a complete set of fashion gives in battle.</summary>
public sealed class FashionShapeTypeConfig
{
    public int suitId;
    [RefersTo(typeof(Sex))] public int sex;
    [RefersTo(typeof(FashionShapeAnimePathType))] public int type;
    public string? modelAni; // folder of the clips
    [RefersTo(typeof(EffectConfig))] public int[]? effectChangeRess; // of the idle show
    public SuitChangePerformance? suitChangePerformance;
    public SuitChangeIcon[]? suitChangeIcons;

    /// <summary>The idle show: pieces needed, clip, period in ms.</summary>
    public sealed class SuitChangePerformance
    {
        public int num;
        public string? aniName;
        public int time;
    }

    /// <summary>The head icon of a job.</summary>
    public sealed class SuitChangeIcon
    {
        public int job;
        public string? battle;
    }
}

public sealed class FashionShapeTypesConfig : ListTable<FashionShapeTypeConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["suitId", "sex"];

    public FashionShapeTypeConfig? GetData(int suitId, int sex) => Find(suitId, sex);
}
