namespace Frameward.Game.Battle.Statistics;

public partial class BattleStatistics
{
    public void AddReborn(ulong uid) { }

    public void AccTrainMonsterTotalHurt(int entityId, long value)
    {
    }
}
