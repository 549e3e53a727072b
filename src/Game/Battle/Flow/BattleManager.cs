namespace Frameward.Game.Battle.Flow;

/// <summary>The door to battles: enters, drives and ends them.</summary>
public partial class BattleManager : MonoSingleton<BattleManager>
{
    public BattleEntrance? m_BattleEntrance;

    /// <summary>Units and skills are heard.</summary>
    public bool IsAudioOpen = true;

    /// <summary>Begins a battle without a server, unless there is one.</summary>
    public void EnterTestBattle()
    {
        if (m_BattleEntrance == null)
            Enter(new TestBattleEntrance());
    }

    /// <summary>Takes a way into a battle.</summary>
    public void Enter(BattleEntrance entrance)
    {
        m_BattleEntrance = entrance;
        entrance.Enter(EnterBattleCallback);
    }

    /// <summary>Asks for the end of the battle.</summary>
    public void ReqFinishBattle(BATTLE_FINISHTYPE finishType) { }

    /// <summary>The player leaves the battle, or the record that it is watching.</summary>
    public void GiveUp()
    {
        if (ClientPlayer.IsPlayRecord)
            GameLuaBridge.GiveUpBattle();
        else
            ReqFinishBattle(BATTLE_FINISHTYPE.GiveUp);
    }

    /// <summary>Lets all players begin with full health.</summary>
    public void PrepareStart()
    {
        foreach (var player in BattlePlayerManager.Instance.GetAllPlayers())
        {
            if (player.Hero is not { } hero)
                continue;
            hero.Attr.ResetHpAndMp();
            hero.SetMaxHpChangeEnable(true);
        }
    }

    /// <summary>Opens what the player sees and uses in the battle.</summary>
    public void LoadBattleView()
    {
        BattleView.Ornament.Show();
        BattleMain.Instance.BattleScene?.MainActor?.InitSkillJoystick();
    }

    public override void Dispose()
    {
        GameLog.Log("BattleManager dispose...");
        DisposeEntrance();
        ClearBattle();
        base.Dispose();
    }

    /// <summary>Takes away the battle and all that it has left anywhere else, however far it had come.</summary>
    internal void ClearBattle()
    {
        DisconnectNetwork();
        BattleMain.Instance.Dispose();
        BTimerManager.Instance.Clear();
        BattleView.Views.Dispose();
        BattleView.Camera.Dispose();
        AudioManager.Instance.ClearMusic();
        BattleView.Ornament.Dispose();
        BattleView.Effects.Dispose();
        ClientPlayer.Clear();
        InputManager.Instance.Dispose();
        LogicEventDispatcher.Instance.Dispose();
        BattleHashDefine.ClearBattleHash();
        BattleHelper.ClearSkillActionDataMap();
        AttackInfoFactory.Dispose();
        HaloReceptorInfo.Clear();
        BuffPool.Clear();
        SetTimeScale(1); // the battle may have been paused
    }

    private void EnterBattleCallback(bool success)
    {
        if (success)
            return;
        GameLog.LogWarning("EnterBattle failed!");
        bool isWatched = m_BattleEntrance is { m_IsWatchBattle: true };
        // Before the scripts hear of it: they may enter again at once.
        DisposeEntrance();
        if (!isWatched)
            GameLuaBridge.ShowErrorPop("enterBattleFailed");
        GameLuaBridge.HideView(ConnectingView);
    }

    private void DisposeEntrance()
    {
        m_BattleEntrance?.Dispose();
        m_BattleEntrance = null;
    }
}
