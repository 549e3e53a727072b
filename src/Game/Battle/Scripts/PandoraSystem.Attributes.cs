using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Scripts;

// Reading and changing attributes. What a script adds stays until a script takes it away again.
public static partial class PandoraSystem
{
    private const int ElementMainType = (int)BATTLE_ATTR_TYPE.Element;

    private static readonly int[] _elementAttacks =
        [(int)BATTLE_ELEMENT_ATTR.IceAtk, (int)BATTLE_ELEMENT_ATTR.FireAtk, (int)BATTLE_ELEMENT_ATTR.LightAtk, (int)BATTLE_ELEMENT_ATTR.DarkAtk];

    /// <summary>
    /// The whole part of an attribute of a hero or a monster. MainType is a <see cref="BATTLE_ATTR_TYPE"/>, subType the attribute within it; a rate
    /// comes in per cent.
    /// </summary>
    public static int GetUnitAttrValue(int actorId, int mainType, int subType) =>
        GetHeroOrMonster(actorId)?.UnitData.Attr is { } attr
        ? (attr.GetValue(mainType, subType) * (FindAttributeConfig(mainType, subType)?.isRate == true ? 100 : 1)).integer : 0;

    /// <summary>The whole part of a base attribute.</summary>
    public static int GetUnitBaseAttr(int actorId, BATTLE_BASE_ATTR type) =>
        GetAttributes(actorId)?.GetValue(BATTLE_ATTR_TYPE.BaseAttr, (int)type).integer ?? 0;

    /// <summary>
    /// Adds to an attribute of an actor, or takes the same amount away again. The value is in per cent when the attribute or the kind of overlay is a
    /// rate, else a whole number. What a hero was given or lacks is gone after its rebirth, and must not be taken back then: change it anew on
    /// <see cref="BATTLE_UNIT_EVENT.OnRebirthFinish"/>.
    /// </summary>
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

    /// <summary>
    /// Changes how much more damage the unit takes from the front, by thousandths; a negative value takes them away. It never takes less than the
    /// normal damage: a sum below 0 counts as 0, unless AttributeListingsConfig says isNegative.
    /// </summary>
    public static void ChangeFaceDamageRate(int actorId, int value) =>
        ChangeHighAttribute(GetAttributes(actorId), ATTR_OVERLAY_TYPE.FixNumAdd, BATTLE_HIGH_ATTR.FaceDamageRate, value);

    /// <summary>The same from behind.</summary>
    public static void ChangeBackDamageRate(int actorId, int value) =>
        ChangeHighAttribute(GetAttributes(actorId), ATTR_OVERLAY_TYPE.FixNumAdd, BATTLE_HIGH_ATTR.BackDamageRate, value);

    /// <summary>Changes how much more damage the unit deals, by thousandths, as <see cref="ChangeFaceDamageRate"/> does: a sum below 0 counts as 0.</summary>
    public static void ChangeAtkRate(int actorId, int value) =>
        ChangeHighAttribute(GetAttributes(actorId), ATTR_OVERLAY_TYPE.FixNumAdd, BATTLE_HIGH_ATTR.AtkRate, value);

    /// <summary>Changes max HP by thousandths of itself; a negative rate takes them away. The HP keeps its share.</summary>
    public static void ChangeRateMaxHp(int actorId, int rate)
    {
        if (GetAttributes(actorId) is not { } attr)
            return;
        var previousMaxHp = attr.GetMaxHpF();
        // The HP would otherwise follow by itself, and then be scaled a second time.
        bool wasPreparing = attr.IsPrepareMaxHpChange;
        attr.IsPrepareMaxHpChange = false;
        ChangeHighAttribute(attr, ATTR_OVERLAY_TYPE.RateAdd, BATTLE_HIGH_ATTR.MaxHp, rate);
        attr.IsPrepareMaxHpChange = wasPreparing;
        attr.RefreshMaxHP(previousMaxHp);
    }

    /// <summary>
    /// Adds the rate fenzi/fenmu to a <see cref="BATTLE_EXTRA_ATTR"/> of an actor, such as a speed, and to the script's own total nom/den. Answers
    /// that total as its two terms; without the actor the old one. Name the rate in thousandths, such as 250/1000: of 1/4 only the first decimal may count.
    /// </summary>
    public static long[] SetAttenuationValue(int actorId, int subType, long fenzi, long fenmu, long nom, long den)
    {
        FFactor total = CreateFraction(nom, den), change = CreateFraction(fenzi, fenmu);
        return ToNumeratorDenominator(TryChangeExtraRate(actorId, subType, change) ? total + change : total);
    }

