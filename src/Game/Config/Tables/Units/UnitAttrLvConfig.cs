namespace Frameward.Game.Config.Tables.Units;

/// <summary>What one level adds to a hero's attributes.</summary>
public sealed class UnitAttrLvConfig
{
    public int id;
    public float baseStr;
    public float baseSpr; // BaseIntel
    public float baseSou;
    public float baseBon; // BaseSpirit
    public int maxHp;
    public int maxMp;
    public int phyAtk;
    public int magicAtk;
    public int phyDef;
    public int magicDef;
    [Fraction] public float dexRate;
    [Fraction] public float dodgeRate;
    [Fraction] public float phyCritRate;
    [Fraction] public float magicCritRate;
}

public sealed class UnitAttrLvsConfig : KeyedTable<UnitAttrLvConfig>;
