namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Reverses the owner's movement direction.</summary>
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
