namespace Frameward.Game.Battle.Statistics;

/// <summary>The statistics of a training session, which are sent to the scripts as JSON.</summary>
public sealed class TrainStatisticData
{
    public int TrainType;
    /// <summary>
    /// The elapsed time in ms if the training measures how long the monster survives. Otherwise, the time limit in ms, or 0 in free practice.
    /// </summary>
    public int CountTime;
    /// <summary>1 if the hero's attributes or the hit calculation were modified, or if buffs were added to the monsters. Otherwise 0.</summary>
    public int IsReviseAttr;
    /// <summary>The statistics of the last five monsters that were spawned, including dead ones.</summary>
    public List<TrainPlayerStatistics> MonsterData = [];

    /// <summary>How often the player cast each skill, in order of first use.</summary>
    public List<(int SkillId, int Count)> SelfSkillFreeData = [];
}

/// <summary>The damage that one monster received in a training session, in total and from each skill.</summary>
public sealed class TrainPlayerStatistics
{
    public int EntityId;
    public int ConfigId;
    public List<TrainHurtStatistics> m_HurtList = [];
    public ulong TotalHurt;

    /// <summary>Always 0. Kept because scripts may still read it.</summary>
    public int SkillCount;

    /// <summary>Returns the entry for a skill. Adds a new entry if there is none.</summary>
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

/// <summary>The damage that a monster received from one skill in a training session. SkillCount also counts casts that did not hit the monster.</summary>
public sealed class TrainHurtStatistics
{
    public int SkillId;
    public ulong Damage;
    public int SkillCount;
}
