using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.States;

/// <summary>Stores which actions are enabled for a unit (for example moving and attacking), its status flags and its grab state.</summary>
public sealed class UnitStateControl : UnitControl
{
    private const int AbilityCount = (int)UNIT_ABILITY_TYPE.MAX + 1;

    private readonly int[] m_AbilityReferenceDic = new int[AbilityCount];
    private int m_AbilityDisableList;
    private int m_StateMask;
    private GRAB_STATE m_GrabState;

    public UnitStateControl(BattleUnit owner) : base(owner)
    {
    }

    public override void Reset()
    {
        Array.Fill(m_AbilityReferenceDic, 1);
        m_AbilityDisableList = 0;
    }

    public bool HasAbility(UNIT_ABILITY_TYPE abilityType) => HasAbility(abilityType, 0);

    /// <summary>Returns whether the action would be enabled if it had been disabled fewer times. The difference is <paramref name="ignoredCount"/>.</summary>
    internal bool HasAbility(UNIT_ABILITY_TYPE abilityType, int ignoredCount) =>
        IsValidAbility(abilityType) && m_AbilityReferenceDic[(int)abilityType] + ignoredCount > 0 && !IsInDisableAbility(abilityType);

    /// <summary>
    /// Enables or disables an action such as moving. Calls must be balanced: the action stays disabled until it has been enabled as many times as it was
    /// disabled.
    /// </summary>
    public void SetAbilityEnable(UNIT_ABILITY_TYPE abilityType, bool enable)
    {
        if (!IsValidAbility(abilityType))
            return;
        int count = m_AbilityReferenceDic[(int)abilityType] += enable ? 1 : -1;
        if (count != (enable ? 1 : 0))
            return;

        m_Owner.OnAbilityChange(abilityType, enable);
        if (abilityType == UNIT_ABILITY_TYPE.Move && !enable && m_Owner.IsWillMove())
            m_Owner.StopMove();
    }

    /// <summary>Blocks or unblocks an action such as moving. A block takes precedence over <see cref="SetAbilityEnable"/>.</summary>
    public void SetDisableAbility(UNIT_ABILITY_TYPE ability, bool disable)
    {
        if (!IsValidAbility(ability))
            return;
        if (disable)
            m_AbilityDisableList |= 1 << (int)ability;
        else
            m_AbilityDisableList &= ~(1 << (int)ability);
    }

    public bool IsInDisableAbility(UNIT_ABILITY_TYPE ability) => IsValidAbility(ability) && (m_AbilityDisableList & 1 << (int)ability) != 0;

    /// <summary>Returns whether at least one of the given flags is set.</summary>
    public bool HasState(UNIT_S_STATE target) => (m_StateMask & (int)target) != 0;

    public void SetState(UNIT_S_STATE target, bool clear) => SetState((int)target, clear);

    public void SetState(int target, bool clear)
    {
        if (clear)
            m_StateMask &= ~target;
        else
            m_StateMask |= target;
    }

    public void SetGrabStat(GRAB_STATE state) => m_GrabState = state;
    /// <summary>Unused. Always returns false, even while the unit is grabbing another one.</summary>
    public bool IsGraping() => m_GrabState == GRAB_STATE.GRAPING;
    /// <summary>Unused. Always returns false.</summary>
    public bool isEndGrab() => m_GrabState == GRAB_STATE.ENDGRAPING;
    /// <summary>Unused. Always returns false.</summary>
    public bool WillBeGrab() => m_GrabState == GRAB_STATE.WILL_BEGRAB;
    public bool IsBeingGrab() => m_GrabState == GRAB_STATE.BEING_GRAB;

    public bool CanMove() => HasAbility(UNIT_ABILITY_TYPE.Move);
    /// <summary>Returns whether the unit can use skills, including normal attacks.</summary>
    public bool CanAttack() => HasAbility(UNIT_ABILITY_TYPE.Attack);
    public bool CanBeFloat() => HasAbility(UNIT_ABILITY_TYPE.FloatUp);
    public bool CanBeGrab() => HasAbility(UNIT_ABILITY_TYPE.BeGrab);
    /// <summary>Unused. Whether hits can interrupt the unit is determined by the abilities BeFaceHurt and BeBackHurt instead.</summary>
    public bool CanBeBreakAction() => CanBeHit() && HasAbility(UNIT_ABILITY_TYPE.BeBreak);
    /// <summary>Returns whether the unit can be hit by damaging attacks. Non-damaging hits, such as heals, are always allowed.</summary>
    public bool CanBeHit() => HasAbility(UNIT_ABILITY_TYPE.BeHit);
    /// <summary>Returns whether damaging attacks can target the unit. Heals and other non-damaging hits ignore this check.</summary>
    public bool CanBeTargeted() => HasAbility(UNIT_ABILITY_TYPE.BeTargeted);
    /// <summary>Unused. Walls stop the unit regardless of this ability.</summary>
    public bool BlockByScene() => HasAbility(UNIT_ABILITY_TYPE.Block);
    public bool IgnoreGravity() => !HasAbility(UNIT_ABILITY_TYPE.Gravity);
    /// <summary>Returns whether hits can push the unit back without knocking it down.</summary>
    public bool CanBePush() => HasAbility(UNIT_ABILITY_TYPE.BePush);
    public bool CanBeFall() => HasAbility(UNIT_ABILITY_TYPE.BeFall);
    public bool CanChangeDirection() => HasAbility(UNIT_ABILITY_TYPE.ChangeDirection);
    public bool CanBeAttract() => HasAbility(UNIT_ABILITY_TYPE.BeAttract);
    /// <summary>Returns whether the unit can lose HP, for example through hits or buffs. Forced HP changes ignore this.</summary>
    public bool CanBeDamage() => HasAbility(UNIT_ABILITY_TYPE.BeDamage);
    public bool CanStun() => HasAbility(UNIT_ABILITY_TYPE.BeStun);

    /// <summary>Returns whether the ability exists. Tables and scripts specify abilities as numbers, which may be invalid.</summary>
    private static bool IsValidAbility(UNIT_ABILITY_TYPE ability) => ability is >= UNIT_ABILITY_TYPE.Move and <= UNIT_ABILITY_TYPE.MAX;
}

[Flags]
public enum UNIT_S_STATE
{
    FloatUp = 1,
    /// <summary>Unused. Not set while a unit jumps.</summary>
    Jump = 2,
    StandUp = 4,
    /// <summary>Unused. Would let the unit fall through the floor.</summary>
    DropScene = 8,
    ShapeShift = 16,
    BeAttracted = 32,
    /// <summary>The unit has hit the ground after being launched. The flag is cleared when the unit is back on its feet or is hit by a slam.</summary>
    Bounce = 64,
    Lying = 128,
    Fall = 256,
}

public enum GRAB_STATE
{
    NONE = 0,
    /// <summary>Unused. A unit that grabs another one keeps the state NONE.</summary>
    GRAPING = 1,
    /// <summary>Unused.</summary>
    ENDGRAPING = 2,
    /// <summary>Unused.</summary>
    WILL_BEGRAB = 3,
    BEING_GRAB = 4,
}
