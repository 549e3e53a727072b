using Frameward.Game.Battle.Attributes;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Pools;

namespace Frameward.Game.Battle.Buffs;

// The attribute changes that a buff applies while it is enabled.
public partial class BaseBuff
{
    private readonly List<BuffAttrTransData> m_AttrTransList = [];
    private readonly List<AttributeChange> m_TransFixList = [];

    /// <summary>The attribute changes of this buff before the owner's resistance is applied. Sorted by bonus type.</summary>
    private readonly List<AttributeChange> _changesBeforeResistance = [];

    /// <summary>The attribute changes that this buff currently applies, reduced by the owner's resistance. Sorted by bonus type.</summary>
    private readonly List<AttributeChange> _appliedChanges = [];

    private readonly record struct AttributeChange(ATTR_OVERLAY_TYPE Kind, CompositeKey Key, FFactor Value)
    {
        /// <summary>Returns a pooled PropertyField that contains the key and value of this attribute change. The caller must return it to the pool.</summary>
        public PropertyField CreateField()
        {
            var field = ObjectPool<PropertyField>.Alloc();
            field.Set(Key, Value);
            return field;
        }
    }

    /// <summary>Whether the configured attributes are applied to the owner. Some buff types use them for other purposes.</summary>
    protected virtual bool ShouldApplyConfiguredAttributes => true;

    /// <summary>The attribute that reduces the effect of this buff on its owner, or null if there is none.</summary>
    private AttributeListingConfig? ResistanceConfig => DataManager.GetContainer<AttributeListingsConfig>().GetBuffAttrDefConfig(configId);

    /// <summary>Returns the buff's current bonus to an attribute, excluding rage bonuses.</summary>
    public FFactor GetBuffAttrValue(int mainType, int subType) => SumNonRageChanges(_appliedChanges, new CompositeKey(mainType, subType));

    public FFactor GetTransdAttrValue(int mType, int sType) => SumNonRageChanges(m_TransFixList, new CompositeKey(mType, sType));

    /// <summary>Applies the attribute modifiers for one additional stack of this buff.</summary>
    public virtual void AddApplyProps(BuffConfig addConfig, in BuffModifiers args)
    {
        foreach (var property in BuffsConfig.GetAttrProperty(addConfig) ?? [])
        {
            if (GetTotalAttr(property, args) is not { } change)
                continue;
            if (IsEnable)
                Apply(change);
            if (!_isRemoved)
                InsertSortedByKind(_changesBeforeResistance, change);
        }
    }

    public void AddBuffAttrTrans(BuffConfig addConfig)
    {
        if (_isRemoved)
            return;
        UpdateAttrTransRate(addConfig);
        if (!IsEnable)
            return;
        RemoveTransFixList();
        ApplyTransAttr();
    }

    protected virtual void EnableProps()
    {
        for (int i = 0; i < _changesBeforeResistance.Count && IsEnable; i++)
            Apply(_changesBeforeResistance[i]);
        ApplyTransAttr();
    }

    protected virtual void RecoverProps()
    {
        RevertChanges(_appliedChanges);
        RemoveTransFixList();
    }

    private void InitAttributeChanges()
    {
        if (ShouldApplyConfiguredAttributes)
            AddApplyProps(config, ExtraArgs);
        UpdateAttrTransRate(config);
    }

    private void ClearAttributeChangeLists()
    {
        _changesBeforeResistance.Clear();
        m_AttrTransList.Clear();
    }

    private static AttributeChange? GetTotalAttr(BuffConfig.AttrProperty property, in BuffModifiers args)
    {
        var kind = (ATTR_OVERLAY_TYPE)property.numType;
        if (kind is < 0 or ATTR_OVERLAY_TYPE.RateMultiply)
            return null;
        var source = FFactor.NewVFactorF1000(property.value);
        var extra = args.GetAttributeBonus(source, property.mainType, property.subType);
        if (PropertyField.GetPropertyField(property.numType, property.mainType, property.subType, extra.single) is not { } field)
            return null;

        var change = new AttributeChange(kind, field.key, field.value + source);
        ObjectPool<PropertyField>.Free(field);
        return change;
    }

