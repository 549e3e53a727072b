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
}
