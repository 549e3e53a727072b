using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Reverses the movement input of the player who controls the owner. Does not affect AI movement.</summary>
public sealed class ChaosBuff : BaseBuff
{
    /// <summary>Inverts the movement controls, unless a script or event listener disabled the buff during base.OnEnable.</summary>
    protected override void OnEnable()
    {
        base.OnEnable();
        victim.SetMovePositive(!IsEnable);
    }

    /// <summary>Restores the movement controls, unless another confusion buff is active.</summary>
    protected override void OnDisable()
    {
        base.OnDisable();
        if (!control.HasBuff((int)BUFF_TYPE.Chaos))
            victim.SetMovePositive(true);
    }
}
