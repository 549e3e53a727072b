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
}
