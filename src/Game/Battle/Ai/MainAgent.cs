using Frameward.Game.Battle.Ai.Nodes;
using Frameward.Game.Battle.Ai.Trees;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;

namespace Frameward.Game.Battle.Ai;

/// <summary>Controls a unit with a behaviour tree.</summary>
/// <remarks>The tree can call all public Condition_ and Action_ methods.</remarks>
public sealed partial class MainAgent : Component, IDispose
{
    /// <summary>A variable for use by behaviour trees.</summary>
    public int tempInt;

    public bool IsDebug;

    private readonly BehaviorTreeRunner _treeRunner;
    private readonly Dictionary<string, ActionNodeState> _actionStates = [];
    private readonly Dictionary<string, int> _customFields = [];
    private readonly Dictionary<string, long> _longCustomFields = [];
    private string _currentBT = "";
    private string _currentActionName = "";
    private TreeStatus _status = TreeStatus.Running;
    private ActionNodeState? _currentAction;
    private ACTION_STATE _curActionState;
    private ACTION_STATE _runActionState;

    public MainAgent() => _treeRunner = new BehaviorTreeRunner(this);

    /// <summary>The controlled actor, or null before binding and after disposal.</summary>
    public BattleActor? BindUnit { get; private set; }

    public BattleUnit? Target { get; set; }
    public BattleActor? FollowTarget { get; set; }
    public BattleUnitData? UnitData => BindUnit?.UnitData;
    /// <summary>Whether Bind has loaded a behaviour tree. Stays true until disposal, even if the tree has finished or the unit's AI is disabled.</summary>
    public bool IsRunning { get; private set; }

    /// <summary>The name of the previous behaviour tree.</summary>
    public string? lastBT { get; private set; }

    /// <summary>The skill that the monster will cast next.</summary>
    public BattleSkill? CurMonsterSkill { get; private set; }

    /// <summary>The skill slot that the hero will use next, or -1 if there is none.</summary>
    public int CurHeroSkillSlotId { get; private set; } = -1;

    /// <summary>Binds the agent to a unit. If the behaviour tree is missing or invalid, the unit has no AI.</summary>
    public void Bind(BattleActor unit, string btName)
    {
        BindUnit = unit;
        _currentBT = btName;
        if (!TryLoadTree())
            return;
        IsRunning = true;
        Register();
        AgentBlackboard.Instance.AddAgent(this);
        unit.ActionStateController.AddStateCallback(EnterState);
    }

    public void Unbind()
    {
        if (Target == null)
            return;
        Target = null;
        BindUnit?.ActionStateController.RemoveStateCallback(EnterState);
    }

    /// <summary>Updates the behaviour tree, then the current action. Once the tree has finished, both are paused until another tree is set.</summary>
    public void UpdateLogic(int dt)
    {
        if (!IsRunning || _status != TreeStatus.Running)
            return;
        _status = _treeRunner.Tick();
        _currentAction?.Update(dt);
    }

    /// <summary>Interrupts the behaviour tree and runs its handler for the event, if it has one. Does nothing if the tree has already finished.</summary>
    public void FireEvent(string name) => _treeRunner.HandleEvent(name);

    public string GetCurActionName() => _currentActionName;
    /// <summary>Returns the full class name of the current action, or an empty string if there is none.</summary>
    public string GetCurActionNodeStateName() => _currentAction?.ToString() ?? "";

    public void Log(string msg)
    {
        if (IsDebug)
            GameLog.Log($"{SceneObject.Parent?.Name}: {msg}");
    }

    public void Dispose()
    {
        _currentAction?.Exit();
        _treeRunner.SetTree(null);
        _actionStates.Clear();
        _customFields.Clear();
        _longCustomFields.Clear();
        IsRunning = false;
        _currentAction = null;
        CurMonsterSkill = null;
        BindUnit = FollowTarget = null;
        Target = null;
    }

