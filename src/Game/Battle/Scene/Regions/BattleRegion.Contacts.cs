using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.LevelFiles;

namespace Frameward.Game.Battle.Scene;

// Tracks which units are inside the region, and triggers the region when they enter, stay or leave.
public partial class BattleRegion
{
    /// <summary>The minimum time for which a hero must walk to be taken to another room by a portal that has opened around it, in ms.</summary>
    /// <remarks>If a hero dodges in the direction of the stick, it first walks there for one or two logic steps.</remarks>
    private const int MinWalkMs = 80;

    /// <summary>The same time for a hero that casts skills while the stick is held. It is longer, because players also use the stick to aim.</summary>
    private const int MinWalkMsDuringSkill = 400;

    /// <summary>The units inside the region.</summary>
    private readonly List<BattleEntity> m_InnerList = [];

    /// <summary>The value of <see cref="_activeTimeMs"/> when each unit last triggered the region.</summary>
    private readonly Dictionary<BattleEntity, int> m_TriggerEntityDic = [];

    /// <summary>
    /// How long each hero who was inside this portal when it opened has been walking, in ms. Once the hero has walked long enough, the value stays at
    /// <see cref="MinWalkMsDuringSkill"/> or above.
    /// </summary>
    private readonly Dictionary<BattleEntity, int> _walkTimesSinceOpening = [];

    /// <summary>How long the region has been active, in ms. Only updated if the region has a separate trigger interval for each unit.</summary>
    private int _activeTimeMs;

    /// <summary>
    /// Whether units that enter the region now are ignored until the next logic step. Only true for one step, right after the region is first activated.
    /// </summary>
    private bool IsEntryDelayed =>
        isActive && m_IsUnlimitTrigger && !m_IsAloneTrigger && !canCheckCommonTrigger && IsTriggeredBy(LevelSceneRegionTriggerType.Enter);

    /// <summary>Returns whether the unit enters, leaves or stays inside the region in this step, and whether this triggers the region.</summary>
    public virtual LevelSceneRegionTriggerType CheckTrigger(BattleUnit unit, out bool isTrigger)
    {
        isTrigger = false;
        if (!m_IsUnlimitTrigger && m_TriggerCount <= 0)
        {
            // The region has used up its triggers, but still becomes inactive when it is empty.
            if (!IsInRegion(unit.GetPosition()) && m_InnerList.Remove(unit) && m_InnerList.Count == 0)
                OnBecameEmpty();
            return LevelSceneRegionTriggerType.Nothing;
        }
        if (!canActive || !unit.IsAlive() || !IsTarget(unit))
            return LevelSceneRegionTriggerType.Nothing;

        switch (IsInRegion(unit.GetPosition()) && CurScene.IsReachableFromLayer(GetSceneTag(), unit), InRange(unit))
        {
            case (true, true):
                isTrigger = IsTriggeredBy(LevelSceneRegionTriggerType.Inside) && TryTrigger(unit);
                return LevelSceneRegionTriggerType.Inside;
            case (true, false) when IsEntryDelayed:
                return LevelSceneRegionTriggerType.Nothing;
            case (true, false):
                isTrigger = HandleUnitEntry(unit);
                return LevelSceneRegionTriggerType.Enter;
            case (false, true):
                isTrigger = HandleUnitExit(unit);
                return LevelSceneRegionTriggerType.Exit;
            default:
                return LevelSceneRegionTriggerType.Nothing;
        }
    }

