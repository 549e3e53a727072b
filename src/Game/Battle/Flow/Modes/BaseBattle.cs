namespace Frameward.Game.Battle.Flow.Modes;

public partial class BaseBattle : IBattleLogic
{
    public BattleLevel? m_BattleLevel;
    public LevelConfig? m_LevelConfig;

    private BATTLE_FLOW_TYPE m_Flow;

    public BATTLE_FLOW_TYPE GetBattleFlow() => m_Flow;
    public void SetBattleFlow(BATTLE_FLOW_TYPE flow) => m_Flow = flow;
    public BattleScene? GetBattleScene() => m_BattleLevel?.GetCurScene();
}
