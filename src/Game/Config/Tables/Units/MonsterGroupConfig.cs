namespace Frameward.Game.Config.Tables.Units;

/// <summary>A group of monsters that appear together.</summary>
public sealed class MonsterGroupConfig
{
    public int id;
    [RequiredValue, RefersTo(typeof(MonsterConfig))] public int[]? monsters;
    public string? desc;
}

public sealed class MonsterGroupsConfig : KeyedTable<MonsterGroupConfig>;
