using System.Runtime.CompilerServices;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Scene.Snapshot;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Attributes;

/// <summary>Stores a unit's attribute bonuses and calculates the final attribute values.</summary>
public sealed class OverlayProperty
{
    private const int BonusTypeCount = (int)ATTR_OVERLAY_TYPE.AngryExtraFixNumAdd + 1;

    private static readonly int _moveSpeedSlot = AttributeSlots.GetSlot(BATTLE_EXTRA_ATTR.MoveSpeedRate);

    private readonly OriginProperty _baseValues;
    private readonly BattleAttribute _battleAttr;
    private readonly AttributeDefinitions _definitions = AttributeDefinitions.Current;
    private readonly bool _isCacheEnabled = DataManager.GetContainer<BattleGlobalsConfig>().Global.IsSkillPropertyCache;

    /// <summary>The sum of the bonuses for each attribute and bonus type. Unused entries have a denominator of 0.</summary>
    private readonly FFactor[] _bonusSums = new FFactor[AttributeSlots.Count * BonusTypeCount];

    /// <summary>The cached final values of each attribute. Outdated entries are reset to default, and are recalculated when they are next read.</summary>
    private readonly ComputedValues[] _computedValues = new ComputedValues[AttributeSlots.Count];

    private readonly SnapshotWriter _checksumWriter = new();

    /// <summary>Whether the unit was enraged when the cached checksum string was created. Null if the cached string is outdated.</summary>
    private bool? _wasEnragedWhenChecksumCached;

    /// <summary>The final values of an attribute in the normal state and in the rage state.</summary>
    private struct ComputedValues
    {
        public FFactor Normal, NormalWithExtraBonus, Rage, RageWithExtraBonus;
    }

    public OverlayProperty(OriginProperty origin, BattleAttribute ba)
    {
        _baseValues = origin;
        _battleAttr = ba;
    }

    /// <summary>Returns the final value for the owner's current state (normal or rage).</summary>
    public FFactor GetValue(int slot, bool includeExtraFix)
    {
        ref readonly ComputedValues result = ref GetOrComputeValues(slot);
        if (_battleAttr.Owner.IsAngrying())
            return includeExtraFix ? result.RageWithExtraBonus : result.Rage;
        return includeExtraFix ? result.NormalWithExtraBonus : result.Normal;
    }

    /// <summary>Returns whether an attribute has another value while the owner is in the rage state.</summary>
    public bool IsChangedByRage(int slot)
    {
        ref readonly ComputedValues result = ref GetOrComputeValues(slot);
        return result.RageWithExtraBonus != result.NormalWithExtraBonus;
    }

    /// <summary>Returns the sum of all bonuses of one kind, before it is scaled for the battle mode.</summary>
    public FFactor GetBonusSum(ATTR_OVERLAY_TYPE kind, int slot)
    {
        FFactor bonusSum = GetBonusSumRef(kind, slot);
        return bonusSum.den == 0 ? FFactor.zero : bonusSum;
    }

    public void Overlay(ATTR_OVERLAY_TYPE kind, int slot, FFactor v)
    {
        ref FFactor bonusSum = ref GetBonusSumRef(kind, slot);
        bonusSum = bonusSum.den == 0 ? v : AddAvoidingRounding(bonusSum, v);
        OnBonusChanged(slot);
    }

    public void Overlay(ATTR_OVERLAY_TYPE kind, int slot, int v) =>
        Overlay(kind, slot, GetBonusSumRef(kind, slot).den == 0 ? FFactor.NewVFactorF(v, 1000) : new FFactor(v * 1000L, 1000));

    public void Discharge(ATTR_OVERLAY_TYPE kind, int slot, FFactor v)
    {
        ref FFactor bonusSum = ref GetOrInitBonusSum(kind, slot);
        bonusSum = AddAvoidingRounding(bonusSum, -v);
        OnBonusChanged(slot);
    }

    public void Discharge(ATTR_OVERLAY_TYPE kind, int slot, int v)
    {
        ref FFactor bonusSum = ref GetOrInitBonusSum(kind, slot);
        bonusSum -= (long)v;
        OnBonusChanged(slot);
    }

    /// <summary>Sets all bonuses of an attribute to 0.</summary>
    public void ClearAttr(int slot)
    {
        foreach (ref FFactor bonusSum in _bonusSums.AsSpan(slot * BonusTypeCount, BonusTypeCount))
            if (bonusSum.den != 0)
                bonusSum = FFactor.zero;
        RemoveCacheResult(slot);
    }

