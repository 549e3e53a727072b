namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Sends the owner the opposite way of where it wants to go.</summary>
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