    /// <summary>Returns whether a position is inside the region or on its edge. The rotation of the region is ignored.</summary>
    public bool IsInRegion(FVector3 pos)
    {
        // Heroes can stand slightly beyond the minimum x and z of the navigation grid. Clamp their position, so that they can reach portals at these edges.
        if (IsPortalOrAiDestination)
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

    /// <summary>Records which heroes are inside a new portal. The portal does not take them to another room before one of them has walked.</summary>
    internal void RecordHeroesAtOpening(List<BattleHero> heroes)
    {
        foreach (var hero in heroes)
            if (IsInRegion(hero.GetPosition()))
                _walkTimesSinceOpening[hero] = 0;
    }

    /// <summary>Treats the hero as if it had walked since the portal opened.</summary>
    internal void ForgetHeroAtOpening(BattleHero hero) => _walkTimesSinceOpening.Remove(hero);

    /// <summary>
    /// Returns whether one of the living heroes at this portal has walked since the portal opened. While a player's hero has not walked, bots do not count,
    /// because they follow the player to the portal.
    /// </summary>
    internal bool HasHeroWalkedSinceOpening()
    {
        bool hasBotWalked = false, isPlayerWaiting = false;
        foreach (var hero in CurScene.GetAllHeros())
        {
            if (!hero.IsAlive() || hero.BattleDoor != this)
                continue;
            if (hero.PlayerData is { IsRobot: true })
                hasBotWalked |= HasWalkedSinceOpening(hero);
            else if (HasWalkedSinceOpening(hero))
                return true;
            else
                isPlayerWaiting = true;
        }
        return hasBotWalked && !isPlayerWaiting;
    }

    /// <summary>Removes an entity from the region without raising an exit event.</summary>
    public void RemoveTriggeredEntity(BattleEntity entity)
    {
        m_TriggerEntityDic.Remove(entity);
        m_InnerList.Remove(entity);
        _walkTimesSinceOpening.Remove(entity);
    }

    /// <summary>Removes units that died or left the battle. No exit event is raised for them.</summary>
    private void RemoveDeadAndInactiveUnits()
    {
        bool wasEmpty = m_InnerList.Count == 0;
        for (int i = m_InnerList.Count - 1; i >= 0; i--)
            if (!CurScene.IsAliveAndInBattle(m_InnerList[i]))
                m_InnerList.RemoveAt(i);
        foreach (var (entity, _) in m_TriggerEntityDic)
            if (!CurScene.IsAliveAndInBattle(entity))
                m_TriggerEntityDic.Remove(entity);
        if (!wasEmpty && m_InnerList.Count == 0)
            OnBecameEmpty();
    }

    /// <summary>
    /// Returns whether a hero has walked since this portal opened. Does not count a hero who is walking away from the neighbouring room, because this hero is
    /// about to leave the portal.
    /// </summary>
    private bool HasWalkedSinceOpening(BattleHero hero) => !_walkTimesSinceOpening.TryGetValue(hero, out int time)
        || time >= MinWalkMsDuringSkill && !(hero.IsWillMove() && hero.IsHeadingAwayFrom(GetDir()));

    /// <summary>
    /// Updates how long the heroes have been walking. Attacks, dodges and pushes also move a hero, but do not count. A hero who walks against a wall does not
    /// move, but counts.
    /// </summary>
    private void UpdateWalkTimes(int delta)
    {
        if (_walkTimesSinceOpening.Count == 0)
            return;
        foreach (var hero in CurScene.GetAllHeros())
        {
            if (!_walkTimesSinceOpening.TryGetValue(hero, out int time) || time >= MinWalkMsDuringSkill)
                continue;
            bool isCasting = hero.SkillController.IsInSkillState();
            time = hero.IsWillMove() && !(isCasting && hero.IsHeadingAwayFrom(GetDir())) ? time + delta : 0;
            _walkTimesSinceOpening[hero] = time >= MinWalkMs && !isCasting ? MinWalkMsDuringSkill : time;
        }
    }

    private bool HandleUnitEntry(BattleUnit unit)
    {
        m_InnerList.Add(unit);
        if (!IsTriggeredBy(LevelSceneRegionTriggerType.Enter))
            return false;
        isRegionWaitReset = false;
        // The shared trigger cooldown only applies while the region is active.
        if (!isActive)
            ClearTriggerCooldown();
        bool isTriggered = TryTrigger(unit);
        if (isTriggered)
            Activate();
        EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnEnterBattleRegion, unit.EntityIndex);
        return isTriggered;
    }

    private bool HandleUnitExit(BattleUnit unit)
    {
        m_InnerList.Remove(unit);
        _walkTimesSinceOpening.Remove(unit);
        // If the trigger cooldown is shared by all units, exit triggers ignore it.
        bool isTrigger = IsTriggeredBy(LevelSceneRegionTriggerType.Exit) && (TryTrigger(unit) || !m_IsAloneTrigger);
        if (m_InnerList.Count == 0)
            OnBecameEmpty();
        EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnExitBattleRegion, unit.EntityIndex);
        return isTrigger;
    }

    private bool IsTriggeredBy(LevelSceneRegionTriggerType contact) => m_TriggerType == contact || m_TriggerType == LevelSceneRegionTriggerType.All;

    /// <summary>Triggers the region for the unit. Returns false if the region is still on cooldown.</summary>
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

    private void ClearTrackedUnits()
    {
        m_InnerList.Clear();
        m_TriggerEntityDic.Clear();
    }
}
