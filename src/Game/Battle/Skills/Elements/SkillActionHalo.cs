using System.Globalization;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.SkillFiles.CombatElements;

namespace Frameward.Game.Battle.Skills.Elements;

/// <summary>
/// Raises events when units enter or leave the caster's aura, and allows enemies to counter the caster's skill while the aura affects any unit. Ignores units
/// that face in the same direction as the caster.
/// </summary>
public sealed class SkillActionHalo : SkillAction<SkillActionHaloData>
{
    private readonly List<BattleUnit> targets = [];

    /// <summary>The units that the current event affects: the units in the aura, the caster, or both.</summary>
    private readonly List<BattleUnit> curTargets = [];
    /// <summary>The units that received an enter event but no exit event yet. Contains one list per event, in the order of the events.</summary>
    private readonly List<List<BattleUnit>> lastTargets = [];

    /// <summary>Whether the element has ended. An event listener can end the element during an update.</summary>
    private bool _isFinished;

    private bool AffectsAnyUnit => lastTargets.Exists(static units => units.Count > 0);

    public override void DoAction(int frameIndex)
    {
        _isFinished = false;
        for (int i = 0; i < m_Data.eventItems.Count; i++)
        {
            if (lastTargets.Count == i)
                lastTargets.Add([]);
            CollectCurrentTargets(m_Data.eventItems[i]);
            OnCounterBox(m_Data.eventItems[i], lastTargets[i]);
            if (_isFinished)
                return;
        }
        UpdateHaloState(); // a combo element may have cleared the state
    }

    public override void EndAction(int frameIndex) => FinishAction();
    public override void BreakAction(int frameIndex) => FinishAction();

    private static int ParseIntOrZero(string? text) => int.TryParse(text, CultureInfo.InvariantCulture, out int number) ? number : 0;

    private void CollectCurrentTargets(HaloEventItem item)
    {
        CollectCandidates(item.haloFilterTargetType);
        CheckCollider();
        if (curTargets.Count == 0 || item.haloEffectiveTargetType == HaloEffectiveTargetType.FILTERS)
            return;
        if (item.haloEffectiveTargetType == HaloEffectiveTargetType.SELF)
            curTargets.Clear();
        curTargets.Add(m_Actor);
    }

    private void CollectCandidates(HaloFilterTargetType filter)
    {
        var scene = m_Actor.CurScene;
        targets.Clear();
        if (filter == HaloFilterTargetType.FRIENDS)
            scene.GetAllFriends(m_Actor.Camp, targets, m_Actor.GetSceneTag());
        else if (filter == HaloFilterTargetType.ENEMYS)
            scene.GetAllEnemy(m_Actor.Camp, targets, m_Actor.GetSceneTag());
        else if (filter == HaloFilterTargetType.HERO)
            foreach (var hero in scene.GetAllHeros())
                if (hero.IsAlive())
                    targets.Add(hero);
    }

    private void CheckCollider()
    {
        var (at, facing) = (m_Actor.GetPosition(), m_Actor.GetFaceDirection());
        var worldbox = new FBox3();
        worldbox.Offset(m_Data.box, at.x, at.y, at.z, FFactor.one, facing < 0);
        curTargets.Clear();
        foreach (var unit in targets)
            if (unit is not BattleMonster { monsterType: MONSTER_TYPE.Invisible } && unit.GetFaceDirection() != facing
                && unit.CounterBox.IsValid && worldbox.Intersects(unit.GetWorldCountermeasuresBox()))
                curTargets.Add(unit);
        targets.Clear();
    }

    private void OnCounterBox(HaloEventItem item, List<BattleUnit> affectedUnits)
    {
        for (int i = 0; i < curTargets.Count; i++)
            if (!affectedUnits.Contains(curTargets[i]))
                OnEnterCounterBox(curTargets[i], item, affectedUnits);

        // OnExitCounterBox removes the unit from the list. Increment the index only if the unit stays in the list.
        for (int i = 0; i < affectedUnits.Count;)
            if (curTargets.Contains(affectedUnits[i]))
                i++;
            else
                OnExitCounterBox(affectedUnits[i], item, affectedUnits);
    }

    private void OnEnterCounterBox(BattleUnit unit, HaloEventItem item, List<BattleUnit> affectedUnits)
    {
        affectedUnits.Add(unit); // before the event, because a listener can end the element, which then sends the exit event
        UpdateHaloState();
        unit.EventDispatcher.SendLogicEvent(item.eventID, item.eventParam, true, unit.EntityIndex);
        if (affectedUnits.Contains(unit))
            ApplyCounterActions(unit, item, true);
    }

    private void OnExitCounterBox(BattleUnit unit, HaloEventItem item, List<BattleUnit> affectedUnits)
    {
        affectedUnits.Remove(unit);
        UpdateHaloState();
        unit.EventDispatcher.SendLogicEvent(item.eventID, item.eventParam, false, unit.EntityIndex);
        ApplyCounterActions(unit, item, false);
    }

    private static void ApplyCounterActions(BattleUnit unit, HaloEventItem item, bool isEnter)
    {
        foreach (var action in item.haloActionItems)
            switch (action.actionType)
            {
                case CounterActionType.PANDORA:
                    unit.OnCounterPandoraEvent(isEnter, ParseIntOrZero(action.param));
                    break;
                case CounterActionType.MARK:
                    unit.OnCounterMaskEvent(isEnter, action.param ?? "");
                    break;
                case CounterActionType.BUFF:
                    unit.OnCounterBuffEvent(isEnter, ParseIntOrZero(action.param));
                    break;
            }
    }

    /// <summary>Allows enemies to counter the caster's current skill while this aura or another one of the timeline affects any unit.</summary>
    private void UpdateHaloState()
    {
        var skillController = m_Actor.SkillController;
        skillController.m_CurFreeSkill?.SetHaloState(AffectsAnyUnit
            || skillController.FindOtherActiveTimelineElement(this, static other => other.AffectsAnyUnit) != null);
    }

    /// <summary>Sends the exit events for all units that are still in the aura.</summary>
    private void FinishAction()
    {
        _isFinished = true;
        curTargets.Clear();
        for (int i = 0; i < lastTargets.Count; i++)
            while (lastTargets[i].Count > 0)
                OnExitCounterBox(lastTargets[i][^1], m_Data.eventItems[i], lastTargets[i]);
    }
}

/// <summary>The area of an aura, relative to its caster, and the events that the aura raises.</summary>
public sealed class SkillActionHaloData(SkillHaloBoxItem item) : ISkillActionData
{
    public readonly FBox3 box = new(ToFVector3(item.box.Offset), ToFVector3(item.box.Size));
    public readonly List<HaloEventItem> eventItems = item.eventItems;
}
