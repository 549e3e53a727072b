using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Statistics;

/// <summary>
/// The statistics of a hit, or of the additional damage that a buff on the hit's target deals to another unit. AttackInfo is the original hit in both cases.
/// </summary>
public readonly record struct HitStatistics(AttackInfo? AttackInfo)
{
    /// <summary>True for the additional damage to JumpTarget, false for the hit itself.</summary>
    public bool IsDamageJump { get; init; }
    public BattleUnit? JumpTarget { get; init; }
    /// <summary>The part of the hit's damage that was also dealt to JumpTarget. The hit's target still takes the full damage.</summary>
    public long JumpAttackDamage { get; init; }
    /// <summary>The extra damage from scripts that was dealt to JumpTarget. Not included in JumpAttackDamage.</summary>
    public long JumpAttackExtraDamage { get; init; }
    /// <summary>Never set, so it is always 0.</summary>
    public long JumpAttackAttachDamage { get; init; }
}
