namespace Frameward.Game.Battle.Flow.Modes;

// From an initialised battle to one that can start: its level, its players, what they see.
partial class BaseBattle
{
    /// <summary>The loading task, spread over frames.</summary>
    public virtual IEnumerator<Wait> LoadBattle()
    {
        CreateLevel();
        yield return Wait.Frame;
        CreatePlayers();
        yield return Wait.Frame;
        BattleManager.Instance.LoadBattleView();
        PrepareStart();
    }

    protected virtual void CreateLevel()
    {
        m_BattleLevel = new BattleLevel();
        m_BattleLevel.SetCurScene(ClientPlayer.BattleLevelInfo!.LevelInfo.StartRoomId);
    }

    protected virtual void CreatePlayers()
    {
        BattlePlayerManager.Instance.InitPlayers();
        foreach (var player in BattlePlayerManager.Instance.GetAllPlayers()) CreatePlayer(player);
        OnCreatePlayersFinished();
    }

    protected virtual void CreatePlayer(BattlePlayer player)
    {
        var scene = GetBattleScene()!;
        var hero = scene.CreateHero(player.Data!, player.IsMain);
        scene.GetUnitBirthTransformInfo(hero.GetSeat(), out var position, out var rotation);
        scene.SetHeroBirthPosition(hero, position, rotation, true);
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
        scene.CreateFirstMonsters();
    }
}
