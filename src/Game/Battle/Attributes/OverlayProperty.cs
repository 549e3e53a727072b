using System.Runtime.CompilerServices;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Scene.Snapshot;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Attributes;

/// <summary>
/// What buffs, equipment, titles, talents and scripts add to a unit's attributes, and the final values that follow.
/// Additions of one kind to one attribute are summed up in one record, from which they are taken back.
/// </summary>
public sealed class OverlayProperty
{
    private const int Kinds = (int)ATTR_OVERLAY_TYPE.AngryExtraFixNumAdd + 1;

    private static readonly int _moveSpeed = AttributeSlots.Of(BATTLE_EXTRA_ATTR.MoveSpeedRate);

    private readonly OriginProperty _origin;
    private readonly BattleAttribute _battleAttr;
    private readonly AttributeRules _rules = AttributeRules.Current;
    private readonly bool _isSkillPropertyCache = DataManager.GetContainer<BattleGlobalsConfig>().Global.IsSkillPropertyCache;

    // A denominator of 0 marks what is not there: a kind that nothing was ever added to, a value yet to be composed.
    private readonly FFactor[] _records = new FFactor[AttributeSlots.Count * Kinds];
    private readonly Composed[] _results = new Composed[AttributeSlots.Count];

    private readonly SnapshotWriter _syncText = new();

    /// <summary>The anger state in which that text was written; none when it is out of date.</summary>
    private bool? _syncedAnger;

    /// <summary>An attribute's final values, outside and in the anger state, without and with the extra additions.</summary>
    private struct Composed
    {
        public FFactor Normal, NormalWithExtra, Anger, AngerWithExtra;
    }

    public OverlayProperty(OriginProperty origin, BattleAttribute ba)
    {
        _origin = origin;
        _battleAttr = ba;
    }

    /// <summary>The final value, which in the owner's anger state is another one.</summary>
    public FFactor GetValue(int slot, bool includeExtraFix)
    {
        ref readonly Composed result = ref Result(slot);
        if (_battleAttr.Owner.IsAngrying())
            return includeExtraFix ? result.AngerWithExtra : result.Anger;
        return includeExtraFix ? result.NormalWithExtra : result.Normal;
    }

    /// <summary>The sum of all additions of one kind, before any discount.</summary>
    public FFactor GetRecord(ATTR_OVERLAY_TYPE kind, int slot)
    {
        FFactor record = Record(kind, slot);
        return record.den == 0 ? FFactor.zero : record;
    }

    public void Overlay(ATTR_OVERLAY_TYPE kind, int slot, FFactor v)
    {
        ref FFactor record = ref Record(kind, slot);
        record = record.den == 0 ? v : Sum(record, v);
        Changed(slot);
    }

    public void Overlay(ATTR_OVERLAY_TYPE kind, int slot, int v) =>
        Overlay(kind, slot, Record(kind, slot).den == 0 ? FFactor.NewVFactorF(v, 1000) : new FFactor(v * 1000L, 1000));

    public void Discharge(ATTR_OVERLAY_TYPE kind, int slot, FFactor v)
    {
        ref FFactor record = ref Existing(kind, slot);
        record = Sum(record, -v);
        Changed(slot);
    }

    public void Discharge(ATTR_OVERLAY_TYPE kind, int slot, int v)
    {
        ref FFactor record = ref Existing(kind, slot);
        record -= (long)v;
        Changed(slot);
    }

    /// <summary>Sets everything that was added to an attribute to 0.</summary>
    public void ClearAttr(int slot)
    {
        foreach (ref FFactor record in _records.AsSpan(slot * Kinds, Kinds))
            if (record.den != 0)
                record = FFactor.zero;
        RemoveCacheResult(slot);
    }

    /// <summary>The values as the elements of a list. The text is kept until one of them, or the anger state, changes.</summary>
    internal ReadOnlyMemory<byte> GetSyncText()
    {
        bool isAngry = _battleAttr.Owner.IsAngrying();
        if (_syncedAnger == isAngry && _isSkillPropertyCache)
            return _syncText.Text;

        _syncedAnger = isAngry;
        _syncText.Clear();
        // Abnormal and anger attributes are left out.
        for (int slot = 0; slot < AttributeSlots.Of(BATTLE_ABNORMAL_ATTR.AddDamageRate); slot++)
            if (slot != AttributeSlots.Gap && AttributeSlots.Key(slot) is var (main, sub))
                _syncText.AppendAttribute(main, sub, GetValue(slot, true));
        return _syncText.Text;
    }

    /// <summary>Forgets the final values of an attribute and of all that take a part of it. Who is on its way goes on at its new speed.</summary>
    public void RemoveCacheResult(int slot)
    {
        _syncedAnger = null;
        bool isSpeed = false;
        foreach (int reached in _rules.Reached[slot])
        {
            _results[reached] = default;
            isSpeed |= reached == _moveSpeed;
        }
        if (isSpeed)
            (_battleAttr.Owner as BattleActor)?.UpdateMoveSpeed();
    }

    /// <summary>Exact where it can be: fractions are added as floats, and what is taken back must not leave a thousandth behind.</summary>
    private static FFactor Sum(FFactor record, FFactor v)
    {
        var (fine, coarse) = record.den >= v.den ? (record, v) : (v, record);
        return coarse.den > 0 && fine.den % coarse.den == 0 ? new FFactor(fine.nom + coarse.nom * (fine.den / coarse.den), fine.den) : record + v;
    }

    private void Changed(int slot)
    {
        RemoveCacheResult(slot);
        _battleAttr.AfterAttrChange(slot);
    }

    private ref FFactor Record(ATTR_OVERLAY_TYPE kind, int slot) => ref _records[slot * Kinds + (int)kind];

