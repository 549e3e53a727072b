using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Units;

/// <summary>A prefix for monster names.</summary>
public sealed class BattlePrewordConfig
{
    public int id;
    public string? color; // format string with {0} for the full name
    [RefersTo(typeof(LanguageConfig))] public string? name;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? eff;
}

public sealed class BattlePrewordsConfig : KeyedTable<BattlePrewordConfig>;
