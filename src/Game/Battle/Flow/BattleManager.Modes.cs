namespace Frameward.Game.Battle.Flow;

// Questions and commands for one battle mode. In any other they do nothing, or answer with nothing.
public partial class BattleManager
{
    internal static TrainBattle? Training => ClientPlayer.BattleType == BATTLE_TYPE.Train ? Battle as TrainBattle : null;

    private static EndlessBattle? Endless => Battle as EndlessBattle;
    internal PVPBattle? Tavern => IsTavrenPVPLevel() ? Battle as PVPBattle : null;

    /// <summary>The running battle of three against three, or null.</summary>
    public PVPBattle? Get3v3Battle() => Is3v3Level() ? Battle as PVPBattle : null;

    /// <summary>The hero that fights for this client's player; three against three, the one of its camp whose turn it is.</summary>
    internal BattleHero? GetOwnSide() => Get3v3Battle() is { } groups ? groups.GetOwnSideInBattle() : MainActor;

    public List<BattlePlayerUiInfo>? GetBattleView3v3PlayersInfo() => (Battle as PVPBattle)?.GetOtherHeroUIInfo();
    public bool GetSelfInBattle() => Get3v3Battle()?.GetSelfInBattle() ?? false;
    public string? Get3v3BattleResult() => (Battle as PVPBattle)?.GetBattleResult();
    public Dictionary<int, bool>? GetTavrenSkillStatus() => Tavern?.GetTavrenSkillStatus();
    public string? GetTavrenBattleResult() => Tavern?.BattleResult;

    public bool IsQinglongNetFinish() => IsDragonConferenceLevel() && Battle is PVEBattle { IsQinglongNetFinish: true };
    public List<int>? GetDragonConferenceResult() => GetPveResult(IsDragonConferenceLevel());
    public List<int>? GetBattleTimeResult() =>
        GetPveResult(Battle is { } battle && Constants.anniversaryTime002s.AsSpan().Contains((int)battle.GetLevelType()));

    public List<int>? GetSpeedDraceResult() => GetPveResult(Battle?.GetLevelType()
        is BATTLE_LEVEL_TYPE.INSTANCE_71 or BATTLE_LEVEL_TYPE.INSTANCE_72 or BATTLE_LEVEL_TYPE.INSTANCE_74 or BATTLE_LEVEL_TYPE.INSTANCE_75);

    public List<BattlePlayerUiInfo>? GetDragonConferenceUIInfo()
    {
        if (!IsDragonConferenceLevel())
            return null;
        return Describe(MainPlayer?.Hero) is { } own ? [own] : [];
    }

    public bool IsTrainMustHit() => Training?.IsMustHit ?? false;
    public bool IsTrainBreakHit() => Training?.IsBreakHurt ?? false;
    public string GetTrainStatisticData() => Training?.GetAllMonsterStatistic() ?? "";
    public string GetAccMonsterTotalHurt() => Training?.GetAccMonsterTotalHurt() is var (total, perSecond) ? $"{total}|{perSecond}" : "";
    public void StartTrain(string? trainInfo) => Training?.SetBattleInfo(trainInfo);
    public void EndTrain() => Training?.EndTrain();
    public void SetTrainHeroAttr(string? attrInfo) => Training?.SetTrainHeroAttr(attrInfo);
    public void ClearTrainMonsters() => Training?.KillAllMonster();
    public void ClearTrainStatistics() => Training?.ClearTrainStatistics();

    public void TrainClearCD()
    {
        if (ClientPlayer.BattleType == BATTLE_TYPE.Train)
            MainActor?.ForceClearAllSkillCD();
    }

    public bool IsEndlessFinish() => IsEndlessLevel() && Endless is { IsEndlessFinish: true };
    public int GetBattlePhaseTime() => Endless?.GetBattlePhaseTime() ?? 0;
    public bool GetClockPhaseTimeStatus() => Endless?.GetClockPhaseTimeStatus() ?? false;
    public int GetEndlessBattleTime() => Endless?.GetBattleStartPhaseTime() ?? 0;
    public int GetGreedIntervalTime() => Endless?.GetPhaseTime() ?? 0;
    public void ResetClockPhaseTime() => Endless?.ResetClockPhaseTime();
    public void SetClockPhaseTimeStatus(bool isPause) => Endless?.SetClockPhaseTimeStatus(isPause);
    public void ResetEndlessBattleTime() => Endless?.ResetTime();
    public void RefreshNpcBubbleTxt(int type) => Endless?.RefreshNpcBubbleTxt(type);

    /// <summary>1 for success or else 0, and the time in ms.</summary>
    private static List<int>? GetPveResult(bool isWanted) =>
        isWanted && (Battle as PVEBattle)?.GetBattleResult() is var (success, elapsed) ? [success, elapsed] : null;
}
