using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.View;
using Frameward.Game.SkillFiles;

namespace Frameward.Game.Battle.Skills.Elements;

/// <summary>Catches the units that the skill hits, carries them along and lets them go or throws them at its end.</summary>
/// <remarks>Whoever hears of a catch or a release may break the skill, so lists are walked by index and read anew.</remarks>
public sealed partial class SkillActionGrab : SkillAction<SkillActionFrameGrabData>
{
    /// <summary>The units held, in the order in which they were caught.</summary>
    private readonly List<BattleActor> targets = [];

    private readonly Dictionary<BattleActor, FVector3> m_StartPosDic = [];

    /// <summary>Those that a stronger grab has taken, by entity id.</summary>
    private readonly List<int> m_ExcludeList = [];

    /// <summary>Those caught in this frame, by entity id.</summary>
    private readonly List<int> m_NewCacheList = [];

    private readonly List<BattleUnit> _taggedUnits = [];
    private LogicEventHandler? _eventHandler;
    private bool _isListening;

    public override bool EndsBeforeLoopRestart => true;

    public int GetGrabLevel() => m_Data.grabLevel;

    /// <summary>The timeline that follows when the grab finds nobody.</summary>
    public string? GetEmptyGrabActionName() => m_Data.emptyGrabChangeAction;

    /// <summary>The own AI switch of a held monster; true for anybody else.</summary>
    public bool GetCacheAi(int entityId) => FindGrabbedMonster(entityId)?.CacheAi ?? true;

    /// <summary>Whether a held monster may think until its release. Its own switch stays as it is.</summary>
    public void SetCacheAi(int entityId, bool aiEnable) => FindGrabbedMonster(entityId)?.IsAiAllowedByGrab = aiEnable;

    public override void StartAction(int frameIndex)
    {
        m_CasterGrabPos = m_Actor.GetPosition();
        if (IsEmptyGrabBreak(frameIndex))
            return;
        _isListening = true;
        LogicEventDispatcher.Instance.AddListener(LOGICEVENT_TYPE.ActorBeGrabbed, _eventHandler ??= OnReceiveLogicEvent);
        faceDirection = m_Actor.GetFaceDirection();
        if (m_Data.type == FRAME_GRAB_OPTYPE.GRAB_FOLLOWBIND)
            GrabUnitsForSwing(m_Actor.SkillController.m_HurtTargetList);
    }

