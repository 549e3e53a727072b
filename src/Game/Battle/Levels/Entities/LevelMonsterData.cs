using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Progression.Ranks;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.LevelFiles;
using Netprotocol;

namespace Frameward.Game.Battle.Levels;

/// <summary>The config of a monster, and the values that are specific to this instance.</summary>
public sealed class LevelMonsterData(MonsterConfig config, ulong uid = 0)
{
    /// <summary>The uid of the monster. It is 0 for all summoned monsters, so it does not identify them.</summary>
    public ulong uid = uid;
    public MonsterConfig config = config;
    public bool isDead;

    /// <summary>Whether the monster's death animation has ended. Its wave is not cleared until then.</summary>
    public bool IsWaveClean;

    /// <summary>Whether the monster's spawn point never counts as cleared. Despite the name, its waves do not repeat.</summary>
    public bool IsLoop;
    /// <summary>Whether the monster is ignored when checking if all enemies in the room are dead.</summary>
    public bool IsIgnoreMonsterClean;
    public int ServerAttrId;
    public int ShowLevel;
    public int m_SpawnId;
    public int[]? m_WordsBuff;
    public int[]? m_BornBuffArray;
    /// <summary>Defines where the monster's skill levels come from: its own level, the skill that summoned it, or its soul links.</summary>
    public MonsterSkillLvSource SkillLvSource;
    public int SkillLv;
    /// <summary>The monster type of the spawn point, or None if the monster does not come from a spawn point.</summary>
    public SUMERU_MONSTERGROUP_TYPE MonsterCreateType = SUMERU_MONSTERGROUP_TYPE.None;
    public List<VorelSoulLink>? m_VorelSoulLinks;

    public LevelMonsterData(MonsterInfo info, MonsterConfig monsterConfig) : this(monsterConfig, info.BaseInfo?.Uid ?? 0)
    {
        SetPreWords(info);
        SetBornBuff(info);
    }

    /// <summary>Whether the monster is hostile. A phase is cleared when all its hostile monsters are dead.</summary>
    public bool IsEnemy => config.camp == (int)UNIT_CAMP.Enemy;

    /// <summary>Creates the data from the server's monster info. Logs an error and returns null if the config or the uid is missing.</summary>
    public static LevelMonsterData? Create(MonsterInfo info)
    {
        if (DataManager.GetContainer<MonstersConfig>().GetData(info.ConfigId) is not { } row)
            GameLog.LogError("get monster config error:" + info.ConfigId);
        else if (info.BaseInfo == null)
            GameLog.LogError($"monster {info.ConfigId} is skipped: the server sent no baseInfo");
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

    /// <summary>Sets the monster's soul links. Each soul link determines the level of one skill. Does nothing if the collection is empty.</summary>
    public void SetVorelSoulLinks(IReadOnlyCollection<VorelSoulLink> links)
    {
        if (links.Count > 0)
            m_VorelSoulLinks = [.. links];
    }

    /// <summary>Unused. Replaces the config and removes the soul links.</summary>
    public void ResetConfig(MonsterConfig newConfig)
    {
        config = newConfig;
        m_VorelSoulLinks = [];
    }

    /// <summary>
    /// Sets the uid and clears the death flags. Called after a monster with IsLoop has died, so that the monster's wave never counts as cleared.
    /// </summary>
    public void ResetUid(ulong id)
    {
        uid = id;
        Reset();
    }

    /// <summary>
    /// Stores the values that determine the skill levels of a summoned monster. <paramref name="createSkillLv"/> is the level of the summoning skill.
    /// </summary>
    public void CheckSkillLv(SummonConfig? summon, int createSkillLv)
    {
        if (summon == null)
            return;
        SkillLvSource = (MonsterSkillLvSource)summon.skillLvSource;
        SkillLv = createSkillLv;
    }

    /// <summary>Returns the skill level set by the monster's soul links, or 0 if none of them includes the skill.</summary>
    public int GetVorelSoulLinkSkillLevel(int skillId)
    {
        foreach (var link in m_VorelSoulLinks ?? [])
            if (DataManager.GetContainer<SoulLinksConfig>().GetData(link.Config) is { } row && row.skill == skillId)
                return row.level;
        return 0;
    }

    /// <summary>Marks the monster as dead, so that its wave can count as cleared. Does nothing if IsLoop is true.</summary>
    public void Dispose()
    {
        if (!IsLoop)
            isDead = IsWaveClean = true;
    }
}
