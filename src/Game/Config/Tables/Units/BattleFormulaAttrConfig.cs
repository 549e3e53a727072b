namespace Frameward.Game.Config.Tables.Units;

/// <summary>A set of rules that add a part of other attributes to an attribute in a formula.</summary>
public sealed class BattleFormulaAttrConfig
{
    public int id;
    public Translate[]? translates;

    /// <summary>Adds one point to the target for every <c>sourceValue</c> thousandths of a source point.</summary>
    public sealed class Translate
    {
        public int sourceMain;
        public int sourceSub;
        public int sourceValue;
        public int targetMain;
        public int targetSub;
    }
}

/// <summary>Provides the attribute values that the rules need.</summary>
public interface IAttributeValues
{
    FFactor GetValue(BATTLE_ATTR_TYPE main, int sub);
}

/// <summary>The table of rules for attribute formulas.</summary>
public sealed class BattleFormulaAttrsConfig : KeyedTable<BattleFormulaAttrConfig>
{
    protected override string DuplicateIdMessage => "id repeat: {1}, type: {0}";

    /// <summary>Returns the value of an attribute, including everything that the rule set <paramref name="id"/> adds to it.</summary>
    public FFactor GetTranslateAttr(int id, BATTLE_ATTR_TYPE targetMainType, int targetSubType, IAttributeValues attr)
    {
        var value = attr.GetValue(targetMainType, targetSubType);
        foreach (var rule in GetData(id)?.translates ?? [])
            if (rule.targetMain == (int)targetMainType && rule.targetSub == targetSubType && rule.sourceValue != 0)
                value += attr.GetValue((BATTLE_ATTR_TYPE)rule.sourceMain, rule.sourceSub) / new FFactor(rule.sourceValue, 1000);
        return value;
    }
}