    /// <summary>Switches to another behaviour tree. The current action continues.</summary>
    public void Action_ChangeBT([RefersTo(typeof(TextAsset), BehaviorTree.Folder)] string btName)
    {
        if (btName == _currentBT)
            return;
        lastBT = _currentBT;
        _currentBT = btName;
        if (TryLoadTree())
            _status = TreeStatus.Running;
    }

    /// <summary>Stops the current action and restarts the behaviour tree. A tree that has already finished is not restarted.</summary>
    public void Action_ResetAction()
    {
        _currentAction?.Exit();
        _currentAction = null;
        _currentActionName = "";
        _treeRunner.Restart();
    }

    public TreeStatus Condition_Status() => _currentAction?.Status ?? TreeStatus.Success;

    /// <summary>Returns true if the unit is in the given state and this is the first call since it entered that state.</summary>
    public bool Condition_IsEnterState(ACTION_STATE actionState)
    {
        if (actionState != _curActionState || actionState == _runActionState)
            return false;
        _runActionState = actionState;
        return true;
    }

    public void Action_SetCustomField(string key, int value) => _customFields[key] = value;
    public void Action_SetLongCustomField(string key, long value) => _longCustomFields[key] = value;

    public void Action_ChangeCustomField(string key, int value, bool isAdd) =>
        _customFields[key] = Math.Max(Condition_GetCustomField(key) + (isAdd ? value : -value), 0);

    public void Action_ChangeLongCustomField(string key, long value, bool isAdd) =>
        _longCustomFields[key] = Math.Max(Condition_GetLongCustomField(key) + (isAdd ? value : -value), 0);

    public int Condition_GetCustomField(string key) => _customFields.GetValueOrDefault(key);
    public long Condition_GetLongCustomField(string key) => _longCustomFields.GetValueOrDefault(key);
    public int Condition_GetDiffCustomField(string key1, string key2) => Condition_GetCustomField(key1) - Condition_GetCustomField(key2);
    public long Condition_GetDiffLongCustomField(string key1, string key2) => Condition_GetLongCustomField(key1) - Condition_GetLongCustomField(key2);

    /// <summary>Does nothing. Behaviour trees use it for comments.</summary>
    public void Action_LogReport(string str)
    {
    }

    private bool TryLoadTree()
    {
        var tree = AgentBlackboard.Instance.GetTree(_currentBT);
        _treeRunner.SetTree(tree);
        return tree != null;
    }

    private void Register()
    {
        _actionStates["RandomRoam"] = new RandomRoam(this);
        _actionStates["KeepStill"] = new KeepStill(this);
        _actionStates["Near"] = new Near(this);
        _actionStates["Attack"] = new Attack(this);
        _actionStates["Rest"] = new Rest(this);
        _actionStates["Escape"] = new EscapeNode(this);
        _actionStates["PathRoam"] = new PathRoamNode(this);
        _actionStates["OT"] = new OTNode(this);
        _actionStates["Follow"] = new FollowNode(this);
        _actionStates["GotoDoor"] = new GotoDoorNode(this);
        _actionStates["NoLookAttack"] = new NoLookAttack(this);
        _actionStates["GotoFixPoint"] = new FixPoint(this);
    }

    /// <summary>
    /// Replaces the current action. Does nothing if the given action is already running. The time is the minimum duration in ms, or negative if there is none.
    /// </summary>
    private void ChangeAction(string action, int time, params ReadOnlySpan<EventArg> param)
    {
        if (_currentAction != null && (action == _currentActionName && !_currentAction.Done || !_currentAction.Exit()))
            return;
        if (!_actionStates.TryGetValue(action, out var node))
            return;
        _currentActionName = action;
        _currentAction = node;
        node.Enter(time, Target, param);
    }

    private void EnterState(ACTION_STATE enterState, ACTION_STATE exitState)
    {
        _curActionState = enterState;
        _runActionState = ACTION_STATE.None;
    }
}