    /// <summary>Returns the attribute values as checksum input. The result is cached until a value or the rage state changes.</summary>
    internal ReadOnlyMemory<byte> GetChecksumInput()
    {
        bool isInRage = _battleAttr.Owner.IsAngrying();
        if (_wasEnragedWhenChecksumCached == isInRage && _isCacheEnabled)
            return _checksumWriter.Text;

        _wasEnragedWhenChecksumCached = isInRage;
        _checksumWriter.Clear();
        // The checksum excludes damage-over-time (Abnormal) and rage attributes.
        for (int slot = 0; slot < AttributeSlots.GetSlot(BATTLE_ABNORMAL_ATTR.AddDamageRate); slot++)
            if (slot != AttributeSlots.UnusedSlot && AttributeSlots.GetKey(slot) is var (main, sub))
                _checksumWriter.AppendAttribute(main, sub, GetValue(slot, true));
        return _checksumWriter.Text;
    }

    /// <summary>
    /// Clears the cached values of an attribute and of all attributes that depend on it. If the movement speed changes, also updates the current movement.
    /// </summary>
    public void RemoveCacheResult(int slot)
    {
        _wasEnragedWhenChecksumCached = null;
        bool isSpeed = false;
        foreach (int affectedSlot in _definitions.SlotsToRecalculate[slot])
        {
            _computedValues[affectedSlot] = default;
            isSpeed |= affectedSlot == _moveSpeedSlot;
        }
        if (isSpeed)
            (_battleAttr.Owner as BattleActor)?.UpdateMoveSpeed();
    }

    /// <summary>Adds two fractions, without rounding if possible, so that a bonus can be removed again without leaving a rounding error.</summary>
    private static FFactor AddAvoidingRounding(FFactor bonusSum, FFactor v)
    {
        var (fine, coarse) = bonusSum.den >= v.den ? (bonusSum, v) : (v, bonusSum);
        return coarse.den > 0 && fine.den % coarse.den == 0 ? new FFactor(fine.nom + coarse.nom * (fine.den / coarse.den), fine.den) : bonusSum + v;
    }

    /// <summary>
    /// Clears the cached values of the attribute. If it affects the maximum HP, also adjusts the current HP so that the HP ratio stays the same.
    /// </summary>
    private void OnBonusChanged(int slot)
    {
        RemoveCacheResult(slot);
        _battleAttr.AfterAttrChange(slot);
    }

    private ref FFactor GetBonusSumRef(ATTR_OVERLAY_TYPE kind, int slot) => ref _bonusSums[slot * BonusTypeCount + (int)kind];

    private ref FFactor GetOrInitBonusSum(ATTR_OVERLAY_TYPE kind, int slot)
    {
        ref FFactor bonusSum = ref GetBonusSumRef(kind, slot);
        if (bonusSum.den == 0)
            bonusSum = new FFactor(0, 1000);
        return ref bonusSum;
    }

    private ref readonly ComputedValues GetOrComputeValues(int slot)
    {
        ref ComputedValues result = ref _computedValues[slot];
        if (result.Normal.den == 0 || !_isCacheEnabled)
            ComputeValues(slot, out result);
        return ref result;
    }

    [MethodImpl(MethodImplOptions.NoInlining)]
    private void ComputeValues(int slot, out ComputedValues result)
    {
        FFactor fix = GetBonusSum(ATTR_OVERLAY_TYPE.FixNumAdd, slot);
        FFactor rate = GetBonusSum(ATTR_OVERLAY_TYPE.RateAdd, slot);
        FFactor extra = GetBonusSum(ATTR_OVERLAY_TYPE.ExtraFixNumAdd, slot);
        ApplyBattleModeScaling(slot, ref fix, ref rate, ref extra);

        var listing = _definitions.ConfigsBySlot[slot];
        FFactor baseValue = _baseValues.GetValue(slot) + fix, linkedNormal = FFactor.zero, linkedRage = FFactor.zero;
        if (_definitions.BonusLinksBySlot[slot] is { } link && AttributeSlots.GetSlot(link.link) is >= 0 and var source)
        {
            ref readonly ComputedValues sourceValues = ref GetOrComputeValues(source);
            linkedNormal = GetLinkedBonus(link, sourceValues.NormalWithExtraBonus, listing is { isRate: true });
            linkedRage = GetLinkedBonus(link, sourceValues.RageWithExtraBonus, listing is { isRate: true });
        }

        if (listing == null)
            LogUnknownAttribute(AttributeSlots.GetKey(slot));
        (result.Normal, result.NormalWithExtraBonus) = ComputeAttributeValues(listing, baseValue + linkedNormal,
            ClampRateAttribute(GetRateMultiplier(rate), slot), extra);
        (result.Rage, result.RageWithExtraBonus) = ComputeAttributeValues(
            listing,
            ApplyRageBonus(ATTR_OVERLAY_TYPE.AngryFixNumAdd, slot, baseValue + linkedRage),
            GetRateMultiplier(ApplyRageBonus(ATTR_OVERLAY_TYPE.AngryRateAdd, slot, rate)),
            ApplyRageBonus(ATTR_OVERLAY_TYPE.AngryExtraFixNumAdd, slot, extra));
    }

