namespace Frameward.Game.Config.Tables.Skills;

/// <summary>Unused. A card that would turn its owner into a monster.</summary>
public sealed class ShapeShiftCardConfig
{
    public int id;
    public string? name;
    public string? desc;
    public string? iconRes;
    public string? dropRes;
    public string? groupType;
    public int quality;
    public int starLv;
    public int soulShiftRate;
    public int monsterId;
    public int initSoul;
    public int maxSoul;
    public int elementType;
    public int startTime;
    public int endTime; // duration of the change back, in ms
    public float camZoffect;
    public int biotype;
    public int attackSkillID;
    public int dodgeSkill;
    public int[]? skillIDs;
    public int[]? passiveSkillIDs;
    public ShakeIn? shakeIn;
    public ShakeOut? shakeOut;
    public int decompose;
    public Prop[]? Props;
    public float[]? PropRates;

    /// <summary>A screen shake at the start of the transformation.</summary>
    public sealed class ShakeIn
    {
        public float duration;
        public float strength;
        public int vibrato;
        public float randomness;
        public bool fadeOut;
    }

    /// <summary>A screen shake at the end of the transformation.</summary>
    public sealed class ShakeOut
    {
        public float duration;
        public float strength;
        public int vibrato;
        public float randomness;
        public bool fadeOut;
    }

    /// <summary>An attribute of the transformed hero.</summary>
    public sealed class Prop
    {
        public int propType;
        public int subPropType;
        public float porpValue;
    }
}

public sealed class ShapeShiftCardsConfig : KeyedTable<ShapeShiftCardConfig>
{
    protected override bool IsAlwaysFullyLoaded => true;
}
