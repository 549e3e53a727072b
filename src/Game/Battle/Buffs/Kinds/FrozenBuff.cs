using Frameward.Game.Battle.States;

namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Holds the owner in its pose.</summary>
public sealed class FrozenBuff : PoseFreezeBuff;

/// <summary>What ice and stone share: the owner's clip stands still until neither holds it.</summary>
public abstract class PoseFreezeBuff : BaseBuff
{
    protected override void OnEnable()
    {
        base.OnEnable();
        if (!IsEnable)
            return;
        victim.AniController?.SetUnpausedSpeed(0);
        if (victim.ActionStateController.GetCurState() is not HurtActionState hurt)
            BreakSkill();
        else if (hurt.GetHardTimeLeft() < duration)
            hurt.ResetHurtTime(duration);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        if (!control.HasActiveBuffWithTraits(BuffTraits.FreezesPose))
            victim.AniController?.SetUnpausedSpeed(1);
    }
}
