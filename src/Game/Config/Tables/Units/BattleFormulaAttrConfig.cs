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

public sealed class BattleFormulaAttrsConfig : KeyedTable<BattleFormulaAttrConfig>
{
    protected override string RepeatedMessage => "id repeat: {1}, type: {0}";
}
