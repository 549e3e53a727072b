using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Battle.Attributes;

// Reads attributes, and adds and removes the bonuses of buffs, equipment and other sources.
public sealed partial class BattleAttribute
{
    /// <summary>Returns the final value including all bonuses, or 0 if the attribute does not exist.</summary>
    public FFactor GetValue(BATTLE_ATTR_TYPE main, int sub) => GetValue((int)main, sub);

    public FFactor GetValue(int main, int sub) => GetValue(main, sub, true);

    /// <summary>Returns the final value without the extra flat bonuses (<see cref="ATTR_OVERLAY_TYPE.ExtraFixNumAdd"/>).</summary>
    public FFactor GetValueExcludeExtraFix(int main, int sub) => GetValue(main, sub, false);

    /// <summary>
    /// Returns an attribute's value plus fractions of other attributes. The fractions are defined in BattleFormulaAttrsConfig and selected by translateId. If
    /// translateId is 0, no fractions are added.
    /// </summary>
    public FFactor GetValueWithTranslate(BATTLE_ATTR_TYPE main, int sub, int translateId) =>
        translateId == 0 ? GetValue(main, sub) : DataManager.GetContainer<BattleFormulaAttrsConfig>().GetTranslateAttr(translateId, main, sub, this);

    /// <summary>Returns the sum of an attribute's flat bonuses, before they are scaled for the battle mode.</summary>
    public FFactor GetFixValue(int main, int sub) => GetBonusSum(ATTR_OVERLAY_TYPE.FixNumAdd, main, sub);

    /// <summary>Returns the sum of an attribute's percentage bonuses, before they are scaled for the battle mode.</summary>
    public FFactor GetRateValue(int main, int sub) => GetBonusSum(ATTR_OVERLAY_TYPE.RateAdd, main, sub);

    /// <summary>Returns the sum of an attribute's extra flat bonuses, before they are scaled for the battle mode.</summary>
    public FFactor GetExtraFixValue(int main, int sub) => GetBonusSum(ATTR_OVERLAY_TYPE.ExtraFixNumAdd, main, sub);

    /// <summary>Returns the sum of an attribute's rage bonuses of the given type. Rage bonuses are not scaled for the battle mode.</summary>
    public FFactor GetAngryProp(int main, int sub, ATTR_OVERLAY_TYPE type) => IsRageBonusType(type) ? GetBonusSum(type, main, sub) : FFactor.zero;

    /// <summary>Returns the base value plus the flat bonuses, before the bonuses are scaled for the battle mode.</summary>
    public FFactor GetFixValueWithOrign(int main, int sub) =>
        AttributeSlots.GetSlot(main, sub) is >= 0 and var slot ? originData.GetValue(slot) + GetFixValue(main, sub) : FFactor.zero;

    public int GetMaxHp() => GetMaxHpF().integer;
    public FFactor GetMaxHpF() => this[BATTLE_HIGH_ATTR.MaxHp];

    /// <summary>Returns the factor that converts <see cref="HP"/> and damage to the values shown to the player. It is at least 1.</summary>
    public int GetHpDisplayScale() => Math.Max(GetHpRateInt(), 1);

    /// <summary>Returns the attribute that <see cref="GetHpDisplayScale"/> is based on. It is 0 if HP is shown unchanged.</summary>
    public int GetHpRateInt() => GetHpRateIntF().integer;

    public FFactor GetHpRateIntF() => this[BATTLE_EXTRA_ATTR.HpRateInt];

    public FFactor GetAttackSpeed() => this[BATTLE_EXTRA_ATTR.AttackSpeedRate];
    public FFactor GetCastSpeed() => this[BATTLE_EXTRA_ATTR.CastingSpeedRate];
    public FFactor GetActualAttackSpeed() => ApplySpeedSoftCap(GetAttackSpeed());
    public FFactor GetActualCastSpeed() => ApplySpeedSoftCap(GetCastSpeed());

    /// <summary>Returns the speed in m/s from which the unit's walking and running speeds are calculated.</summary>
    public FFactor GetMoveSpeed()
    {
        FFactor speed = Owner switch
        {
            BattleMonster monster => FFactor.NewVFactorF1000(monster.UnitData.MonsterData!.walkSpeed),
            BattleHero hero => FFactor.NewVFactorF1000(hero.UnitData.JobConfigData!.runSpeed),
            _ => FFactor.zero,
        };
        return ApplySpeedSoftCap(this[BATTLE_EXTRA_ATTR.MoveSpeedRate]) * speed;
    }

    /// <summary>Replaces the base value of an attribute.</summary>
    public void SetOriginProperty(int main, int sub, FFactor v)
    {
        if (TryGetSlot(main, sub, out int slot))
            originData.SetValue(slot, v);
    }