    public override void DoAction(int frameIndex)
    {
        // Only a playing element is told when its timeline goes away; any other would hold its units for good.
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
            _taggedUnits.Clear();
            MoveGrabbedUnits();
        }
    }

    public override void EndAction(int frameIndex) => ReleaseGrabbgers();
    public override void BreakAction(int frameIndex) => ReleaseGrabbgers();

    // A caster that is disposed in the middle of its grab lets go here.
    public override void ResetState() => ReleaseGrabbgers();

    /// <summary>Hears of every catch in the battle.</summary>
    /// <param name="args">The unit's entity id and the level of the grab.</param>
    public void OnReceiveLogicEvent(int eventType, ReadOnlySpan<EventArg> args)
    {
        if (args is not [{ Int: var entityId }, { Int: var level }])
            return;
        if (m_Data.grabLevel < level && !m_ExcludeList.Contains(entityId))
            m_ExcludeList.Add(entityId);
        for (int i = targets.Count - 1; i >= 0; i--)
            if (targets[i].EntityIndex == entityId && GetGrabbedState(targets[i])?.m_AffectAction != this)
                RemoveTarget(targets[i]);
    }

    /// <summary>Lets one unit go now, as the end of the grab would.</summary>
    public void ForceReleaseActorGrabed(BattleActor target)
    {
        if (!targets.Remove(target))
            return;
        (target as BattleMonster)?.IsAiAllowedByGrab = true; // first: whoever hears of the release may catch it again
        ReleaseActorGrabed(target);
    }

    /// <summary>Ends or switches a skill that has hit nobody by the frame that counts.</summary>
    private bool IsEmptyGrabBreak(int frame)
    {
        var player = m_Actor.SkillController;
        if (!m_Data.isEmptyGrabBreak || frame != m_Data.emptyGrabBreakFrame || player.m_LastHurtCount != 0)
            return false;
        if (!string.IsNullOrEmpty(m_Data.emptyGrabChangeAction) && player.m_CurFreeSkill is { } skill)
            skill.FreeGrabEmptySkillAction(m_Data.emptyGrabChangeAction);
        else
            player.Break(true);
        return true;
    }

    private List<BattleUnit> FindTaggedUnits(string tag)
    {
        if (m_Actor.SkillController.GetGrabTagList(tag) is not { } entityIds)
            return _taggedUnits;
        foreach (int entityId in entityIds)
            if (m_Actor.CurScene.GetUnit<BattleUnit>(entityId) is { } unit)
                _taggedUnits.Add(unit);
        return _taggedUnits;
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

    /// <summary>A swing catches once, at its start, and its monsters stay without AI.</summary>
    private void GrabUnitsForSwing(List<BattleUnit> candidates)
    {
        for (int i = candidates.Count - 1; i >= 0; i--)
            if (candidates[i] is not BattleActor unit || !CanGrab(unit))
                candidates.RemoveAt(i);
        for (int i = 0; i < candidates.Count && IsPlaying; i++)
        {
            // Several boxes may have hit the same unit.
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

        // A grab may have carried the unit into a wall, where the next one must not put it back.
        var start = IsInWall(unit) && GetLastGrabbedState(unit)?.StartPos is { } previousStart && previousStart != FVector3.zero ? previousStart
            : unit.GetPosition();
        unit.ActionStateController.EnterState(ACTION_STATE.BeGrabbed, [], true);
        if (GetGrabbedState(unit) is not { } grabbedState || !targets.Contains(unit))
            return;
        grabbedState.SetStartPos(start);
        grabbedState.SetSkillAction(this);
        m_StartPosDic.TryAdd(unit, start);

        if (!m_Data.isDisableTip)
            BattleView.Ornament.ImgFloat(m_Actor, unit, unit.Avatar.m_ModelObj, BattleSkillDefine.HUD_HEAD_IMG_GRAB);
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.ActorBeGrabbed, unit.EntityIndex, m_Data.grabLevel);
        unit.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnBeGrabSendToPandora, m_Actor.SkillController.m_CurFreeSkill?.UniHash ?? 0);
    }

    /// <summary>Leaves a unit to the grab that has it now.</summary>
    private void RemoveTarget(BattleActor unit)
    {
        targets.Remove(unit);
        m_ToPosTargets.Remove(unit);
        m_EndTargets.Remove(unit);
    }

    private void ReleaseGrabbgers()
    {
        if (_isListening)
            LogicEventDispatcher.Instance.RemoveListener(LOGICEVENT_TYPE.ActorBeGrabbed, _eventHandler!);
        _isListening = false;
        while (targets.Count > 0)
            ForceReleaseActorGrabed(targets[0]);

        m_StartPosDic.Clear();
        m_ToPosTargets.Clear();
        m_EndTargets.Clear();
        m_ExcludeList.Clear();
        posToBindDic.Clear();
        bindStartDir = FVector3.zero;
    }

    private void ReleaseActorGrabed(BattleActor unit)
    {
        if (m_Data.ThrowsOnRelease && !unit.IsDead())
            unit.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnLuaBeGrabEnd);
        GetLastGrabbedState(unit)?.SetStartPos(FVector3.zero);
        // The dead too: they may be reborn where they lie.
        if (m_Data.ThrowsOnRelease && unit.IsExist() && IsInWall(unit) && m_StartPosDic.TryGetValue(unit, out var start))
            unit.SetPosition(new FVector3(start.x, unit.GetPosition().y, start.z), false);
        // Whoever has come free by other means may be in the midst of a cast.
        if (unit.IsDead() || GetGrabbedState(unit) is not { } grabbedState)
            return;
        grabbedState.SetSkillAction(null);
        unit.ActionStateController.EnterState(ChooseStateAfterRelease(unit), [], true);
        if (m_Data.ThrowsOnRelease && unit.IsPrepareFreeGuiXi())
            unit.FreeGuiXiSkill();
    }

    /// <summary>A unit without HP must not come to stand: it dies on the ground.</summary>
    private ACTION_STATE ChooseStateAfterRelease(BattleActor unit)
    {
        if (!m_Data.ThrowsOnRelease && !unit.IsReadyDead())
            return ACTION_STATE.Idle;
        if (unit.IsAboveBirthY())
            return ACTION_STATE.Float;
        bool isThrownDown = unit.GetPosition().y < unit.GetCacheBirthHeight() || m_ToPosTargets.GetValueOrDefault(unit).y < 0;
        return isThrownDown || unit.IsReadyDead() ? ACTION_STATE.Lying : ACTION_STATE.Idle;
    }

    private static BeGrabbedActionState? GetGrabbedState(BattleActor unit) => unit.ActionStateController.GetCurState() as BeGrabbedActionState;

    /// <summary>The unit's last stay in a grab, also when it is over.</summary>
    private static BeGrabbedActionState? GetLastGrabbedState(BattleActor unit) =>
        unit.ActionStateController.GetActionState(ACTION_STATE.BeGrabbed) as BeGrabbedActionState;

    private static bool IsInWall(BattleActor unit) => unit.CurScene.BlockData.IsInBlock(unit.GetPosition());
}