    private void Apply(AttributeChange change)
    {
        var attributes = victim.UnitData.Attr!;
        var originalField = change.CreateField();
        var field = ResistanceConfig is { } resistance ? attributes.SetBuffAttrDef(originalField, resistance.id, resistance.subId) : originalField;

        // Store the change first, because applying it can remove the buff. The removal only reverts stored changes.
        InsertSortedByKind(_appliedChanges, change with { Value = field.value });
        attributes.Overlay(change.Kind, field);
        ObjectPool<PropertyField>.Free(originalField);
        if (field != originalField)
            ObjectPool<PropertyField>.Free(field);
    }

    private void RevertChanges(List<AttributeChange> changes)
    {
        while (changes.Count > 0)
        {
            var change = changes[0];
            changes.RemoveAt(0);
            var field = change.CreateField();
            victim.UnitData.Attr!.Discharge(change.Kind, field);
            ObjectPool<PropertyField>.Free(field);
        }
    }

    /// <summary>
    /// Adds the attribute conversions of the given configuration. For each pair of attributes, only the conversion with the best rate is kept.
    /// </summary>
    private void UpdateAttrTransRate(BuffConfig from)
    {
        foreach (var transfer in BuffsConfig.GetPropTrans(from) ?? [])
        {
            var rule = new BuffAttrTransData(
                transfer.cType, transfer.srcType, transfer.srcSubType, transfer.tType, transfer.tSubType, new FFactor(transfer.srcTransValue));
            int i = 0;
            while (i < m_AttrTransList.Count && m_AttrTransList[i] with { rate = rule.rate } != rule)
                i++;
            if (i == m_AttrTransList.Count)
                m_AttrTransList.Add(rule);
            else if (m_AttrTransList[i].rate > rule.rate)
                m_AttrTransList[i] = rule;
        }
    }

    /// <summary>
    /// Applies the buff's attribute conversions to the owner. The source values exclude bonuses from other conversions, so that conversions do not compound.
    /// </summary>
    private void ApplyTransAttr()
    {
        for (int i = 0; i < m_AttrTransList.Count && IsEnable; i++)
        {
            var rule = m_AttrTransList[i];
            var source = rule.ownerType != 0 ? victim : caster;
            if (!source.IsAlive() || source.UnitData.Attr is not { } attributes || rule.rate == 0)
                continue;
            var transferred = control.GetTransdAttrValue(rule.sType, rule.sSubType);
            var sourceValue = attributes.GetValueExcludeExtraFix(rule.sType, rule.sSubType);
            var value = sourceValue > transferred ? (sourceValue - transferred) / rule.rate : FFactor.zero;
            if (value == 0)
                continue;
            m_TransFixList.Add(new AttributeChange(ATTR_OVERLAY_TYPE.ExtraFixNumAdd, new CompositeKey(rule.tType, rule.tSubType), value));
            victim.UnitData.Attr!.OverlayExtraFix(rule.tType, rule.tSubType, value);
        }
    }

    private void RemoveTransFixList() => RevertChanges(m_TransFixList);

    private static void InsertSortedByKind(List<AttributeChange> changes, AttributeChange change)
    {
        int index = changes.Count;
        while (index > 0 && changes[index - 1].Kind > change.Kind)
            index--;
        changes.Insert(index, change);
    }

    private static FFactor SumNonRageChanges(List<AttributeChange> changes, CompositeKey key)
    {
        var sum = FFactor.zero;
        foreach (var change in changes)
        {
            if (change.Key == key && change.Kind <= ATTR_OVERLAY_TYPE.ExtraFixNumAdd)
                sum += change.Value;
        }
        return sum;
    }
}

/// <summary>
/// A buff effect that adds a source attribute, divided by <c>rate</c>, to a target attribute. The source attribute is the caster's if ownerType is 0, and
/// otherwise the buff owner's.
/// </summary>
public readonly record struct BuffAttrTransData(int ownerType, int sType, int sSubType, int tType, int tSubType, FFactor rate);
