using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Units;

/// <summary>A prefix of a monster's name.</summary>
public sealed class BattlePrewordConfig
{
    public int id;
    public string? color; // format with the place {0} for the whole name
    [RefersTo(typeof(LanguageConfig))] public string? name;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? eff;
}

public sealed class BattlePrewordsConfig : KeyedTable<BattlePrewordConfig>;
