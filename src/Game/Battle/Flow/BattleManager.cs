using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Flow.Entrances;
using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Records;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Session;
using Frameward.Game.Battle.Skills;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;
using Frameward.Game.Shell.Audio;
using Frameward.Game.Shell.InputCommands;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Battle.Flow;

/// <summary>The door to battles, for the scripts and for the program: enters, drives, steers and ends them.</summary>
public partial class BattleManager : MonoSingleton<BattleManager>
{
    // Views of the scripted interface
    internal const string BattleViewName = "BattleView", ReviveViewName = "RevivePopView";

    public BattleEntrance? m_BattleEntrance;

    /// <summary>Kept for the scripts; the battle does not look.</summary>
    public bool IsAutoFight;

    /// <summary>Units and skills are heard.</summary>
    public bool IsAudioOpen = true;

    private static BaseBattle? Battle => BattleMain.Instance.Battle;
    private static BattleScene? CurScene => BattleMain.Instance.BattleScene;
    private static BattleHero? MainActor => CurScene?.MainActor;
    private static BattlePlayerManager PlayerManager => BattlePlayerManager.Instance;
    private static BattlePlayer? MainPlayer => PlayerManager.GetMainPlayer();
    private static BattleGlobalConfig GlobalConfig => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    /// <summary>Ends the battle and frees all that was loaded for it. The scripts call it when they leave.</summary>
    public override void Dispose()
    {
        GameLog.Log("BattleManager dispose...");
        DisposeEntrance();
        ClearBattle();
        DataManager.Instance.ClearCatch();
        SceneLoadManager.Instance.Dispose();
        AssetBundleManager.Instance.UnloadAll();
        base.Dispose();
    }

    /// <summary>Takes away the battle and all that it has left anywhere else, however far it had come. Tables and assets stay.</summary>
    public void ClearBattle()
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
        RecordData.RecordPlayerIndex = 0;
        (IsDirectGiveUp, IsAudioOpen, _allDeadRemainingSeconds, IsPartyDefeated, _giveUpDeadlineMs) = (false, true, null, false, null);
        SetTimeScale(1); // the battle may have been paused
        if (BattleHelper.IsPlayRecordHideUI)
            BattleHelper.CustomActive(UIRoot.Instance, true);
    }

    /// <summary>Shows how far the loading has come, in percent. Where no server tells of the others, they keep pace with this client.</summary>
    internal void SendProgress(int value)
    {
        GameLuaBridge.SetLoadProgress(value);
        if (GameUtil.BATTLE_EDITOR || ClientPlayer.IsPlayRecord)
        {
            foreach (var player in PlayerManager.GetAllPlayers())
                if (player.Data is { } data)
                    GameLuaBridge.GameBattleSetLoadProgress(data.RoleId, value);
        }
        else if (HasServer)
        {
            NetLogicBattle.Instance.C2S_LoadingLevel(value);
        }
    }

    /// <summary>Opens what the player sees and uses in the battle.</summary>
    public void LoadBattleView()
    {
        AudioManager.Instance.CreateListener();
        if (GameUtil.BATTLE_EDITOR && BattleMain.Instance.GetBattleType() == BATTLE_TYPE.Editor)
            BattleView.Views.ShowEditor();
        BattleView.Ornament.Show();
        GameLuaBridge.ShowView(BattleViewName);
        RefreshSkillView();
        RefreshBattleItem();
        MainActor?.InitSkillJoystick();
    }

    /// <summary>Lets all players begin with full health; who climbs a tower alone, with what the last floor has left.</summary>
    public void PrepareStart()
    {
        foreach (var player in PlayerManager.GetAllPlayers())
            if (player.Hero is { } hero)
                PrepareHero(hero);
        if (IsTowerClimbingLevel() && !IsMultiPlayer() && MainPlayer is { Hero.Attr: { } attr, Data: { } data })
            attr.SetHp(Math.Min((attr.GetMaxHpF() * data.TowerClimbingInitHpRate / 10000).integer, attr.GetMaxHp()));
        GameLuaBridge.NoticeBattleViewHpReset();
    }

    internal static void PrepareHero(BattleHero hero)
    {
        hero.Attr.ResetHpAndMp();
        hero.SetMaxHpChangeEnable(true);
    }

    internal void RefreshSkillView() => GameLuaBridge.BattleViewResetSkills();

    internal void RefreshBattleItem()
    {
        if (ClientPlayer.IsPvp)
            return;
        var medicine = MainActor?.GetItem(BATTLEITEM_MAINTYPE.Medicine);
        GameLuaBridge.BattleViewUpdateItem(medicine?.ConfigId ?? 0, medicine?.Count ?? 0, 0);
    }
}