    /// <summary>Scales the bonuses by the factors of the current battle mode.</summary>
    private static void ApplyBattleModeScaling(int slot, ref FFactor fix, ref FFactor rate, ref FFactor extra)
    {
        var table = DataManager.GetContainer<AttributeListingsConfig>();
        var levelType = BattleMain.Instance.GetLevelType();
        var (main, sub) = AttributeSlots.GetKey(slot);
        if (ClientPlayer.AttrDiscountType != AttrDiscountType.None)
            Apply(table.GetPvpDiscountValue(main, sub, ClientPlayer.AttrDiscountType), ref fix, ref rate, ref extra);
        if (levelType == BATTLE_LEVEL_TYPE.TowerClimbing)
            Apply(table.GetTowerClimbDiscountValue(main, sub), ref fix, ref rate, ref extra);
        if (levelType == BATTLE_LEVEL_TYPE.KingTowerClimbing)
            Apply(table.GetKingTowerClimbDiscountValue(main, sub), ref fix, ref rate, ref extra);

        foreach (var scaling in DataManager.GetContainer<BattleGlobalsConfig>().Global.commDiscounts ?? [])
        {
            if (scaling.type != (int)levelType)
                continue;
            Apply(table.GetCommDiscountValue(main, sub, scaling.index), ref fix, ref rate, ref extra);
            break;
        }

        static void Apply(FFactor scaling, ref FFactor fix, ref FFactor rate, ref FFactor extra)
        {
            if (scaling == FFactor.one)
                return;
            fix *= scaling;
            rate *= scaling;
            extra *= scaling;
        }
    }

    /// <summary>Returns the bonus from a linked attribute. Each range of the source value has its own factor, like tax brackets.</summary>
    /// <param name="isRate">Whether the bonus is a fraction. Otherwise, the part from each completely used range is rounded.</param>
    private static FFactor GetLinkedBonus(PropertyFieldLink link, FFactor source, bool isRate)
    {
        FFactor sum = FFactor.zero;
        int previousThreshold = 0;
        foreach (var (factor, threshold) in link.value)
        {
            if (threshold != 0 && source > threshold && isRate)
                sum += factor * (threshold - previousThreshold);
            else if (threshold != 0 && source > threshold)
                sum += (long)((threshold - previousThreshold) * factor);
            else if (previousThreshold == 0 && threshold != 0)
                sum += source * factor;
            else if (source > previousThreshold)
                sum += (source - previousThreshold) * factor;
            if (threshold != 0)
                previousThreshold = threshold;
        }
        return sum;
    }

    private static FFactor GetRateMultiplier(FFactor rate) => FMath.Max(FFactor.one + rate, FFactor.zero);

    /// <summary>Limits percentage debuffs on physical and magic defence to 50%. In the rage state, they are not limited.</summary>
    private static FFactor ClampRateAttribute(FFactor rate, int slot) =>
        slot == AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.PhyDef) || slot == AttributeSlots.GetSlot(BATTLE_HIGH_ATTR.MagicDef)
            ? FMath.Max(rate, FFactor.half)
            : rate;

    private FFactor ApplyRageBonus(ATTR_OVERLAY_TYPE kind, int slot, FFactor value)
    {
        FFactor bonusSum = GetBonusSumRef(kind, slot);
        return bonusSum.den == 0 ? value : value + bonusSum;
    }

    private static (FFactor WithoutExtra, FFactor WithExtra) ComputeAttributeValues(
        AttributeListingConfig? listing, FFactor value, FFactor factor, FFactor extra)
    {
        bool canNegative = listing is { isNegative: true }, isInteger = listing is { isRate: false };
        FFactor withoutExtra = ClampNegative(value) * factor, withExtra = withoutExtra + extra;
        return (RoundIfInteger(ClampNegative(withoutExtra)), RoundIfInteger(ClampNegative(withExtra)));

        FFactor ClampNegative(FFactor v) => canNegative ? v : FMath.Max(FFactor.zero, v);
        FFactor RoundIfInteger(FFactor v) => isInteger ? new FFactor(v.longValue * 10, 10) : v;
    }

    public static void LogUnknownAttribute(CompositeKey key) =>
        GameLog.LogErrorFormat("attr type error, mianType: {0}, subType: {1}", key.mainType, key.subType);
}
