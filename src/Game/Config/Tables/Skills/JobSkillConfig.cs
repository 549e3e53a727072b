using Frameward.Game.Config.Tables.Units;

namespace Frameward.Game.Config.Tables.Skills;

/// <summary>The requirements and level limits for a skill that a job can learn.</summary>
public sealed class JobSkillConfig
{
    [RefersTo(typeof(JobConfig))] public int jobId;
    [RefersTo(typeof(SkillConfig), IsBaseSkillId = true)] public int skillId; // SkillConfig.initialId
    public SkillLeanLv[]? skillLeanLvs;
    public int skillLeanCondition;
    public int skillLeanConditionParam;
    public SkillLeanMaxLv[]? skillLeanMaxLvs;
    public int skillMaxLv;
    public int skillMaxLv2; // maximum level in the level types that BattleGlobalConfig.commDiscount2s lists
    public int skillDefaultLv1; // fixed level in the level types that BattleGlobalConfig.commDiscount4s lists
    public int skillLeanPointCost;
    public bool isFit;
    public bool isDrag;
    public bool isBagShow;
    public int jobTab1st;
    public int jobTabType;
    public string? jobTab2nd;
    public string? levelTab1st;
    public string? levelTab2nd;
    public string? fitTab1st;
    public int skillPvp;
    public bool isPveShow;
    public bool isPvpShow;
    public int skillAngryPoint; // rage that the hero gains with each successful cast

    /// <summary>
    /// The hero level that is required to learn the skill. Only used by AddHeroSkillExtraItemCost, to decide which skills get an extra item cost.
    /// </summary>
    public sealed class SkillLeanLv
    {
        public int level;
        public int skillIniLv;
    }

    /// <summary>The maximum skill level at a hero level. Has no effect.</summary>
    public sealed class SkillLeanMaxLv
    {
        public int level;
        public int skillLearnMax;
    }
}

public sealed class JobSkillsConfig : MultiKeyTable<JobSkillConfig>
{
    public override void SetDbHeaders() => DbHeaders = ["jobId", "skillId"];

    /// <summary>Returns the row for the given job and base skill id (initialId), or null if there is none.</summary>
    public JobSkillConfig? getData(int jobId, int skillId) => Find(jobId, skillId);
}
