using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Session;
using Frameward.Game.Battle.Statistics;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;

namespace Frameward.Game.Battle.Flow.Modes;

// Loads the level, the players and the views of the battle.
public partial class BaseBattle
{
    /// <summary>Loads the battle over several frames and reports the progress in percent.</summary>
    public virtual IEnumerator<Wait> LoadBattle()
    {
        // The server can return the first progress reports before the players have been created, and their display depends on this value.
        PlayerManager.SetIsMultiply(ClientPlayer.BattleLevelInfo?.PlayerList.Count > 1);
        SetLoadProgress(20);
        CreateLevel();
        SetLoadProgress(30);
        yield return Wait.NextFrame;

        CreatePlayers();
        SetLoadProgress(50);
        yield return Wait.NextFrame;

        BattleView.Effects.IsRecoveryResetEffLayer = DataManager.GetContainer<BattleGlobalsConfig>().Global.BattleEffResetLayer;
        // Preload within this task, so that its cancellation and error handling also apply to preloading.
        using (var preloading = PreLoadResources(60, 90))
            while (preloading.MoveNext())
                yield return preloading.Current;

        BattleManager.Instance.LoadBattleView();
        SetLoadProgress(100);
        LoadFinished();
    }

    /// <summary>Starts a local battle or a replay. In an online battle, the server starts the battle when all players have finished loading.</summary>
    public void LoadFinished()
    {
        var manager = BattleManager.Instance;
        if (GameUtil.BATTLE_EDITOR || ClientPlayer.IsPlayRecord || manager.IsWatchBattleEntrace() || !manager.IsServerBattleOrReplay)
            PrepareStart();
        else
            NetLogicBattle.Instance.C2S_EndLoading();
    }

    public void CreateMainActor() => CreatePlayer(PlayerManager.GetMainPlayer());

    protected static void SetLoadProgress(float progress) => BattleManager.Instance.SendProgress((int)progress);

    protected virtual void OnCreateSceneFinished() { }

    protected virtual void CreateLevel()
    {
        var info = ClientPlayer.BattleLevelInfo!;
        m_BattleLevel = new BattleLevel(m_LevelConfig, new LevelData(info));
        m_BattleLevel.SetCurScene(info.LevelInfo.StartRoomId);
        if (GetBattleScene() == null)
            throw new LevelLoadException();
        OnCreateSceneFinished();
    }

    protected virtual void CreatePlayers()
    {
        PlayerManager.InitPlayers();
        m_BattleStatistics = new BattleStatistics(PlayerManager.GetAllPlayers());
        foreach (var player in PlayerManager.GetAllPlayers())
            CreatePlayer(player);
        if (GetBattleScene() is { SenceLayerVisibleActive: true } scene)
        {
            scene.AssignHeroToScene(scene.GetAllHeros());
            if (scene.MainActor is { } own)
                scene.ApplySceneDisplayLayer(own.GetSceneTag());
        }
        OnCreatePlayersFinished();
    }

    protected virtual void CreatePlayer(BattlePlayer? player)
    {
        if (player?.Data is not { } data)
        {
            GameLog.LogError("create player error!");
            return;
        }
        if (player.Hero != null)
        {
            GameLog.LogErrorFormat("Player hero data has been created: {0}", data.Uid);
            return;
        }
        player.Hero = CreateHero(data, player.IsMain);
    }

    /// <summary>Creates a hero and its pet at the hero's spawn position in the current room.</summary>
    internal BattleHero CreateHero(PlayerData data, bool isMain)
    {
        var scene = GetBattleScene()!;
        var hero = scene.CreateHero(data, isMain);
        hero.BattlePet?.InitScenePos();
        return hero;
    }

    protected virtual void OnCreatePlayersFinished()
    {
        var scene = GetBattleScene()!;
        foreach (var hero in scene.GetAllHeros())
        {
            hero.AllHerosCreated();
            hero.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.OnEnterScene, (int)scene.GetSceneType());
            hero.CheckVisibleInScene();
        }
    }
}
