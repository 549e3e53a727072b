/*
 * Builds the analytics reports of a battle from the player list, the statistics and the stored
 * battle result. InitPlayers sends the start report once all players have been added. The finish
 * report reads the result and the card rewards, so both must be stored before it is sent, and it
 * must be sent before Dispose clears them.
 */
using Frameward.Game.Battle.Flow;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Shell.Sdk;
using Netprotocol;
using Newtonsoft.Json;
using Newtonsoft.Json.Linq;

namespace Frameward.Game.Battle.Players;

// Analytics reports for the start and end of a battle.
public partial class BattlePlayerManager
{
    private const int StatusStarted = 1, StatusFinished = 2, StatusGivenUp = 3, StatusFailed = 4;

    /// <summary>
    /// Filled by AddCardFlipData and emptied only by Dispose, so the entries add up over the whole
    /// battle.
    /// </summary>
    private readonly List<OrderedMap<string, string>> playerFilpCardData = [];
    private FinishBattleRspNet? battleFinishData;

    /// <summary>
    /// The battle result, or null if the battle is not over yet. After a victory, the result is set once the slow-motion sequence has finished.
    /// </summary>
    public FinishBattleRspNet? FinishResponse => battleFinishData;

    /// <summary>The rewards that the server has granted the local player for the battle.</summary>
    public IEnumerable<DropEntityInfo> MainPlayerRewards => (battleFinishData?.PlayerResults ?? [])
        .Where(result => m_MainPlayer?.Data is { } mainPlayerData && result.RoleBaseInfo?.RoleId == mainPlayerData.RoleId)
        .SelectMany(result => result.DropRewardList);

    /// <summary>Adds a reward from the post-battle card draw to the battle report.</summary>
    public void AddCardFlipData(int itemType, int itemId, int itemNum) => playerFilpCardData.Add(CreateItemLogEntry(itemType, itemId, "value", itemNum));

    /// <summary>
    /// Must run before ReportPlayModeFinish. Without a result, that report has status 2, no dropped
    /// items and an empty level score.
    /// </summary>
    public void SetCurBattleFinishData(FinishBattleRspNet? finishData) => battleFinishData = finishData;

    public void ReportPlayModeStart() => SendBattleReport(StatusStarted);

    public void ReportPlayModeFinish()
    {
        // Without statistics there is no duration, rebirth count or damage to report, so nothing
        // is sent.
        if (BattleMain.Instance.Statistics is not { } statistics)
            return;
        // A missing result gives null here and falls into the default case, so it counts as
        // finished, just like any type other than Failure and GiveUp.
        int status = battleFinishData?.FinishType switch
        {
            FinishType.Failure => StatusFailed,
            FinishType.GiveUp => StatusGivenUp,
            _ => StatusFinished,
        };
        var drops = MainPlayerRewards
            .Select(drop => CreateItemLogEntry(drop.Type, drop.Id, "cnt", drop.Count))
            .ToList();
        // Empty item lists are sent as an empty string, because ToJson would turn them into "[]".
        SendBattleReport(
            status,
            statistics.GetBattleTime(),
            dropItems: drops.Count > 0 ? ToJson(drops) : "",
            awardItems: playerFilpCardData.Count > 0 ? ToJson(playerFilpCardData) : "",
            rebirthCount: statistics.GetTeamRebornNum(),
            damageData: ToJson(m_BattlePlayerList.Select(player => player.GetLogDamageData())),
            levelScore: battleFinishData?.ScoreType.ToString() ?? "");
    }

    /// <summary>
    /// The defaults are the values of the start report, which passes only a status.
    /// </summary>
    private void SendBattleReport(int status, long duration = 0, string dropItems = "", string awardItems = "", int rebirthCount = 0, string damageData = "",
        string levelScore = "")
    {
        // Level id and type both fall back to 0 if the level or its configuration row is not
        // found.
        int levelId = ClientPlayer.BattleLevelInfo?.LevelInfo?.LevelId ?? 0;
        int levelType = DataManager.GetContainer<LevelsConfig>().GetData(levelId)?.levelType ?? 0;
        string team = ToJson(m_BattlePlayerList.Select(player => player.LogBaseData));
        string equips = ToJson(m_BattlePlayerList.Select(player => player.LogEquipData));
        // The count excludes one player: a battle with three players in the list reports "2".
        LogReportManager.ReportPlayMode(status, levelType, levelId.ToString(), duration, "", (m_BattlePlayerList.Count - 1).ToString(), team, equips,
            dropItems, awardItems, rebirthCount.ToString(), damageData, levelScore, ClientPlayer.LevelUid, ClientPlayer.BattleRaidUid);
    }

    /// <summary>
    /// The key of the amount varies: card rewards use "value", drops use "cnt".
    /// </summary>
    private static OrderedMap<string, string> CreateItemLogEntry(int type, int id, string countKey, int count) =>
        new() { { "type", type.ToString() }, { "itemid", id.ToString() }, { countKey, count.ToString() } };

    /// <summary>
    /// A player without log data becomes an empty object, so the team, equipment and damage arrays
    /// keep one entry per player in the same order. All values are written as strings, for example
    /// [{"type":"1","itemid":"20","cnt":"3"}].
    /// </summary>
    private static string ToJson(IEnumerable<OrderedMap<string, string>?> logs) =>
        new JArray(logs.Select(log => new JObject((log ?? []).Select(entry => new JProperty(entry.Key, entry.Value))))).ToString(Formatting.None);
}
