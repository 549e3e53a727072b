namespace Frameward.Game.Config.Tables.Progression.Ranks;

/// <summary>The rules of a league week.</summary>
public sealed class RankSystemConfig
{
    public int id;
    [RefersTo(typeof(LeagueWeekAttrDisType))] public int[]? types;
    public int[]? pers; // factor of the type at the same index, in thousandths
}

public sealed class RankSystemsConfig : KeyedTable<RankSystemConfig>;
