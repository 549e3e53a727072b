using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.FrameSync;
using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.LuaHost;
using static Frameward.Game.LevelFiles.LevelSceneActionType;

namespace Frameward.Game.Battle.Levels;

/// <summary>An action of a behaviour: waits for its delay and is done once. With parameters that do not fit it does nothing.</summary>
public sealed partial class LevelPhaseActionObj(LevelScenePhaseAction data, LevelPhaseBehaviorObj behavior)
{
    private const int On = 1;

    private readonly LevelScenePhaseAction m_Data = data;
    private readonly LevelPhaseBehaviorObj m_Behavior = behavior;
    private int m_RunTime;

    public bool m_IsActed { get; private set; }
    public bool m_IsClosed { get; private set; }

    private int[] Ints => m_Data.intParams ?? [];
    private string[] Texts => m_Data.stringParams ?? [];

    public void Update(int delta)
    {
        if (m_IsActed || m_IsClosed)
            return;
        m_RunTime += delta;
        if (m_RunTime < m_Data.delayTime)
            return;
        m_IsActed = true;
        DoAction();
    }

    public void DoAction()
    {
        if (GameLog.IsDebugLogEnable)
            GameLog.LogFormat("Do Phase Action: {0}, frame: {1}", m_Data.actionType, FrameSyncMgr.Instance.GetCurRunFrame);
        var scene = BattleMain.Instance.BattleScene!;
        // Every kind belongs to one of these.
        MoveLevelOn(scene);
        ChangeFlow(scene);
        SteerUnits(scene);
        Guide(scene);
        ChangeView(scene);
        CallScripts();
    }

    /// <summary>Also ends the timers that the action has begun.</summary>
    public void Close()
    {
        m_IsClosed = true;
        BTimerManager.Instance.DestroyByTarget(this);
    }

    public void Dispose() => Close();

    /// <summary>What a level does to "the player" it does to all of these, since each client has another main hero.</summary>
    internal static List<BattleHero> PlayedHeroes(BattleScene scene) => scene.GetAllHeros().FindAll(static hero => hero.PlayerData is not { IsRobot: true });

    private static void StopHeroes(BattleScene scene)
    {
        foreach (var hero in PlayedHeroes(scene))
            hero.StopMove();
    }

    /// <summary>Lets the heroes stand for the next lesson, also one whose player still holds the stick.</summary>
    private static void StopForGuide(BattleScene scene)
    {
        StopHeroes(scene);
        scene.MainActor?.SpendStick();
    }

    private static void SetAiField(BattleScene scene, int spawnId, string name, int value)
    {
        foreach (var monster in scene.GetAllMonster())
            if (monster.monsterData.m_SpawnId == spawnId && monster.CacheAi)
                monster.Agent?.Action_SetCustomField(name, value);
    }

    private static void KillEnemies(BattleScene scene)
    {
        var monsters = scene.GetAllMonster();
        for (int i = 0; i < monsters.Count; i++)
            if (monsters[i].IsEnemy(scene.PartyCamp) && monsters[i].IsAlive())
                monsters[i].SuperKill(false, true);
    }

    private void MoveLevelOn(BattleScene scene)
    {
        switch (m_Data.actionType)
        {
            case SceneOver:
                scene.Room.SceneData.SceneOver();
                break;
            case GotoDestPhase when Ints is [var phaseId, ..]:
                if (GameLog.IsDebugLogEnable)
                    GameLog.LogFormat("GoTo Phase: {0}", phaseId);
                scene.Room.SceneData.GotoDestPhase(phaseId);
                break;
            case AddEntity:
                foreach (int entityId in Ints)
                    m_Behavior.m_Phase.AddEntity(entityId);
                break;
            case SendBehaviorEvent when Ints is [(int)LevelBehaviorEnterConditionType.RunDestBehavior, var behaviorId]:
                scene.CheckBehaviorEnterCondition(LevelBehaviorEnterConditionType.RunDestBehavior, behaviorId);
                break;
            case SendCustomBehaviorEvent when Texts is [var name]:
                scene.CheckBehaviorEnterCondition(LevelBehaviorEnterConditionType.None, name);
                break;
        }
    }

