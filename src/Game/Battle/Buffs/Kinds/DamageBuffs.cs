namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Lets as many hits pass the owner by as <see cref="BaseBuff.IntValue"/> says.</summary>
public sealed class DamageAvoidBuff : BaseBuff
{
    public void AvoidDamage()
    {
        if (--IntValue <= 0)
            SetDead(false);
    }
}

/// <summary>Makes another unit lose <see cref="BaseBuff.IntValue"/> thousandths of the damage of each hit on the owner too.</summary>
public sealed class DamageJumpBuff : BaseBuff
{
    private int m_JumpTargetId;

    public int GetDamageJumpTargetId() => IsEnable ? m_JumpTargetId : 0;

    public void SetJumpTarget(int targetId) => m_JumpTargetId = targetId;

    protected override void OnCreate()
    {
        if (!ExtraArgs.HasArguments)
            GameLog.LogWarning("damage Jump buff has no jump target id!");
        m_JumpTargetId = ExtraArgs.JumpTargetId;
    }
}
