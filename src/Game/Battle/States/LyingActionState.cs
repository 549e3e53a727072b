namespace Frameward.Game.Battle.States;

public partial class LyingActionState : ActorActionState
{
}

public enum LyingStatus
{
    None = 0,
    BeHurt = 1,
    Crouch = 2,
    FakeDead = 3,
    Standup = 4,
}

public enum LyingStateParam
{
    GoToLyingPhase = 0,
}
