namespace Frameward.Game.Config.Tables.Units;

/// <summary>A set of conversions for damage formulas. Each conversion adds a fraction of one attribute to another.</summary>
public sealed class BattleFormulaAttrConfig
{
    public int id;
    public Translate[]? translates;

    /// <summary>Adds a fraction of the source attribute to the target attribute. The fraction is 1000 / <c>sourceValue</c>, for example 1/5 for 5000.</summary>
    public sealed class Translate
    {
        public int sourceMain;
        public int sourceSub;
        public int sourceValue;
        public int targetMain;
        public int targetSub;
    }
}

/// <summary>Provides the attribute values for a formula.</summary>
public interface IAttributeValueProvider
{
    FFactor GetValue(BATTLE_ATTR_TYPE main, int sub);
}

/// <summary>Defines how much one attribute adds to another in damage formulas.</summary>
public sealed class BattleFormulaAttrsConfig : KeyedTable<BattleFormulaAttrConfig>
{
    protected override string DuplicateIdMessageFormat => "id repeat: {1}, type: {0}";

    /// <summary>Returns the value of an attribute plus the bonuses from other attributes. The row with the given id defines these bonuses.</summary>
    public FFactor GetTranslateAttr(int id, BATTLE_ATTR_TYPE targetMainType, int targetSubType, IAttributeValueProvider attr)
    {
        var value = attr.GetValue(targetMainType, targetSubType);
        foreach (var rule in GetData(id)?.translates ?? [])
            if (rule.targetMain == (int)targetMainType && rule.targetSub == targetSubType && rule.sourceValue != 0)
                value += attr.GetValue((BATTLE_ATTR_TYPE)rule.sourceMain, rule.sourceSub) / new FFactor(rule.sourceValue, 1000);
        return value;
    }
}
