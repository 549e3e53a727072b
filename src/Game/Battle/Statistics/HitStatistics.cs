using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Statistics;

/// <summary>The data of a hit for the statistics. After a damage jump, it describes the hit on the unit that the damage was transferred to.</summary>
public readonly record struct HitStatistics(AttackInfo? AttackInfo)
{
    public bool IsDamageJump { get; init; }
    public BattleUnit? JumpTarget { get; init; }
    public long JumpAttackDamage { get; init; }
    public long JumpAttackExtraDamage { get; init; }
    public long JumpAttackAttachDamage { get; init; }
}
