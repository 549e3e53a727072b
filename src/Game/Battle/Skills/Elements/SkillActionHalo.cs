using System.Globalization;
using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.SkillFiles.CombatElements;

namespace Frameward.Game.Battle.Skills.Elements;

/// <summary>Raises events when units enter or leave the caster's aura. Ignores units that face in the same direction as the caster.</summary>
public sealed class SkillActionHalo : SkillAction<SkillActionHaloData>
{
    private readonly List<BattleUnit> targets = [];

    /// <summary>The units that the current event affects: the units in the aura, the caster, or both.</summary>
    private readonly List<BattleUnit> curTargets = [];
    /// <summary>The targets of the previous check. Compared with <see cref="curTargets"/> to detect which units have entered or left the aura.</summary>
    private readonly List<BattleUnit> lastTargets = [];

    /// <summary>Whether the element has ended. An event listener can end the element during an update.</summary>
    private bool _isFinished;

    public override void DoAction(int frameIndex)
    {
        _isFinished = false;
        // If several events have the same targets, only the first event is raised, because all events share the lastTargets list.
        foreach (var item in m_Data.eventItems)
        {
            if (TryCollectTargets(item.haloFilterTargetType) && CheckCollider())
            {
                if (item.haloEffectiveTargetType == HaloEffectiveTargetType.SELF)
                    curTargets.Clear();
                if (item.haloEffectiveTargetType is HaloEffectiveTargetType.SELF or HaloEffectiveTargetType.ALL)
                    curTargets.Add(m_Actor);
            }
            OnCounterBox(item);
            if (_isFinished)
                return;
            lastTargets.Clear();
            lastTargets.AddRange(curTargets);
        }
    }

    public override void EndAction(int frameIndex) => FinishAction();
    public override void BreakAction(int frameIndex) => FinishAction();

    private static int ParseIntOrZero(string? text) => int.TryParse(text, CultureInfo.InvariantCulture, out int number) ? number : 0;

    /// <summary>
    /// Notifies a unit that the aura has started or stopped affecting it. The actions in item.haloActionItems have no effect, because no unit type implements
    /// them.
    /// </summary>
    private static void ApplyHaloEvent(BattleUnit unit, HaloEventItem item, bool isEnter)
    {
        unit.EventDispatcher.SendLogicEvent(item.eventID, item.eventParam, isEnter, unit.EntityIndex);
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

    private bool TryCollectTargets(HaloFilterTargetType filter)
    {
        var scene = m_Actor.CurScene;
        switch (filter)
        {
            case HaloFilterTargetType.FRIENDS:
                scene.GetAllFriends(m_Actor.Camp, targets, m_Actor.GetSceneTag());
                return true;
            case HaloFilterTargetType.ENEMYS:
                scene.GetAllEnemy(m_Actor.Camp, targets, m_Actor.GetSceneTag());
                return true;
            case HaloFilterTargetType.HERO:
                targets.Clear();
                foreach (var hero in scene.GetAllHeros())
                    targets.Add(hero);
                return true;
            default:
                return false;
        }
    }

    private bool CheckCollider()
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
        return curTargets.Count > 0;
    }

    private void OnCounterBox(HaloEventItem item)
    {
        for (int i = 0; i < curTargets.Count; i++)
            if (!lastTargets.Contains(curTargets[i]))
                OnEnterCounterBox(curTargets[i], item);

        // OnExitCounterBox removes the unit from lastTargets. Increment the index only if the unit stays in the list.
        for (int i = 0; i < lastTargets.Count;)
            if (curTargets.Contains(lastTargets[i]))
                i++;
            else
                OnExitCounterBox(lastTargets[i], item);
    }

    /// <summary>Called when a unit enters the caster's aura. Allows enemies to counter the caster's current skill.</summary>
    private void OnEnterCounterBox(BattleUnit unit, HaloEventItem item)
    {
        m_Actor.SkillController.m_CurFreeSkill?.SetHaloState(true);
        ApplyHaloEvent(unit, item, true);
    }

    /// <summary>Called when a unit leaves the caster's aura. Enemies can then no longer counter the caster's current skill.</summary>
    private void OnExitCounterBox(BattleUnit unit, HaloEventItem item)
    {
        m_Actor.SkillController.m_CurFreeSkill?.SetHaloState(false);
        lastTargets.Remove(unit);
        ApplyHaloEvent(unit, item, false);
    }

    /// <summary>Raises the exit event for all units that are still in the aura. If several exit events are configured, only the first is raised.</summary>
    private void FinishAction()
    {
        _isFinished = true;
        while (lastTargets.Count > 0)
            OnExitCounterBox(lastTargets[^1], m_Data.eventItems[0]);
        curTargets.Clear();
    }
}

/// <summary>The area of an aura, relative to its caster, and the events that the aura raises.</summary>
public sealed class SkillActionHaloData(SkillHaloBoxItem item) : ISkillActionData
{
    public readonly FBox3 box = new(ToFVector3(item.box.Offset), ToFVector3(item.box.Size));
    public readonly List<HaloEventItem> eventItems = item.eventItems;
}
