using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Battle.Skills;

/// <summary>A skill that is never cast. Its config row lists permanent effects for its owner.</summary>
public sealed class PassiveSkill : IDispose
{
    public PassiveSkill(BattleActor actor, SkillConfig skillConfig)
    {
        BattleHelper.GenerateGameHash(ref BattleHashDefine.SkillHash);
        m_HashCode = BattleHashDefine.SkillHash;
        SkillConfig = skillConfig;
        Actor = actor;
        SourceSkillInitId = skillConfig.initialId;
    }

    public int m_HashCode { get; }

    /// <summary>The base id (shared by all levels) of the original skill. Does not change when the skill is replaced.</summary>
    public int SourceSkillInitId { get; private set; }

    public SkillConfig? SkillConfig { get; private set; }
    public BattleActor? Actor { get; private set; }
    /// <summary>Unused.</summary>
    public bool IsApply { get; private set; }

    public override int GetHashCode() => m_HashCode;

    /// <summary>Raises the level of this skill, up to the maximum for the hero's job. Does nothing if the owner is not a hero.</summary>
    public void AddPassiveSkill(int add)
    {
        if (SkillConfig is { } config)
            ChangeSkillConfig(config.initialId, config.level + add);
    }

    /// <summary>
    /// Replaces this skill with another skill of the hero's job, keeping the skill level if possible. Does nothing if the owner is not a hero.
    /// </summary>
    public void ChangePassiveSkill(int newSkillInitId)
    {
        if (SkillConfig is { } config)
            ChangeSkillConfig(newSkillInitId, config.level);
    }

    public void Apply() => IsApply = true;

    /// <summary>Does nothing, because the effects of a passive skill last for the entire battle.</summary>
    public void Remove()
    {
    }

    /// <summary>
    /// Adds the effects of the skill to the owner's list of bonus effects. RandEffectControl.ApplyRandEffects applies them later. Despite the name, nothing is
    /// chosen at random.
    /// </summary>
    public void ApplyRand() => Actor?.RandEffectControl.AddSkillBonusEffects(SkillConfig, RandSource.PassiveSkill);

    public void Dispose() => (SourceSkillInitId, SkillConfig, Actor) = (0, null, null);

    private void ChangeSkillConfig(int initialId, int level)
    {
        if (Actor is BattleHero { JobConfig: { } job } && DataManager.GetContainer<JobSkillsConfig>().getData(job.id, initialId) is { } jobSkill)
            SkillConfig = DataManager.GetContainer<SkillsConfig>().GetDataByInitialIdAndLevel(initialId, Math.Min(jobSkill.skillMaxLv, level)) ?? SkillConfig;
    }
}
