/*
 * Waits out the delay of one level file action in Update, then performs it through DoAction, which
 * passes it along a chain of Execute methods that each switch on actionType. LevelPhaseBehaviorObj
 * calls Update on its actions once its conditions are met, and Close ends an action and cancels
 * its timers. Parameters arrive as int and string arrays, and the list patterns in the case guards
 * check their length, so many actions do nothing if their parameters do not fit. Victory takes two
 * stages: ScheduleVictory sets a timer, and WinBattle finishes the battle when it fires.
 */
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

/// <summary>A single action in a scripted behaviour of a level phase. Runs once, after its delay.</summary>
public sealed partial class LevelPhaseActionObj(LevelScenePhaseAction data, LevelPhaseBehaviorObj behavior)
{
    private const int On = 1;

    private readonly LevelScenePhaseAction m_Data = data;
    private readonly LevelPhaseBehaviorObj m_Behavior = behavior;
    /// <summary>
    /// Sum of the deltas received so far, in the same unit as delayTime. It stops growing once the
    /// action has run or been closed.
    /// </summary>
    private int m_RunTime;

    public bool m_IsActed { get; private set; }
    public bool m_IsClosed { get; private set; }

    /// <summary>
    /// Whether the action could start another fight, change the result, keep the result from being shown, or open a dialogue over it. Such actions do not run
    /// after the battle is decided.
    /// </summary>
    private bool RequiresUndecidedBattle =>
        m_Data.actionType is GotoDestPhase or AddEntity or BulletTime or PauseGame or DialogView or CountDownTime or ShowConfirmNextStepsUI;

    /// <summary>
    /// A missing array becomes an empty one, so the list patterns and loops below need no null
    /// checks. An empty array fails every pattern that asks for at least one element.
    /// </summary>
    private int[] IntParams => m_Data.intParams ?? [];
    private string[] StringParams => m_Data.stringParams ?? [];

    /// <summary>
    /// Adds up the deltas and acts on the first call where the sum reaches delayTime. With a delay
    /// of 500 and a delta of 200, the sums are 200, 400 and 600, so the third call acts. With a
    /// delay of 0, even a delta of 0 is enough, which matters because CheckActionCondition starts
    /// the actions with 0.
    /// </summary>
    public void Update(int delta)
    {
        if (m_IsActed || m_IsClosed)
            return;
        m_RunTime += delta;
        if (m_RunTime < m_Data.delayTime)
            return;
        // Set before DoAction, so that a nested Update cannot run the action twice. It is also set
        // when the outcome check below suppresses the action, which is therefore not tried again
        // later.
        m_IsActed = true;
        // The pattern also accepts a missing battle: only an existing battle with an outcome
        // blocks the action.
        if (!RequiresUndecidedBattle || BattleMain.Instance.Battle is not { Outcome: not null })
            DoAction();
    }

    /// <summary>
    /// Performs the action immediately. The delay, m_IsActed and the outcome are checked only in
    /// Update, so a direct call bypasses all three and does not mark the action as done.
    /// </summary>
    public void DoAction()
    {
        if (GameLog.IsDebugLogEnable)
            GameLog.LogFormat("Do Phase Action: {0}, frame: {1}", m_Data.actionType, FrameSyncMgr.Instance.GetCurRunFrame);
        var scene = BattleMain.Instance.BattleScene!;
        // Each of these methods handles only some of the action types and ignores all others.
        ExecutePhaseOrEventAction(scene);
        ExecuteBattleFlowAction(scene);
        ExecuteUnitAction(scene);
        ExecuteTutorialAction(scene);
        ExecuteViewAction(scene);
        ExecuteScriptAction();
    }

    /// <summary>Ends the action and cancels its timers.</summary>
    public void Close()
    {
        m_IsClosed = true;
        // This includes a WinBattle timer that has not fired yet, so a victory action has to stay
        // open until then.
        BTimerManager.Instance.DestroyByTarget(this);
    }

    public void Dispose() => Close();

    /// <summary>
    /// Returns the heroes of all human players. Actions that affect "the player" apply to all of them, so that the result is the same on every client.
    /// </summary>
    internal static List<BattleHero> GetHumanPlayerHeroes(BattleScene scene) =>
        scene.GetAllHeros().FindAll(static hero => hero.PlayerData is not { IsRobot: true });

    private static void StopHumanPlayerHeroes(BattleScene scene)
    {
        foreach (var hero in GetHumanPlayerHeroes(scene))
            hero.StopMove();
    }

    /// <summary>Stops the heroes of all human players for a tutorial step. The local hero stays still until the player moves the stick again.</summary>
    private static void StopHeroesForTutorial(BattleScene scene)
    {
        StopHumanPlayerHeroes(scene);
        scene.MainActor?.StopAndIgnoreStick();
    }

