using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Statistics;

/// <summary>
/// Describes a hit, or the damage that a buff passed on from a hit to another unit (see the Jump members). AttackInfo is the original hit in both cases, and is
/// never null.
/// </summary>
public readonly record struct HitStatistics(AttackInfo? AttackInfo)
{
    public bool IsDamageJump { get; init; }
    public BattleUnit? JumpTarget { get; init; }
    public long JumpAttackDamage { get; init; }
    /// <summary>The extra damage that scripts have added for JumpTarget. It is dealt in addition to JumpAttackDamage.</summary>
    public long JumpAttackExtraDamage { get; init; }
    /// <summary>Never set, so it is always 0.</summary>
    public long JumpAttackAttachDamage { get; init; }
}
