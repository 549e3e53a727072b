using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Config.Tables.Progression.Appearance;

/// <summary>The form that a hero has in battles while wearing a complete fashion set.</summary>
public sealed class FashionShapeTypeConfig
{
    public int suitId;
    [RefersTo(typeof(Sex))] public int sex;
    [RefersTo(typeof(FashionShapeAnimePathType))] public int type;
    public string? modelAni; // clip folder
    [RefersTo(typeof(EffectConfig))] public int[]? effectChangeRess; // effects of the idle performance
    public SuitChangePerformance? suitChangePerformance;
    public SuitChangeIcon[]? suitChangeIcons;

    /// <summary>The idle performance: number of required pieces, clip, and interval in ms.</summary>
    public sealed class SuitChangePerformance
    {
        public int num;
        public string? aniName;
        public int time;
    }

    /// <summary>The portrait icon for a job.</summary>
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
