using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.View;
using Frameward.Game.SkillFiles;

namespace Frameward.Game.Battle.Skills.Elements;

/// <summary>Grabs the units hit by the skill, moves them, and releases them at the end.</summary>
/// <remarks>Event listeners may change the lists of grabbed units, so the lists are iterated by index and rechecked after each event.</remarks>
public sealed partial class SkillActionGrab : SkillAction<SkillActionFrameGrabData>
{
    /// <summary>The grabbed units, in the order in which they were grabbed.</summary>
    private readonly List<BattleActor> targets = [];

    private readonly Dictionary<BattleActor, FVector3> m_StartPosDic = [];

    /// <summary>The entity ids of units that this element can no longer grab, because another skill has grabbed them with a higher grab level.</summary>
    private readonly List<int> m_ExcludeList = [];

    /// <summary>The entity ids of units that were grabbed in the current frame.</summary>
    private readonly List<int> m_NewCacheList = [];

    private readonly List<BattleUnit> _taggedUnitBuffer = [];
    private LogicEventHandler? _eventHandler;
    private bool _isListeningForGrabs;

    public override bool ShouldEndBeforeLoopRestart => true;

    public int GetGrabLevel() => m_Data.grabLevel;

    /// <summary>Returns the name of the timeline to play if no unit was hit.</summary>
    public string? GetEmptyGrabActionName() => m_Data.emptyGrabChangeAction;

    /// <summary>Returns whether the AI of a grabbed monster will be enabled when the monster is released. Returns true for all other units.</summary>
    public bool GetCacheAi(int entityId) => FindGrabbedMonster(entityId)?.cacheAi ?? true;

    /// <summary>Suspends or resumes the AI of a monster while it is grabbed.</summary>
    public void SetCacheAi(int entityId, bool aiEnable) => FindGrabbedMonster(entityId)?.IsAiSuspendedByGrab = !aiEnable;

    public override void StartAction(int frameIndex)
    {
        m_CasterGrabPos = m_Actor.GetPosition();
        if (IsEmptyGrabBreak(frameIndex))
            return;
        _isListeningForGrabs = true;
        LogicEventDispatcher.Instance.AddListener(LOGICEVENT_TYPE.ActorBeGrabbed, _eventHandler ??= OnReceiveLogicEvent);
        faceDirection = m_Actor.GetFaceDirection();
        if (m_Data.type == FRAME_GRAB_OPTYPE.GRAB_FOLLOWBIND)
            GrabAllHitUnits(m_Actor.SkillController.m_HurtTargetList);
    }

    /// <summary>Moves the grabbed units. All grab types except GRAB_FOLLOWBIND first try to grab more units.</summary>
    public override void DoAction(int frameIndex)
    {
        // Do not grab units if the element is not playing, because it would not receive the end event that releases them.
        if (!IsPlaying)
            return;
        m_NewCacheList.Clear();
        if (m_Data.type == FRAME_GRAB_OPTYPE.GRAB_FOLLOWBIND)
        {
            FollowBindDoAction(frameIndex);
        }
        else if (!IsEmptyGrabBreak(frameIndex))
        {
            GrabNearestUnits(m_Data.grabTag == null ? m_Actor.SkillController.m_HurtTargetList : FindTaggedUnits(m_Data.grabTag));
            _taggedUnitBuffer.Clear();
            MoveGrabbedUnits();
        }
    }

    public override void EndAction(int frameIndex) => ReleaseGrabbgers();
    public override void BreakAction(int frameIndex) => ReleaseGrabbgers();

    // Releases the units if the caster is disposed during the grab.
    public override void ResetState() => ReleaseGrabbgers();

    /// <summary>Releases a unit from this grab when another skill grabs it.</summary>
    /// <param name="args">The entity id of the grabbed unit and the grab level.</param>
    public void OnReceiveLogicEvent(int eventType, ReadOnlySpan<EventArg> args)
    {
        if (args is not [{ Int: var entityId }, { Int: var level }])
            return;
        if (m_Data.grabLevel < level && !m_ExcludeList.Contains(entityId))
            m_ExcludeList.Add(entityId);
        for (int i = targets.Count - 1; i >= 0; i--)
            if (targets[i].EntityIndex == entityId && GetActiveGrabbedState(targets[i])?.m_AffectAction != this)
                RemoveTarget(targets[i]);
    }

