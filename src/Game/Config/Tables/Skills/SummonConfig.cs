using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Skills;

/// <summary>Something that a skill summons, for one skill or (skill 0) any other. Several rows share an id.</summary>
public sealed class SummonConfig
{
    public int id;
    [RefersTo(typeof(SkillConfig))] public int skillId;
    [RefersTo(typeof(MonsterConfig))]
    [RefersTo(typeof(SceneRegionConfig))]
    [RefersTo(typeof(UnitCreaterConfig))]
    [RefersTo(typeof(DestructConfig))]
    public int relatedId; // monster, destructible, region or spawner, by the kind of the summon
    [RefersTo(typeof(MonsterSkillLvSource))] public int skillLvSource;
    public int lvSource; // 1 = the summoner's level, 2 = iniLv and lvSourceRate thousandths for each further level of the skill
    public int lvSourceRate;
    public int iniLv;
    [RefersTo(typeof(MonsterUnitAttrConfig))] public int monsterUnitAttrId;
    public OwnerAttrRate[]? ownerAttrRates;
    public OwnerAttrRate[]? ownerAttrRatePvps;
    [RefersTo(typeof(Prefab), ResourceDefine.MODEL_SUMMON)] public string? resId;
    [Milliseconds] public int lifetime; // ms; -1 = no limit
    [RefersTo(typeof(UnitAttrConfig))] public int attrId; // UnitAttrConfig; 0 = no attributes
    [Percent] public int scale;
    [RefersTo(typeof(TextAsset), "Ai")] public string? aiMod; // not used
    public BirthEffect? birthEffect;

    /// <summary>A share of the summoner's attribute that the summon takes over.</summary>
    public sealed class OwnerAttrRate
    {
        public int mainType;
        [RefersTo(typeof(AttributeListingConfig), "{mainType}")] public int subType;
        [Thousandths] public int rate;
    }

    /// <summary>Effect that hides the model for <c>time</c> ms.</summary>
    public sealed class BirthEffect
    {
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? effect;
        [Milliseconds] public int time;
    }

    /// <summary>Shaped like <c>OwnerAttrRate</c>, which the PvP shares use too.</summary>
    public sealed class OwnerAttrRatePvp
    {
        public int mainType;
        public int subType;
        [Thousandths] public int rate;
    }
}

public sealed class SummonsConfig : SkillVariantTable<SummonConfig>
{
    protected override int GetSkillId(SummonConfig row) => row.skillId;

    public static SummonConfig.OwnerAttrRate[]? GetOwnerAttrRates(SummonConfig? config) =>
        IsPvp ? config?.ownerAttrRatePvps : config?.ownerAttrRates;
}