    private void ChangeFlow(BattleScene scene)
    {
        var manager = BattleManager.Instance;
        switch (m_Data.actionType)
        {
            case BulletTime:
                BeginBulletTime(scene);
                break;
            case PauseGame when Ints is [On]:
                BattleMain.Instance.Battle!.PauseAfterStep();
                break;
            case PauseGame when Ints is [_]:
                manager.Pause(false);
                break;
            case DialogView when Ints is [var dialogId]:
                GameLuaBridge.ShowDialogView(dialogId);
                manager.OpenDialog(dialogId);
                break;
            case CountDownTime when Ints is [var time, ..] && !manager.IsQinglongNetFinish():
                manager.ActionCountDownTimeToDo();
                BTimerManager.Instance.CountDountWaitTime = time;
                GameLuaBridge.ShowPvpWait(time);
                break;
            case ShowConfirmNextStepsUI:
                (BattleMain.Instance.Battle as EndlessBattle)?.AskForChoice();
                if (!ClientPlayer.IsPlayRecord)
                    GameLuaBridge.SendLuaToOpenView(ViewEvents.ShowConfirmNextStepsView, EndlessBattle.ChoiceView, "");
                break;
        }
    }

    private void SteerUnits(BattleScene scene)
    {
        switch (m_Data.actionType)
        {
            case PlayerMove when Ints is [0, ..]:
                scene.MainActor?.ClearMoveDir();
                BattleManager.Instance.ActorMove(new Vec2(1, 0));
                break;
            case PlayerMove when Ints is [_, ..]:
                StopHeroes(scene);
                scene.MainActor?.ClearMoveDir();
                break;
            case EnableAllMonsterAI when Ints is [var enable]:
                scene.SetAllMonsterAiEnable(enable == On);
                break;
            case SetAiCustomField when Ints is [var spawnId, var value] && Texts is [{ } name]:
                SetAiField(scene, spawnId, name, value);
                break;
            case KillAllSceneMonster when BattleMain.Instance.GetBattleType() == BATTLE_TYPE.PVE:
                KillEnemies(scene);
                break;
        }
    }

    private void Guide(BattleScene scene)
    {
        switch (m_Data.actionType)
        {
            case GuideMove when Ints is [var show]:
                GameLuaBridge.GuideMove(show == On);
                if (show != On)
                    StopForGuide(scene);
                break;
            case GuideCombo when Ints is [var step]:
                StopForGuide(scene);
                GameLuaBridge.GuideCombo(step);
                break;
            case SendGuideEvent when Texts is [var name, ..]:
                GameLuaBridge.SendGuideEvent(name, Texts.Length > 1 ? Texts[1] : null);
                break;
            case ShowGuideTip when Ints is [var show, var tipId]:
                GameLuaBridge.ShowGuideTip(show == On, tipId);
                break;
            case ShowBattleViewSlot when Ints is [var slotId]:
                GameLuaBridge.ShowBattleViewSlot(slotId);
                break;
            case BubbleShowSlot when Ints is [var slotId]:
                GameLuaBridge.BubbletShowSlot(slotId);
                break;
        }
    }

    private void CallScripts()
    {
        switch (m_Data.actionType)
        {
            case CsharpbridgeFunc when Texts is [{ } function]:
                GameLuaBridge.CallFunc(function);
                break;
            case CsharpbridgeFunc when Texts is [{ } function, var argument]:
                GameLuaBridge.CallFuncStrArg(function, argument);
                break;
            case CsharpbridgeFuncVerifyEnable when Texts is [{ } function]:
                GameLuaBridge.CallFuncVerifyEnable(function);
                break;
            case CsharpbridgeFuncVerifyEnable when Texts is [{ } function, var argument]:
                GameLuaBridge.CallFuncStrArgVerifyEnable(function, argument);
                break;
        }
    }

    /// <summary>The battle is won in the next step; nothing that ails a hero may kill it during the slow motion.</summary>
    private void BeginBulletTime(BattleScene scene)
    {
        foreach (var hero in scene.GetAllHeros())
            if (hero.IsAlive())
                hero.BuffController.RemoveBuffWithCategory((int)BUFF_CATEGORY.Debuff);
        BTimerManager.Instance.AddLogicTimer("BulletTimeForceNextFrame", FFactor.one, Win);
    }

    private void Win()
    {
        // The server's reply waits for this mark, so only a timer that clears it again may set it.
        if (Ints is [>= 0, _])
            BattleManager.Instance.SetBattlePlayBullettime(true);
        BattleManager.Instance.ReqFinishBattle(BATTLE_FINISHTYPE.Win);
        if (Ints is [>= 0 and var duration, var speed])
            SlowDown(duration, speed);
        GameLuaBridge.HideView("BattleView");
        BattleView.Ornament.Hide();
    }
}
