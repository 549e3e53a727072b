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

// The party's way from one room to the next. Every wait is on battle time, so all clients change rooms in the same step.
public partial class BattleLevel
{
    private const int LeaveSoundId = 9100005, ArriveSoundId = 9100006;

    /// <summary>The party is on its way through a portal; no other transfer starts.</summary>
    public bool IsSceneTransfer { get; set; }

    public void SetSceneTransfer(bool isTransfer)
    {
        IsSceneTransfer = isTransfer;
        if (!isTransfer)
            UploadCurrentRoomInfoAndBossHPPer(false);
    }

    /// <summary>Takes the party through a portal to the room with that global id.</summary>
    public void SceneTransfer(int globalId, SceneRegionConfig.TranferEffect? tranferEffect)
    {
        if (IsSceneTransfer || FindScene(globalId) == null)
            return;
        IsSceneTransfer = true;
        foreach (var hero in GetHeroes())
        {
            hero.SetHudVisible(HUD_TYPE.Transform, false);
            hero.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.BattlePortalTransfer);
        }
        if (tranferEffect != null)
            NextSceneOutTransfer(globalId, tranferEffect);
        else
            SetCurScene(globalId);
    }

    /// <summary>Enters the first room at once, and any other behind a black screen.</summary>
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
            AddDelayedAction("TransitionsToIn", fadeIn + hold, () => EnterBehindBlackScreen(scene, fadeOut));
        }
        else
        {
            EnterRoom(scene);
            FinishTransition(hasFaded: false);
        }
    }

    /// <summary>Switches to a room without any transition.</summary>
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

    private static void AddDelayedAction(string timer, int ms, TimerManagerHandler onElapsed) =>
        BTimerManager.Instance.AddLogicTimer(timer, new FFactor(Math.Max(ms, 0), 1), onElapsed);

    /// <summary>Null, and logged, when the level lacks the room.</summary>
    private BattleScene? FindScene(int id)
    {
        var scene = GetSceneByID(id);
        if (scene == null)
            GameLog.LogErrorFormat("Scene not exist! id: {0}", id);
        return scene;
    }

    private static void ShowHeroEffect(BattleHero hero, string? name)
    {
        if (UnitEffects.Spawn(hero, name, false, false) is { } effect)
            UnitEffects.Attach(effect, hero, "");
    }

    // A copy: scripts hear of what is done to each hero.
    private BattleHero[] GetHeroes() => m_CurScene?.GetAllHeros().ToArray() ?? [];

    private void EnterBehindBlackScreen(BattleScene scene, int fadeOut)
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

    private void NextSceneOutTransfer(int globalId, SceneRegionConfig.TranferEffect effect)
    {
        AudioManager.Instance.PlayFirst2DSound(LeaveSoundId);
        foreach (var hero in GetHeroes())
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

    private void NextSceneOver(string? inEffect)
    {
        AudioManager.Instance.PlayFirst2DSound(ArriveSoundId);
        foreach (var hero in GetHeroes())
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
