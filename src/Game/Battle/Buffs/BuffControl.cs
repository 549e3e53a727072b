using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Units;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Buffs;

/// <summary>Manages the buffs of an actor.</summary>
/// <remarks>
/// Buffs that have ended stay in the list until UpdateLogic removes them. Loops that call buff methods must iterate by index, because these calls can change
/// the list.
/// </remarks>
public sealed partial class BuffControl(BattleActor actor)
{
    private readonly BattleActor m_Actor = actor;
    private readonly List<BaseBuff> m_BuffList = new(8);
    private readonly List<BaseBuff> m_RemoveBuffList = new(4);
    private bool _isRemovingAll;

    public BattleActor Actor => m_Actor;

    /// <summary>
    /// Set during an aura search if this actor has already been found and must not be added again. Each search must clear the flag when it is done.
    /// </summary>
    internal bool IsExcludedFromCurrentAuraSearch { get; set; }

    public void UpdateLogic(int delta)
    {
        BuffPool.RecycleReleased();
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

    /// <summary>Notifies all buffs that the actor has survived a hit, which may also have healed it.</summary>
    public void ActorBeHit(BattleUnit? caster, bool isDamage)
    {
        for (int i = 0; i < m_BuffList.Count; i++)
            m_BuffList[i].OnBehit(caster, isDamage);
    }

    /// <summary>Called when a unit dies. Ends the buffs that this unit has cast on the actor, if they are configured to end when their caster dies.</summary>
    public void SceneUnitDead(int entityId)
    {
        for (int i = 0; i < m_BuffList.Count; i++)
        {
            if (m_BuffList[i] is { IsDeadWithCaster: true } buff && buff.caster.EntityIndex == entityId)
                buff.SetDead(false);
        }
    }

    /// <summary>Called when a buff on this actor is enabled or disabled. Notifies the owners of all auras that affect the actor.</summary>
    public void HandleBuffHaloBaseLogic(BaseBuff buff, bool isEnable)
    {
        var ownerEvent = isEnable ? BATTLE_UNIT_EVENT.BuffEnableInformHalo : BATTLE_UNIT_EVENT.BuffDisableInformHalo;
        GetAuraOwner(buff)?.EventDispatcher.SendLogicEvent(ownerEvent, m_Actor.EntityIndex, buff.configId);

        List<BattleActor>? owners = null;
        foreach (var existing in m_BuffList)
        {
            if (GetAuraOwner(existing) is not { BuffController.IsExcludedFromCurrentAuraSearch: false } owner)
                continue;
            owners ??= ObjectPool<List<BattleActor>>.Alloc();
            owners.Add(owner);
            owner.BuffController.IsExcludedFromCurrentAuraSearch = true;
        }
        if (owners == null)
            return;
        foreach (var owner in owners)
            owner.BuffController.IsExcludedFromCurrentAuraSearch = false;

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

    /// <summary>Removes at most <paramref name="count"/> buffs with the given id, most recent first.</summary>
    public void RemoveBuffWithId(int configId, int count)
    {
        for (int i = m_BuffList.Count - 1; i >= 0 && count > 0; i--)
        {
            if (i >= m_BuffList.Count || m_BuffList[i].configId != configId)
                continue;
            m_BuffList[i].ForceFinish();
            count--; // also counts buffs that had already ended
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

    /// <summary>Ends all buffs of the given types that were applied by the given caster, or by any caster if casterId is 0.</summary>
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

    /// <summary>Ends one buff for each id in the list. If an id is listed several times, ends that many buffs with this id.</summary>
    public void SetBuffsDead(IList<int>? buffList)
    {
        int searchIndex = 0;
        for (int i = 0; i < buffList?.Count; i++)
        {
            // Restart the search if the id has changed. For a repeated id, continue after the previous match.
            if (i > 0 && buffList[i] != buffList[i - 1])
                searchIndex = 0;
            while (searchIndex < m_BuffList.Count && (m_BuffList[searchIndex].IsDead || m_BuffList[searchIndex].configId != buffList[i]))
                searchIndex++;
            if (searchIndex < m_BuffList.Count)
                m_BuffList[searchIndex].SetDead(false);
        }
    }

    /// <summary>Removes a buff immediately.</summary>
    public void RemoveBuff(BaseBuff buff)
    {
        if (!m_BuffList.Remove(buff))
            return;
        buff.OnRemoved();
        m_Actor.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnBuffRemoved, buff.configId, (int)buff.buffType, buff.caster.EntityIndex);
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.UnitRemoveBuff, m_Actor.EntityIndex, buff.configId);
    }

    /// <summary>Removes all buffs when the actor dies, is revived or is reset. Some types of buffs play their end effect.</summary>
    public void DeadRemoveAllBuffs()
    {
        AddedUniBuffList.Clear();
        PlayEndEffectsOnDeath();
        ForceRemoveAllBuffs();
        m_SkillBuffExtValue.Clear();
    }

    /// <summary>Removes all buffs immediately. Listeners cannot add new buffs during the removal.</summary>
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

    /// <summary>Ends the scripts of buffs that have ended, but stay in the list until the next logic step.</summary>
    internal void EndScriptsOfDeadBuffs()
    {
        for (int i = 0; i < m_BuffList.Count; i++)
            if (m_BuffList[i].IsDead)
                m_BuffList[i].ClosePandora();
    }

    /// <summary>Unused. Removes all buffs and clears the stored buff data.</summary>
    public void Dispose()
    {
        ForceRemoveAllBuffs();
        AddedUniBuffList.Clear();
        m_SkillBuffExtValue.Clear();
        m_casterExtraDamage.Clear();
    }

    private static BattleActor? GetAuraOwner(BaseBuff buff) => buff.HaloBase is { IsDead: false } halo && halo.victim.IsAlive() ? halo.victim : null;
}
