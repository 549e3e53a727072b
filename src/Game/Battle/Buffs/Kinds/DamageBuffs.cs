namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Lets the owner avoid a limited number of hits, which is set by <see cref="BaseBuff.IntValue"/>.</summary>
public sealed class DamageAvoidBuff : BaseBuff
{
    public void AvoidDamage()
    {
        if (--IntValue <= 0)
            SetDead(false);
    }
}

/// <summary>
/// When the owner is hit, a fraction of the damage is also dealt to another unit. <see cref="BaseBuff.IntValue"/> is this fraction in thousandths.
/// </summary>
public sealed class DamageJumpBuff : BaseBuff
{
    /// <summary>The entity id of the unit that is also damaged when the buff's owner is hit, or 0.</summary>
    private int m_JumpTargetId;

    public int GetDamageJumpTargetId() => IsEnable ? m_JumpTargetId : 0;

    public void SetJumpTarget(int targetId) => m_JumpTargetId = targetId;

    protected override void OnCreate()
    {
        if (!ExtraArgs.HasModifierList)
            GameLog.LogWarning("damage Jump buff has no jump target id!");
        m_JumpTargetId = ExtraArgs.SharedDamageTargetId;
    }
}