    /// <summary>Releases a single unit immediately, as if the grab had ended.</summary>
    public void ForceReleaseActorGrabed(BattleActor target)
    {
        if (!targets.Remove(target))
            return;
        m_EndTargets.Remove(target);
        (target as BattleMonster)?.IsAiSuspendedByGrab = false; // must come first, because a listener of the release event may grab the unit again
        ReleaseActorGrabed(target);
    }

    /// <summary>
    /// At the configured frame, checks whether the skill's latest hits damaged any unit. If not, ends the skill or switches to another timeline, and returns
    /// true.
    /// </summary>
    private bool IsEmptyGrabBreak(int frame)
    {
        var skillController = m_Actor.SkillController;
        if (!m_Data.isEmptyGrabBreak || frame != m_Data.emptyGrabBreakFrame || skillController.m_LastHurtCount != 0)
            return false;
        if (!string.IsNullOrEmpty(m_Data.emptyGrabChangeAction) && skillController.m_CurFreeSkill is { } skill)
            skill.FreeGrabEmptySkillAction(m_Data.emptyGrabChangeAction);
        else
            skillController.Break(true);
        return true;
    }

    private List<BattleUnit> FindTaggedUnits(string tag)
    {
        if (m_Actor.SkillController.GetGrabTagList(tag) is not { } entityIds)
            return _taggedUnitBuffer;
        foreach (int entityId in entityIds)
            if (m_Actor.CurScene.GetUnit<BattleUnit>(entityId) is { } unit && m_Actor.SkillController.CanGrabTaggedUnit(tag, entityId))
                _taggedUnitBuffer.Add(unit);
        return _taggedUnitBuffer;
    }

    private bool CanGrab(BattleActor unit) => unit.CanBeGrabbed(m_Data.grabLevel) && !m_ExcludeList.Contains(unit.EntityIndex) && !targets.Contains(unit);

    private void GrabNearestUnits(List<BattleUnit> candidates)
    {
        BattleHelper.SortList(candidates, BattleUnitSortType.DistanceNearToFar, m_Actor.GetPosition());
        for (int i = 0; i < candidates.Count && IsPlaying; i++)
        {
            if (candidates[i] is not BattleActor unit || unit.IsDead())
                continue;
            if (!CanGrab(unit))
                continue;
            if (m_Data.HasTargetPositions && m_Data.grabNum > 0 && targets.Count >= m_Data.grabNum)
                return;

            MakeActorGrabed(unit);
            m_NewCacheList.Add(unit.EntityIndex);
            if (m_Data.HasTargetPositions)
                m_ToPosTargets[unit] = ChooseTargetPosition();
        }
    }

    /// <summary>Grabs all units hit in the previous frame. Suspends the AI of the grabbed monsters.</summary>
    private void GrabAllHitUnits(List<BattleUnit> candidates)
    {
        for (int i = candidates.Count - 1; i >= 0; i--)
            if (candidates[i] is not BattleActor unit || !CanGrab(unit))
                candidates.RemoveAt(i);
        for (int i = 0; i < candidates.Count && IsPlaying; i++)
        {
            // Check again, because a unit that was hit by several hitboxes is in the list more than once and may already have been grabbed.
            if (candidates[i] is not BattleActor unit || !CanGrab(unit))
                continue;
            MakeActorGrabed(unit);
            SetCacheAi(unit.EntityIndex, false);
        }
    }

    private BattleMonster? FindGrabbedMonster(int entityId)
    {
        foreach (var unit in targets)
            if (unit.EntityIndex == entityId)
                return unit as BattleMonster;
        return null;
    }

