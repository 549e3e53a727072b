using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Statistics;

/// <summary>
/// The statistics of a hit, or of damage that a buff transferred from the hit's target to another unit. AttackInfo is the original hit in both cases.
/// </summary>
public readonly record struct HitStatistics(AttackInfo? AttackInfo)
{
    public bool IsDamageJump { get; init; }
    public BattleUnit? JumpTarget { get; init; }
    public long JumpAttackDamage { get; init; }
    /// <summary>The extra damage from scripts that was dealt to JumpTarget. Not included in JumpAttackDamage.</summary>
    public long JumpAttackExtraDamage { get; init; }
    /// <summary>Never set, so it is always 0.</summary>
    public long JumpAttackAttachDamage { get; init; }
}