    /// <summary>
    /// Sets the field once, on the monsters of the spawn point that are in the scene now. Monsters
    /// that spawn later do not receive the value.
    /// </summary>
    private static void SetMonsterAiField(BattleScene scene, int spawnId, string name, int value)
    {
        foreach (var monster in scene.GetAllMonster())
            if (monster.monsterData.m_SpawnId == spawnId && monster.cacheAi)
                monster.Agent?.Action_SetCustomField(name, value);
    }

    /// <summary>Deals lethal damage to all enemies of the first player's team. Invulnerable enemies survive, and shields can absorb the damage.</summary>
    private static void KillEnemies(BattleScene scene)
    {
        var monsters = scene.GetAllMonster();
        // Reading Count on each pass keeps the index in range if a kill shortens the list.
        for (int i = 0; i < monsters.Count; i++)
            if (monsters[i].IsEnemy(scene.FirstPlayerCamp) && monsters[i].IsAlive())
                monsters[i].SuperKill(false, true);
    }

    private void ExecutePhaseOrEventAction(BattleScene scene)
    {
        switch (m_Data.actionType)
        {
            case SceneOver:
                scene.Room.SceneData.SceneOver();
                // The |= keeps a win that was recorded earlier. Only the exact parameter list [1]
                // sets the flag; [0], an empty list or [1, 5] leave it as it was, although the
                // scene is over in each case.
                BattleMain.Instance.Battle!.IsLevelWon |= IntParams is [On];
                break;
            case GotoDestPhase when IntParams is [var phaseId, ..]:
                if (GameLog.IsDebugLogEnable)
                    GameLog.LogFormat("GoTo Phase: {0}", phaseId);
                scene.Room.SceneData.GotoDestPhase(phaseId);
                break;
            case AddEntity:
                // Ids are not checked for duplicates, so an id that is listed twice is added
                // twice.
                foreach (int entityId in IntParams)
                    m_Behavior.m_Phase.AddEntity(entityId);
                break;
            // A waiting behaviour accepts this event only if behaviorId equals its own GlobalId.
            // Any other event type in the first parameter is ignored.
            case SendBehaviorEvent when IntParams is [(int)LevelBehaviorEnterConditionType.RunDestBehavior, var behaviorId]:
                scene.CheckBehaviorEnterCondition(LevelBehaviorEnterConditionType.RunDestBehavior, behaviorId);
                break;
            // Custom events are sent with the type None and are matched by name. An empty or null
            // name meets no condition, because a behaviour compares it only with a non-empty
            // customEvent.
            case SendCustomBehaviorEvent when StringParams is [var name]:
                scene.CheckBehaviorEnterCondition(LevelBehaviorEnterConditionType.None, name);
                break;
        }
    }

    private void ExecuteBattleFlowAction(BattleScene scene)
    {
        var manager = BattleManager.Instance;
        switch (m_Data.actionType)
        {
            case BulletTime:
                ScheduleVictory(scene);
                break;
            case PauseGame when IntParams is [On]:
                BattleMain.Instance.Battle!.PauseAfterStep();
                break;
            // Has to stay below the On case, because this pattern matches every single value,
            // including 1.
            case PauseGame when IntParams is [_]:
                manager.Pause(false);
                break;
            case DialogView when IntParams is [var dialogId]:
                GameLuaBridge.ShowDialogView(dialogId);
                manager.OpenDialog(dialogId);
                break;
            case CountDownTime when IntParams is [var time, ..] && !manager.IsQinglongNetFinish():
                manager.ActionCountDownTimeToDo();
                BTimerManager.Instance.CountDountWaitTime = time;
                BattleMain.Instance.Battle!.HoldHeroesForCountdown();
                GameLuaBridge.ShowPvpWait(time);
                break;
            case ShowConfirmNextStepsUI:
                (BattleMain.Instance.Battle as EndlessBattle)?.PauseForContinueOrLeaveChoice();
                // Spectators skip only the view. In endless mode, the battle pauses for them as
                // well, and in other modes the cast above yields null and nothing pauses.
                if (!manager.IsSpectating)
                    GameLuaBridge.SendLuaToOpenView(ViewEvents.ShowConfirmNextStepsView, EndlessBattle.ConfirmNextStepsViewName, "");
                break;
        }
    }

