namespace Frameward.Game.Battle.Flow;

public partial class BattleMain : Singleton<BattleMain>
{
    /// <summary>The battle mode; null before a battle is created and after it was disposed.</summary>
    public BaseBattle? Battle { get; set; }

    public BattleScene? BattleScene => Battle?.GetBattleScene();
    public BattleLevel? BattleLevel => Battle?.m_BattleLevel;
    public LevelData? LevelData => BattleLevel?.GetLevelData();
    public LevelConfig? GetLevelConfig() => Battle?.m_LevelConfig;
    public BATTLE_LEVEL_TYPE GetLevelType() => (BATTLE_LEVEL_TYPE?)GetLevelConfig()?.levelType ?? BATTLE_LEVEL_TYPE.Mainline;
}
