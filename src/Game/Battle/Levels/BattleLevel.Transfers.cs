using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;
using Frameward.Game.Battle.View.Huds;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.Audio;
using Frameward.Game.Shell.InputCommands;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Levels;

// Moves the party from room to room. All delays use battle time, so that every client changes rooms in the same logic step.
public partial class BattleLevel
{
    private const int LeaveRoomSoundId = 9100005, EnterRoomSoundId = 9100006;

    /// <summary>Whether the party is changing rooms. While true, no other transfer can start.</summary>
    public bool IsSceneTransfer { get; set; }

    /// <summary>Sets IsSceneTransfer. When a transfer ends, also reports the party's progress to the server, if the level requires it.</summary>
    public void SetSceneTransfer(bool isTransfer)
    {
        IsSceneTransfer = isTransfer;
        if (!isTransfer)
            UploadCurrentRoomInfoAndBossHPPer(false);
    }

    /// <summary>Transfers the party through a portal to the room with the given id.</summary>
    public void SceneTransfer(int globalId, SceneRegionConfig.TranferEffect? tranferEffect)
    {
        if (IsSceneTransfer || FindScene(globalId) == null)
            return;
        IsSceneTransfer = true;
        foreach (var hero in CopyHeroList())
        {
            hero.SetHudVisible(HUD_TYPE.Transform, false);
            hero.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.BattlePortalTransfer);
        }
        if (tranferEffect != null)
            NextSceneOutTransfer(globalId, tranferEffect);
        else
            SetCurScene(globalId);
    }

    /// <summary>Enters a room. If the party comes from another room, the screen first fades to black.</summary>
    public void SetCurScene(int id)
    {
        if (FindScene(id) is not { } scene)
            return;
        if (m_CurScene == null)
        {
            EnterRoom(scene);
            return;
        }

        m_CurScene.AllDropFly();
        if (DataManager.GetContainer<BattleGlobalsConfig>().Global.sceneTranss is [var fadeIn, var hold, var fadeOut])
        {
            GameLuaBridge.BattleStartTransitions(fadeIn / 1000f, 1);
            BattleMain.Instance.Battle?.SetBattleFlow(BATTLE_FLOW_TYPE.Transition);
            AddDelayedAction("TransitionsToIn", fadeIn + hold, () => EnterRoomAndFadeFromBlack(scene, fadeOut));
        }
        else
        {
            EnterRoom(scene);
            FinishTransition(hasFaded: false);
        }
    }

    /// <summary>Enters a room without a transition.</summary>
    public void EnterRoom(BattleScene scene)
    {
        var previousScene = m_CurScene;
        previousScene?.OnExit();
        m_CurScene = scene;
        if (previousScene != null)
            BattleView.Ornament.UpdateCurrentSceneProgress();
        m_LevelData?.SetCurRoomData(scene.ID);
        scene.OnEnter(previousScene);
    }

    /// <summary>Calls onElapsed once after the given battle time in ms. Replaces any pending action with the same timer name.</summary>
    private static void AddDelayedAction(string timer, int ms, TimerManagerHandler onElapsed) =>
        BTimerManager.Instance.AddLogicTimer(timer, new FFactor(Math.Max(ms, 0), 1), onElapsed);

    /// <summary>Returns the scene of a room. Logs an error and returns null if the level has no such room.</summary>
    private BattleScene? FindScene(int id)
    {
        var scene = GetSceneByID(id);
        if (scene == null)
            GameLog.LogErrorFormat("Scene not exist! id: {0}", id);
        return scene;
    }

    private static void ShowHeroEffect(BattleHero hero, string? name)
    {
        if (UnitVisualEffects.Spawn(hero, name, false, false) is { } effect)
            UnitVisualEffects.Attach(effect, hero, "");
    }

    // Returns a copy, because scripts can modify the original list while it is being iterated.
    private BattleHero[] CopyHeroList() => m_CurScene?.GetAllHeros().ToArray() ?? [];

    private void EnterRoomAndFadeFromBlack(BattleScene scene, int fadeOut)
    {
        GameLuaBridge.BattleTransitions(fadeOut / 1000f, 0);
        EnterRoom(scene);
        BattleView.Camera.DirectSetToActor();
        AddDelayedAction("TransitionsToOut", fadeOut, () =>
        {
            BattleMain.Instance.Battle?.SetBattleFlow(BATTLE_FLOW_TYPE.Battle);
            FinishTransition(hasFaded: true);
        });
    }

    private void FinishTransition(bool hasFaded)
    {
        m_CurScene?.CheckActionCondition(LevelScenePhaseConditionType.FinishSceneTransform);
        if (hasFaded)
            GameLuaBridge.BattleEndTransitions();
        if (m_CurScene?.GetSceneType() == LevelSceneType.Boss)
            GameLuaBridge.SendLuaLogicEvent(ViewEvents.FinishBattleBlackScreen, false);
        SetSceneTransfer(false);
    }

    /// <summary>
    /// Shows the departure effects, waits for outTime and starts the room change. The arrival effects follow after inTime, even if the screen is still fading
    /// to black.
    /// </summary>
    private void NextSceneOutTransfer(int globalId, SceneRegionConfig.TranferEffect effect)
    {
        AudioManager.Instance.Play2DSoundById(LeaveRoomSoundId);
        foreach (var hero in CopyHeroList())
        {
            if (hero.IsAlive())
                ShowHeroEffect(hero, effect.outEffect);
            hero.StopMove();
        }
        InputManager.Instance.Active = false;
        GameLuaBridge.SendLuaLogicEvent(ViewEvents.BeginBattleSceneTransfer);
        AddDelayedAction("nextSceneOut", effect.outTime, () =>
        {
            SetCurScene(globalId);
            AddDelayedAction("nextSceneIn", effect.inTime, () => NextSceneOver(effect.inEffect));
        });
    }

    /// <summary>Shows the arrival effects and re-enables input and AI. The heroes can still be in the old room at this point.</summary>
    private void NextSceneOver(string? inEffect)
    {
        AudioManager.Instance.Play2DSoundById(EnterRoomSoundId);
        foreach (var hero in CopyHeroList())
        {
            if (!hero.IsAlive())
                continue;
            ShowHeroEffect(hero, inEffect);
            hero.Agent?.Action_ResetAction();
            if (hero.AIToggle)
                hero.SetAiEnable(true);
        }
        if (!ClientPlayer.IsPlayRecord)
            InputManager.Instance.Active = true;
        GameLuaBridge.SendLuaLogicEvent(ViewEvents.FinishBattleSceneTransfer);
    }
}
