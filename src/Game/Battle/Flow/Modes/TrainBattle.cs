using System.Globalization;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>A training mode in which the player spawns monsters and measures the damage.</summary>
/// <remarks>Multiplayer and replays are not supported, because the scripts that control the training only run on the local client.</remarks>
public partial class TrainBattle : BaseBattle
{
    private const int FightNeedWaitTime = 4000;

    /// <summary>The number of integers that precede the attribute changes in the comma-separated training settings.</summary>
    private const int LeadingIntegerCount = 9;

    private TrainType m_CurTrainType;

    private int FightWaitTime; // remaining countdown before the fight, in ms
    private int LimitTime; // remaining time limit in ms
    private int LimitTimeRecord; // initial time limit in ms
    private int CountTime; // elapsed time in ms, only measured for TrainType.Count

    /// <summary>Whether the training session has ended. Prevents scripts from being notified twice.</summary>
    private bool _isFinished;

    /// <summary>Whether the hero's attacks never miss.</summary>
    public bool IsMustHit { get; private set; }

    /// <summary>Whether every hit by the hero counts as a counter hit and interrupts the target's skill.</summary>
    public bool IsBreakHurt { get; private set; }

    protected internal override bool IsCountingDown => FightWaitTime > 0;
    protected override bool IsBetweenRounds => IsCountingDown;

    private bool HasTimeLimit => m_CurTrainType is TrainType.Limit or TrainType.Hits;
    private bool IsTimedTraining => HasTimeLimit || m_CurTrainType == TrainType.Count;

    /// <summary>Whether timed training is running and all its monsters are dead.</summary>
    private bool IsTimedTrainingCleared => IsTimedTraining && CanStastics && m_MonsterList.Count == 0;

    /// <summary>
    /// Starts a training session and spawns a monster. In free practice (<see cref="TrainType.Normal"/>), existing monsters stay, up to a maximum of five.
    /// </summary>
    /// <param name="info">Comma-separated values. See <see cref="BattleManager.StartTrain"/> for the format.</param>
    public void SetBattleInfo(string? info)
    {
        string[] fields = info?.Split(',') ?? [];
        if (fields.Length <= LeadingIntegerCount)
            return;
        if (ParseLeadingIntegers(fields) is not [var kind, var limit, var monsterId, var attrGroupId, var level, var buff, var breaks, var hits, var otherBuff])
        {
            GameLog.LogErrorFormat("The training settings must start with {0} integers: {1}", LeadingIntegerCount, info);
            return;
        }
        m_MonsterAddBuffList = [buff, otherBuff];
        (IsBreakHurt, IsMustHit) = (breaks == 1, hits == 1);
        IsReviseAttr |= buff > 0 || otherBuff > 0 || IsBreakHurt || IsMustHit;

        var type = (TrainType)kind;
        ResetTraining(type, limit);
        bool canAddMonster = Enum.IsDefined(type) && m_MonsterList.Count < MaxMonsters;
        if (canAddMonster && CreateMonster(monsterId, attrGroupId, level, m_MonsterAddBuffList) is { } monster)
        {
            if (type != TrainType.Normal)
                monster.SetAiEnable(false);
            ApplyMonsterAttrChanges(monster, fields.AsSpan(LeadingIntegerCount));
        }
        // In free practice, start recording damage only after the monster has been set up, so that lowering its HP to the starting value does not count as
        // damage.
        CanStastics |= type == TrainType.Normal;
        (m_CurTrainType, _isFinished) = (type, false);
        m_SuperKillList.Clear();
    }

    /// <summary>Aborts the training session, even during its countdown.</summary>
    public void EndTrain()
    {
        (_isFinished, CanStastics) = (true, false);
        SetCountdown(0);
        KillAllMonster();
        GameLuaBridge.PracticeOver();
    }

    public override void UpdateLogic(int delta)
    {
        if (FightWaitTime > 0 && (FightWaitTime -= delta) <= 0)
            FinishWaitTime();
        if (IsTimeTrialWon())
            LimitTimeOver();
        if (CanStastics)
            UpdateClocksAndCheckTimeLimit(delta);
        base.UpdateLogic(delta);
    }

    public override void Dispose()
    {
        base.Dispose();
        LogicEventDispatcher.Instance.RemoveListenerByTarget(this);
        _heroAttrChanges?.Dispose();
        _heroAttrChanges = null;
    }

