using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Scene;

// Who is in the region, and when it fires on them.
public partial class BattleRegion
{
    private readonly List<BattleEntity> m_InnerList = [];

    /// <summary>When the region last fired on a unit, by <see cref="_activeTimeMs"/>.</summary>
    private readonly Dictionary<BattleEntity, int> m_TriggerEntityDic = [];

    /// <summary>The clock of the units' repeats, in ms. It stands still while the region is inactive.</summary>
    private int _activeTimeMs;

    /// <summary>An endless region rests in the step after it became active. Who comes in then enters a step later: a door would never take him.</summary>
    private bool IsSkippingStep =>
        isActive && m_IsUnlimitTrigger && !m_IsAloneTrigger && !canCheckCommonTrigger && IsTriggeredBy(LevelSceneRegionTriggerType.Enter);

    /// <summary>How a unit stands to the region in this step, and whether that sets it off.</summary>
    public virtual LevelSceneRegionTriggerType CheckTrigger(BattleUnit unit, out bool isTrigger)
    {
        isTrigger = false;
        if ((!m_IsUnlimitTrigger && m_TriggerCount <= 0) || !canActive || !unit.IsAlive() || !IsTarget(unit))
            return LevelSceneRegionTriggerType.Nothing;

        switch (IsInRegion(unit.GetPosition()), InRange(unit))
        {
            case (true, true):
                isTrigger = IsTriggeredBy(LevelSceneRegionTriggerType.Inside) && TryTrigger(unit);
                return LevelSceneRegionTriggerType.Inside;
            case (true, false) when IsSkippingStep:
                return LevelSceneRegionTriggerType.Nothing;
            case (true, false):
                isTrigger = OnUnitEnter(unit);
                return LevelSceneRegionTriggerType.Enter;
            case (false, true):
                isTrigger = OnUnitExit(unit);
                return LevelSceneRegionTriggerType.Exit;
            default:
                return LevelSceneRegionTriggerType.Nothing;
        }
    }

    /// <summary>Edges count. A rectangle lies along the axes, however the region is turned.</summary>
    public bool IsInRegion(FVector3 pos)
    {
        // The walk grid lets heroes stand a little beyond two edges of the room. Who stands there stands in the door at that edge.
        if (IsDoor)
            pos = new FVector3(Math.Max(pos.x, CurScene.BlockData.GetMinX()), pos.y, Math.Max(pos.z, CurScene.BlockData.GetMinZ()));
        var offset = m_Position - pos;
        return RegionData.regionShape switch
        {
            LevelSceneRegionType.Rectangle => Math.Abs(offset.x) <= m_TriggerSize.x / 2 && Math.Abs(offset.z) <= m_TriggerSize.y / 2,
            LevelSceneRegionType.Circle => Math.Abs(offset.x) <= m_Radius.x && offset.magnitude2D <= m_Radius.x,
            _ => false,
        };
    }

    public bool InRange(BattleUnit unit) => m_InnerList.Contains(unit);

    /// <summary>Forgets an entity, without any event.</summary>
    public void RemoveTriggeredEntity(BattleEntity entity)
    {
        m_TriggerEntityDic.Remove(entity);
        m_InnerList.Remove(entity);
    }

    /// <summary>Who has died or left the battle does not walk out, so nobody else would tell.</summary>
    private void RemoveAbsentUnits()
    {
        bool wasEmpty = m_InnerList.Count == 0;
        for (int i = m_InnerList.Count - 1; i >= 0; i--)
            if (!CurScene.IsPresent(m_InnerList[i]))
                m_InnerList.RemoveAt(i);
        foreach (var (entity, _) in m_TriggerEntityDic)
            if (!CurScene.IsPresent(entity))
                m_TriggerEntityDic.Remove(entity);
        if (!wasEmpty && m_InnerList.Count == 0)
            StartReset();
    }

    private bool OnUnitEnter(BattleUnit unit)
    {
        m_InnerList.Add(unit);
        if (!IsTriggeredBy(LevelSceneRegionTriggerType.Enter))
            return false;
        isRegionWaitReset = false;
        if (!isActive)
            StartTriggerPeriod();
        bool isTriggered = TryTrigger(unit);
        if (isTriggered)
            Activate();
        EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnEnterBattleRegion, unit.EntityIndex);
        return isTriggered;
    }

    private bool OnUnitExit(BattleUnit unit)
    {
        m_InnerList.Remove(unit);
        // Leaving a common region counts also between two of its periods.
        bool isTrigger = IsTriggeredBy(LevelSceneRegionTriggerType.Exit) && (TryTrigger(unit) || !m_IsAloneTrigger);
        if (m_InnerList.Count == 0)
            StartReset();
        EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnExitBattleRegion, unit.EntityIndex);
        return isTrigger;
    }

    private bool IsTriggeredBy(LevelSceneRegionTriggerType contact) => m_TriggerType == contact || m_TriggerType == LevelSceneRegionTriggerType.All;

    /// <summary>Fires when it is due. The hit is the owner's: without one, nothing happens to the unit.</summary>
    private bool TryTrigger(BattleUnit unit)
    {
        if (m_IsAloneTrigger)
        {
            if (m_TriggerEntityDic.TryGetValue(unit, out int lastTriggerTime) && _activeTimeMs - lastTriggerTime < RegionConfig.repeatTime)
                return false;
            m_TriggerEntityDic[unit] = _activeTimeMs;
        }
        else if (!canCheckCommonTrigger)
        {
            return false;
        }
        if (FindOwner() is { } owner && RegionConfig.effectId != 0)
            owner.OnHitTarget(AttackInfoFactory.DamageAttack(owner, unit, this, HIT_SOURCE.Region, RegionConfig.effectId));
        return true;
    }

    private bool IsTarget(BattleUnit unit)
    {
        var targets = (RegionTargetType)RegionConfig.regionTargetType;
        if (targets == RegionTargetType.All || FindOwner() is not { } owner)
            return true;
        if (targets == RegionTargetType.EnemyAll)
            return owner.IsEnemy(unit);
        if (!owner.IsFriend(unit))
            return false;
        if (owner.Type != ENTITY_TYPE.Hero || unit is not BattleMonster monster)
            return true;
        return monster.monsterType == MONSTER_TYPE.JobSummon && (targets == RegionTargetType.FriendAll || monster.MasterId == MasterId);
    }

    private BattleUnit? FindOwner() => HasMaster() ? CurScene.GetUnit<BattleUnit>(MasterId) : null;

    private void ClearUnits()
    {
        m_InnerList.Clear();
        m_TriggerEntityDic.Clear();
    }
}
