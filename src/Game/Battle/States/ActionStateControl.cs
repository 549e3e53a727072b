namespace Frameward.Game.Battle.States;

public partial class ActionStateControl : UnitControl
{
}

public partial class ActorActionStateControl : ActionStateControl
{
}

public enum STATE_PHASE
{
    None = 0,
    Init = 1,
    Run = 2,
    Pause = 3,
    Stop = 4,
}

public delegate void StateCB(ACTION_STATE enterState, ACTION_STATE exitState);
