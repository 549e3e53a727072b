using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.Game.Battle.Flow;

// Methods for individual battle modes. In other modes, they do nothing or return a default value.
public partial class BattleManager
{
    internal static TrainBattle? CurrentTrainingBattle => ClientPlayer.BattleType == BATTLE_TYPE.Train ? Battle as TrainBattle : null;

    private static EndlessBattle? Endless => Battle as EndlessBattle;
    internal TavernBattle? CurrentTavernBattle => Battle as TavernBattle;

    /// <summary>Returns the current 3v3 battle, or null in other modes.</summary>
    public ScuffleBattle? Get3v3Battle() => Battle as ScuffleBattle;

    /// <summary>Returns the local player's hero. In a 3v3 battle, returns the current fighter of the player's team.</summary>
    internal BattleHero? GetActiveHeroOfLocalTeam() => Get3v3Battle() is { } scuffle ? scuffle.GetOwnSideInBattle() : MainActor;

    /// <summary>Returns the UI data of all players in a team battle, starting with those who are currently fighting.</summary>
    public List<BattlePlayerUiInfo>? GetBattleView3v3PlayersInfo() => (Battle as TeamBattle)?.GetOtherHeroUIInfo();

    /// <summary>Returns whether the local player's hero is currently fighting in a 3v3 battle.</summary>
    public bool GetSelfInBattle() => Get3v3Battle()?.GetSelfInBattle() ?? false;

    /// <summary>Returns the results of all players in a PvP battle as JSON.</summary>
    public string? Get3v3BattleResult() => (Battle as PVPBattle)?.GetBattleResult();

    /// <summary>Returns whether the player's team has enough energy for each special skill in a tavern battle. The keys are skill slots.</summary>
    public Dictionary<int, bool>? GetTavrenSkillStatus() => CurrentTavernBattle?.GetTavrenSkillStatus();

    /// <summary>
    /// Returns the winning team of a tavern battle as JSON for the UI, or null until the battle ends. After a tie, returns the local player's team.
    /// </summary>
    public string? GetTavrenBattleResult() => CurrentTavernBattle?.BattleResult;

    /// <summary>Returns whether the outcome of a Dragon Conference battle is decided. No more bosses spawn after that.</summary>
    public bool IsQinglongNetFinish() => IsDragonConferenceLevel() && Battle is PVEBattle { Outcome: not null };

    /// <summary>Returns the result of a Dragon Conference battle (1 = success, 0 = failure) and its duration in ms. Returns null in other levels.</summary>
    public List<int>? GetDragonConferenceResult() => IsDragonConferenceLevel() ? GetPveResultAndDuration() : null;

    /// <summary>
    /// Returns the result and the duration in ms, or null for level types without a timed result. The result is 0 for a lost Dragon Conference battle, and 1 in
    /// all other cases.
    /// </summary>
    public List<int>? GetBattleTimeResult() =>
        Battle is { } battle && GlobalConfig.anniversaryTime002s.AsSpan().Contains((int)battle.GetLevelType()) ? GetPveResultAndDuration() : null;

    /// <summary>Returns the result of a speed race (always 1) and its duration in ms. Returns null in other levels.</summary>
    public List<int>? GetSpeedDraceResult() => Battle?.GetLevelType()
        is BATTLE_LEVEL_TYPE.INSTANCE_71 or BATTLE_LEVEL_TYPE.INSTANCE_72 or BATTLE_LEVEL_TYPE.INSTANCE_74 or BATTLE_LEVEL_TYPE.INSTANCE_75
        ? GetPveResultAndDuration() : null;

    public List<BattlePlayerUiInfo>? GetDragonConferenceUIInfo()
    {
        if (!IsDragonConferenceLevel())
            return null;
        return CreatePlayerUiInfo(MainPlayer?.Hero) is { } own ? [own] : [];
    }

    public bool IsTrainMustHit() => CurrentTrainingBattle?.IsMustHit ?? false;
    public bool IsTrainBreakHit() => CurrentTrainingBattle?.IsBreakHurt ?? false;

    /// <summary>Returns the training statistics as JSON, including the damage to each monster.</summary>
    public string GetTrainStatisticData() => CurrentTrainingBattle?.GetAllMonsterStatistic() ?? "";

