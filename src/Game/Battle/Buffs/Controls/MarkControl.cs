using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Buffs;

/// <summary>Manages the marks that battle scripts place on an actor. Marks are counted separately for each mark id and caster.</summary>
public sealed partial class MarkControl : ActorControl
{
    private readonly List<MarkData> _markDatas = [];
    private readonly List<(int BuffId, int MarkId)> markClearByBuff = [];

    public MarkControl(BattleActor actor) : base(actor) => actor.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnBuffRemoved, OnRemoveBuff);

    /// <summary>
    /// Adds a mark and starts its script. Does nothing if the actor still has this mark from the same caster and received it less than cdTime ms ago.
    /// </summary>
    public void AddMark(int markId, int casterId, int cdTime)
    {
        bool isFirst = !HasMark(markId);
        if (Find(markId, casterId) is not { } mark)
            _markDatas.Add(mark = new MarkData(markId, casterId));
        else if (cdTime == 0 || BTimerManager.Instance.BTime - mark.LatestTime >= cdTime)
            mark.AddCount(1);
        else
            return;

        if (mark.markConfig is not { } sign)
            return;
        if (sign.pandoraId != 0)
            m_Actor.PandoraController.OpenPandora(m_Actor, sign.pandoraId, casterId, markId);

        // The script may have removed the mark.
        if (!isFirst || !HasMark(markId))
            return;
        PlayMarkEffect(sign.bornSign, sign.bornSignBinding, false);
        PlayMarkLoopEffect(markId, sign.loopSign, sign.loopSignBinding);
    }

    public int GetMarkNumById(int markId)
    {
        int count = 0;
        foreach (var mark in _markDatas)
        {
            if (mark.MarkId == markId)
                count += Math.Max(mark.Count, 0);
        }
        return count;
    }

    public int GetMarkNumByIdAndCasterId(int markId, int casterId) => Find(markId, casterId)?.Count ?? 0;

    public void ClearMarkById(int markId)
    {
        SignConfig? sign = null;
        for (int i = _markDatas.Count - 1; i >= 0; i--)
        {
            if (_markDatas[i].MarkId != markId)
                continue;
            sign = _markDatas[i].markConfig;
            _markDatas.RemoveAt(i);
        }
        RemoveMarkLoopEffect(markId);
        PlayMarkEndEffect(sign);
    }

    public void ClearMarkByIdAndCasterId(int markId, int casterId)
    {
        if (Find(markId, casterId) is not { } mark)
            return;
        PlayMarkEndEffect(mark.markConfig);
        Remove(mark);
    }

    /// <summary>Unused. Removes up to num marks that were applied by the given caster, without playing the end effect.</summary>
    public void DelMarkByIdAndCasterId(int markId, int casterId, int num)
    {
        if (Find(markId, casterId) is not { } mark)
            return;
        mark.DelCount(num);
        if (mark.Count == 0)
            Remove(mark);
    }

    /// <summary>Removes all of the actor's marks with the given id when the actor next loses the given buff.</summary>
    public void AddMarkClearByBuff(int markId, int buffId)
    {
        if (!markClearByBuff.Contains((buffId, markId)))
            markClearByBuff.Add((buffId, markId));
    }

    public void ClearMarks()
    {
        markClearByBuff.Clear();
        _markDatas.Clear();
        RemoveAllLoopEffects();
    }

    public override void Dispose()
    {
        m_Actor?.EventDispatcher.RemoveListenerByTarget(this);
        ClearMarks();
        base.Dispose();
    }

    private void OnRemoveBuff(int eventType, ReadOnlySpan<EventArg> args)
    {
        for (int i = 0; i < markClearByBuff.Count; i++)
        {
            if (markClearByBuff[i].BuffId != args[0].Int)
                continue;
            ClearMarkById(markClearByBuff[i].MarkId);
            markClearByBuff.RemoveAt(i--);
        }
    }

    private bool HasMark(int markId) => GetMarkNumById(markId) > 0;

    private MarkData? Find(int markId, int casterId)
    {
        foreach (var mark in _markDatas)
        {
            if (mark.MarkId == markId && mark.CasterId == casterId)
                return mark;
        }
        return null;
    }

    private void Remove(MarkData mark)
    {
        _markDatas.Remove(mark);
        if (!HasMark(mark.MarkId))
            RemoveMarkLoopEffect(mark.MarkId);
    }
}

/// <summary>All marks with a given id that were applied by the same caster.</summary>
public sealed class MarkData(int markId, int casterId)
{
    public int MarkId { get; } = markId;
    public SignConfig? markConfig { get; } = DataManager.GetContainer<SignsConfig>().GetData(markId);
    public int CasterId { get; } = casterId;
    public int Count { get; private set; } = 1;

    /// <summary>The battle time in ms at which the last mark was added.</summary>
    public int LatestTime { get; private set; } = BTimerManager.Instance.BTime;

    public void AddCount(int addValue)
    {
        Count += addValue;
        LatestTime = BTimerManager.Instance.BTime;
    }

    public void DelCount(int delValue) => Count = Math.Max(Count - delValue, 0);
}
