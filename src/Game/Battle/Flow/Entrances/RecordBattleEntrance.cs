namespace Frameward.Game.Battle.Flow.Entrances;

public partial class RecordBattleEntrance : BattleEntrance
{
    // UNBUILT: what is to be played, one or the other
    public string? recordFileName;
    public Netprotocol.BattleRecordInfo? battleRecordInfo;
}
