using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Skills;

/// <summary>An entity that a skill summons. A row with a <c>skillId</c> applies only to that skill and overrides the general row with the same id.</summary>
public sealed class SummonConfig
{
    public int id;
    [RefersTo(typeof(SkillConfig))] public int skillId;
    [RefersTo(typeof(MonsterConfig))]
    [RefersTo(typeof(SceneRegionConfig))]
    [RefersTo(typeof(UnitCreaterConfig))]
    [RefersTo(typeof(DestructConfig))]
    public int relatedId; // id of a monster, destructible, region or spawner, depending on the entity type of the summon
    [RefersTo(typeof(MonsterSkillLvSource))] public int skillLvSource;
    public int lvSource; // 1 = level of the summoner; 2 = iniLv, plus lvSourceRate thousandths per additional skill level
    public int lvSourceRate;
    public int iniLv;
    [RefersTo(typeof(MonsterUnitAttrConfig))] public int monsterUnitAttrId;
    public OwnerAttrRate[]? ownerAttrRates;
    public OwnerAttrRate[]? ownerAttrRatePvps;
    [RefersTo(typeof(Prefab), ResourceDefine.MODEL_SUMMON)] public string? resId;
    [Milliseconds] public int lifetime; // in ms; -1 = no limit
    [RefersTo(typeof(UnitAttrConfig))] public int attrId; // UnitAttrConfig; 0 = no attributes
    [Percent] public int scale;
    [RefersTo(typeof(TextAsset), "Ai")] public string? aiMod; // unused
    public BirthEffect? birthEffect;

    /// <summary>The fraction of an attribute that the summon inherits from its summoner.</summary>
    public sealed class OwnerAttrRate
    {
        public int mainType;
        [RefersTo(typeof(AttributeListingConfig), "{mainType}")] public int subType;
        [Thousandths] public int rate;
    }

    /// <summary>The spawn effect of summons that are created by scripts. The model stays hidden for <c>time</c> ms.</summary>
    public sealed class BirthEffect
    {
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? effect;
        [Milliseconds] public int time;
    }

    /// <summary>Unused. The ownerAttrRatePvps field uses <c>OwnerAttrRate</c> instead.</summary>
    public sealed class OwnerAttrRatePvp
    {
        public int mainType;
        public int subType;
        [Thousandths] public int rate;
    }
}

public sealed class SummonsConfig : PerSkillOverrideTable<SummonConfig>
{
    protected override int GetSkillId(SummonConfig row) => row.skillId;

    public static SummonConfig.OwnerAttrRate[]? GetOwnerAttrRates(SummonConfig? config) =>
        IsPvp ? config?.ownerAttrRatePvps : config?.ownerAttrRates;
}
