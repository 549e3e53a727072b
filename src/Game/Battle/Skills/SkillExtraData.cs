using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;

namespace Frameward.Game.Battle.Skills;

/// <summary>Modifiers for the skills of an actor. Modifiers of the same type are added together.</summary>
public sealed class SkillExtraData(BattleActor owner) : ActorControl(owner)
{
    private readonly List<SkillExtraValue> m_ExtraDatas = [];

    /// <summary>Adds a modifier to the given skills.</summary>
    /// <param name="maxCount">The number of times the modifier can be used, or -1 for no limit.</param>
    /// <param name="skillIds">The base ids (without the level) of the affected skills. A single 0 means all skills.</param>
    /// <returns>The hash that identifies the modifier. Pass it to <see cref="RemoveSkillExtraData"/> to remove the modifier.</returns>
    public int AddSkillExtraData(int extraType, int extraValue, int maxCount, List<int> skillIds)
    {
        BattleHelper.GenerateGameHash(ref BattleHashDefine.SkillExtraHash);
        m_ExtraDatas.Add(new SkillExtraValue(BattleHashDefine.SkillExtraHash, (SKILL_EXTRA_TYPE)extraType, extraValue, maxCount, skillIds));
        return BattleHashDefine.SkillExtraHash;
    }

    public void RemoveSkillExtraData(int removeHash)
    {
        for (int i = m_ExtraDatas.Count - 1; i >= 0; i--)
            if (m_ExtraDatas[i].hashCode == removeHash)
                m_ExtraDatas.RemoveAt(i);
    }

    /// <summary>Returns the sum of all modifiers of a type for a skill, and consumes one use of each limited modifier that applies.</summary>
    public int GetSkillExtraValue(SKILL_EXTRA_TYPE type, int skillInitialId)
    {
        int sum = 0;
        foreach (var modifier in m_ExtraDatas)
            sum += modifier.GetExtraValue(type, skillInitialId);
        m_ExtraDatas.RemoveAll(static modifier => modifier.NeedRemove());
        return sum;
    }

    public override void Dispose()
    {
        m_ExtraDatas.Clear();
        base.Dispose();
    }
}

/// <summary>A modifier for one or more skills, optionally with a limited number of uses.</summary>
public sealed class SkillExtraValue(int hashCode, SKILL_EXTRA_TYPE valueType, int changeValue, int count, List<int> skillIds)
{
    private const int UnlimitedUses = -1;

    public int hashCode { get; } = hashCode;

    public int GetExtraValue(SKILL_EXTRA_TYPE type, int skillId)
    {
        if (type != valueType || !IsMatchSkill(skillId) || count is <= 0 and not UnlimitedUses)
            return 0;
        if (count != UnlimitedUses)
            count--;
        return changeValue;
    }

    public bool IsMatchSkill(int skillId) => skillIds is [0] || skillIds.Contains(skillId);

    public bool NeedRemove() => count == 0;
}

public enum SKILL_EXTRA_TYPE
{
    /// <summary>Additional damage in percent.</summary>
    FinalDamage = 1,
    [NoEffect] AttackRange = 2,
    /// <summary>The number of extra units spawned each time the skill summons. Only used if isMultiMode is set.</summary>
    SummonOnceMax = 3,
    /// <summary>Cooldown reduction in ms.</summary>
    SkillCDFix = 4,
    /// <summary>Cooldown reduction in thousandths.</summary>
    SkillCDPercentage = 5,
    /// <summary>Additional skill strength in percent.</summary>
    SkillIncreaseRate = 6,
}
