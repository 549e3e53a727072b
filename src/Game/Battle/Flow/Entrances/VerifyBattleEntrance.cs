namespace Frameward.Game.Battle.Flow.Entrances;

public partial class VerifyBattleEntrance : BattleEntrance
{
    public VerifyBattleEntrance(Netprotocol.BattleVerifyReqNet data, Action<Netprotocol.BattleVerifyRspNet>? callback) { } // UNBUILT

    public enum VerifyResultType
    {
        Valid = 0,
        MemoryCheat = 1,
        NetCheat = 2,
    }
}

public partial struct VerifyCompareExtraData
{
}
