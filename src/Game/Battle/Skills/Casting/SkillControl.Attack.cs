using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Skills;

// Hit detection for the hitboxes of a skill.
public partial class SkillControl
{
    private readonly List<BattleUnit> m_EnemyListRef = [];
    private readonly List<BattleUnit> m_SingleBoxHitList = [];
    private readonly List<BattleUnit> _unitsHitByHitbox = []; // includes hits that heal or buff
    private readonly List<BattleUnit> _unitsDamagedByHitbox = []; // unlike m_SingleBoxHitList, does not include units that dodged or blocked the hit
    private readonly List<(int Group, int EntityId)> _hitboxGroupHits = [];
    private readonly List<GrabTag> _grabTags = []; // cleared and reused

    /// <summary>The units damaged by hitboxes in the current frame. Units that dodged or blocked the hit are not included.</summary>
    public List<BattleUnit> m_HurtTargetList { get; } = [];
    /// <summary>How many damaging hits the current cast landed in the most recent frame that had any. 0 if it has not landed any yet.</summary>
    public int m_LastHurtCount { get; private set; }

    /// <summary>Allows all hitbox groups to hit the same units again.</summary>
    public void ResetAttackBoxGroup() => _hitboxGroupHits.Clear();

    public void AddToGrabTag(string tag, int entityId)
    {
        var entityIds = FindOrAddGrabTag(tag).EntityIds;
        if (!entityIds.Contains(entityId))
            entityIds.Add(entityId);
    }

    /// <summary>Returns the ids of the units stored under the given tag, or null if there are none. The tag is case-insensitive.</summary>
    public List<int>? GetGrabTagList(string? tag) => FindGrabTag(tag) is { EntityIds: { Count: > 0 } entityIds } ? entityIds : null;

    /// <summary>Returns whether grabs can include the tagged unit. They leave out units that dodged or blocked every hit with this tag.</summary>
    internal bool CanGrabTaggedUnit(string tag, int entityId) => FindGrabTag(tag)?.DodgingEntityIds.Contains(entityId) != true;

