using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Buffs;

/// <summary>The buffs of one actor: takes them in, steps them, ends them and answers questions about them.</summary>
/// <remarks>
/// Ending a buff only marks it; it leaves the list at the next step. Any hook of a buff may add buffs or kill the owner, which
/// empties the list, so every walk that calls one goes by index.
/// </remarks>
public sealed partial class BuffControl(BattleActor actor)
{
    private readonly BattleActor m_Actor = actor;
    private readonly List<BaseBuff> m_BuffList = new(8);
    private readonly List<BaseBuff> m_RemoveBuffList = new(4);
    private bool _isRemovingAll;

    public BattleActor Actor => m_Actor;

    /// <summary>For whoever picks out units and must pass over some: looking each up in a list takes a crowd's number squared. It is unset at once.</summary>
    internal bool IsVisited { get; set; }

    public void UpdateLogic(int delta)
    {
        BuffPool.RecycleRetired();
        if (m_BuffList.Count == 0)
            return;

        for (int i = 0; i < m_BuffList.Count; i++)
        {
            var buff = m_BuffList[i];
            buff.Update(delta);
            if (buff.IsDead)
                m_RemoveBuffList.Add(buff);
        }
        if (m_RemoveBuffList.Count == 0)
            return;

        for (int i = 0; i < m_RemoveBuffList.Count; i++)
            RemoveBuff(m_RemoveBuffList[i]);
        m_RemoveBuffList.Clear();
        FilterCoexitBuff();
    }

    public void ActorBeHit(BattleUnit? caster)
    {
        for (int i = 0; i < m_BuffList.Count; i++)
            m_BuffList[i].OnBehit(caster);
    }

    /// <summary>Ends the buffs that go with their caster.</summary>
    public void SceneUnitDead(int entityId)
    {
        for (int i = 0; i < m_BuffList.Count; i++)
        {
            if (m_BuffList[i] is { IsDeadWithCaster: true } buff && buff.caster.EntityIndex == entityId)
                buff.SetDead(false);
        }
    }

    /// <summary>Tells the owners of halos that a buff of an actor whom they reach was switched on or off.</summary>
    public void HandleBuffHaloBaseLogic(BaseBuff buff, bool isEnable)
    {
        var ownerEvent = isEnable ? BATTLE_UNIT_EVENT.BuffEnableInformHalo : BATTLE_UNIT_EVENT.BuffDisableInformHalo;
        GetHaloOwner(buff)?.EventDispatcher.SendLogicEvent(ownerEvent, m_Actor.EntityIndex, buff.configId);

        List<BattleActor>? owners = null;
        foreach (var existing in m_BuffList)
        {
            if (GetHaloOwner(existing) is not { BuffController.IsVisited: false } owner)
                continue;
            owners ??= ObjectPool<List<BattleActor>>.Alloc();
            owners.Add(owner);
            owner.BuffController.IsVisited = true;
        }
        if (owners == null)
            return;
        foreach (var owner in owners)
            owner.BuffController.IsVisited = false;

        var targetEvent = isEnable ? BATTLE_UNIT_EVENT.OnHaloTargetBuffEnable : BATTLE_UNIT_EVENT.OnHaloTargetBuffDisable;
        foreach (var owner in owners)
            owner.EventDispatcher.SendLogicEvent(targetEvent, m_Actor.EntityIndex, buff.configId);
        ObjectPool<List<BattleActor>>.Free(owners);
    }

    public void RemoveBuffWithIds(ReadOnlySpan<int> idList)
    {
        for (int i = 0; i < m_BuffList.Count; i++)
        {
            if (idList.Contains(m_BuffList[i].configId))
                m_BuffList[i].ForceFinish();
        }
    }

    /// <summary>Ends the last so many buffs of that id; those that have ended already count too.</summary>
    public void RemoveBuffWithId(int configId, int count)
    {
        for (int i = m_BuffList.Count - 1; i >= 0 && count > 0; i--)
        {
            if (i >= m_BuffList.Count || m_BuffList[i].configId != configId)
                continue;
            m_BuffList[i].ForceFinish();
            count--;
        }
    }

    public void RemoveBuffWithIdsAndCasterId(ReadOnlySpan<int> idList, int casterId)
    {
        for (int i = 0; i < m_BuffList.Count; i++)
        {
            var buff = m_BuffList[i];
            if (idList.Contains(buff.configId) && buff.caster.EntityIndex == casterId)
                buff.ForceFinish();
        }
    }

    /// <summary>Caster 0 stands for anybody.</summary>
    public void RemoveBuffWithType(IList<int>? typeList, int casterId)
    {
        for (int i = 0; typeList != null && i < m_BuffList.Count; i++)
        {
            var buff = m_BuffList[i];
            if (typeList.Contains((int)buff.buffType) && (casterId == 0 || buff.caster.EntityIndex == casterId))
                buff.ForceFinish();
        }
    }

    public void RemoveBuffWithCategory(int category)
    {
        for (int i = 0; i < m_BuffList.Count; i++)
        {
            if ((int)m_BuffList[i].Category == category)
                m_BuffList[i].ForceFinish();
        }
    }

    /// <summary>Ends one buff for each id of the list.</summary>
    public void SetBuffsDead(IList<int>? buffList)
    {
        int searchIndex = 0;
        for (int i = 0; i < buffList?.Count; i++)
        {
            // The next of the same id can only stand behind the last.
            if (i > 0 && buffList[i] != buffList[i - 1])
                searchIndex = 0;
            while (searchIndex < m_BuffList.Count && (m_BuffList[searchIndex].IsDead || m_BuffList[searchIndex].configId != buffList[i]))
                searchIndex++;
            if (searchIndex < m_BuffList.Count)
                m_BuffList[searchIndex].SetDead(false);
        }
    }

    /// <summary>Takes a buff off the actor at once.</summary>
    public void RemoveBuff(BaseBuff buff)
    {
        if (!m_BuffList.Remove(buff))
            return;
        buff.OnRemoved();
        m_Actor.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnBuffRemoved, buff.configId, (int)buff.buffType, buff.caster.EntityIndex);
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.UnitRemoveBuff, m_Actor.EntityIndex, buff.configId);
    }

    public void DeadRemoveAllBuffs()
    {
        AddedUniBuffList.Clear();
        PlayEndEffectsOnDeath();
        ForceRemoveAllBuffs();
        m_SkillBuffExtValue.Clear();
    }

    /// <summary>Takes every buff off at once. What a listener offers meanwhile is refused, so the actor ends without any.</summary>
    public void ForceRemoveAllBuffs()
    {
        bool wasRemovingAll = _isRemovingAll;
        _isRemovingAll = true;
        for (int i = 0; i < m_BuffList.Count; i++)
            m_BuffList[i].ForceFinish();
        while (m_BuffList.Count > 0)
            RemoveBuff(m_BuffList[0]);
        _isRemovingAll = wasRemovingAll;
    }

    public void Dispose()
    {
        ForceRemoveAllBuffs();
        AddedUniBuffList.Clear();
        m_SkillBuffExtValue.Clear();
        m_casterExtraDamage.Clear();
    }

    private static BattleActor? GetHaloOwner(BaseBuff buff) => buff.HaloBase is { IsDead: false } halo && halo.victim.IsAlive() ? halo.victim : null;
}
