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

    protected override void OnDisable()
    {
        base.OnDisable();
        victim.SetMovePositive(true);
    }
}
