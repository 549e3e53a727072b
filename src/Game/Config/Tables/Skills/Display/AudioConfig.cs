using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Skills;

/// <summary>A sound.</summary>
public sealed class AudioConfig
{
    public int id;
    [RefersTo(typeof(Sound), ResourceDefine.AUDIO)] public string[]? paths;
    public int loop;
    public int isRandom; // 1 = any of the paths, else the first
    public int[]? isChangePlayRates; // by path: 1 = the pitch follows the pace of the skill
}

public sealed class AudiosConfig : KeyedTable<AudioConfig>
{
    protected override bool CachesMissingIds => true;
}
