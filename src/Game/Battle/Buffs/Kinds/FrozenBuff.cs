using Frameward.Game.Battle.States;

namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Freezes the owner's animation.</summary>
public sealed class FrozenBuff : AnimationFreezeBuff;

/// <summary>Base class for buffs that pause the owner's animation. It resumes when the last of these buffs ends.</summary>
public abstract class AnimationFreezeBuff : BaseBuff
{
    /// <summary>
    /// Pauses the owner's animation and interrupts its skill. If the owner is in normal hit stun, the remaining stun time is set to the buff's duration, even
    /// if this shortens the stun.
    /// </summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        if (!IsEnable)
            return;
        victim.AniController?.SetPlaybackSpeed(0);
        if (victim.ActionStateController.GetCurState() is not HurtActionState hurt)
            InterruptSkillIfAllowed();
        else if (hurt.GetHardTimeLeft() < duration)
            hurt.ResetHurtTime(duration);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (!control.HasActiveBuffWithTraits(BuffTraits.FreezesAnimation))
            victim.AniController?.SetPlaybackSpeed(1);
    }
}
