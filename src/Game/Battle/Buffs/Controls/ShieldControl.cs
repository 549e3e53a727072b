using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.Game.Battle.Buffs;

/// <summary>The shields of an actor. BattleAttribute.Shield is separate and absorbs damage first.</summary>
/// <remarks>
/// The shields absorb damage in the order they were added. Depleted and removed shields have no effect, but stay in the list until the next logic step.
/// </remarks>
public sealed class ShieldControl(BattleActor actor)
{
    private readonly BattleActor m_Actor = actor;
    private readonly List<BaseShield> m_ShieldList = [];
    private readonly List<BaseShield> _shieldsToRemove = [];

    public long AllShieldHP { get; private set; }

    /// <summary>Adds points to an existing shield, or creates a new one if the hash is unknown. Returns the hash of the shield.</summary>
    public int AddShield(int hashCode, long shieldValue, int reduceRate, int duration, long maxValue, ShieldCreatorSourceType srcType, int srcValue)
    {
        if (Find(hashCode) is { } existing)
        {
            existing.AddValue(shieldValue, maxValue);
            UpdateTotalShield();
            return hashCode;
        }
        var shield = new BaseShield(shieldValue, reduceRate, duration, maxValue, srcType, srcValue);
        m_ShieldList.Add(shield);
        UpdateTotalShield();
        SendShieldEvent(BATTLE_UNIT_EVENT.OnLuaShieldCreate, shield);
        return shield.m_HashCode;
    }

    public bool IsShield(int hashCode) => Find(hashCode) != null;

    /// <summary>Lets the shields absorb damage and returns the remaining damage. Damage values are negative.</summary>
    public long ApplyReduce(long srcValue)
    {
        if (m_ShieldList.Count == 0)
            return srcValue;
        for (int i = 0; i < m_ShieldList.Count && srcValue != 0; i++)
            srcValue = m_ShieldList[i].ApplyReduce(srcValue);
        UpdateTotalShield();
        return srcValue;
    }

    public void UpdateLogic(int delta)
    {
        if (m_ShieldList.Count == 0)
            return;
        foreach (var shield in m_ShieldList)
        {
            shield.UpdateLogic(delta);
            if (shield.Invalid)
                _shieldsToRemove.Add(shield);
        }
        foreach (var shield in _shieldsToRemove)
            Remove(shield);
        _shieldsToRemove.Clear();
    }

    public void RemoveShieldByHashCode(int hashCode)
    {
        if (Find(hashCode) is not { } shield)
            return;
        shield.SetInvalid();
        UpdateTotalShield();
    }

    public void ClearAllShield()
    {
        foreach (var shield in m_ShieldList)
            shield.SetInvalid();

        // Search the list again after each removal, because event listeners can add or remove shields.
        while (m_ShieldList.FindLast(static shield => shield.Invalid) is { } last)
            Remove(last);
    }

    public void Dispose()
    {
        m_ShieldList.Clear();
        AllShieldHP = 0;
    }

    private BaseShield? Find(int hashCode)
    {
        foreach (var shield in m_ShieldList)
        {
            if (shield.m_HashCode == hashCode)
                return shield;
        }
        return null;
    }

    private void Remove(BaseShield shield)
    {
        if (!m_ShieldList.Remove(shield))
            return;
        UpdateTotalShield();
        SendShieldEvent(BATTLE_UNIT_EVENT.OnLuaShieldRemove, shield);
    }

    private void SendShieldEvent(BATTLE_UNIT_EVENT eventType, BaseShield shield) =>
        m_Actor.EventDispatcher.SendLogicEvent(eventType, shield.m_HashCode, (int)shield.SrcType, shield.SrcValue);

    private void UpdateTotalShield()
    {
        AllShieldHP = 0;
        foreach (var shield in m_ShieldList)
        {
            if (!shield.Invalid)
                AllShieldHP += shield.CurValue;
        }
        (m_Actor as BattleHero)?.UpdateHpViews();
    }
}

/// <summary>A shield that absorbs a percentage of all damage until it is depleted or expires.</summary>
public sealed class BaseShield
{
    private readonly int reduceValue;
    private readonly int lifeTime;
    private int duration;

    /// <param name="reduceRate">The percentage of damage that the shield absorbs.</param>
    /// <param name="life">The duration in ms, or 0 for a permanent shield.</param>
    public BaseShield(long value, int reduceRate, int life, long max, ShieldCreatorSourceType creatorType, int creatorValue)
    {
        BattleHelper.GenerateGameHash(ref BattleHashDefine.ShieldHash);
        m_HashCode = BattleHashDefine.ShieldHash;
        reduceValue = reduceRate;
        lifeTime = life;
        SrcType = creatorType;
        SrcValue = creatorValue;
        AddValue(value, max);
    }

    public int m_HashCode { get; }
    public long CurValue { get; private set; }
    public bool Invalid { get; private set; }
    /// <summary>PandoraScript if a script created the shield by converting healing, otherwise None.</summary>
    public ShieldCreatorSourceType SrcType { get; }
    /// <summary>The id of the script if SrcType is PandoraScript, otherwise 0.</summary>
    public int SrcValue { get; }

    /// <summary>Adds shield points, up to the maximum, and refreshes the duration.</summary>
    public void AddValue(long value, long max)
    {
        CurValue = Math.Min(CurValue + value, max);
        duration = 0;
    }

    public void SetInvalid() => Invalid = true;

    public void UpdateLogic(int delta)
    {
        if (Invalid || lifeTime <= 0)
            return;
        duration += delta;
        Invalid = duration >= lifeTime;
    }

    /// <summary>Absorbs damage and returns the remaining damage. Damage values are negative.</summary>
    public long ApplyReduce(long srcValue)
    {
        if (Invalid)
            return srcValue;
        long taken = Math.Min(-srcValue * reduceValue / 100, CurValue);
        CurValue -= taken;
        Invalid = CurValue < 1;
        return Math.Min(srcValue + taken, 0);
    }
}
