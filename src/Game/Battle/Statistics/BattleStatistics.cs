namespace Frameward.Game.Battle.Statistics;

public partial class BattleStatistics
{
    /// <summary>The damage that a player has dealt so far.</summary>
    public long GetHurtAmount(ulong uid) => 0;

    public void AccTrainHeroFreeSkill(int skillId, int skillUnitFreeHash) { } // UNBUILT
    public void AddReborn(ulong uid) { }

    public void AccTrainMonsterTotalHurt(int entityId, long value)
    {
    }

    public void AddDeadEntity(ulong uid) { } // UNBUILT
    public int GetBattleTime() => 0; // UNBUILT
    public int GetTeamRebornNum() => 0; // UNBUILT

    public void AccTrainHeroSkillDamage(int entityId, int skillId, long value) { } // UNBUILT
    public void AccumulateDeadCount(ulong uid, int value) { } // UNBUILT
    public void AccumulateAttackCount(ulong uid, int value) { } // UNBUILT
    public void AccumulateCritCount(ulong uid, int value) { } // UNBUILT
    public void AccumulateMissCount(ulong uid, int value) { } // UNBUILT
    public void AccumulateBeHitCount(ulong uid, int value) { } // UNBUILT
    public void AccumulateBeCritCount(ulong uid, int value) { } // UNBUILT
    public void AccumulateBeMissCount(ulong uid, int value) { } // UNBUILT
    public void AccumulateHurtAmount(ulong uid, long value) { } // UNBUILT
    public void AccumulateHurtBossAmount(ulong uid, long value) { } // UNBUILT
    public void AccumulateCritAmount(ulong uid, long value) { } // UNBUILT
    public void AccumulateBeHitAmount(ulong uid, long value) { } // UNBUILT
    public void AccumulateBeCritAmount(ulong uid, long value) { } // UNBUILT
    public void AccumulateAngryActivateSecTime(ulong uid, int value) { } // UNBUILT
    public void AccumulateAngryTimeIntTotal(ulong uid, int value) { } // UNBUILT
    public void AccumulateAngryRecoverIntTotal(ulong uid, int value) { } // UNBUILT

    public List<LevelScoreRank> GetScoreRank() => []; // UNBUILT

    public List<ulong> GetBattleDeadEntityList() => []; // UNBUILT
}
