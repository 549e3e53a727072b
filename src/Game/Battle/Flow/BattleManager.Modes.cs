using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.Game.Battle.Flow;

// Questions and commands for one battle mode. In any other they do nothing, or answer with nothing.
public partial class BattleManager
{
    internal static TrainBattle? Training => ClientPlayer.BattleType == BATTLE_TYPE.Train ? Battle as TrainBattle : null;

    private static EndlessBattle? Endless => Battle as EndlessBattle;
    internal TavernBattle? Tavern => Battle as TavernBattle;

    /// <summary>The running battle of three against three, or null.</summary>
    public ScuffleBattle? Get3v3Battle() => Battle as ScuffleBattle;

    /// <summary>The hero that fights for this client's player; three against three, the one of its camp whose turn it is.</summary>
    internal BattleHero? GetLocalFighter() => Get3v3Battle() is { } scuffle ? scuffle.GetOwnSideInBattle() : MainActor;

    /// <summary>The other players of a battle between teams.</summary>
    public List<BattlePlayerUiInfo>? GetBattleView3v3PlayersInfo() => (Battle as TeamBattle)?.GetOtherHeroUIInfo();

    /// <summary>Three against three: whether it is the own player's turn to fight.</summary>
    public bool GetSelfInBattle() => Get3v3Battle()?.GetSelfInBattle() ?? false;

    /// <summary>What all players have achieved in a battle between teams, as JSON.</summary>
    public string? Get3v3BattleResult() => (Battle as PVPBattle)?.GetBattleResult();

    /// <summary>Which of the tavern's special skills can be cast, by slot.</summary>
    public Dictionary<int, bool>? GetTavrenSkillStatus() => Tavern?.GetTavrenSkillStatus();

    public string? GetTavrenBattleResult() => Tavern?.BattleResult;

    public bool IsQinglongNetFinish() => IsDragonConferenceLevel() && Battle is PVEBattle { IsQinglongNetFinish: true };

    /// <summary>1 for success or else 0, and the time in ms; null in any other level.</summary>
    public List<int>? GetDragonConferenceResult() => GetPveResultIf(IsDragonConferenceLevel());

    /// <summary>1 for success or else 0, and the time in ms; null in a level that does not count it.</summary>
    public List<int>? GetBattleTimeResult() =>
        GetPveResultIf(Battle is { } battle && GlobalConfig.anniversaryTime002s.AsSpan().Contains((int)battle.GetLevelType()));

    /// <summary>1 for success or else 0, and the time in ms; null in a level that is no race.</summary>
    public List<int>? GetSpeedDraceResult() => GetPveResultIf(Battle?.GetLevelType()
        is BATTLE_LEVEL_TYPE.INSTANCE_71 or BATTLE_LEVEL_TYPE.INSTANCE_72 or BATTLE_LEVEL_TYPE.INSTANCE_74 or BATTLE_LEVEL_TYPE.INSTANCE_75);

    public List<BattlePlayerUiInfo>? GetDragonConferenceUIInfo()
    {
        if (!IsDragonConferenceLevel())
            return null;
        return Describe(MainPlayer?.Hero) is { } own ? [own] : [];
    }

    public bool IsTrainMustHit() => Training?.IsMustHit ?? false;
    public bool IsTrainBreakHit() => Training?.IsBreakHurt ?? false;

    /// <summary>The damage of the training, monster by monster, as JSON.</summary>
    public string GetTrainStatisticData() => Training?.GetAllMonsterStatistic() ?? "";

    /// <summary>The damage of the training as "whole|in a second".</summary>
    public string GetAccMonsterTotalHurt() => Training?.GetAccMonsterTotalHurt() is var (total, perSecond) ? $"{total}|{perSecond}" : "";

    /// <summary>
    /// Begins a training. With commas between them: kind, limit in ms, monster, its attribute group and level, a buff, 1 if every hit breaks, 1 if
    /// none misses, another buff, and then changes of the monster's attributes.
    /// </summary>
    public void StartTrain(string? trainInfo) => Training?.SetBattleInfo(trainInfo);

    /// <summary>Breaks the training off.</summary>
    public void EndTrain() => Training?.EndTrain();

    /// <summary>Changes the attributes of the hero for the training, in place of earlier changes, which are told with commas between them.</summary>
    public void SetTrainHeroAttr(string? attrInfo) => Training?.SetTrainHeroAttr(attrInfo);

    /// <summary>Ends the monsters of the training.</summary>
    public void ClearTrainMonsters() => Training?.KillAllMonster();

    /// <summary>Counts the damage of the training anew.</summary>
    public void ClearTrainStatistics() => Training?.ClearTrainStatistics();

    /// <summary>Ends all cooldowns of the hero in a training.</summary>
    public void TrainClearCD()
    {
        if (ClientPlayer.BattleType == BATTLE_TYPE.Train)
            MainActor?.ForceClearAllSkillCD();
    }

    public bool IsEndlessFinish() => IsEndlessLevel() && Endless is { IsEndlessFinish: true };

    /// <summary>What the clock of an endless battle shows, in ms.</summary>
    public int GetBattlePhaseTime() => Endless?.GetBattlePhaseTime() ?? 0;

    /// <summary>Whether the clock of an endless battle stands still, and with it the time of the depth.</summary>
    public bool GetClockPhaseTimeStatus() => Endless?.GetClockPhaseTimeStatus() ?? false;

    /// <summary>The ms that the depth has taken so far.</summary>
    public int GetEndlessBattleTime() => Endless?.GetBattleStartPhaseTime() ?? 0;

    /// <summary>The seconds that a depth may take.</summary>
    public int GetGreedIntervalTime() => Endless?.GetPhaseTime() ?? 0;

    /// <summary>Sets the clock of an endless battle back to 0.</summary>
    public void ResetClockPhaseTime() => Endless?.ResetClockPhaseTime();

    /// <summary>Halts the clock of an endless battle and the time of the depth, or lets them go on. It acts at once, on this client alone.</summary>
    public void SetClockPhaseTimeStatus(bool isPause) => Endless?.SetClockPhaseTimeStatus(isPause);

    /// <summary>Gives the depth all of its time again. It acts at once, on this client alone.</summary>
    public void ResetEndlessBattleTime() => Endless?.ResetTime();
    public void RefreshNpcBubbleTxt(int type) => Endless?.RefreshNpcBubbleTxt(type);

    /// <summary>1 for success or else 0, and the time in ms.</summary>
    private static List<int>? GetPveResultIf(bool hasResult) =>
        hasResult && (Battle as PVEBattle)?.GetBattleResult() is var (success, elapsed) ? [success, elapsed] : null;
}
