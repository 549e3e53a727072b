using Frameward.Game.Battle.States;

namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Holds the owner in its pose.</summary>
public sealed class FrozenBuff : RigidBuff;

/// <summary>What ice and stone share: the owner's clip stands still until neither holds it.</summary>
public abstract class RigidBuff : BaseBuff
{
    protected override void OnEnable()
    {
        base.OnEnable();
        if (!IsEnable)
            return;
        victim.AniController?.SetSpeedPastPause(0);
        if (victim.ActionStateController.GetCurState() is not HurtActionState hurt)
            BreakSkill();
        else if (hurt.GetHardTimeLeft() < duration)
            hurt.ResetHurtTime(duration);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (!control.Has(BuffRules.Stiffens))
            victim.AniController?.SetSpeedPastPause(1);
    }
}