    /// <summary>Increases the base value of an attribute. Unlike bonuses, base values are not scaled for the battle mode.</summary>
    public void OverlayOriginFix(int main, int sub, FFactor v)
    {
        if (TryGetSlot(main, sub, out int slot))
            originData.OverlayFix(slot, v);
    }

    /// <summary>Sets an attribute and all its bonuses to 0. Also resets the unit's HP to its initial value.</summary>
    public void ClearAttr(int main, int sub)
    {
        if (TryGetSlot(main, sub, out int slot))
        {
            originData.SetValue(slot, FFactor.zero);
            overlayData.ClearAttr(slot);
        }
        ResetHpAndMp();
    }

    /// <summary>Clears the cached final values of an attribute and of all attributes that depend on it.</summary>
    public void RemoveCacheResult(int slot) => overlayData.RemoveCacheResult(slot);

    /// <summary>Adds a bonus of the given kind. Unsupported kinds, such as RateMultiply, are ignored.</summary>
    public void Overlay(ATTR_OVERLAY_TYPE kind, int main, int sub, FFactor v)
    {
        if (IsSupportedBonusType(kind))
            Overlay(kind, new CompositeKey(main, sub), v);
    }

    public void Discharge(ATTR_OVERLAY_TYPE kind, int main, int sub, FFactor v)
    {
        if (IsSupportedBonusType(kind))
            Discharge(kind, new CompositeKey(main, sub), v);
    }

    public void Overlay(ATTR_OVERLAY_TYPE kind, PropertyField field) => Overlay(kind, field.key.mainType, field.key.subType, field.value);
    public void Discharge(ATTR_OVERLAY_TYPE kind, PropertyField field) => Discharge(kind, field.key.mainType, field.key.subType, field.value);

    public void OverlayFix(PropertyField field) => Overlay(ATTR_OVERLAY_TYPE.FixNumAdd, field.key, field.value);
    public void OverlayFix(BATTLE_ATTR_TYPE main, int sub, FFactor v) => OverlayFix((int)main, sub, v);
    public void OverlayFix(int main, int sub, FFactor v) => Overlay(ATTR_OVERLAY_TYPE.FixNumAdd, new CompositeKey(main, sub), v);
    public void OverlayFix(int main, int sub, float v) => OverlayFix(main, sub, FFactor.NewVFactorF(v, 1000));
    public void OverlayFix(BATTLE_ATTR_TYPE main, int sub, int v) => OverlayFix((int)main, sub, v);
    public void OverlayFix(CompositeKey key, int v) => OverlayFix(key.mainType, key.subType, v);

    public void OverlayFix(int main, int sub, int v)
    {
        if (TryGetSlot(main, sub, out int slot))
            overlayData.Overlay(ATTR_OVERLAY_TYPE.FixNumAdd, slot, v);
    }

    public void OverlayRate(PropertyField field) => Overlay(ATTR_OVERLAY_TYPE.RateAdd, field.key, field.value);
    public void OverlayRate(BATTLE_ATTR_TYPE main, int sub, FFactor v) => OverlayRate((int)main, sub, v);
    public void OverlayRate(BATTLE_ATTR_TYPE main, int sub, float v) => OverlayRate((int)main, sub, v);
    public void OverlayRate(CompositeKey key, float v) => OverlayRate(key.mainType, key.subType, v);
    public void OverlayRate(int main, int sub, float v) => OverlayRate(main, sub, FFactor.NewVFactorF(v, 1000));

    public void OverlayRate(int main, int sub, FFactor v)
    {
        if (!TryGetSlot(main, sub, out int slot))
            return;
        overlayData.Overlay(ATTR_OVERLAY_TYPE.RateAdd, slot, v);
        AfterAttrChange(slot); // repeats the adjustment by Overlay, because the HP can still be off by one point
    }

    public void OverlayExtraFix(PropertyField field) => Overlay(ATTR_OVERLAY_TYPE.ExtraFixNumAdd, field.key, field.value);
    public void OverlayExtraFix(int main, int sub, FFactor v) => Overlay(ATTR_OVERLAY_TYPE.ExtraFixNumAdd, new CompositeKey(main, sub), v);

    public void OverlayAngryProp(PropertyField field, ATTR_OVERLAY_TYPE type) => OverlayAngryProp(field.key.mainType, field.key.subType, type, field.value);

    public void OverlayAngryProp(int main, int sub, ATTR_OVERLAY_TYPE type, FFactor v)
    {
        if (IsRageBonusType(type))
            Overlay(type, new CompositeKey(main, sub), v);
    }

    public void DischargeFix(PropertyField field) => Discharge(ATTR_OVERLAY_TYPE.FixNumAdd, field.key, field.value);
    public void DischargeFix(BATTLE_ATTR_TYPE main, int sub, FFactor v) => DischargeFix((int)main, sub, v);
    public void DischargeFix(int main, int sub, FFactor v) => Discharge(ATTR_OVERLAY_TYPE.FixNumAdd, new CompositeKey(main, sub), v);
    public void DischargeFix(int main, int sub, float v) => DischargeFix(main, sub, FFactor.NewVFactorF1000(v));

