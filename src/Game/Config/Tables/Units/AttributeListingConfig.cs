using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Config.Tables.Units;

/// <summary>Defines an attribute of units.</summary>
public sealed class AttributeListingConfig
{
    public int id; // BATTLE_ATTR_TYPE
    public int subId; // index within the attribute type
    public bool isRate; // the value has decimal places
    public bool isNegative; // the value can be negative
    public Link? link; // attribute from which a part of the value is derived; requires linkRanges
    public LinkRange[]? linkRanges;
    public BuffAttr? buffAttr;
    [RefersTo(typeof(BuffConfig))] public int[]? buffIds; // buffs whose attribute changes and percentage damage are reduced by this attribute
    [Thousandths] public int pvpAttrDiscount; // discounts multiply the modifiers of the attribute, in thousandths: 1000 = no change, 0 = no modifiers
    [Thousandths] public int pvpAttrUnfair;
    [Thousandths] public int towerClimbAttrDiscount;
    [Thousandths] public int kingTowerClimbAttrDiscount;
    [Thousandths] public int SpeedContestJobAttrDiscount;
    [Thousandths] public int[]? commDiscounts; // index defined by BattleGlobalConfig.commDiscounts for each level type

    public sealed class Link
    {
        public int mainType;
        [RefersTo(typeof(AttributeListingConfig), "{mainType}")] public int subType;
    }

    /// <summary>A range of values of the source attribute, and the bonus per point that applies within this range.</summary>
    public sealed class LinkRange
    {
        public float value;
        public int threshold; // upper limit of the range in source points; 0 = no limit
    }

    /// <summary>A buff type that the attribute gives resistance to.</summary>
    public sealed class BuffAttr
    {
        [RefersTo(typeof(BUFF_DEFATTR_TYPE))] public int type;
        public int value; // BUFF_TYPE
    }
}

/// <summary>The table of attributes. Logs an error if an attribute has more than one row.</summary>
public sealed class AttributeListingsConfig : ConfigContainer
{
    private static readonly CompositeKey _maxHpKey = CompositeKey.Get(BATTLE_ATTR_TYPE.HighAttr, BATTLE_HIGH_ATTR.MaxHp);

    // If several rows have the same key, this dictionary contains the last one.
    private readonly Dictionary<CompositeKey, AttributeListingConfig> _rowsByKey = [];
    private readonly Dictionary<CompositeKey, AttributeListingConfig> _firstRowsByKey = [];
    private readonly Dictionary<(CompositeKey attribute, int discountIndex), int> _multipliersByAttributeAndIndex = [];
    private readonly Dictionary<(int resistanceType, int buffType), AttributeListingConfig> _resistancesByBuffType = [];
    private readonly Dictionary<int, AttributeListingConfig> _resistancesByBuffId = [];
    private readonly Dictionary<CompositeKey, PropertyFieldLink> m_LinkProperty = [];
    private readonly List<CompositeKey> _attributesAffectingMaxHp = [];

    protected override bool IsAlwaysFullyLoaded => true;

    public override string[] UniqueColumns => DbHeaders;

    public override Type GetRowType() => typeof(AttributeListingConfig);

    public override void SetDbHeaders() => DbHeaders = ["id", "subId"];

    public override void Load()
    {
        foreach (var row in ParseConfig<AttributeListingConfig>() ?? [])
            AddRow(row);

        m_LinkProperty.Clear();
        foreach (var row in GetHasLinkDatas())
            LinkToSourceAttribute(row);

        _attributesAffectingMaxHp.Add(_maxHpKey);
        if (m_LinkProperty.TryGetValue(_maxHpKey, out var link))
            _attributesAffectingMaxHp.Add(link.link);
    }

    public override void Dispose()
    {
        _rowsByKey.Clear();
        _firstRowsByKey.Clear();
        _multipliersByAttributeAndIndex.Clear();
        _resistancesByBuffType.Clear();
        _resistancesByBuffId.Clear();
        m_LinkProperty.Clear();
        _attributesAffectingMaxHp.Clear();
    }

    public AttributeListingConfig? GetData(int id, int subId) => _rowsByKey.GetValueOrDefault(new CompositeKey(id, subId));

    /// <summary>Returns all attributes, grouped by type.</summary>
    public List<AttributeListingConfig> GetDatas() => [.. _rowsByKey.Values.GroupBy(row => row.id).SelectMany(kind => kind)];

    public List<AttributeListingConfig> GetHasLinkDatas() => GetDatas().FindAll(row => row.link != null);

