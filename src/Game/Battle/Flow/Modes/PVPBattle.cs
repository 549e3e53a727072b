namespace Frameward.Game.Battle.Flow.Modes;

public partial class PVPBattle : BaseBattle
{
    public void OnPlayerLeave3v3(BattlePlayer player) { }

    public partial class PlayerBattleResult
    {
    }
}
