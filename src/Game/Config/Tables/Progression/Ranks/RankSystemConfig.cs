namespace Frameward.Game.Config.Tables.Progression.Ranks;

/// <summary>The rules for one week of the league.</summary>
public sealed class RankSystemConfig
{
    public int id;
    [RefersTo(typeof(LeagueWeekAttrDisType))] public int[]? types;
    public int[]? pers; // factors in thousandths, one for each type at the same index
}

public sealed class RankSystemsConfig : KeyedTable<RankSystemConfig>;