    private void MakeActorGrabed(BattleActor unit)
    {
        targets.Add(unit);
        if (unit.SkillController.CanBeBreakHurt())
            BattleView.Ornament.ImgFloat(m_Actor, unit, unit.Avatar.m_ModelObj, BattleSkillDefine.HUD_HEAD_IMG_BREAKHURT);

        // A unit that is released inside a wall is moved back to the position where it was grabbed. If that position is also inside a wall, use the start
        // position of the previous grab.
        var start = IsInBlockedCell(unit) && GetGrabbedState(unit)?.StartPos is { } previousStart && previousStart != FVector3.zero
            ? previousStart
            : unit.GetPosition();
        unit.ActionStateController.EnterState(ACTION_STATE.BeGrabbed, [], true);
        if (GetActiveGrabbedState(unit) is not { } grabbedState || !targets.Contains(unit))
            return;
        grabbedState.SetStartPos(start);
        grabbedState.SetSkillAction(this);
        m_StartPosDic.TryAdd(unit, start);

        if (!m_Data.isDisableTip)
            BattleView.Ornament.ImgFloat(m_Actor, unit, unit.Avatar.m_ModelObj, BattleSkillDefine.HUD_HEAD_IMG_GRAB);
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.ActorBeGrabbed, unit.EntityIndex, m_Data.grabLevel);
        unit.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnBeGrabSendToPandora, m_Actor.SkillController.m_CurFreeSkill?.UniHash ?? 0);
    }

    /// <summary>Removes a unit from this grab's targets after another grab has taken it over.</summary>
    private void RemoveTarget(BattleActor unit)
    {
        targets.Remove(unit);
        m_ToPosTargets.Remove(unit);
        m_EndTargets.Remove(unit);
    }

    private void ReleaseGrabbgers()
    {
        if (_isListeningForGrabs)
            LogicEventDispatcher.Instance.RemoveListener(LOGICEVENT_TYPE.ActorBeGrabbed, _eventHandler!);
        _isListeningForGrabs = false;
        while (targets.Count > 0)
            ForceReleaseActorGrabed(targets[0]);

        m_StartPosDic.Clear();
        m_ToPosTargets.Clear();
        m_EndTargets.Clear();
        m_ExcludeList.Clear();
        posToBindDic.Clear();
        bindStartDir = FVector3.zero;
    }

    /// <summary>Releases a grabbed unit. If the grab knocks the unit down, this can trigger the unit's last-stand skill (GuiXi).</summary>
    private void ReleaseActorGrabed(BattleActor unit)
    {
        if (m_Data.ShouldKnockDownOnRelease && !unit.IsDead())
            unit.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaBeGrabEnd);
        GetGrabbedState(unit)?.SetStartPos(FVector3.zero);
        // Move dead units out of the wall too, because they may be revived in place.
        if (m_Data.ShouldKnockDownOnRelease && unit.IsExist() && IsInBlockedCell(unit) && m_StartPosDic.TryGetValue(unit, out var start))
            unit.SetPosition(new FVector3(start.x, unit.GetPosition().y, start.z), false);
        // Do not change the state of a unit that is no longer grabbed, because it may already be casting a skill.
        if (unit.IsDead() || GetActiveGrabbedState(unit) is not { } grabbedState)
            return;
        grabbedState.SetSkillAction(null);
        unit.ActionStateController.EnterState(ChooseStateAfterRelease(unit), [], true);
        if (m_Data.ShouldKnockDownOnRelease && unit.IsPrepareFreeGuiXi())
            unit.FreeGuiXiSkill();
    }

    /// <summary>
    /// Returns the action state after the release. Units with no HP left must end up lying on the ground, because that state triggers their death.
    /// </summary>
    private ACTION_STATE ChooseStateAfterRelease(BattleActor unit)
    {
        if (!m_Data.ShouldKnockDownOnRelease && !unit.IsReadyDead())
            return ACTION_STATE.Idle;
        if (unit.IsAboveBirthY())
            return ACTION_STATE.Float;
        bool isThrownDown = unit.GetPosition().y < unit.GetCacheBirthHeight() || m_ToPosTargets.GetValueOrDefault(unit).y < 0;
        return isThrownDown || unit.IsReadyDead() ? ACTION_STATE.Lying : ACTION_STATE.Idle;
    }

    private static BeGrabbedActionState? GetActiveGrabbedState(BattleActor unit) => unit.ActionStateController.GetCurState() as BeGrabbedActionState;

    /// <summary>Returns the unit's <see cref="BeGrabbedActionState"/>, even if it is not the current state.</summary>
    private static BeGrabbedActionState? GetGrabbedState(BattleActor unit) =>
        unit.ActionStateController.GetActionState(ACTION_STATE.BeGrabbed) as BeGrabbedActionState;

    private static bool IsInBlockedCell(BattleActor unit) => unit.CurScene.BlockData.IsInBlock(unit.GetPosition());
}
