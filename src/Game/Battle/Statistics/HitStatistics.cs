using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Statistics;

/// <summary>One hit as the statistics see it: on its target or, after a damage jump, on the unit that it went on to.</summary>
public readonly record struct HitStatistics(AttackInfo? AttackInfo)
{
    public bool IsDamageJump { get; init; }
    public BattleUnit? JumpTarget { get; init; }
    public long JumpAttackDamage { get; init; }
    public long JumpAttackExtraDamage { get; init; }
    public long JumpAttackAttachDamage { get; init; }
}
