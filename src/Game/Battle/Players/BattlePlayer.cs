using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.Game.Battle.Players;

/// <summary>A player in a battle. The hero is null until it has been created.</summary>
public sealed class BattlePlayer
{
    public PlayerData? Data;
    public BattleHero? Hero;

    /// <summary>Whether this is the local player. In tavern battles, true for all characters on the local player's team.</summary>
    public bool IsMain;

    // Player data for battle reports
    public OrderedMap<string, string>? LogBaseData { get; set; }
    public OrderedMap<string, string>? LogEquipData { get; set; }

    public void GenerateLogData()
    {
        if (Data is not { } data)
            return;
        LogBaseData = CreateLogEntry(data, ("level", data.RoleLevel), ("viplevel", data.VipLevel), ("career", data.jobConfig?.id ?? 0),
            ("seasonrankscore", data.SeasonRankScore));
        LogEquipData = CreateLogEntry(data, ("itemscore", data.FightScore), ("itemvalue", data.MagicScore));
    }

    public OrderedMap<string, string> GetLogDamageData() =>
        Data == null ? new() : CreateLogEntry(Data, ("damage", BattleMain.Instance.Statistics?.GetHurtAmount(Data.Uid) ?? 0));

    public void Dispose()
    {
        Data = null;
        Hero = null;
        IsMain = false;
        LogBaseData = LogEquipData = null;
    }

    private static OrderedMap<string, string> CreateLogEntry(PlayerData data, params ReadOnlySpan<(string Key, long Value)> fields)
    {
        var log = new OrderedMap<string, string> { { "character_id", data.RoleId.ToString() } };
        foreach (var (key, value) in fields)
            log.Add(key, value.ToString());
        return log;
    }
}
