using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Scripts;

// Functions for reading and changing attributes. Changes remain until a script reverts them or the hero is revived.
public static partial class PandoraSystem
{
    private const int ElementalMainType = (int)BATTLE_ATTR_TYPE.Element;

    private static readonly int[] _elementalAttackAttributes =
        [(int)BATTLE_ELEMENT_ATTR.IceAtk, (int)BATTLE_ELEMENT_ATTR.FireAtk, (int)BATTLE_ELEMENT_ATTR.LightAtk, (int)BATTLE_ELEMENT_ATTR.DarkAtk];

    /// <summary>Returns an attribute of a hero or monster, rounded down. Rates are returned in percent.</summary>
    /// <param name="mainType">The type of the attribute, from <see cref="BATTLE_ATTR_TYPE"/>.</param>
    /// <param name="subType">The attribute within this type.</param>
    public static int GetUnitAttrValue(int actorId, int mainType, int subType) =>
        GetHeroOrMonster(actorId)?.UnitData.Attr is { } attr
        ? (attr.GetValue(mainType, subType) * (FindAttributeConfig(mainType, subType)?.isRate == true ? 100 : 1)).integer : 0;

    /// <summary>Returns a base attribute, rounded down.</summary>
    public static int GetUnitBaseAttr(int actorId, BATTLE_BASE_ATTR type) =>
        GetAttributes(actorId)?.GetValue(BATTLE_ATTR_TYPE.BaseAttr, (int)type).integer ?? 0;

    /// <summary>
    /// Adds or removes an attribute bonus. A revived hero loses these bonuses, so add them again on <see cref="BATTLE_UNIT_EVENT.OnRebirthFinish"/>.
    /// </summary>
    /// <param name="isAdd">True to add the bonus, false to remove it.</param>
    /// <param name="value">A percentage for percentage bonuses and for rate attributes (such as the critical hit rate), otherwise an absolute value.</param>
    public static void ChangeAttr(int actorId, bool isAdd, int mainType, int subType, int value, ATTR_OVERLAY_TYPE valueType)
    {
        if (GetActorAttributes(actorId) is not { } attr || FindAttributeConfig(mainType, subType) is not { } listing)
            return;
        bool isPercent = listing.isRate || valueType is ATTR_OVERLAY_TYPE.RateAdd or ATTR_OVERLAY_TYPE.AngryRateAdd;
        var amount = new FFactor(value * (isPercent ? 10L : 1000L));
        if (isAdd)
            attr.Overlay(valueType, mainType, subType, amount);
        else
            attr.Discharge(valueType, mainType, subType, amount);
    }

    /// <summary>Increases the damage that the unit takes from the front.</summary>
    /// <param name="value">The change in thousandths: 100 = +10 %. Pass a negative value to undo an earlier increase.</param>
    public static void ChangeFaceDamageRate(int actorId, int value) =>
        AddToCombatAttribute(GetAttributes(actorId), ATTR_OVERLAY_TYPE.FixNumAdd, BATTLE_HIGH_ATTR.FaceDamageRate, value);

    /// <summary>Increases the damage that the unit takes from behind.</summary>
    /// <param name="value">The change in thousandths: 100 = +10 %. Pass a negative value to undo an earlier increase.</param>
    public static void ChangeBackDamageRate(int actorId, int value) =>
        AddToCombatAttribute(GetAttributes(actorId), ATTR_OVERLAY_TYPE.FixNumAdd, BATTLE_HIGH_ATTR.BackDamageRate, value);

    /// <summary>
    /// Changes the damage that the unit deals. The total bonus can only be negative if isNegative is set for this attribute in AttributeListingsConfig.
    /// </summary>
    /// <param name="value">The change in thousandths: 100 = +10 %. Pass a negative value to undo an earlier increase.</param>
    public static void ChangeAtkRate(int actorId, int value) =>
        AddToCombatAttribute(GetAttributes(actorId), ATTR_OVERLAY_TYPE.FixNumAdd, BATTLE_HIGH_ATTR.AtkRate, value);

    /// <summary>Increases max HP. The current HP is scaled by the same factor.</summary>
    /// <param name="rate">The change in thousandths: 100 = +10 %. Pass the negated rate to undo an increase.</param>
    public static void ChangeRateMaxHp(int actorId, int rate)
    {
        if (GetAttributes(actorId) is not { } attr)
            return;
        var previousMaxHp = attr.GetMaxHpF();
        // Turn off the automatic adjustment of the current HP, because the call to RefreshMaxHP below adjusts it.
        bool wasPreparing = attr.IsPrepareMaxHpChange;
        attr.IsPrepareMaxHpChange = false;
        AddToCombatAttribute(attr, ATTR_OVERLAY_TYPE.RateAdd, BATTLE_HIGH_ATTR.MaxHp, rate);
        attr.IsPrepareMaxHpChange = wasPreparing;
        attr.RefreshMaxHP(previousMaxHp);
    }

    /// <summary>
    /// Increases an attribute of an actor by the fraction fenzi/fenmu (1/10 = +10 %). Returns the accumulated bonus as {numerator, denominator}. Pass these
    /// values as nom and den in the next call.
    /// </summary>
    /// <param name="subType">The attribute, from <see cref="BATTLE_EXTRA_ATTR"/>.</param>
    /// <param name="fenzi">The numerator of the increase.</param>
    /// <param name="fenmu">The denominator of the increase, normally 1000.</param>
    /// <param name="nom">The numerator that the previous call returned, or 0 for the first call.</param>
    /// <param name="den">The denominator that the previous call returned, or 1 for the first call.</param>
    public static long[] SetAttenuationValue(int actorId, int subType, long fenzi, long fenmu, long nom, long den)
    {
        FFactor total = CreateFractionOrZero(nom, den), change = CreateFractionOrZero(fenzi, fenmu);
        return ToNumeratorAndDenominator(TryAddPercentBonusToExtraAttribute(actorId, subType, change) ? total + change : total);
    }

