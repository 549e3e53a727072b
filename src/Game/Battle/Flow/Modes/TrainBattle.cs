using System.Globalization;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>A training battle in which the player spawns monsters and measures the damage, with or without a time limit.</summary>
/// <remarks>Script commands take effect immediately and only on this client. This mode therefore supports only one player and no replays.</remarks>
public partial class TrainBattle : BaseBattle
{
    private const int FightNeedWaitTime = 4000;

    /// <summary>The number of integer fields at the start of a training description.</summary>
    private const int IntegerFieldCount = 9;

    private TrainType m_CurTrainType;

    // Times in ms: the remaining countdown, the remaining time limit, the initial time limit, and the elapsed time of a training of type Count
    private int FightWaitTime;
    private int LimitTime;
    private int LimitTimeRecord;
    private int CountTime;

    /// <summary>Scripts have been notified of the end of the training, or will be in this step.</summary>
    private bool _isFinished;

    /// <summary>Whether attacks never miss.</summary>
    public bool IsMustHit { get; private set; }

    /// <summary>Whether every hit counts as breaking a skill.</summary>
    public bool IsBreakHurt { get; private set; }

    private bool HasTimeLimit => m_CurTrainType is TrainType.Limit or TrainType.Hits;
    private bool IsTimed => HasTimeLimit || m_CurTrainType == TrainType.Count;

    /// <summary>Whether a timed training is running and all its monsters are dead.</summary>
    private bool AreAllMonstersDead => IsTimed && CanStastics && m_MonsterList.Count == 0;

    /// <summary>Starts a training, or adds a monster to a free training.</summary>
    /// <param name="info">
    /// Comma-separated values: training type, time limit in ms, monster id, its attribute group and level, a buff id, 1 if every hit counts as breaking a
    /// skill, 1 if no hit misses, another buff id, and at least one change to the monster's attributes, which may be empty.
    /// </param>
    public void SetBattleInfo(string? info)
    {
        string[] fields = info?.Split(',') ?? [];
        if (fields.Length <= IntegerFieldCount)
            return;
        if (ParseIntegerFields(fields) is not [var kind, var limit, var monsterId, var attrGroupId, var level, var buff, var breaks, var hits, var otherBuff])
        {
            GameLog.LogErrorFormat("A training description has to start with {0} integers: {1}", IntegerFieldCount, info);
            return;
        }
        m_MonsterAddBuffList = [buff, otherBuff];
        (IsBreakHurt, IsMustHit) = (breaks == 1, hits == 1);
        IsReviseAttr |= buff > 0 || otherBuff > 0 || IsBreakHurt || IsMustHit;

        var type = (TrainType)kind;
        if (PrepareTraining(type, limit) && CreateMonster(monsterId, attrGroupId, level, m_MonsterAddBuffList) is { } monster)
        {
            if (type != TrainType.Normal)
                monster.SetAiEnable(false);
            ApplyMonsterAttrChanges(monster, fields.AsSpan(IntegerFieldCount));
        }
        // Start the statistics of a free training only after the monster's initial damage, which the player did not deal.
        CanStastics |= type == TrainType.Normal;
        (m_CurTrainType, _isFinished) = (type, false);
        m_SuperKillList.Clear();
    }

    /// <summary>Aborts a training, even during its countdown.</summary>
    public void EndTrain()
    {
        (_isFinished, CanStastics, FightWaitTime) = (true, false, 0);
        KillAllMonster();
        GameLuaBridge.PracticeOver();
    }

    public override void UpdateLogic(int delta)
    {
        if (FightWaitTime > 0 && (FightWaitTime -= delta) <= 0)
            FinishWaitTime();
        if (CanStastics)
            UpdateClocks(delta);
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

    private static int[]? ParseIntegerFields(string[] fields)
    {
        int[] numbers = new int[IntegerFieldCount];
        for (int i = 0; i < numbers.Length; i++)
            if (!int.TryParse(fields[i], CultureInfo.InvariantCulture, out numbers[i]))
                return null;
        return numbers;
    }

    /// <summary>Removes the state of the previous training and sets the clocks. Returns true if a monster should be created.</summary>
    private bool PrepareTraining(TrainType type, int limit)
    {
        if (type != m_CurTrainType)
            KillAllMonster();
        FightWaitTime = LimitTimeRecord = 0;
        if (!Enum.IsDefined(type))
            return false;
        if (type == TrainType.Normal)
        {
            if (m_CurTrainType != TrainType.Normal)
                ClearTrainStatistics();
            CanStastics = false;
            return m_MonsterList.Count < MaxMonsters;
        }

        ClearTrainStatistics();
        KillAllMonster();
        (FightWaitTime, CanStastics) = (FightNeedWaitTime, false);
        if (type == TrainType.Count)
            CountTime = 0;
        else
            LimitTime = LimitTimeRecord = limit;
        return true;
    }

    private void FinishWaitTime()
    {
        CanStastics = true;
        GameLuaBridge.HidePvpWait();
        if (AreAllMonstersDead)
            LimitTimeOver();
        foreach (int entityId in m_MonsterList)
            GetBattleScene()?.GetUnit<BattleMonster>(entityId)?.SetAiEnable(true);
    }

    private void UpdateClocks(int delta)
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

    /// <summary>Returns whether to show the statistics automatically. The hit count view shows its own result instead.</summary>
    private bool CheckAutoShowStatistic() => AreAllMonstersDead && !GameLuaBridge.IsViewShow("PracticeHitCountView");

    private void OnReceiveLogicEvent(int type, ReadOnlySpan<EventArg> args)
    {
        // Also update the list after the end of a training, because the initial damage can kill the first monster of the next training.
        m_MonsterList.Remove(args[0].Int);
        if (!_isFinished && AreAllMonstersDead)
            LimitTimeOver();
    }
}

public enum TrainType
{
    Normal = 0, // free practice with up to five monsters
    Limit = 1, // deal as much damage as possible within the time limit
    Count = 2, // measure the time until the monster dies
    Hits = 3, // count the hits within the time limit; scripts do the counting
}
