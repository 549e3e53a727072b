using Frameward.Game.Battle.Statistics;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Shell.LuaHost;
using Newtonsoft.Json;

namespace Frameward.Game.Battle.Flow.Modes;

// Records the damage and the skill casts of a training session.
public partial class TrainBattle
{
    /// <summary>Statistics of the last <see cref="MaxMonsters"/> monsters that were spawned, including dead ones, keyed by entity id.</summary>
    private readonly OrderedMap<int, TrainPlayerStatistics> m_DataDic = new();

    private readonly List<(int SkillId, int Count)> SelfSkillFreeList = [];
    private ulong AccMonsterTotalHurt;

    /// <summary>The length of the period that the statistics cover, in ms.</summary>
    private int CurrModleTime;

    private bool CanStastics;

    /// <summary>The entity id of the last defeated training monster, until the damage of the killing hit has been recorded.</summary>
    private int? _defeatedMonsterId;

    private bool IsRecordingStatistics => CanStastics && !IsClear;

    public void ClearTrainStatistics()
    {
        m_DataDic.Clear();
        SelfSkillFreeList.Clear();
        (AccMonsterTotalHurt, CurrModleTime) = (0, 0);
    }

    /// <summary>Returns the statistics of a living training monster, and creates them if necessary. Returns null for other entities.</summary>
    public TrainPlayerStatistics? GetTrainMonsterData(int entityId)
    {
        if (!m_MonsterList.Contains(entityId))
            return null;
        if (!m_DataDic.TryGetValue(entityId, out var record) && GetBattleScene()?.GetUnit<BattleMonster>(entityId) is { } monster)
            m_DataDic.Add(entityId, record = new TrainPlayerStatistics { EntityId = entityId, ConfigId = monster.monsterData.config.id });
        return record;
    }

    /// <summary>Adds damage to a training monster's total, including damage absorbed by shields.</summary>
    public void AccTotalDamage(int entityId, long value)
    {
        if (!IsRecordingStatistics || IsSuperKillMonster(entityId) || GetTrainMonsterData(entityId) is not { } record)
            return;
        ulong damage = (ulong)Math.Abs(value);
        record.TotalHurt += damage;
        AccMonsterTotalHurt += damage;
        var (total, perSecond) = GetAccMonsterTotalHurt();
        GameLuaBridge.UpdateMonsterTotalHurt(total, perSecond);
    }

    /// <summary>Adds damage to the statistics of a skill. After a killing hit, this is called when the monster is already dead.</summary>
    public void AccMonsterSkillHurt(int entityId, int skillId, long damage)
    {
        TrainPlayerStatistics? record = null;
        if (entityId == _defeatedMonsterId)
        {
            _defeatedMonsterId = null;
            m_DataDic.TryGetValue(entityId, out record);
        }
        else if (IsRecordingStatistics)
        {
            record = GetTrainMonsterData(entityId);
        }
        record?.AccSkillHurt(skillId, (ulong)Math.Abs(damage));
    }

    /// <summary>Adds one cast of the skill to the hero's total and to the statistics of each living monster. The hash is unused.</summary>
    public void AccHeroFreeSkillCount(int skillId, int skillUnitFreeHash)
    {
        if (!IsRecordingStatistics)
            return;
        AccHeroSkillFreeCountToMonster(skillId, skillUnitFreeHash);
        for (int i = 0; i < SelfSkillFreeList.Count; i++)
        {
            if (SelfSkillFreeList[i].SkillId != skillId)
                continue;
            SelfSkillFreeList[i] = (skillId, SelfSkillFreeList[i].Count + 1);
            return;
        }
        SelfSkillFreeList.Add((skillId, 1));
    }

    public (ulong Total, ulong PerSecond) GetAccMonsterTotalHurt() =>
        (AccMonsterTotalHurt, CurrModleTime == 0 ? 1 : AccMonsterTotalHurt * 1000 / (ulong)CurrModleTime);

    /// <summary>Returns the <see cref="TrainStatisticData"/> as JSON.</summary>
    public string GetAllMonsterStatistic() => JsonConvert.SerializeObject(new TrainStatisticData
    {
        TrainType = (int)m_CurTrainType,
        CountTime = m_CurTrainType == TrainType.Count ? CountTime : LimitTimeRecord,
        IsReviseAttr = IsReviseAttr ? 1 : 0,
        MonsterData = [.. m_DataDic.Select(entry => entry.Value)],
        SelfSkillFreeData = SelfSkillFreeList,
    });

    private void AccHeroSkillFreeCountToMonster(int skillId, int skillUnitFreeHash)
    {
        foreach (int entityId in m_MonsterList)
            GetTrainMonsterData(entityId)?.AccSkillCount(skillId, skillUnitFreeHash);
    }
}
