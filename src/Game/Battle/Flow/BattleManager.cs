namespace Frameward.Game.Battle.Flow;

/// <summary>The door to battles: enters, drives and ends them.</summary>
public partial class BattleManager : MonoSingleton<BattleManager>
{
    public BattleEntrance? m_BattleEntrance;

    /// <summary>Asks for the end of the battle.</summary>
    public void ReqFinishBattle(BATTLE_FINISHTYPE finishType) { }
}
