using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Statistics;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow;

/// <summary>Holds the current battle and provides access to its scene, level and type.</summary>
public class BattleMain : Singleton<BattleMain>
{
    /// <summary>The current battle, or null if none has been created or the last one was disposed.</summary>
    public BaseBattle? Battle { get; set; }

    /// <summary>The simulation of the room that the party is in. The other rooms of the level are not simulated.</summary>
    public BattleScene? BattleScene => Battle?.GetBattleScene();
    public BattleLevel? BattleLevel => Battle?.m_BattleLevel;
    /// <summary>The time limit, rules and rooms of the current level.</summary>
    public LevelData? LevelData => BattleLevel?.GetLevelData();
    public BattleStatistics? Statistics => Battle?.m_BattleStatistics;
    public LevelConfig? GetLevelConfig() => Battle?.m_LevelConfig;
    public BATTLE_LEVEL_TYPE GetLevelType() => Battle?.GetLevelType() ?? BATTLE_LEVEL_TYPE.Mainline;
    public BATTLE_TYPE GetBattleType() => Battle?.m_BattleType ?? BATTLE_TYPE.None;

    /// <summary>Creates the battle for the given level and starts loading it.</summary>
    public void CreateBattle(int levelId, FRAMESYNC_MODE bMode)
    {
        if (DataManager.GetContainer<LevelsConfig>().GetData(levelId) is not { } level)
        {
            GameLog.LogErrorFormat("BattleMain: levelConfig is not exist! id: {0}", levelId);
            BattleManager.Instance.AbortBattleEntry();
            return;
        }
        ClientPlayer.AttrDiscountType = (AttrDiscountType)level.attrDisType;
        GameLuaBridge.CheckBattleEffQualityLevel();
        ClientPlayer.BattleType = (BATTLE_TYPE)level.battleType;
        CreateBattleObject(ClientPlayer.BattleType, bMode, level);
    }

    public void CreateBattleObject(BATTLE_TYPE bType, FRAMESYNC_MODE bMode, LevelConfig levelConfig)
    {
        BaseBattle? battle = bType switch
        {
            BATTLE_TYPE.PVE => new PVEBattle(),
            BATTLE_TYPE.PVP => PVPBattle.Create((BATTLE_LEVEL_TYPE)levelConfig.levelType),
            BATTLE_TYPE.Train => new TrainBattle(),
            BATTLE_TYPE.Endless => new EndlessBattle(),
            BATTLE_TYPE.Editor => new EditorBattle(),
            _ => null,
        };
        if (battle == null)
        {
            GameLog.LogErrorFormat("BattleMain@ create battle failed. type: {0}", bType);
            BattleManager.Instance.AbortBattleEntry();
            return;
        }
        Battle = battle;
        battle.Init(bType, bMode, levelConfig);
        BattleManager.Instance.StartCoroutine(RunLoadingTask(battle));
    }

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

    /// <summary>Loads the battle over several frames. Stops if the battle is replaced or removed.</summary>
    private IEnumerator<Wait> RunLoadingTask(BaseBattle battle)
    {
        using var loading = battle.LoadBattle();
        while (Battle == battle && AdvanceLoadingOrAbort(loading))
            yield return loading.Current;
    }

    /// <summary>Returns false once loading has finished or failed. If loading has failed, the battle is removed.</summary>
    private static bool AdvanceLoadingOrAbort(IEnumerator<Wait> loading)
    {
        try
        {
            return loading.MoveNext();
        }
        catch (Exception e)
        {
            BattleManager.Instance.AbortBattleEntry(e);
            return false;
        }
    }
}
