namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Reverses the direction in which the player steers the owner. Does not affect movement by the AI.</summary>
public sealed class ChaosBuff : BaseBuff
{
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
