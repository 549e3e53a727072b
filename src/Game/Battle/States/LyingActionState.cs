namespace Frameward.Game.Battle.States;

/// <summary>The actor lies on the ground and gets up again.</summary>
public sealed class LyingActionState() : ActorActionState(ACTION_STATE.Lying)
{
    public LyingStatus GetCurLyingStatus() => LyingStatus.None;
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
