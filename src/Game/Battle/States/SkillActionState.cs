namespace Frameward.Game.Battle.States;

/// <summary>The actor casts a skill.</summary>
public sealed class SkillActionState() : ActorActionState(ACTION_STATE.Skill, ACTION_STATE_TAG.Busy)
{
    /// <summary>The actor turns around some time after the skill.</summary>
    public bool IsChangeDirection { get; private set; }

    public int DirectionWaitTime { get; private set; }
}
