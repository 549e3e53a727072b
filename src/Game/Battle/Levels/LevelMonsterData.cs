using Netprotocol;

namespace Frameward.Game.Battle.Levels;

/// <summary>One monster as a level, a skill or a script wants it: its record and what is special about this one.</summary>
public sealed class LevelMonsterData(MonsterConfig config, ulong uid = 0)
{
    public ulong uid = uid;
    public readonly MonsterConfig config = config;
    public bool isDead;

    /// <summary>The monster has finished dying and no longer holds up its wave.</summary>
    public bool IsWaveClean;

    public bool IsLoop;
    public bool IsIgnoreMonsterClean;
    public int ServerAttrId;
    public int ShowLevel;
    public int m_SpawnId;
    public int[]? m_WordsBuff;
    public int[]? m_BornBuffArray;
    public MonsterSkillLvSource SkillLvSource;
    public int SkillLv;
    public SUMERU_MONSTERGROUP_TYPE MonsterCreateType = SUMERU_MONSTERGROUP_TYPE.None;
    public List<VorelSoulLink>? m_VorelSoulLinks;

    public void DeathTag() => isDead = true;
    public void WaveCleanTag() => IsWaveClean = true;

    /// <summary>Lets a monster of unlimited waves come once more.</summary>
    public void ResetUid(ulong id)
    {
        uid = id;
        isDead = IsWaveClean = false;
    }

    /// <summary>Lets a summon's record say where the monster's skills take their level from.</summary>
    public void CheckSkillLv(SummonConfig? summon, int createSkillLv)
    {
        if (summon == null)
            return;
        SkillLvSource = (MonsterSkillLvSource)summon.skillLvSource;
        SkillLv = createSkillLv;
    }

    /// <summary>The level that the first soul link for a skill gives it; 0 without such a link.</summary>
    public int GetVorelSoulLinkSkillLevel(int skillId)
    {
        foreach (var link in m_VorelSoulLinks ?? [])
            if (DataManager.GetContainer<SoulLinksConfig>().GetData(link.Config) is { } row && row.skill == skillId)
                return row.level;
        return 0;
    }

    /// <summary>The monster is gone, dead or not: its wave must not wait for it.</summary>
    public void Dispose()
    {
        if (!IsLoop)
            isDead = IsWaveClean = true;
    }
}