    public void CalcAttackDetection()
    {
        m_HurtTargetList.Clear();
        if (m_CurSkillActionFrameData is not { } slot)
            return;
        foreach (var box in slot.attackDatas)
        {
            CollectHitCandidates(box);
            HitUnitsInBox(box);
            if (WasSkillInterrupted)
                return;
            TagHitUnits(box);
            if (m_SingleBoxHitList.Count == 0)
                m_Actor.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.AttackBoxHitEmpty);
            if (WasSkillInterrupted)
                return;
        }
    }

    /// <summary>Whether the skill was interrupted during hit detection. Switching to a follow-up timeline does not count.</summary>
    private bool WasSkillInterrupted => m_CurSkillActionFrameData == null;

    private void CollectHitCandidates(FBoxData box)
    {
        m_SingleBoxHitList.Clear();
        _unitsHitByHitbox.Clear();
        _unitsDamagedByHitbox.Clear();
        bool isConfused = m_Actor.BuffController.HasBuff((int)BUFF_TYPE.Chaos);
        m_Actor.CurScene.GetAttackTargets(m_Actor, m_EnemyListRef, isConfused ? EFFECT_TARGET_TYPE.None : box.hurtType);
        BattleHelper.FilterAttackBoxType(m_EnemyListRef, box.targetType, GetGrabTagList(box.attackTag));
        BattleHelper.SortList(m_EnemyListRef, box.sortType, GetTagPosition(box.sortPosTag, m_Actor.GetPosition()));
    }

    private void HitUnitsInBox(FBoxData box)
    {
        var origin = m_Actor.GetPosition();
        bool facesLeft = m_Actor.GetFaceDirection() < 0;
        var hitType = GetHitOutputType(box);
        var worldBox = box.box.GetWorldAttackBox(m_Actor, GetTagPosition(box.boxTag, origin), facesLeft);
        BattleView.Units.ShowAttackBox(worldBox, isProjectile: false);
        int directHits = 0;
        for (int i = 0; i < m_EnemyListRef.Count && !WasSkillInterrupted; i++)
        {
            var unit = m_EnemyListRef[i];
            if (!worldBox.Intersects(unit.GetWorldHurtBox()) || _unitsHitByHitbox.Contains(unit) || !CanHitUnit(unit, box, hitType))
                continue;
            bool canBeHit = unit.StateController.CanBeHit();
            if (HitUnit(unit, box, hitType))
                directHits++;
            if (canBeHit && box.isSubCheck)
                HitNearbyUnits(unit, box, hitType);
            if (box.attackNum >= 1 && directHits >= box.attackNum)
                return;
            // Recalculate the box, because the hit may have changed its position or the caster's attack range.
            worldBox = box.box.GetWorldAttackBox(m_Actor, GetTagPosition(box.boxTag, origin), facesLeft);
        }
    }

    private void HitNearbyUnits(BattleUnit centre, FBoxData box, HIT_OUTPUT_TYPE hitType)
    {
        for (int i = 0; i < m_EnemyListRef.Count && !WasSkillInterrupted; i++)
        {
            var unit = m_EnemyListRef[i];
            if (unit != centre && unit.GetPosition().Distance2D(centre.GetPosition()) < box.subCheckRange && CanHitUnit(unit, box, hitType))
                HitUnit(unit, box, hitType);
        }
    }

    private bool CanHitUnit(BattleUnit unit, FBoxData box, HIT_OUTPUT_TYPE hitType) =>
        !(box.isGroup && _hitboxGroupHits.Contains((box.groupId, unit.EntityIndex))) && m_Actor.CanAttackTarget(unit, hitType);

    /// <summary>Hits the unit with the current skill. Returns false if the unit is invulnerable or the hitbox does not deal damage.</summary>
    private bool HitUnit(BattleUnit unit, FBoxData box, HIT_OUTPUT_TYPE hitType)
    {
        bool canBeHit = unit.StateController.CanBeHit(), isDamage = canBeHit && hitType == HIT_OUTPUT_TYPE.DAMAGE;
        if (isDamage)
        {
            m_HurtTargetList.Add(unit);
            m_SingleBoxHitList.Add(unit);
        }
        if (canBeHit || hitType == HIT_OUTPUT_TYPE.REINFORCE)
        {
            _unitsHitByHitbox.Add(unit);
            if (box.isGroup)
                _hitboxGroupHits.Add((box.groupId, unit.EntityIndex));
        }
        bool hasLanded = m_Actor.OnHitTarget(AttackInfoFactory.ActorSkillFrameAttack(m_Actor, unit, m_CurFreeSkill, box));
        if (isDamage && hasLanded)
        {
            _unitsDamagedByHitbox.Add(unit);
            m_LastHurtCount = m_HurtTargetList.Count;
        }
        else if (isDamage && m_HurtTargetList.LastIndexOf(unit) is >= 0 and var index)
        {
            m_HurtTargetList.RemoveAt(index);
        }
        return isDamage;
    }

    private void TagHitUnits(FBoxData box)
    {
        if (box.tagPos != null && m_SingleBoxHitList.Count > 0)
            m_Actor.SetTagPos(box.tagPos, m_SingleBoxHitList[0].GetPosition());
        if (box.grabTag == null)
            return;
        var tag = FindOrAddGrabTag(box.grabTag);
        foreach (var unit in m_SingleBoxHitList)
        {
            if (_unitsDamagedByHitbox.Contains(unit))
                tag.DodgingEntityIds.Remove(unit.EntityIndex);
            else if (!tag.EntityIds.Contains(unit.EntityIndex))
                tag.DodgingEntityIds.Add(unit.EntityIndex);
            AddToGrabTag(box.grabTag, unit.EntityIndex);
        }
    }

    private static HIT_OUTPUT_TYPE GetHitOutputType(FBoxData box)
    {
        if (DataManager.GetContainer<BattleEffectsConfig>().GetData(box.hurtId) is { } effect)
            return (HIT_OUTPUT_TYPE)effect.hitOutput;
        GameLog.LogErrorFormat("attack box BattleEffectConfig is null, id: {0}", box.hurtId);
        return HIT_OUTPUT_TYPE.DAMAGE;
    }

    /// <summary>
    /// Returns the position stored under a tag, or the caster's position if the tag does not exist. If the tag is null, returns defaultPosition.
    /// </summary>
    private FVector3 GetTagPosition(string? tag, FVector3 defaultPosition)
    {
        if (tag == null)
            return defaultPosition;
        m_Actor.GetTagPos(tag, out var position);
        return position;
    }

    private GrabTag? FindGrabTag(string? name)
    {
        foreach (var tag in _grabTags)
            if (tag.Name.Equals(name, StringComparison.OrdinalIgnoreCase))
                return tag;
        return null;
    }

    private GrabTag FindOrAddGrabTag(string name)
    {
        if (FindGrabTag(name) is not { } tag)
            _grabTags.Add(tag = new GrabTag(name));
        return tag;
    }

    private void ClearGrabTags()
    {
        foreach (var tag in _grabTags)
        {
            tag.EntityIds.Clear();
            tag.DodgingEntityIds.Clear();
        }
    }

    /// <summary>The units that were hit by the hitboxes with the same tag.</summary>
    private sealed class GrabTag(string name)
    {
        public readonly string Name = name;
        public readonly List<int> EntityIds = [];

        /// <summary>The units that dodged or blocked every hit with this tag.</summary>
        public readonly List<int> DodgingEntityIds = [];
    }
}
