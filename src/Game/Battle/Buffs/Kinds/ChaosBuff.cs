namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Reverses the direction in which the player steers the owner. Does not affect movement by the AI.</summary>
public sealed class ChaosBuff : BaseBuff
{
    /// <summary>Reverses the steering, unless a script or event listener has disabled the buff during base.OnEnable.</summary>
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
