using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Skills;

public sealed class AudioConfig
{
    public int id;
    [RefersTo(typeof(Sound), ResourceDefine.AUDIO)] public string[]? paths;
    public int loop;
    public int isRandom; // 1 = plays a random path, otherwise the first one
    public int[]? isChangePlayRates; // for each path: 1 = the pitch follows the speed of the skill; only used if isRandom is 1
}

public sealed class AudiosConfig : KeyedTable<AudioConfig>
{
    protected override bool ShouldCacheMissingIds => true;
}
