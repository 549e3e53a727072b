namespace Frameward.Game.Battle.Flow;

public partial class BattleManager
{
    /// <summary>The running battle of three against three, or null.</summary>
    public PVPBattle? Get3v3Battle() => null;

    /// <summary>A replayed battle whose end has come.</summary>
    public bool IsReplayOver() => false;
}
