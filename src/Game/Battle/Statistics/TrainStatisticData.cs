namespace Frameward.Game.Battle.Statistics;

/// <summary>The summary of a training, which the scripts get as JSON.</summary>
public sealed class TrainStatisticData
{
    public int TrainType;
    public int CountTime;
    public int IsReviseAttr;
    public List<TrainPlayerStatistics> MonsterData = [];

    /// <summary>The player's own casts, in the order of each skill's first.</summary>
    public List<(int SkillId, int Count)> SelfSkillFreeData = [];
}

/// <summary>What one training monster has suffered.</summary>
public sealed class TrainPlayerStatistics
{
    public int EntityId;
    public int ConfigId;
    public List<TrainHurtStatistics> m_HurtList = [];
    public ulong TotalHurt;

    /// <summary>Never counted; the scripts expect the key.</summary>
    public int SkillCount;

    /// <summary>A skill's entry, made when it is first asked for.</summary>
    public TrainHurtStatistics GetHurtStatistic(int skillId)
    {
        foreach (var entry in m_HurtList)
            if (entry.SkillId == skillId)
                return entry;
        m_HurtList.Add(new TrainHurtStatistics { SkillId = skillId });
        return m_HurtList[^1];
    }

    public void AccSkillCount(int skillId, int skillFreeUniHash) => GetHurtStatistic(skillId).SkillCount++;
    public void AccSkillHurt(int skillId, ulong damage) => GetHurtStatistic(skillId).Damage += damage;
}

/// <summary>What one skill has done to one training monster.</summary>
public sealed class TrainHurtStatistics
{
    public int SkillId;
    public ulong Damage;
    public int SkillCount;
}