    public void DischargeFix(int main, int sub, int v)
    {
        if (TryGetSlot(main, sub, out int slot))
            overlayData.Discharge(ATTR_OVERLAY_TYPE.FixNumAdd, slot, v);
    }

    public void DischargeRate(PropertyField field) => Discharge(ATTR_OVERLAY_TYPE.RateAdd, field.key, field.value);
    public void DischargeRate(int main, int sub, FFactor v) => Discharge(ATTR_OVERLAY_TYPE.RateAdd, new CompositeKey(main, sub), v);
    public void DischargeRate(int main, int sub, float v) => DischargeRate(main, sub, FFactor.NewVFactorF1000(v));

    public void DischargeExtraFix(PropertyField field) => Discharge(ATTR_OVERLAY_TYPE.ExtraFixNumAdd, field.key, field.value);
    public void DischargeExtraFix(int main, int sub, FFactor v) => Discharge(ATTR_OVERLAY_TYPE.ExtraFixNumAdd, new CompositeKey(main, sub), v);

    public void DischargeAngry(PropertyField field, ATTR_OVERLAY_TYPE type) => DischargeAngry(field.key.mainType, field.key.subType, type, field.value);

    public void DischargeAngry(int main, int sub, ATTR_OVERLAY_TYPE type, FFactor v)
    {
        if (IsRageBonusType(type))
            Discharge(type, new CompositeKey(main, sub), v);
    }

    // Shorthand accessors for the formulas.
    private FFactor this[BATTLE_BASE_ATTR attribute] => overlayData.GetValue(AttributeSlots.GetSlot(attribute), true);
    private FFactor this[BATTLE_HIGH_ATTR attribute] => overlayData.GetValue(AttributeSlots.GetSlot(attribute), true);
    private FFactor this[BATTLE_ELEMENT_ATTR attribute] => overlayData.GetValue(AttributeSlots.GetSlot(attribute), true);
    private FFactor this[BATTLE_EXTRA_ATTR attribute] => overlayData.GetValue(AttributeSlots.GetSlot(attribute), true);
    private FFactor this[BATTLE_ANGRY_ATTR attribute] => overlayData.GetValue(AttributeSlots.GetSlot(attribute), true);

    private static bool IsRageBonusType(ATTR_OVERLAY_TYPE type) =>
        type is ATTR_OVERLAY_TYPE.AngryFixNumAdd or ATTR_OVERLAY_TYPE.AngryRateAdd or ATTR_OVERLAY_TYPE.AngryExtraFixNumAdd;

    private static bool TryGetSlot(int main, int sub, out int slot)
    {
        slot = AttributeSlots.GetSlot(main, sub);
        if (slot < 0)
            OverlayProperty.LogUnknownAttribute(new CompositeKey(main, sub));
        return slot >= 0;
    }

    private FFactor GetValue(int main, int sub, bool includeExtraFix) =>
        TryGetSlot(main, sub, out int slot) ? overlayData.GetValue(slot, includeExtraFix) : FFactor.zero;

    private FFactor GetBonusSum(ATTR_OVERLAY_TYPE kind, int main, int sub) =>
        AttributeSlots.GetSlot(main, sub) is >= 0 and var slot ? overlayData.GetBonusSum(kind, slot) : FFactor.zero;

    private static bool IsSupportedBonusType(ATTR_OVERLAY_TYPE kind) =>
        kind is ATTR_OVERLAY_TYPE.FixNumAdd or ATTR_OVERLAY_TYPE.RateAdd or ATTR_OVERLAY_TYPE.ExtraFixNumAdd || IsRageBonusType(kind);

    private void Overlay(ATTR_OVERLAY_TYPE kind, CompositeKey key, FFactor v)
    {
        if (TryGetSlot(key.mainType, key.subType, out int slot))
            overlayData.Overlay(kind, slot, v);
    }

    private void Discharge(ATTR_OVERLAY_TYPE kind, CompositeKey key, FFactor v)
    {
        if (TryGetSlot(key.mainType, key.subType, out int slot))
            overlayData.Discharge(kind, slot, v);
    }

    /// <summary>
    /// Applies diminishing returns to a hero's speed multiplier: the part between 1.6 and 2.4 is scaled by 0.5, and the part above 2.4 by 0.1.
    /// </summary>
    private FFactor ApplySpeedSoftCap(FFactor v)
    {
        if (Owner is not BattleHero)
            return v;
        FFactor low = FFactor.Min(v, FFactor.speedReducedValue);
        FFactor mid = FFactor.Min(FFactor.Max(v - FFactor.speedReducedValue, FFactor.zero) / 2, FFactor.speedCompareValue);
        FFactor high = FFactor.Max(v - FFactor.speedDecValue, FFactor.zero) / 10;
        return low + mid + high;
    }
}
