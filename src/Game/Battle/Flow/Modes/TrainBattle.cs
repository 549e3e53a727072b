using System.Globalization;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>A ground on which the player calls up monsters and measures its damage, freely or against a clock.</summary>
/// <remarks>The scripts' commands act at once and on the main hero: this is a mode for one player, and it does not replay.</remarks>
public partial class TrainBattle : BaseBattle
{
    private const int FightNeedWaitTime = 4000;

    /// <summary>The whole numbers with which the description of a training begins.</summary>
    private const int IntegerFieldCount = 9;

    private TrainType m_CurTrainType;

    // In ms: what is left of the count-down and of the limit, the limit itself, and the time of a training without one
    private int FightWaitTime;
    private int LimitTime;
    private int LimitTimeRecord;
    private int CountTime;

    /// <summary>The scripts have been told of the end, or are about to be.</summary>
    private bool _isFinished;

    /// <summary>No hit misses.</summary>
    public bool IsMustHit { get; private set; }

    /// <summary>Every hit counts as breaking a skill.</summary>
    public bool IsBreakHurt { get; private set; }

    private bool HasTimeLimit => m_CurTrainType is TrainType.Limit or TrainType.Hits;
    private bool IsTimed => HasTimeLimit || m_CurTrainType == TrainType.Count;

    /// <summary>A timed training is running and has no monster left.</summary>
    private bool AreAllMonstersDead => IsTimed && CanStastics && m_MonsterList.Count == 0;

    /// <summary>Starts a training, or adds a monster to a free one.</summary>
    /// <param name="info">
    /// With commas between them: kind, limit in ms, monster, its attribute group and level, a buff, 1 if every hit breaks, 1 if none misses,
    /// another buff, and then at least one change of the monster's attributes, which may be empty.
    /// </param>
    public void SetBattleInfo(string? info)
    {
        string[] fields = info?.Split(',') ?? [];
        if (fields.Length <= IntegerFieldCount)
            return;
        if (ParseIntegerFields(fields) is not [var kind, var limit, var monsterId, var attrGroupId, var level, var buff, var breaks, var hits, var otherBuff])
        {
            GameLog.LogErrorFormat("A training begins with {0} whole numbers: {1}", IntegerFieldCount, info);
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
        // Only now: the wounds with which a monster begins are not the player's work.
        CanStastics |= type == TrainType.Normal;
        (m_CurTrainType, _isFinished) = (type, false);
        m_SuperKillList.Clear();
    }

    /// <summary>Breaks a training off, also during its count-down.</summary>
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

    /// <summary>Clears away what the last training has left and sets the clocks. True when a monster is to come.</summary>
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

    /// <summary>The view that counts hits shows a result of its own.</summary>
    private bool CheckAutoShowStatistic() => AreAllMonstersDead && !GameLuaBridge.IsViewShow("PracticeHitCountView");

    private void OnReceiveLogicEvent(int type, ReadOnlySpan<EventArg> args)
    {
        // Also when it is over: the first monster of the next training may fall to the wound with which it begins.
        m_MonsterList.Remove(args[0].Int);
        if (!_isFinished && AreAllMonstersDead)
            LimitTimeOver();
    }
}

public enum TrainType
{
    Normal = 0, // free practice, with up to five monsters
    Limit = 1, // as much damage as the time allows
    Count = 2, // the time that one monster lasts
    Hits = 3, // with a limit too; the scripts count the hits
}
