using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Statistics;

/// <summary>
/// Statistics for a single hit. If a buff also deals part of the damage to another unit, that damage gets a separate entry with the same AttackInfo.
/// </summary>
public readonly record struct HitStatistics(AttackInfo? AttackInfo)
{
    /// <summary>True if this is damage passed on to JumpTarget, false if it is the original hit.</summary>
    public bool IsDamageJump { get; init; }
    public BattleUnit? JumpTarget { get; init; }
    /// <summary>The part of the hit's damage that was also dealt to JumpTarget. The hit's target still takes the full damage.</summary>
    public long JumpAttackDamage { get; init; }
    /// <summary>The extra damage that scripts dealt to JumpTarget. Not included in JumpAttackDamage.</summary>
    public long JumpAttackExtraDamage { get; init; }
    /// <summary>Never set, so it is always 0.</summary>
    public long JumpAttackAttachDamage { get; init; }
}
