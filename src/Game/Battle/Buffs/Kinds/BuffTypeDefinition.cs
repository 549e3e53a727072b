using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Buffs.Kinds;

/// <summary>Describes a buff type: how to create its buffs, and how they behave.</summary>
/// <remarks>How buffs of different types affect each other is configured in <see cref="BuffStatussConfig"/>.</remarks>
internal sealed class BuffTypeDefinition(Func<BaseBuff> create, BuffTraits traits = BuffTraits.None)
{
    private static readonly BuffTypeDefinition _defaultDefinition = new(static () => new BaseBuff());
    private static readonly BuffTypeDefinition[] _definitionsByType = [.. Enumerable.Range(0, (int)BUFF_TYPE.Max)
        .Select(static type => CreateDefinition((BUFF_TYPE)type))];

    public static BuffTypeDefinition Get(BUFF_TYPE type) => (uint)type < (uint)_definitionsByType.Length ? _definitionsByType[(int)type] : _defaultDefinition;

    public BaseBuff Create() => create();

    public bool HasTraits(BuffTraits requiredTraits) => (traits & requiredTraits) == requiredTraits;

    /// <summary>Equipment and aura buff types are matched by range, because most of them have no named enum member.</summary>
    private static BuffTypeDefinition CreateDefinition(BUFF_TYPE type) => type switch
    {
        >= BUFF_TYPE.EquipMinBuff and <= BUFF_TYPE.EquipMaxBuff => CreateDefinitionForKnownType(BUFF_TYPE.EquipMinBuff),
        >= BUFF_TYPE.HaloStart and <= BUFF_TYPE.HaloEnd => CreateDefinitionForKnownType(BUFF_TYPE.HaloStart),
        _ => Enum.IsDefined(type) ? CreateDefinitionForKnownType(type) : _defaultDefinition,
    };

    // CreateDefinition handles undefined values. Do not add a default case here, because the compiler would no longer warn about missing buff types.
#pragma warning disable CS8524
    private static BuffTypeDefinition CreateDefinitionForKnownType(BUFF_TYPE type) => type switch
    {
        BUFF_TYPE.Bati or BUFF_TYPE.Fast or BUFF_TYPE.Bless or BUFF_TYPE.Hard or BUFF_TYPE.Slow or BUFF_TYPE.Curse or BUFF_TYPE.Disarm or BUFF_TYPE.Armour
            or BUFF_TYPE.WordBuff or BUFF_TYPE.WordDebuff or BUFF_TYPE.CommonBuff or BUFF_TYPE.BianTa or BUFF_TYPE.SystemProtect
            or BUFF_TYPE.Max => _defaultDefinition,
        BUFF_TYPE.Lucency => new(static () => new LucencyBuff()),
        BUFF_TYPE.Electricity => new(static () => new ElectricityBuff(), BuffTraits.Stacks),
        BUFF_TYPE.Bleeding => new(static () => new BleedingBuff(), BuffTraits.StacksAcrossSubTypes | BuffTraits.HasHeartbeat),
        BUFF_TYPE.Burn => new(static () => new BurnBuff(), BuffTraits.StacksAcrossSubTypes | BuffTraits.HasHeartbeat),
        BUFF_TYPE.Bane => new(static () => new BaneBuff(), BuffTraits.StacksAcrossSubTypes | BuffTraits.HasHeartbeat),
        BUFF_TYPE.Blind => new(static () => new BlindBuff()),
        BUFF_TYPE.Stun => new(static () => new StunBuff(), BuffTraits.Stuns | BuffTraits.RequiresStunnableOwner),
        BUFF_TYPE.Stone => new(static () => new StoneBuff(), BuffTraits.FreezesAnimation),
        BUFF_TYPE.Frozen => new(static () => new FrozenBuff(), BuffTraits.FreezesAnimation),
        BUFF_TYPE.Sleep => new(static () => new SleepBuff(), BuffTraits.InterruptsSkill),
        BUFF_TYPE.Chaos => new(static () => new ChaosBuff()),
        BUFF_TYPE.Constraint => new(static () => new BaseBuff(), BuffTraits.TakesControl),
        BUFF_TYPE.Recover => new(static () => new RecoverBuff(), BuffTraits.HasHeartbeat),
        BUFF_TYPE.Invisibility => new(static () => new InvisibilityBuff()),
        BUFF_TYPE.DamageAvoid => new(static () => new DamageAvoidBuff()),
        BUFF_TYPE.DamageJump => new(static () => new DamageJumpBuff()),
        BUFF_TYPE.CoexistStun => new(static () => new CoexistStunBuff(), BuffTraits.Stuns),
        BUFF_TYPE.EquipMinBuff or BUFF_TYPE.EquipMaxBuff => new(static () => new BaseBuff(), BuffTraits.Stacks),
        BUFF_TYPE.HaloStart or BUFF_TYPE.HaloEnd => new(static () => new HaloBuff()),
    };
#pragma warning restore CS8524
}

[Flags]
internal enum BuffTraits
{
    None = 0,

    /// <summary>Unused. Marks buffs that prevent their owner from acting, but does not disable any abilities itself.</summary>
    TakesControl = 1,

    /// <summary>Allows the buff to interrupt its owner's skill. The buff class must call InterruptSkillIfAllowed to do so.</summary>
    InterruptsSkill = 2 | TakesControl,

    /// <summary>The owner enters the stun state when it becomes idle, unless it is immune to stuns.</summary>
    Stuns = 4 | InterruptsSkill,

    /// <summary>
    /// Marks subclasses of AnimationFreezeBuff, which freeze the owner's animation. Hits only cause a reaction if they launch the owner or knock it down.
    /// </summary>
    FreezesAnimation = 8 | InterruptsSkill,

    /// <summary>Units that cannot be stunned are immune.</summary>
    RequiresStunnableOwner = 16,

    /// <summary>Buffs of the same type and subtype from the same caster can stack, if BuffStatussConfig allows it.</summary>
    Stacks = 32,

    /// <summary>Buffs can stack even if they have different subtypes.</summary>
    StacksAcrossSubTypes = 64 | Stacks,

    /// <summary>Buffs of this type need a heartbeat interval in their config. Only the content check reads this flag.</summary>
    HasHeartbeat = 128,
}