    /// <summary>Returns the damage dealt in the training session, in the format "total|per second".</summary>
    public string GetAccMonsterTotalHurt() => CurrentTrainingBattle?.GetAccMonsterTotalHurt() is var (total, perSecond) ? $"{total}|{perSecond}" : "";

    /// <summary>Starts a training session. In free practice (<see cref="TrainType.Normal"/>), each call adds a monster.</summary>
    /// <param name="trainInfo">Comma-separated values: training type, time limit in ms, monster id, attribute group id, monster level, id of a buff for the
    /// monster, 1 if every hit counts as a counter hit, 1 if attacks never miss, id of a second buff, and the attribute changes for the monster. If there are
    /// no attribute changes, the text must end with a comma.</param>
    public void StartTrain(string? trainInfo) => CurrentTrainingBattle?.SetBattleInfo(trainInfo);

    /// <summary>Aborts the training session.</summary>
    public void EndTrain() => CurrentTrainingBattle?.EndTrain();

    /// <summary>Applies comma-separated attribute changes to the hero for the training session, replacing any previous changes.</summary>
    public void SetTrainHeroAttr(string? attrInfo) => CurrentTrainingBattle?.SetTrainHeroAttr(attrInfo);

    /// <summary>Removes all monsters of the training session.</summary>
    public void ClearTrainMonsters() => CurrentTrainingBattle?.KillAllMonster();

    /// <summary>Resets the damage statistics of the training session.</summary>
    public void ClearTrainStatistics() => CurrentTrainingBattle?.ClearTrainStatistics();

    /// <summary>Resets all skill cooldowns of the hero. Works only in a training session.</summary>
    public void TrainClearCD()
    {
        if (ClientPlayer.BattleType == BATTLE_TYPE.Train)
            MainActor?.ForceClearAllSkillCD();
    }

    /// <summary>Returns whether the outcome of an endless battle is decided. No more monsters spawn after that.</summary>
    public bool IsEndlessFinish() => IsEndlessLevel() && Endless is { Outcome: not null };

    /// <summary>
    /// Returns the time since the start of the current phase of an endless battle, in ms. The time limit and the displayed countdown depend on
    /// GetEndlessBattleTime instead.
    /// </summary>
    public int GetBattlePhaseTime() => Endless?.GetBattlePhaseTime() ?? 0;

    /// <summary>Returns whether the phase timers of an endless battle are paused, including the countdown to the time limit.</summary>
    public bool GetClockPhaseTimeStatus() => Endless?.GetClockPhaseTimeStatus() ?? false;

    /// <summary>Returns the elapsed time of the current phase of an endless battle, in ms. <see cref="ResetEndlessBattleTime"/> resets it.</summary>
    public int GetEndlessBattleTime() => Endless?.GetBattleStartPhaseTime() ?? 0;

    /// <summary>Returns the time limit for each phase of an endless battle, in seconds.</summary>
    public int GetGreedIntervalTime() => Endless?.GetPhaseTime() ?? 0;

    /// <summary>Resets the time returned by <see cref="GetBattlePhaseTime"/> to 0.</summary>
    public void ResetClockPhaseTime() => Endless?.ResetClockPhaseTime();

    /// <summary>Pauses or resumes the phase timers of an endless battle, including the countdown to the time limit. Affects only this client.</summary>
    public void SetClockPhaseTimeStatus(bool isPause) => Endless?.SetClockPhaseTimeStatus(isPause);

    /// <summary>Resets the elapsed time of the current phase. Affects only this client.</summary>
    public void ResetEndlessBattleTime() => Endless?.ResetTime();
    public void RefreshNpcBubbleTxt(int type) => Endless?.RefreshNpcBubbleTxt(type);

    /// <summary>
    /// Returns the result and the duration in ms, or null if this is not a PvE battle. The result is 0 after a lost Dragon Conference battle, otherwise 1.
    /// </summary>
    private static List<int>? GetPveResultAndDuration() =>
        (Battle as PVEBattle)?.GetBattleResult() is var (success, elapsed) ? [success, elapsed] : null;
}
