namespace Frameward.Game.Battle.States;

/// <summary>A blow throws the actor down.</summary>
public sealed class FallActionState() : ActorActionState(ACTION_STATE.Fall, ACTION_STATE_TAG.Controlled | ACTION_STATE_TAG.Busy);

public enum FallStateParam
{
    Normal = 0,
    EnterLyingStand = 1,
}