    /// <summary>Returns the attribute that reduces the duration or the damage of a buff type, or null if there is none.</summary>
    public AttributeListingConfig? GetBuffDefAttr(BUFF_DEFATTR_TYPE dType, BUFF_TYPE type) => _resistancesByBuffType.GetValueOrDefault(((int)dType, (int)type));

    /// <summary>Returns the attribute that makes units resistant to the given buff, or null if there is none.</summary>
    public AttributeListingConfig? GetBuffAttrDefConfig(int buffId) => _resistancesByBuffId.GetValueOrDefault(buffId);

    /// <summary>Returns whether the maximum HP depends on this attribute.</summary>
    public bool IsLinkMaxHp(int mainType, int subType) => _attributesAffectingMaxHp.Contains(new CompositeKey(mainType, subType));

    /// <summary>Returns the attributes that are partly derived from another attribute. Do not modify the dictionary.</summary>
    public Dictionary<CompositeKey, PropertyFieldLink> GetLinkProperty() => m_LinkProperty;

    public FFactor GetPvpDiscountValue(int mainType, int subType, AttrDiscountType disType)
    {
        if (disType == AttrDiscountType.None || FindFirstRow(mainType, subType) is not { } row)
            return FFactor.one;
        return new FFactor(disType == AttrDiscountType.PvpFair ? row.pvpAttrDiscount : row.pvpAttrUnfair, 1000);
    }

    public FFactor GetTowerClimbDiscountValue(int mainType, int subType) =>
        FindFirstRow(mainType, subType) is { } row ? new FFactor(row.towerClimbAttrDiscount, 1000) : FFactor.one;

    public FFactor GetKingTowerClimbDiscountValue(int mainType, int subType) =>
        FindFirstRow(mainType, subType) is { } row ? new FFactor(row.kingTowerClimbAttrDiscount, 1000) : FFactor.one;

    public FFactor GetCommDiscountValue(int mainType, int subType, int idx) =>
        _multipliersByAttributeAndIndex.TryGetValue((new CompositeKey(mainType, subType), idx), out int discount) ? new FFactor(discount, 1000) : FFactor.one;

    private AttributeListingConfig? FindFirstRow(int mainType, int subType) =>
        _firstRowsByKey.GetValueOrDefault(new CompositeKey(mainType, subType));

    private void AddRow(AttributeListingConfig row)
    {
        var key = new CompositeKey(row.id, row.subId);
        if (!_firstRowsByKey.TryAdd(key, row))
            GameLog.LogErrorFormat("id repeated in {0} id:{1}:{2}", nameof(AttributeListingConfig), row.id, row.subId);
        _rowsByKey[key] = row;
        for (int i = 0; i < row.commDiscounts?.Length; i++)
            _multipliersByAttributeAndIndex.TryAdd((key, i), row.commDiscounts[i]);
        if (row.buffAttr is { type: >= 1, value: >= 1 } defence)
            _resistancesByBuffType.TryAdd((defence.type, defence.value), row);
        foreach (int buffId in row.buffIds ?? [])
            _resistancesByBuffId.TryAdd(buffId, row);
    }

    private void LinkToSourceAttribute(AttributeListingConfig row)
    {
        if (row.linkRanges is not { Length: > 0 } ranges)
            return;
        var key = new CompositeKey(row.id, row.subId);
        var source = new CompositeKey(row.link!.mainType, row.link.subType);
        if (DependsOn(source, key))
        {
            GameLog.LogError($"attribute {key} cannot be linked to {source}, which already depends on it");
            return;
        }
        m_LinkProperty.Add(key, new PropertyFieldLink
        {
            key = key,
            IsRate = row.isRate,
            link = source,
            value = [.. ranges.Select(range => (FFactor.NewVFactorF(range.value, 1000), range.threshold))],
        });
    }

    // Returns whether an attribute is the given source or is derived from it. Used to prevent cycles.
    private bool DependsOn(CompositeKey attribute, CompositeKey source)
    {
        while (attribute != source)
        {
            if (!m_LinkProperty.TryGetValue(attribute, out var link))
                return false;
            attribute = link.link;
        }
        return true;
    }
}

/// <summary>Selects the factor that scales attribute bonuses in PvP battles: <c>pvpAttrDiscount</c> or <c>pvpAttrUnfair</c>.</summary>
public enum AttrDiscountType
{
    None = 0,
    PvpFair = 1,
    PvpNoFair = 2,
}
