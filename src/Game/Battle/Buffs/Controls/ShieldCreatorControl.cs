using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.Buffs;

/// <summary>What turns an actor's surplus healing into shields.</summary>
public sealed class ShieldCreatorControl(BattleActor actor)
{
    private readonly BattleActor m_Actor = actor;

    // A new creator takes the place that was vacated last. The order decides whose shield comes first and so absorbs first.
    private readonly List<ShieldCreator?> _creatorSlots = [];
    private readonly Stack<int> _freeSlots = [];

    /// <summary>Answers the new creator's handle. Rates and limits are percent, the duration is in ms.</summary>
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
        if (_freeSlots.TryPop(out int slot))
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
            _freeSlots.Push(slot);
            creator.Dispose();
        }
    }

    /// <summary>The percentage of max HP above which healing becomes a shield; 100 when none does.</summary>
    public int GetMinShieldCreatorThreshold(bool addBySelf)
    {
        int threshold = 100;
        foreach (var creator in _creatorSlots)
            threshold = Math.Min(threshold, creator?.GetThreshold(addBySelf) ?? 100);
        return threshold;
    }

    /// <summary>Offers the whole surplus to each creator.</summary>
    public void CheckCreateShield(long hpAddValue, bool addBySelf)
    {
        // Who hears of a new shield may add creators; those wait for the next healing.
        int count = _creatorSlots.Count;
        for (int slot = 0; slot < count && slot < _creatorSlots.Count; slot++)
            _creatorSlots[slot]?.CheckCreateShield(hpAddValue, addBySelf);
    }

    public void RemoveAll()
    {
        for (int slot = 0; slot < _creatorSlots.Count; slot++)
            _creatorSlots[slot]?.Dispose();
        _creatorSlots.Clear();
        _freeSlots.Clear();
    }

    public void Dispose() => RemoveAll();
}

/// <summary>Feeds one shield from the healing that an actor gets above a share of its max HP.</summary>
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

    // Percent of max HP: from where it works, what each conversion adds on top, and the most that the shield holds
    public int hpThreshold { get; init; }
    public int conversionExtRate { get; init; }
    public int upperLimit { get; init; }

    /// <summary>The percentage of the healing that becomes points.</summary>
    public int conversionRate { get; init; }

    /// <summary>What the actor heals itself counts too.</summary>
    public bool includeSelf { get; init; }

    /// <summary>The shield goes with its creator.</summary>
    public bool isRemoveShield { get; init; }

    // Passed on to the shield
    public int reduceRate { get; init; }
    public int shieldDuration { get; init; }
    public ShieldCreatorSourceType sourceType { get; init; }
    public int sourceValue { get; init; }

    public override int GetHashCode() => m_HashCode;

    public int GetThreshold(bool addBySelf) => addBySelf && !includeSelf ? 100 : hpThreshold;

    public void CheckCreateShield(long hpAddValue, bool addBySelf)
    {
        if (m_Actor.IsDead() || conversionRate < 1 || addBySelf && !includeSelf)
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
}

/// <summary>Where a shield comes from; the source value of a script's shield is the script's id.</summary>
public enum ShieldCreatorSourceType
{
    None = 0,
    PandoraScript = 1,
}
