using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config;

namespace Frameward.Game.Battle.Skills;

/// <summary>The modifiers that scripts and summons put on an actor's skills. Those of a kind add up.</summary>
public sealed class SkillExtraData(BattleActor owner) : ActorControl(owner)
{
    private readonly List<SkillExtraValue> m_ExtraDatas = [];

    /// <param name="maxCount">How often the modifier can be read; -1 for ever.</param>
    /// <param name="skillIds">Initial ids; a single 0 stands for every skill.</param>
    /// <returns>The hash by which it is removed.</returns>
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

    /// <summary>The sum for a skill. Asking takes one use of every limited modifier in it.</summary>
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

/// <summary>One modifier, with the uses that it has left.</summary>
public sealed class SkillExtraValue(int hashCode, SKILL_EXTRA_TYPE valueType, int changeValue, int count, List<int> skillIds)
{
    private const int Unlimited = -1;

    public int hashCode { get; } = hashCode;

    public int GetExtraValue(SKILL_EXTRA_TYPE type, int skillId)
    {
        if (type != valueType || !IsMatchSkill(skillId) || count is <= 0 and not Unlimited)
            return 0;
        if (count != Unlimited)
            count--;
        return changeValue;
    }

    public bool IsMatchSkill(int skillId) => skillIds is [0] || skillIds.Contains(skillId);

    public bool NeedRemove() => count == 0;
}

public enum SKILL_EXTRA_TYPE
{
    /// <summary>Damage, in per cent.</summary>
    FinalDamage = 1,
    [NoEffect] AttackRange = 2,
    /// <summary>How many more are summoned at once.</summary>
    SummonOnceMax = 3,
    /// <summary>ms off the cooldown.</summary>
    SkillCDFix = 4,
    /// <summary>Thousandths off the cooldown.</summary>
    SkillCDPercentage = 5,
    /// <summary>The strength of the skill itself, in per cent.</summary>
    SkillIncreaseRate = 6,
}
