/*
 * Displays or logs the action state of the unit whose model carries the component. The base class
 * does the display and logging, while the two sealed subclasses store a hero or a monster and
 * expose it as Unit. SetHero or SetMonster subscribes StateChange to the unit's state controller,
 * whose callbacks then update the name HUD and the log. OnDestroy ends the subscription.
 */
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.View.Huds;

namespace Frameward.App.Editor;

/// <summary>A component on a unit's model that displays or logs the unit's state changes.</summary>
public abstract class UnitStateMonitor(string kind) : Component
{
    public int EntityId, UnitAttrId, Level;
    public bool IsLogState, IsLogAnimationName, IsLogSkillJson = true, IsShowState;
    public int stateNum;
    public int BuffId, BuffTime, PandoraIdOrUid;

    /// <summary>
    /// The name passed to EnableShowState. DisableShowState puts it back in the HUD, and log
    /// messages include it.
    /// </summary>
    private string? m_SourceName;

    protected abstract BattleActor? Unit { get; }

    /// <summary>Displays the unit's current state in place of its name. Set <see cref="IsShowState"/> to keep the text up to date.</summary>
    public void EnableShowState(string unitName)
    {
        m_SourceName = unitName;
        ShowTextInNameHud(Unit?.GetCurActionStateId().ToString());
    }

    public void DisableShowState() => ShowTextInNameHud(m_SourceName);

    public void StateChange(ACTION_STATE enter, ACTION_STATE exit)
    {
        // Counts even while display and logging are off, so a number is the total since the
        // component was created: the third change gives a text ending in "_3".
        stateNum++;
        if (IsShowState)
            ShowTextInNameHud($"{enter}_{stateNum}");
        if (IsLogState)
            GameLog.Log($"{kind}: {m_SourceName} change state from [{exit}] to [{enter}], changeNum: {stateNum}");
    }

    protected override void OnDestroy() => Unit?.ActionStateController.RemoveStateCallback(StateChange);

    /// <summary>Subscribes to the state changes of a new unit, and unsubscribes from the previous one.</summary>
    protected void SubscribeToStateChanges(BattleActor newUnit)
    {
        // Unit must still return the previous unit here, so callers assign their field only after
        // this call. In the reverse order, the previous unit would keep its callback.
        Unit?.ActionStateController.RemoveStateCallback(StateChange);
        newUnit.ActionStateController.AddStateCallback(StateChange);
    }

    private void ShowTextInNameHud(string? text)
    {
        // Covers both a missing unit and a unit without a name HUD.
        if (Unit?.HudManager.GetHud<UnitNameHud>(HUD_TYPE.Name) is not { } name)
            return;
        Unit.SetHudVisible(HUD_TYPE.Name, true);
        name.SetText(text);
    }
}

public sealed class BattleEditorPlayer() : UnitStateMonitor("hero")
{
    public BattleHero? m_Hero;

    protected override BattleActor? Unit => m_Hero;

    public void SetHero(BattleHero? hero)
    {
        if (hero == null)
            return;
        SubscribeToStateChanges(hero);
        m_Hero = hero;
    }
}

public sealed class BattleEditorMonster() : UnitStateMonitor("monster")
{
    public BattleMonster? m_Monster;
    public int MasterId, ConfigId;

    protected override BattleActor? Unit => m_Monster;

    public void SetMonster(BattleMonster? monster)
    {
        if (monster == null)
            return;
        SubscribeToStateChanges(monster);
        m_Monster = monster;
    }
}
