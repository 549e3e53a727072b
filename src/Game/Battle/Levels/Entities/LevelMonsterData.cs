using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Ranks;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.LevelFiles;
using Netprotocol;

namespace Frameward.Game.Battle.Levels;

/// <summary>One monster as a level, a skill or a script wants it: its record and what is special about this one.</summary>
public sealed class LevelMonsterData(MonsterConfig config, ulong uid = 0)
{
    public ulong uid = uid;
    public MonsterConfig config = config;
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

    public LevelMonsterData(MonsterInfo info, MonsterConfig monsterConfig) : this(monsterConfig, info.BaseInfo?.Uid ?? 0)
    {
        SetPreWords(info);
        SetBornBuff(info);
    }

    /// <summary>Only such monsters must die before their phase is clear.</summary>
    public bool IsEnemy => config.camp == (int)UNIT_CAMP.Enemy;

    /// <summary>A monster as the server has fixed it; null, and logged, without its row or its uid.</summary>
    public static LevelMonsterData? Create(MonsterInfo info)
    {
        if (DataManager.GetContainer<MonstersConfig>().GetData(info.ConfigId) is not { } row)
            GameLog.LogError("get monster config error:" + info.ConfigId);
        else if (info.BaseInfo == null)
            GameLog.LogError($"monster {info.ConfigId} is left out, the server sent no baseInfo");
        else
            return new LevelMonsterData(info, row) { ShowLevel = info.Lv, ServerAttrId = info.AttrId };
        return null;
    }

    public void SetPreWords(MonsterInfo info) => m_WordsBuff = [.. info.PreWordBuffList];
    public void SetBornBuff(MonsterInfo info) => m_BornBuffArray = [.. info.InitBuffList];
    public void SetLoop(bool isLoop) => IsLoop = isLoop;
    public void SetIgnoreMonsterClean(bool ignore) => IsIgnoreMonsterClean = ignore;
    public void DeathTag() => isDead = true;
    public void WaveCleanTag() => IsWaveClean = true;
    public void Reset() => isDead = IsWaveClean = false;

    public void SetAdditionalBuff(int[]? buffs)
    {
        if (buffs != null)
            m_BornBuffArray = [.. m_BornBuffArray ?? [], .. buffs];
    }

    /// <summary>No links at all leave the old ones.</summary>
    public void SetVorelSoulLinks(IReadOnlyCollection<VorelSoulLink> links)
    {
        if (links.Count > 0)
            m_VorelSoulLinks = [.. links];
    }

    public void ResetConfig(MonsterConfig newConfig)
    {
        config = newConfig;
        m_VorelSoulLinks = [];
    }

    /// <summary>Lets a monster of unlimited waves come once more.</summary>
    public void ResetUid(ulong id)
    {
        uid = id;
        Reset();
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
