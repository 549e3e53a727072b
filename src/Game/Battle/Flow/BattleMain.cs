namespace Frameward.Game.Battle.Flow;

/// <summary>Holds the one battle that runs, and gives everybody access to its scene, level and kind.</summary>
public partial class BattleMain : Singleton<BattleMain>
{
    /// <summary>The battle mode; null before a battle is created and after it was disposed.</summary>
    public BaseBattle? Battle { get; set; }

    public BattleScene? BattleScene => Battle?.GetBattleScene();
    public BattleLevel? BattleLevel => Battle?.m_BattleLevel;
    public LevelData? LevelData => BattleLevel?.GetLevelData();
    public BattleStatistics? Statistics => Battle?.m_BattleStatistics;
    public LevelConfig? GetLevelConfig() => Battle?.m_LevelConfig;
    public BATTLE_LEVEL_TYPE GetLevelType() => (BATTLE_LEVEL_TYPE?)GetLevelConfig()?.levelType ?? BATTLE_LEVEL_TYPE.Mainline;
    public BATTLE_TYPE GetBattleType() => Battle?.m_BattleType ?? BATTLE_TYPE.None;

    public void Update(int delta)
    {
        Battle?.Update(delta);
        BattleView.Views.Update(delta);
    }

    public void Dispose()
    {
        GameLog.Log("BattleMain: Dispose...");
        ChangeBattle();
        BTimerManager.Instance.ResetClockTime();
    }

    public void ChangeBattle()
    {
        Battle?.Dispose();
        Battle = null;
    }
}