    /// <summary>Same as <see cref="SetAttenuationValue"/>, but first multiplies the fraction (numerator fenzi, denominator fenmu) by a factor.</summary>
    /// <param name="addValue">The factor in thousandths.</param>
    public static long[] SetAttenuationValue2(int actorId, int subType, long fenzi, long fenmu, int addValue, long nom, long den)
    {
        var change = fenmu == 0 ? FFactor.zero : FFactor.NewVFactorF1000(fenzi) / FFactor.NewVFactorF1000(fenmu) * new FFactor(addValue);
        TryAddPercentBonusToExtraAttribute(actorId, subType, change);
        // Return the sum even if the actor does not exist and nothing was changed.
        return ToNumeratorAndDenominator(CreateFractionOrZero(nom, den) + change);
    }

    /// <summary>Has no effect. The entry is stored, but the calculation of critical hits ignores it.</summary>
    public static void AddUnitCritProbability(int actorId, BattleCritData? data)
    {
        if (data != null)
            GetUnit(actorId)?.UnitData?.AddCritProbability(data);
    }

    /// <summary>Removes an entry added by <see cref="AddUnitCritProbability"/>.</summary>
    public static void RemoveUnitCritProbability(int actorId, BattleCritData data) => GetUnit(actorId)?.UnitData?.RemoveCritProbability(data);

    /// <summary>
    /// Returns the unit's highest elemental attack or defence attribute (<see cref="BATTLE_ELEMENT_ATTR"/>). If several attributes are tied, returns all of
    /// them. Ignores DarkDef, AllAtk and AllDef.
    /// </summary>
    public static int[] GetUnitMaxElementType(int unitId)
    {
        if (GetAttributes(unitId) is not { } attr)
            return [];
        Span<int> highest = stackalloc int[(int)BATTLE_ELEMENT_ATTR.DarkAtk + 1];
        int count = 0, best = 0;
        for (int sub = 0; sub < highest.Length; sub++)
        {
            int value = attr.GetValue(ElementalMainType, sub).integer;
            if (value > best)
                (best, count) = (value, 0);
            if (value == best)
                highest[count++] = sub;
        }
        return highest[..count].ToArray();
    }

    /// <summary>Sets the element (<see cref="DAMAGE_ELEMENT_TYPE"/>) of the unit's hits and removes all other elements.</summary>
    public static void AddUnitElementType(int unitId, int elementType) => GetUnit(unitId)?.SetWeaponElementType([elementType]);

    /// <summary>Gives all elemental attack attributes of an actor the same bonuses as the strongest one.</summary>
    public static void SyncMaxElementAtkAttr(int unitId)
    {
        if (GetActorAttributes(unitId) is not { } attr || FindStrongestElementalAttackAttribute(attr) is not { } strongest)
            return;
        FFactor fix = attr.GetFixValue(ElementalMainType, strongest), rate = attr.GetRateValue(ElementalMainType, strongest);
        foreach (int sub in _elementalAttackAttributes)
        {
            if (sub == strongest)
                continue;
            attr.OverlayFix(ElementalMainType, sub, fix - attr.GetFixValue(ElementalMainType, sub));
            attr.OverlayRate(ElementalMainType, sub, rate - attr.GetRateValue(ElementalMainType, sub));
        }
    }

    private static AttributeListingConfig? FindAttributeConfig(int mainType, int subType) =>
        DataManager.GetContainer<AttributeListingsConfig>().GetData(mainType, subType);
    private static FFactor CreateFractionOrZero(long nom, long den) => den == 0 ? FFactor.zero : new FFactor(nom, den);
    private static long[] ToNumeratorAndDenominator(FFactor value) => [value.nom, value.den];

    private static void AddToCombatAttribute(BattleAttribute? attr, ATTR_OVERLAY_TYPE kind, BATTLE_HIGH_ATTR sub, int thousandths)
    {
        if (thousandths >= 1)
            attr?.Overlay(kind, (int)BATTLE_ATTR_TYPE.HighAttr, (int)sub, new FFactor(thousandths));
        else
            attr?.Discharge(kind, (int)BATTLE_ATTR_TYPE.HighAttr, (int)sub, new FFactor(-(long)thousandths));
    }

    private static bool TryAddPercentBonusToExtraAttribute(int actorId, int subType, FFactor change)
    {
        if (GetActorAttributes(actorId) is not { } attr)
            return false;
        attr.OverlayRate(BATTLE_ATTR_TYPE.Extra, subType, change);
        // Apply pending move and turn commands immediately.
        (attr.Owner as BattleActor)?.ReapplyMoveCommand();
        return true;
    }

    private static int? FindStrongestElementalAttackAttribute(BattleAttribute attr)
    {
        FFactor all = attr.GetFixValue(ElementalMainType, (int)BATTLE_ELEMENT_ATTR.AllAtk), best = FFactor.zero;
        int? strongest = null;
        foreach (int sub in _elementalAttackAttributes)
        {
            FFactor fix = attr.GetFixValue(ElementalMainType, sub), rate = attr.GetRateValue(ElementalMainType, sub);
            var strength = (fix + all) * FFactor.Max(rate + 1, FFactor.zero);
            if ((fix.IsPositive || rate.IsPositive) && strength > best)
                (strongest, best) = (sub, strength);
        }
        return strongest;
    }
}
