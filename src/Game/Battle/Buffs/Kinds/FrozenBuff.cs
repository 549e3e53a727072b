using Frameward.Game.Battle.States;

namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Freezes the owner's animation.</summary>
public sealed class FrozenBuff : AnimationFreezeBuff;

/// <summary>Base class for buffs that pause the owner's animation. It resumes when the last of these buffs ends.</summary>
public abstract class AnimationFreezeBuff : BaseBuff
{
    /// <summary>
    /// Pauses the owner's animation and interrupts its skill. If the owner is in hit stun, the stun lasts at least as long as the buff.
    /// </summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        if (!IsEnable)
            return;
        if (victim.ActionStateController.GetCurState() is not HurtActionState hurt)
            InterruptSkillIfAllowed();
        else
            hurt.ExtendWhileFrozen(TimeLeft);
        // Pause the animation last, because the end of a skill resets the playback speed. The interruption may also have ended this buff.
        if (IsEnable)
            victim.AniController?.SetPlaybackSpeed(0);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (control.HasActiveBuffWithTraits(BuffTraits.FreezesAnimation))
            return;
        victim.AniController?.SetPlaybackSpeed(1);
        (victim.ActionStateController.GetCurState() as HurtActionState)?.EndFreeze();
    }
}
