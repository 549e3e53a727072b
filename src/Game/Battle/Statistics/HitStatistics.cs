using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Statistics;

/// <summary>Describes a hit for the battle statistics. The Jump members describe additional damage that a buff dealt to another unit.</summary>
public readonly record struct HitStatistics(AttackInfo? AttackInfo)
{
    public bool IsDamageJump { get; init; }
    public BattleUnit? JumpTarget { get; init; }
    public long JumpAttackDamage { get; init; }
    public long JumpAttackExtraDamage { get; init; }
    public long JumpAttackAttachDamage { get; init; }
}
