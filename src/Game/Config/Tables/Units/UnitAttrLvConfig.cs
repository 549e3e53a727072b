namespace Frameward.Game.Config.Tables.Units;

/// <summary>The attributes that a hero gains per level.</summary>
public sealed class UnitAttrLvConfig
{
    public int id;
    public float baseStr;
    public float baseSpr; // added to BaseIntel
    public float baseSou;
    public float baseBon; // added to BaseSpirit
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