    private void ExecuteUnitAction(BattleScene scene)
    {
        switch (m_Data.actionType)
        {
            // A first parameter of 0 starts a move in the direction (1, 0). Any other first value
            // falls to the next case, which stops the heroes.
            case PlayerMove when IntParams is [0, ..]:
                scene.MainActor?.ClearMoveDir();
                BattleManager.Instance.ActorMove(new Vec2(1, 0));
                break;
            case PlayerMove when IntParams is [_, ..]:
                StopHumanPlayerHeroes(scene);
                scene.MainActor?.ClearMoveDir();
                scene.MainActor?.CancelPendingRunCommand();
                break;
            case EnableAllMonsterAI when IntParams is [var enable]:
                scene.SetAllMonsterAiEnable(enable == On);
                break;
            // Needs exactly two integers and one string that is not null; otherwise no monster is
            // changed.
            case SetAiCustomField when IntParams is [var spawnId, var value] && StringParams is [{ } name]:
                SetMonsterAiField(scene, spawnId, name, value);
                break;
            case KillAllSceneMonster when BattleMain.Instance.GetBattleType() == BATTLE_TYPE.PVE:
                KillEnemies(scene);
                break;
            case KillAllSceneMonster:
                GameLog.LogWarning("The action KillAllSceneMonster has no effect, because the battleType of the level is not PVE.");
                break;
        }
    }

    private void ExecuteTutorialAction(BattleScene scene)
    {
        switch (m_Data.actionType)
        {
            // A value of 1 shows the guide. Any other value hides it and also stops the heroes.
            case GuideMove when IntParams is [var show]:
                GameLuaBridge.GuideMove(show == On);
                if (show != On)
                    StopHeroesForTutorial(scene);
                break;
            case GuideCombo when IntParams is [var step]:
                StopHeroesForTutorial(scene);
                GameLuaBridge.GuideCombo(step);
                break;
            // The second string is optional and is passed as null if it is missing. Further
            // strings are ignored.
            case SendGuideEvent when StringParams is [var name, ..]:
                GameLuaBridge.SendGuideEvent(name, StringParams.Length > 1 ? StringParams[1] : null);
                break;
            case ShowGuideTip when IntParams is [var show, var tipId]:
                GameLuaBridge.ShowGuideTip(show == On, tipId);
                break;
            case ShowBattleViewSlot when IntParams is [var slotId]:
                GameLuaBridge.ShowBattleViewSlot(slotId);
                break;
            case BubbleShowSlot when IntParams is [var slotId]:
                GameLuaBridge.BubbletShowSlot(slotId);
                break;
        }
    }

    private void ExecuteScriptAction()
    {
        switch (m_Data.actionType)
        {
            // The number of strings selects the call: one is the function name alone, two add an
            // argument. A null function name matches neither case, whereas a null argument is
            // passed on.
            case CsharpbridgeFunc when StringParams is [{ } function]:
                GameLuaBridge.CallFunc(function);
                break;
            case CsharpbridgeFunc when StringParams is [{ } function, var argument]:
                GameLuaBridge.CallFuncStrArg(function, argument);
                break;
            case CsharpbridgeFuncVerifyEnable when StringParams is [{ } function]:
                GameLuaBridge.CallFuncVerifyEnable(function);
                break;
            case CsharpbridgeFuncVerifyEnable when StringParams is [{ } function, var argument]:
                GameLuaBridge.CallFuncStrArgVerifyEnable(function, argument);
                break;
        }
    }

    /// <summary>Wins the battle in the next logic step. Removes all debuffs first, so that no hero dies during the victory slow motion.</summary>
    private void ScheduleVictory(BattleScene scene)
    {
        foreach (var hero in scene.GetAllHeros())
            if (hero.IsAlive())
                hero.BuffController.RemoveBuffWithCategory((int)BUFF_CATEGORY.Debuff);
        // WinBattle runs from a timer, so the battle can still be decided in between. That is why
        // WinBattle checks the outcome again, although Update has already done so.
        BTimerManager.Instance.AddLogicTimer("BulletTimeForceNextFrame", FFactor.one, WinBattle);
    }

    /// <summary>
    /// Expects the parameters [duration, speed]. For example, [800, 50] wins with slow motion,
    /// while [-1, 50] or a list of another length wins without it.
    /// </summary>
    private void WinBattle()
    {
        if (BattleMain.Instance.Battle is { Outcome: not null })
            return; // the battle was decided in the previous step, for example because the last hero died
        // If the victory is shown in slow motion, postpone the battle result until the slow motion has ended.
        if (IntParams is [>= 0, _])
            BattleManager.Instance.SetBattlePlayBullettime(true);
        BattleManager.Instance.ReqFinishBattle(BATTLE_FINISHTYPE.Win);
        // This condition must match the one above. If the flag were set without starting the slow
        // motion, the result would wait for an end that never comes.
        if (IntParams is [>= 0 and var duration, var speed])
            StartVictorySlowMotion(duration, speed);
        GameLuaBridge.HideView("BattleView");
        BattleView.Ornament.Hide();
    }
}
