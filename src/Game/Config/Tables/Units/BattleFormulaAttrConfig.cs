namespace Frameward.Game.Config.Tables.Units;

/// <summary>Rules that let one attribute count towards another inside a formula.</summary>
public sealed class BattleFormulaAttrConfig
{
    public int id;
    public Translate[]? translates;

    /// <summary>The target gains one point for every <c>sourceValue</c> thousandths of a source point.</summary>
    public sealed class Translate
    {
        public int sourceMain;
        public int sourceSub;
        public int sourceValue;
        public int targetMain;
        public int targetSub;
    }
}

/// <summary>A unit's attributes, as far as the rules ask for them.</summary>
public interface IAttributeValues
{
    FFactor GetValue(BATTLE_ATTR_TYPE main, int sub);
}

/// <summary>The rule sets by which formulas count one attribute towards another.</summary>
public sealed class BattleFormulaAttrsConfig : KeyedTable<BattleFormulaAttrConfig>
{
    protected override string DuplicateIdMessage => "id repeat: {1}, type: {0}";

    /// <summary>The value of an attribute with everything that rule set <paramref name="id"/> adds to it.</summary>
    public FFactor GetTranslateAttr(int id, BATTLE_ATTR_TYPE targetMainType, int targetSubType, IAttributeValues attr)
    {
        var value = attr.GetValue(targetMainType, targetSubType);
        foreach (var rule in GetData(id)?.translates ?? [])
            if (rule.targetMain == (int)targetMainType && rule.targetSub == targetSubType && rule.sourceValue != 0)
                value += attr.GetValue((BATTLE_ATTR_TYPE)rule.sourceMain, rule.sourceSub) / new FFactor(rule.sourceValue, 1000);
        return value;
    }
}
