namespace Frameward.Game.Battle.Flow.Modes;

public partial class PVPBattle : BaseBattle
{
    public partial class PlayerBattleResult
    {
    }
}
