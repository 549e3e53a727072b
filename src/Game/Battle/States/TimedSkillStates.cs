namespace Frameward.Game.Battle.States;

/// <summary>The actor keeps a skill going.</summary>
public sealed class GuideSpellSkillActionState() : ActorActionState(ACTION_STATE.GuideSpellSkill);

/// <summary>The actor prepares a skill.</summary>
public sealed class SingSkillActionState() : ActorActionState(ACTION_STATE.SingSkill);

/// <summary>The actor charges a skill as long as its button is held.</summary>
public sealed class ChargeSkillActionState() : ActorActionState(ACTION_STATE.ChargeSkill);

/// <summary>The actor aims a skill.</summary>
public sealed class JoystickSkillActionState() : ActorActionState(ACTION_STATE.JoystickSkill);
