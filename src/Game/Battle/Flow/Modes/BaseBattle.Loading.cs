namespace Frameward.Game.Battle.Flow.Modes;

// From an initialised battle to one that can start: its level, its players, what they see.
public partial class BaseBattle
{
    private readonly List<string> m_CollectedJsonList = [];

    /// <summary>Whether the preload lists hold what this skill action shows.</summary>
    public bool IsCollectSkillAction(string name) => m_CollectedJsonList.Contains(name);

    public void SetSkillCollected(string name) => m_CollectedJsonList.Add(name);

    /// <summary>The loading task, spread over frames.</summary>
    public virtual IEnumerator<Wait> LoadBattle()
    {
        CreateLevel();
        yield return Wait.Frame;
        CreatePlayers();
        yield return Wait.Frame;
        BattleManager.Instance.LoadBattleView();
        if (BattleManager.Instance.m_BattleEntrance is LevelBattleEntrance)
            NetLogicBattle.Instance.C2S_EndLoading();
        else
            PrepareStart();
    }

    protected virtual void CreateLevel()
    {
        var info = ClientPlayer.BattleLevelInfo!;
        m_BattleLevel = new BattleLevel(m_LevelConfig, new LevelData(info));
        m_BattleLevel.SetCurScene(info.LevelInfo.StartRoomId);
        if (GetBattleScene() == null)
            throw new InvalidDataException($"There is no room {info.LevelInfo.StartRoomId} in {info.LevelInfo.RoomConfig}");
    }

    protected virtual void CreatePlayers()
    {
        BattlePlayerManager.Instance.InitPlayers();
        foreach (var player in BattlePlayerManager.Instance.GetAllPlayers())
            CreatePlayer(player);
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
        var scene = GetBattleScene()!;
        var hero = scene.CreateHero(data, player.IsMain);
        scene.SetHeroBirthPosition(hero, new FVector3(data.BornPosition), new FVector3(0f, data.BornDirection, 0f), false);
        hero.BattlePet?.InitScenePos();
        player.Hero = hero;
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
