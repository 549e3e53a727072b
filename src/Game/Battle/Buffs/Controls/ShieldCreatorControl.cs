using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Buffs;

/// <summary>Converts healing into shields once a unit's HP has reached a certain percentage of its max HP.</summary>
public sealed class ShieldCreatorControl(BattleActor actor)
{
    private readonly BattleActor m_Actor = actor;

    // The effects that convert healing into shields, or null for free slots. Their order determines which shield absorbs damage first.
    private readonly List<ShieldCreator?> _creatorSlots = [];
    private readonly Stack<int> _unusedSlots = [];

    /// <summary>Adds an effect that converts healing into shields, and returns its id. Rates and limits are in percent, the duration is in ms.</summary>
    public int AddShieldCreator(
        int hpThreshold, int conversionRate, int conversionExtRate, int reduceRate, int shieldDuration, int upperLimit,
        bool includeSelf, bool removeShieldWhenDispose, ShieldCreatorSourceType srcType, int srcValue)
    {
        var creator = new ShieldCreator(m_Actor)
        {
            hpThreshold = hpThreshold,
            conversionRate = conversionRate,
            conversionExtRate = conversionExtRate,
            reduceRate = reduceRate,
            shieldDuration = shieldDuration,
            upperLimit = upperLimit,
            includeSelf = includeSelf,
            isRemoveShield = removeShieldWhenDispose,
            sourceType = srcType,
            sourceValue = srcValue,
        };
        if (_unusedSlots.TryPop(out int slot))
            _creatorSlots[slot] = creator;
        else
            _creatorSlots.Add(creator);
        return creator.m_HashCode;
    }

    public void RemoveShieldCreator(int creatorHashCode)
    {
        for (int slot = 0; slot < _creatorSlots.Count; slot++)
        {
            if (_creatorSlots[slot] is not { } creator || creator.m_HashCode != creatorHashCode)
                continue;
            _creatorSlots[slot] = null;
            _unusedSlots.Push(slot);
            creator.Dispose();
        }
    }

    /// <summary>Returns the HP percentage above which healing is converted into shields, or 100 if no healing is converted.</summary>
    public int GetMinShieldCreatorThreshold(bool addBySelf)
    {
        int threshold = 100;
        foreach (var creator in _creatorSlots)
            threshold = Math.Min(threshold, creator?.GetThreshold(addBySelf) ?? 100);
        return threshold;
    }

    /// <summary>Converts excess healing into shields.</summary>
    public void CheckCreateShield(long hpAddValue, bool addBySelf)
    {
        // Do not process shield creators that event listeners append during this loop.
        int count = _creatorSlots.Count;
        for (int slot = 0; slot < count && slot < _creatorSlots.Count; slot++)
            _creatorSlots[slot]?.CheckCreateShield(hpAddValue, addBySelf);
    }

    public void RemoveAll()
    {
        for (int slot = 0; slot < _creatorSlots.Count; slot++)
            _creatorSlots[slot]?.Dispose();
        _creatorSlots.Clear();
        _unusedSlots.Clear();
    }

    public void Dispose() => RemoveAll();
}

/// <summary>Converts healing into shield points while the unit's HP is above a threshold.</summary>
public sealed class ShieldCreator
{
    private readonly BattleActor m_Actor;
    private int createdShieldHash;

    public ShieldCreator(BattleActor actor)
    {
        m_Actor = actor;
        BattleHelper.GenerateGameHash(ref BattleHashDefine.ShieldCreatorHash);
        m_HashCode = BattleHashDefine.ShieldCreatorHash;
    }

    public int m_HashCode { get; }

    /// <summary>Healing is converted into a shield while the unit's HP is above this percentage of its max HP.</summary>
    public int hpThreshold { get; init; }
    /// <summary>The extra shield points that are added whenever a heal is converted into a shield, as a percentage of max HP.</summary>
    public int conversionExtRate { get; init; }
    /// <summary>The maximum shield points, as a percentage of max HP.</summary>
    public int upperLimit { get; init; }

    /// <summary>The percentage of healing that is converted into shield points.</summary>
    public int conversionRate { get; init; }

    /// <summary>Whether self-healing is also converted into a shield.</summary>
    public bool includeSelf { get; init; }

    /// <summary>Whether removing this shield creator also removes its shield.</summary>
    public bool isRemoveShield { get; init; }

    /// <summary>The percentage of damage that the shield absorbs.</summary>
    public int reduceRate { get; init; }
    /// <summary>The duration of the shield in ms.</summary>
    public int shieldDuration { get; init; }
    public ShieldCreatorSourceType sourceType { get; init; }
    public int sourceValue { get; init; }

    public override int GetHashCode() => m_HashCode;

    public int GetThreshold(bool addBySelf) => CanConvert(addBySelf) ? hpThreshold : 100;

    public void CheckCreateShield(long hpAddValue, bool addBySelf)
    {
        if (m_Actor.IsDead() || !CanConvert(addBySelf))
            return;
        var attributes = m_Actor.UnitData.Attr!;
        var maxHp = attributes.GetMaxHpF();
        if (attributes.HP == 0 || maxHp.integer == 0 || attributes.HP * 100L / maxHp.integer < hpThreshold)
            return;

        long points = hpAddValue * conversionRate / 100 + (maxHp * conversionExtRate / 100).longValue;
        if (points < 1)
            return;
        long limit = (maxHp * upperLimit / 100).longValue;
        createdShieldHash = m_Actor.ShieldController.AddShield(createdShieldHash, points, reduceRate, shieldDuration, limit, sourceType, sourceValue);
    }

    public void Dispose()
    {
        if (isRemoveShield)
            m_Actor.ShieldController.RemoveShieldByHashCode(createdShieldHash);
        createdShieldHash = 0;
    }

    private bool CanConvert(bool addBySelf) => conversionRate > 0 && (includeSelf || !addBySelf);
}

/// <summary>The source of a shield. PandoraScript is only used when a script converts healing into a shield.</summary>
public enum ShieldCreatorSourceType
{
    /// <summary>The shield was added directly by a script, not converted from healing.</summary>
    None = 0,
    PandoraScript = 1,
}
