using Frameward.Game.Battle.States;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Ai.Nodes;

/// <summary>Stands still for the given time and plays an idle animation.</summary>
public sealed class KeepStill(MainAgent agent) : ActionNodeState(agent)
{
    private const string DefaultAnimation = "action_idle";

    private string _animation = DefaultAnimation;

    /// <summary>Always Success, so that the action ends as soon as its minimum time has passed.</summary>
    protected override TreeStatus OnStatus => TreeStatus.Success;

    /// <summary>Restores the default idle animation.</summary>
    public override bool Exit()
    {
        if (_animation != DefaultAnimation && IsPlaying(_animation))
            _self.ActionStateController.EnterState(ACTION_STATE.Idle, [], true);
        _animation = DefaultAnimation;
        return true;
    }

    /// <summary>Stops the unit. param contains the name of the idle animation.</summary>
    protected override void OnEnter(BattleUnit? target, ReadOnlySpan<EventArg> param)
    {
        _animation = param[0].As<string>() ?? DefaultAnimation;
        _self.StopMove();
        if (_self.GetCurActionStateId() is ACTION_STATE.Run or ACTION_STATE.Walk)
            _self.ActionStateController.EnterState(ACTION_STATE.Idle, param, true);
    }

    /// <summary>Plays the chosen animation again if the default one has replaced it, for example because the unit has just stopped.</summary>
    protected override void OnUpdate(int frame)
    {
        if (_animation != DefaultAnimation && IsPlaying(DefaultAnimation))
            _self.ActionStateController.EnterState(ACTION_STATE.Idle, [_animation], true);
    }

    private bool IsPlaying(string animation) => _self.GetCurActionStateId() == ACTION_STATE.Idle && _self.AniController?.CurStateAniName == animation;
}
