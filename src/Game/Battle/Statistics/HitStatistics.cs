using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Statistics;

/// <summary>
/// Describes a hit for the statistics. If the damage was transferred to another unit by a damage jump, also contains that unit and its damage.
/// </summary>
public readonly record struct HitStatistics(AttackInfo? AttackInfo)
{
    public bool IsDamageJump { get; init; }
    public BattleUnit? JumpTarget { get; init; }
    public long JumpAttackDamage { get; init; }
    public long JumpAttackExtraDamage { get; init; }
    public long JumpAttackAttachDamage { get; init; }
}
