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

/// <summary>Starts, updates, controls and ends battles. This is the main interface for scripts and the application.</summary>
public partial class BattleManager : MonoSingleton<BattleManager>
{
    // Names of views in the scripted UI
    internal const string BattleViewName = "BattleView", ReviveViewName = "RevivePopView";

    public BattleEntrance? m_BattleEntrance;

    /// <summary>Whether auto-battle is on. Used only by scripts.</summary>
    public bool IsAutoFight;

    /// <summary>Whether skill sounds are loaded and played.</summary>
    public bool IsAudioOpen = true;

    private static BaseBattle? Battle => BattleMain.Instance.Battle;
    private static BattleScene? CurScene => BattleMain.Instance.BattleScene;
    private static BattleHero? MainActor => CurScene?.MainActor;
    private static BattlePlayerManager PlayerManager => BattlePlayerManager.Instance;
    private static BattlePlayer? MainPlayer => PlayerManager.GetMainPlayer();
    private static BattleGlobalConfig GlobalConfig => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    /// <summary>Ends the battle and unloads its assets. Scripts call this to leave the battle.</summary>
    public override void Dispose()
    {
        GameLog.Log("BattleManager dispose...");
        NetLogicBattle.ReleaseSeat();
        DisposeEntrance();
        ClearBattle();
        DataManager.Instance.ClearCatch();
        SceneLoadManager.Instance.Dispose();
        AssetBundleManager.Instance.UnloadAll();
        base.Dispose();
    }

    /// <summary>Cleans up the current battle and resets all battle systems. Tables and assets stay loaded.</summary>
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
        (IsDirectGiveUp, IsAudioOpen, _partyWipeCountdownSeconds, IsPartyDefeated, _forfeitResponseDeadlineMs) = (false, true, null, false, null);
        SetTimeScale(1); // the battle may have been paused
        if (BattleHelper.IsPlayRecordHideUI)
            BattleHelper.CustomActive(UIRoot.Instance, true);
    }

    /// <summary>Shows the loading progress as a percentage. In online battles, also reports it to the server.</summary>
    internal void SendProgress(int value)
    {
        GameLuaBridge.SetLoadProgress(value);
        if (GameUtil.BATTLE_EDITOR || ClientPlayer.IsPlayRecord)
        {
            foreach (var player in PlayerManager.GetAllPlayers())
                if (player.Data is { } data)
                    GameLuaBridge.GameBattleSetLoadProgress(data.RoleId, value);
        }
        else if (IsServerBattleOrReplay)
        {
            NetLogicBattle.Instance.C2S_LoadingLevel(value);
        }
    }

    /// <summary>Opens the battle UI.</summary>
    public void LoadBattleView()
    {
        AudioManager.Instance.CreateListener();
        if (GameUtil.BATTLE_EDITOR && BattleMain.Instance.GetBattleType() == BATTLE_TYPE.Editor)
            BattleView.Views.ShowEditor();
        BattleView.Ornament.Show();
        GameLuaBridge.ShowView(BattleViewName);
        RefreshSkillView();
        foreach (int slot in MainActor?.SkillController.HighlightedSlots ?? []) // by scripts that started before the view was open
            GameLuaBridge.ShowSkillActiveEff(slot, true);
        RefreshBattleItem();
        MainActor?.InitSkillJoystick();
    }

    /// <summary>Sets the initial HP of all heroes. In a solo tower climb, HP carries over between floors.</summary>
    public void PrepareStart()
    {
        foreach (var player in PlayerManager.GetAllPlayers())
            if (player.Hero is { } hero)
                InitHeroHpAndMp(hero);
        if (IsTowerClimbingLevel() && !IsMultiPlayer() && MainPlayer is { Hero.Attr: { } attr, Data: { } data })
            attr.SetHp(Math.Min((attr.GetMaxHpF() * data.TowerClimbingInitHpRate / 10000).integer, attr.GetMaxHp()));
        GameLuaBridge.NoticeBattleViewHpReset();
    }

    /// <summary>Sets the hero's starting HP, which battle scripts can reduce. After this, changes to max HP scale the current HP proportionally.</summary>
    internal static void InitHeroHpAndMp(BattleHero hero)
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