    protected override void OnInit()
    {
        base.OnInit();
        LogicEventDispatcher.Instance.AddListener(LOGICEVENT_TYPE.UnitDead, OnReceiveLogicEvent);
    }

    protected override void OnBattleFinish()
    {
        base.OnBattleFinish();
        LogicEventDispatcher.Instance.RemoveListenerByTarget(this);
    }

    private static int[]? ParseLeadingIntegers(string[] fields)
    {
        int[] numbers = new int[LeadingIntegerCount];
        for (int i = 0; i < numbers.Length; i++)
            if (!int.TryParse(fields[i], CultureInfo.InvariantCulture, out numbers[i]))
                return null;
        return numbers;
    }

    /// <summary>
    /// Prepares a training session of the given type. Removes all existing monsters, unless both the previous and the new session are free practice.
    /// </summary>
    private void ResetTraining(TrainType type, int limit)
    {
        if (type != m_CurTrainType)
            KillAllMonster();
        LimitTimeRecord = 0;
        SetCountdown(0);
        if (!Enum.IsDefined(type))
            return;
        if (type == TrainType.Normal)
        {
            if (m_CurTrainType != TrainType.Normal)
                ClearTrainStatistics();
            CanStastics = false;
            return;
        }

        ClearTrainStatistics();
        KillAllMonster();
        CanStastics = false;
        SetCountdown(FightNeedWaitTime);
        if (type == TrainType.Count)
            CountTime = 0;
        else
            LimitTime = LimitTimeRecord = limit;
    }

    /// <summary>Starts the countdown before a timed training, or cancels it if the time is 0.</summary>
    private void SetCountdown(int ms)
    {
        bool wasCountingDown = IsCountingDown;
        FightWaitTime = ms;
        if (IsCountingDown)
            HoldHeroesForCountdown();
        else if (wasCountingDown)
            SetBattleFlow(BATTLE_FLOW_TYPE.Battle);
    }

    private void FinishWaitTime()
    {
        CanStastics = true;
        SetBattleFlow(BATTLE_FLOW_TYPE.Battle);
        GameLuaBridge.HidePvpWait();
        if (IsTimedTrainingCleared)
            LimitTimeOver();
        foreach (int entityId in m_MonsterList)
            GetBattleScene()?.GetUnit<BattleMonster>(entityId)?.SetAiEnable(true);
    }

    /// <summary>
    /// Returns whether all monsters of a time trial have lost their HP. They can still be alive, because further hits can keep a dying monster in the air.
    /// </summary>
    private bool IsTimeTrialWon()
    {
        if (m_CurTrainType != TrainType.Count || !CanStastics || m_MonsterList.Count == 0)
            return false;
        foreach (int entityId in m_MonsterList)
            if (GetBattleScene()?.GetUnit<BattleMonster>(entityId)?.IsReadyDead() == false)
                return false;
        return true;
    }

    private void UpdateClocksAndCheckTimeLimit(int delta)
    {
        CurrModleTime += delta;
        if (m_CurTrainType == TrainType.Count)
            CountTime += delta;
        if (!HasTimeLimit || LimitTime < 1 || (LimitTime -= delta) >= 1)
            return;
        CurrModleTime = LimitTimeRecord;
        LimitTimeOver();
    }

    private void LimitTimeOver()
    {
        _isFinished = true;
        KillAllMonster();
        bool show = CheckAutoShowStatistic();
        CanStastics = false;
        GameLuaBridge.PracticeOver(show);
    }

    /// <summary>Returns whether to show the statistics at the end of timed training. The statistics are not shown while the hit counter is open.</summary>
    private bool CheckAutoShowStatistic() => IsTimedTrainingCleared && !GameLuaBridge.IsViewShow("PracticeHitCountView");

    private void OnReceiveLogicEvent(int type, ReadOnlySpan<EventArg> args)
    {
        // Update the list even before the training session starts, because a monster with reduced initial HP can die before the start.
        if (m_MonsterList.Remove(args[0].Int) && IsRecordingStatistics)
            _defeatedMonsterId = args[0].Int;
        if (!_isFinished && IsTimedTrainingCleared)
            LimitTimeOver();
    }
}

public enum TrainType
{
    Normal = 0, // free practice with up to five monsters
    Limit = 1, // deal as much damage as possible within the time limit
    Count = 2, // measure the time until the monster dies
    Hits = 3, // count the hits within the time limit (counted by scripts)
}
