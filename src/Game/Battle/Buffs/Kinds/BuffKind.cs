using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>What is particular about the buffs of one type: their class, and what it does to its owner and to others like it.</summary>
/// <remarks>How two types get on with each other is content: the table <see cref="BuffStatussConfig"/>.</remarks>
internal sealed class BuffKind(Func<BaseBuff> create, BuffRules rules = BuffRules.None)
{
    private static readonly BuffKind _plain = new(static () => new BaseBuff());
    private static readonly BuffKind[] _kinds = [.. Enumerable.Range(0, (int)BUFF_TYPE.Max).Select(static type => Find((BUFF_TYPE)type))];

    public static BuffKind Of(BUFF_TYPE type) => (uint)type < (uint)_kinds.Length ? _kinds[(int)type] : _plain;

    public BaseBuff Create() => create();

    public bool Has(BuffRules all) => (rules & all) == all;

    /// <summary>Equipment and halos have many numbers, and one row each. A number that nobody has named is all in its record.</summary>
    private static BuffKind Find(BUFF_TYPE type) => type switch
    {
        >= BUFF_TYPE.EquipMinBuff and <= BUFF_TYPE.EquipMaxBuff => Row(BUFF_TYPE.EquipMinBuff),
        >= BUFF_TYPE.HaloStart and <= BUFF_TYPE.HaloEnd => Row(BUFF_TYPE.HaloStart),
        _ => Enum.IsDefined(type) ? Row(type) : _plain,
    };

    // Every type has its row here, or this does not compile. That is so only while no row is a range.
#pragma warning disable CS8524
    private static BuffKind Row(BUFF_TYPE type) => type switch
    {
        BUFF_TYPE.Bati or BUFF_TYPE.Fast or BUFF_TYPE.Bless or BUFF_TYPE.Hard or BUFF_TYPE.Slow or BUFF_TYPE.Curse or BUFF_TYPE.Disarm or BUFF_TYPE.Armour
            or BUFF_TYPE.WordBuff or BUFF_TYPE.WordDebuff or BUFF_TYPE.CommonBuff or BUFF_TYPE.BianTa or BUFF_TYPE.SystemProtect or BUFF_TYPE.Max => _plain,
        BUFF_TYPE.Lucency => new(static () => new LucencyBuff()),
        BUFF_TYPE.Electricity => new(static () => new ElectricityBuff(), BuffRules.Stacks),
        BUFF_TYPE.Bleeding => new(static () => new BleedingBuff(), BuffRules.StacksAcrossSubTypes | BuffRules.Beats),
        BUFF_TYPE.Burn => new(static () => new BurnBuff(), BuffRules.StacksAcrossSubTypes | BuffRules.Beats),
        BUFF_TYPE.Bane => new(static () => new BaneBuff(), BuffRules.StacksAcrossSubTypes | BuffRules.Beats),
        BUFF_TYPE.Blind => new(static () => new BlindBuff()),
        BUFF_TYPE.Stun => new(static () => new StunBuff(), BuffRules.Stuns | BuffRules.NeedsStunnable),
        BUFF_TYPE.Stone => new(static () => new StoneBuff(), BuffRules.Stiffens),
        BUFF_TYPE.Frozen => new(static () => new FrozenBuff(), BuffRules.Stiffens),
        BUFF_TYPE.Sleep => new(static () => new SleepBuff(), BuffRules.BreaksSkill),
        BUFF_TYPE.Chaos => new(static () => new ChaosBuff()),
        BUFF_TYPE.Constraint => new(static () => new BaseBuff(), BuffRules.TakesControl),
        BUFF_TYPE.Recover => new(static () => new RecoverBuff(), BuffRules.Beats),
        BUFF_TYPE.Invisibility => new(static () => new InvisibilityBuff()),
        BUFF_TYPE.DamageAvoid => new(static () => new DamageAvoidBuff()),
        BUFF_TYPE.DamageJump => new(static () => new DamageJumpBuff()),
        BUFF_TYPE.CoexistStun => new(static () => new CoexistStunBuff(), BuffRules.Stuns),
        BUFF_TYPE.EquipMinBuff or BUFF_TYPE.EquipMaxBuff => new(static () => new BaseBuff(), BuffRules.Stacks),
        BUFF_TYPE.HaloStart or BUFF_TYPE.HaloEnd => new(static () => new HaloBuff()),
    };
#pragma warning restore CS8524
}

[Flags]
internal enum BuffRules
{
    None = 0,

    /// <summary>The owner cannot act.</summary>
    TakesControl = 1,

    /// <summary>The skill that the owner casts is broken off, too.</summary>
    BreaksSkill = 2 | TakesControl,

    /// <summary>An idle owner stands stunned.</summary>
    Stuns = 4 | BreaksSkill,

    /// <summary>The owner stays in its pose, hit or not.</summary>
    Stiffens = 8 | BreaksSkill,

    /// <summary>Who cannot be stunned does not take it.</summary>
    NeedsStunnable = 16,

    /// <summary>Where the table lets it, a second one of the same caster and sub-type becomes a layer of the first.</summary>
    Stacks = 32,

    /// <summary>The sub-type does not matter for that.</summary>
    StacksAcrossSubTypes = 64 | Stacks,

    /// <summary>It does what it does at its heartbeats.</summary>
    Beats = 128,
}