    /// <summary>The same as <see cref="SetAttenuationValue"/> with addValue thousandths of that rate. Here the total moves on even without the actor.</summary>
    public static long[] SetAttenuationValue2(int actorId, int subType, long fenzi, long fenmu, int addValue, long nom, long den)
    {
        var change = fenmu == 0 ? FFactor.zero : FFactor.NewVFactorF1000(fenzi) / FFactor.NewVFactorF1000(fenmu) * new FFactor(addValue);
        TryChangeExtraRate(actorId, subType, change);
        return ToNumeratorDenominator(CreateFraction(nom, den) + change);
    }

    /// <summary>Has no effect: the entry is kept, but no hit looks at it.</summary>
    public static void AddUnitCritProbability(int actorId, BattleCritData? data)
    {
        if (data != null)
            GetUnit(actorId)?.UnitData?.AddCritProbability(data);
    }

    /// <summary>Takes back what <see cref="AddUnitCritProbability"/> has added.</summary>
    public static void RemoveUnitCritProbability(int actorId, BattleCritData data) => GetUnit(actorId)?.UnitData?.RemoveCritProbability(data);

    /// <summary>The attributes from IceAtk to DarkAtk of <see cref="BATTLE_ELEMENT_ATTR"/>, defences included, that have the highest value.</summary>
    public static int[] GetUnitMaxElementType(int unitId)
    {
        if (GetAttributes(unitId) is not { } attr)
            return [];
        Span<int> highest = stackalloc int[(int)BATTLE_ELEMENT_ATTR.DarkAtk + 1];
        int count = 0, best = 0;
        for (int sub = 0; sub < highest.Length; sub++)
        {
            int value = attr.GetValue(ElementMainType, sub).integer;
            if (value > best)
                (best, count) = (value, 0);
            if (value == best)
                highest[count++] = sub;
        }
        return highest[..count].ToArray();
    }

    /// <summary>The unit's hits have this <see cref="DAMAGE_ELEMENT_TYPE"/> alone from now on.</summary>
    public static void AddUnitElementType(int unitId, int elementType) => GetUnit(unitId)?.SetWeaponElementType([elementType]);

    /// <summary>Gives all four element attacks of an actor the fixed part and the rate of the strongest.</summary>
    public static void SyncMaxElementAtkAttr(int unitId)
    {
        if (GetActorAttributes(unitId) is not { } attr || FindStrongestElementAttack(attr) is not { } strongest)
            return;
        FFactor fix = attr.GetFixValue(ElementMainType, strongest), rate = attr.GetRateValue(ElementMainType, strongest);
        foreach (int sub in _elementAttacks)
        {
            if (sub == strongest)
                continue;
            attr.OverlayFix(ElementMainType, sub, fix - attr.GetFixValue(ElementMainType, sub));
            attr.OverlayRate(ElementMainType, sub, rate - attr.GetRateValue(ElementMainType, sub));
        }
    }

    private static AttributeListingConfig? FindAttributeConfig(int mainType, int subType) =>
        DataManager.GetContainer<AttributeListingsConfig>().GetData(mainType, subType);
    private static FFactor CreateFraction(long nom, long den) => den == 0 ? FFactor.zero : new FFactor(nom, den);
    private static long[] ToNumeratorDenominator(FFactor value) => [value.nom, value.den];

    private static void ChangeHighAttribute(BattleAttribute? attr, ATTR_OVERLAY_TYPE kind, BATTLE_HIGH_ATTR sub, int thousandths)
    {
        if (thousandths >= 1)
            attr?.Overlay(kind, (int)BATTLE_ATTR_TYPE.HighAttr, (int)sub, new FFactor(thousandths));
        else
            attr?.Discharge(kind, (int)BATTLE_ATTR_TYPE.HighAttr, (int)sub, new FFactor(-(long)thousandths));
    }

    private static bool TryChangeExtraRate(int actorId, int subType, FFactor change)
    {
        if (GetActorAttributes(actorId) is not { } attr)
            return false;
        attr.OverlayRate(BATTLE_ATTR_TYPE.Extra, subType, change);
        // A changed speed acts at once, not with the next command.
        (attr.Owner as BattleActor)?.ReapplyMoveCommand();
        return true;
    }

    private static int? FindStrongestElementAttack(BattleAttribute attr)
    {
        FFactor all = attr.GetFixValue(ElementMainType, (int)BATTLE_ELEMENT_ATTR.AllAtk), best = FFactor.zero;
        int? strongest = null;
        foreach (int sub in _elementAttacks)
        {
            FFactor fix = attr.GetFixValue(ElementMainType, sub), rate = attr.GetRateValue(ElementMainType, sub);
            var strength = (fix + all) * FFactor.Max(rate + 1, FFactor.zero);
            if ((fix.IsPositive || rate.IsPositive) && strength > best)
                (strongest, best) = (sub, strength);
        }
        return strongest;
    }
}