    private ref FFactor Existing(ATTR_OVERLAY_TYPE kind, int slot)
    {
        ref FFactor record = ref Record(kind, slot);
        if (record.den == 0)
            record = new FFactor(0, 1000);
        return ref record;
    }

    private ref readonly Composed Result(int slot)
    {
        ref Composed result = ref _results[slot];
        if (result.Normal.den == 0 || !_isSkillPropertyCache)
            Compose(slot, out result);
        return ref result;
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private void Compose(int slot, out Composed result)
    {
        FFactor fix = GetRecord(ATTR_OVERLAY_TYPE.FixNumAdd, slot);
        FFactor rate = GetRecord(ATTR_OVERLAY_TYPE.RateAdd, slot);
        FFactor extra = GetRecord(ATTR_OVERLAY_TYPE.ExtraFixNumAdd, slot);
        Discount(slot, ref fix, ref rate, ref extra);

        FFactor own = _origin.GetValue(slot) + fix, fromNormal = FFactor.zero, fromAnger = FFactor.zero;
        if (_rules.Links[slot] is { } link && AttributeSlots.Of(link.link) is >= 0 and var source)
        {
            ref readonly Composed sourceResult = ref Result(source);
            fromNormal = Linked(link, sourceResult.NormalWithExtra);
            fromAnger = Linked(link, sourceResult.AngerWithExtra);
        }

        var listing = _rules.Listings[slot];
        if (listing == null)
            ReportUnknown(AttributeSlots.Key(slot));
        (result.Normal, result.NormalWithExtra) = Finish(listing, own + fromNormal, ClampRateAttribute(RateFactor(rate), slot), extra);
        (result.Anger, result.AngerWithExtra) = Finish(
            listing,
            WithAnger(ATTR_OVERLAY_TYPE.AngryFixNumAdd, slot, own + fromAnger),
            RateFactor(WithAnger(ATTR_OVERLAY_TYPE.AngryRateAdd, slot, rate)),
            WithAnger(ATTR_OVERLAY_TYPE.AngryExtraFixNumAdd, slot, extra));
    }

    /// <summary>Lessens what was added by the discounts of the battle's mode. What a unit starts from, and its anger, keep their worth.</summary>
    private static void Discount(int slot, ref FFactor fix, ref FFactor rate, ref FFactor extra)
    {
        var table = DataManager.GetContainer<AttributeListingsConfig>();
        var levelType = BattleMain.Instance.GetLevelType();
        var (main, sub) = AttributeSlots.Key(slot);
        if (ClientPlayer.AttrDiscountType != AttrDiscountType.None)
            Apply(table.GetPvpDiscountValue(main, sub, ClientPlayer.AttrDiscountType), ref fix, ref rate, ref extra);
        if (levelType == BATTLE_LEVEL_TYPE.TowerClimbing)
            Apply(table.GetTowerClimbDiscountValue(main, sub), ref fix, ref rate, ref extra);
        if (levelType == BATTLE_LEVEL_TYPE.KingTowerClimbing)
            Apply(table.GetKingTowerClimbDiscountValue(main, sub), ref fix, ref rate, ref extra);

        foreach (var discount in DataManager.GetContainer<BattleGlobalsConfig>().Global.commDiscounts ?? [])
        {
            if (discount.type != (int)levelType)
                continue;
            Apply(table.GetCommDiscountValue(main, sub, discount.index), ref fix, ref rate, ref extra);
            break;
        }

        static void Apply(FFactor discount, ref FFactor fix, ref FFactor rate, ref FFactor extra)
        {
            if (discount == FFactor.one)
                return;
            fix *= discount;
            rate *= discount;
            extra *= discount;
        }
    }

    /// <summary>What the bands of a link give for a value of its source. A full band gives a whole number.</summary>
    private static FFactor Linked(PropertyFieldLink link, FFactor source)
    {
        FFactor sum = FFactor.zero;
        int from = 0;
        foreach (var (factor, threshold) in link.value)
        {
            if (threshold != 0 && source > threshold)
                sum += (long)((threshold - from) * factor);
            else if (from == 0 && threshold != 0)
                sum += source * factor;
            else if (source > from)
                sum += (source - from) * factor;
            if (threshold != 0)
                from = threshold;
        }
        return sum;
    }

    private static FFactor RateFactor(FFactor rate) => FMath.Max(FFactor.one + rate, FFactor.zero);

    /// <summary>Weakening never takes more than half of a unit's defence.</summary>
    private static FFactor ClampRateAttribute(FFactor rate, int slot) =>
        slot == AttributeSlots.Of(BATTLE_HIGH_ATTR.PhyDef) || slot == AttributeSlots.Of(BATTLE_HIGH_ATTR.MagicDef)
            ? FMath.Max(rate, FFactor.half)
            : rate;

    private FFactor WithAnger(ATTR_OVERLAY_TYPE kind, int slot, FFactor value)
    {
        FFactor record = Record(kind, slot);
        return record.den == 0 ? value : value + record;
    }

    private static (FFactor, FFactor) Finish(AttributeListingConfig? listing, FFactor value, FFactor factor, FFactor extra)
    {
        bool canNegative = listing is { isNegative: true }, isWhole = listing is { isRate: false };
        FFactor plain = Limit(value) * factor, withExtra = plain + extra;
        return (Whole(Limit(plain)), Whole(Limit(withExtra)));

        FFactor Limit(FFactor v) => canNegative ? v : FMath.Max(FFactor.zero, v);
        FFactor Whole(FFactor v) => isWhole ? new FFactor(v.longValue * 10, 10) : v;
    }

    public static void ReportUnknown(CompositeKey key) =>
        GameLog.LogErrorFormat("attr type error, mianType: {0}, subType: {1}", key.mainType, key.subType);
}
