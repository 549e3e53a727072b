namespace Frameward.Game.Battle.Flow.Modes;

public partial class TrainBattle : BaseBattle
{
    /// <summary>No hit misses.</summary>
    public bool IsMustHit { get; private set; }

    /// <summary>Every hit counts as breaking a skill.</summary>
    public bool IsBreakHurt { get; private set; }

    /// <summary>Whether the trainer has struck this monster down, which leaves its death out.</summary>
    public bool IsSuperKillMonster(BattleMonster monster) => false;

    public void SetBattleInfo(string? trainInfo) { } // UNBUILT
    public void EndTrain() { } // UNBUILT
    public void SetTrainHeroAttr(string? attrInfo) { } // UNBUILT
    public void KillAllMonster() { } // UNBUILT
    public void ClearTrainStatistics() { } // UNBUILT
    public string GetAllMonsterStatistic() => ""; // UNBUILT
    public (ulong Total, ulong PerSecond) GetAccMonsterTotalHurt() => default; // UNBUILT
    public void AccHeroFreeSkillCount(int skillId, int hash) { } // UNBUILT
    public void AccMonsterSkillHurt(int entityId, int skillId, long damage) { } // UNBUILT
    public void AccTotalDamage(int entityId, long value) { } // UNBUILT
}

public enum TrainType
{
    Normal = 0,
    Limit = 1,
    Count = 2,
    Hits = 3,
}
