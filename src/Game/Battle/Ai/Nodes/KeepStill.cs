using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Ai.Nodes;

/// <summary>Stands still for the given time and plays the default idle animation.</summary>
public sealed class KeepStill(MainAgent agent) : ActionNodeState(agent)
{
    /// <summary>Always Success, so that the action ends as soon as its minimum time has passed.</summary>
    protected override TreeStatus OnStatus => TreeStatus.Success;

    /// <summary>Stops the unit. param contains the name of an idle animation, which has no lasting effect (see IdleType).</summary>
    protected override void OnEnter(BattleUnit? target, ReadOnlySpan<EventArg> param)
    {
        _self.StopMove();
        if (_self.GetCurActionStateId() is ACTION_STATE.Run or ACTION_STATE.Walk)
            _self.ActionStateController.EnterState(ACTION_STATE.Idle, param, true);
    }
}
