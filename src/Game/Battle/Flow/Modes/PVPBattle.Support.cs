namespace Frameward.Game.Battle.Flow.Modes;

public partial class PVPBattle
{
    public void GroupPvpSupport(int seat) { } // UNBUILT
    public string? GetBattleResult() => null; // UNBUILT
    public int GetKillNum(ulong uid) => 0; // UNBUILT
    public int OwnSideGetBuffNum(UNIT_CAMP camp) => 0; // UNBUILT
    public int GetIsOwnSideHurtMax(ulong uid) => 0; // UNBUILT
}
