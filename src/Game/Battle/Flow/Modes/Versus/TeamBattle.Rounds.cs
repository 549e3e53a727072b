using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.Units.SceneObjects;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow.Modes;

// Manages the rounds of a team battle. Transitions use logic timers, so they happen in the same logic step on all clients.
public abstract partial class TeamBattle
{
    private const int RoundEndPauseMs = 3000;

    // Extra delays in ms after the fade-out and before the fade-in, so that the screen is fully black while heroes are replaced.
    private const int FadeOutMarginMs = 5, FadeInMarginMs = 80;

    /// <summary>The red team's result in each round.</summary>
    private readonly List<BATTLE_FINISHTYPE> m_ListRoundResult = [];

    private BATTLE_FINISHTYPE m_CurrentRedResult = BATTLE_FINISHTYPE.Tie;

    /// <summary>Whether a round is in progress.</summary>
    protected bool m_IsInBattle;

    private bool m_IsTimeOut;
    private bool m_IsLockHeroHP;

    public override bool IsLockHeroHP => m_IsLockHeroHP;

    protected override bool IsRoundInProgress => m_IsInBattle;

    /// <summary>Returns the red team's result for the entire battle. The team that has won more rounds wins.</summary>
    public static BATTLE_FINISHTYPE CombineRoundResults(IReadOnlyList<BATTLE_FINISHTYPE> rounds) =>
        (2 * rounds.Count(round => round == BATTLE_FINISHTYPE.Win) - rounds.Count(round => round != BATTLE_FINISHTYPE.Tie)) switch
        {
            > 0 => BATTLE_FINISHTYPE.Win,
            < 0 => BATTLE_FINISHTYPE.Failure,
            _ => BATTLE_FINISHTYPE.Tie,
        };

    public override void FinishCountDownWaitTime()
    {
        base.FinishCountDownWaitTime();
        SetBattleStart();
    }

    /// <summary>Starts a round. The round ends immediately if a team has no living heroes.</summary>
    protected virtual void SetBattleStart()
    {
        (m_IsTimeOut, m_IsInBattle) = (false, !IsDecided);
        foreach (var hero in SceneHeroes)
        {
            hero.SetCanAction(!IsDecided);
            PlayerManager.UpdateDisconnectIcon(hero);
        }
        RemoveDefeatedFightersAndCheckRoundEnd();
    }

    /// <summary>Called when a hero's death animation has ended or was skipped.</summary>
    protected override void OnPlayerDead(BattleHero hero) => RemoveDefeatedFightersAndCheckRoundEnd();

    /// <summary>Removes dead heroes from the fight. Ends the round if a team has no heroes left.</summary>
    /// <param name="departedHero">The hero of a player who has just left, or null. It is removed even if it is still alive.</param>
    protected void RemoveDefeatedFightersAndCheckRoundEnd(BattleHero? departedHero = null)
    {
        if (!m_IsInBattle)
            return;
        BattleHero[] defeated = [.. m_ListSceneRed.Concat(m_ListSceneBlue).Where(hero => hero == departedHero || hero.IsDead())];
        RecordKnockouts(defeated);
        foreach (var hero in defeated)
            RemoveFighter(hero);
        if (m_ListSceneRed.Count == 0 || m_ListSceneBlue.Count == 0)
            EndRound(m_ListSceneRed.Count.CompareTo(m_ListSceneBlue.Count) switch
            {
                > 0 => BATTLE_FINISHTYPE.Win,
                < 0 => BATTLE_FINISHTYPE.Failure,
                _ => BATTLE_FINISHTYPE.Tie,
            });
    }

    /// <summary>Called for heroes that have died or whose player has left. Not called for heroes that lose by timeout.</summary>
    protected abstract void RecordKnockouts(BattleHero[] defeated);

    private void RemoveFighter(BattleHero hero)
    {
        m_ListDeadHeroTemp.Add(hero);
        m_ListSceneRed.Remove(hero);
        m_ListSceneBlue.Remove(hero);
        // Remove the hero's summons, including those that have not spawned yet. Otherwise, they could attack surviving heroes between rounds.
        foreach (var entity in GetBattleScene()!.GetGlobalEntityList())
        {
            if (entity.IsDead() || entity.GetRootMaster() != hero)
                continue;
            if (entity is BattleMonster servant)
                servant.Dead(false);
            else if (entity is BattleUnitCreater creater)
                creater.SetCanRemove();
        }
    }

    protected override void OnBattleTimeOver()
    {
        RemoveDefeatedFightersAndCheckRoundEnd();
        // Ignore the time limit during the pause after a round.
        if (!m_IsInBattle)
            return;
        m_IsTimeOut = true;
        var heroes = SceneHeroes;
        var result = CompareTeams(heroes.Where(IsOnRedTeam), heroes.Where(hero => !IsOnRedTeam(hero)));
        BattleHero[] losers = result switch
        {
            BATTLE_FINISHTYPE.Win => [.. m_ListSceneBlue],
            BATTLE_FINISHTYPE.Failure => [.. m_ListSceneRed],
            _ => heroes,
        };
        foreach (var hero in losers)
            RemoveFighter(hero);
        EndRound(result);
    }

    private void EndRound(BATTLE_FINISHTYPE redResult)
    {
        m_CurrentRedResult = redResult;
        m_ListRoundResult.Add(redResult);
        CheckBattleResult();
    }

    protected virtual void OnRoundEnded()
    {
        (m_IsInBattle, m_IsLockHeroHP) = (false, true);
        StopAndDisableHeroes();
        foreach (var monster in GetBattleScene()?.GetAllMonster() ?? [])
            monster.StopMove(); // its AI is disabled between rounds and would not stop it
    }

    private void CheckBattleResult()
    {
        OnRoundEnded();
        bool isRedDefeated = m_ListRedSide.Count == 0 && m_CurrentRedResult != BATTLE_FINISHTYPE.Win;
        bool isBlueDefeated = m_ListBlueSide.Count == 0 && m_CurrentRedResult != BATTLE_FINISHTYPE.Failure;
        if (isRedDefeated || isBlueDefeated)
            BattleOver();
        else
            StartNextBattle();
    }

    protected void StopAndDisableHeroes()
    {
        foreach (var hero in SceneHeroes)
        {
            hero.SetCanAction(false);
            if (!hero.IsAlive())
                continue;
            hero.SetAiEnable(false); // the AI acts without commands, so SetCanAction does not stop it
            hero.StopMove();
            hero.ClearMoveSpeed();
            hero.SkillController.ForceBreak();
        }
    }

    /// <summary>Ends the battle immediately. The given result is used for all remaining rounds.</summary>
    protected void ForfeitRemainingRounds(BATTLE_FINISHTYPE redResult)
    {
        if (IsDecided)
            return;
        m_CurrentRedResult = redResult;
        while (m_ListRoundResult.Count < m_ListAllHeroUIInfo.Count)
            m_ListRoundResult.Add(redResult);
        BattleOver();
    }

    private void BattleOver()
    {
        m_IsInBattle = false;
        var result = CombineRoundResults(m_ListRoundResult);
        OnBattleResultDecided(result);
        ShowBattleResultTip();
        if (m_campSelf == UNIT_CAMP.Enemy && result != BATTLE_FINISHTYPE.Tie)
            result = result == BATTLE_FINISHTYPE.Win ? BATTLE_FINISHTYPE.Failure : BATTLE_FINISHTYPE.Win;
        BattleManager.Instance.ReqFinishBattle(result);
    }

    protected virtual void OnBattleResultDecided(BATTLE_FINISHTYPE redResult) { }

    private void ShowBattleResultTip() => GameLuaBridge.Pvp3RoundResult(m_CurrentRedResult switch
    {
        BATTLE_FINISHTYPE.Win => 1,
        BATTLE_FINISHTYPE.Failure => 2,
        _ => 0,
    });

    private void StartNextBattle()
    {
        GameLuaBridge.BattleStartTransitions(0, 0);
        foreach (var hero in m_ListDeadHeroTemp)
        {
            if (m_ListAllHeroUIInfo.Find(one => one.roleId == hero.GetRoleId()) is not { } info)
                continue;
            info.isDead = true;
            m_ListAllHeroUIInfo.Remove(info);
            m_ListAllHeroUIInfo.Add(info);
        }
        ShowBattleResultTip();
        AddRoundTransitionTimer("RoundIsSucc", RoundEndPauseMs, RemoveDefeatedHeroesAndStartTransition);
    }

    /// <summary>Schedules the next stage of the transition between rounds. The stage is skipped if the battle has ended by then.</summary>
    private void AddRoundTransitionTimer(string timerName, int ms, Action onElapsed) =>
        BTimerManager.Instance.AddLogicTimer(timerName, new FFactor(Math.Max(ms, 0), 1), () =>
    {
        if (!IsDecided)
            onElapsed();
    });

    /// <summary>
    /// Removes the defeated heroes from the scene. Saves the local hero's item counts first, because the items it used are reported to the server after the
    /// battle.
    /// </summary>
    private void RemoveDefeatedHeroesAndStartTransition()
    {
        foreach (var hero in m_ListDeadHeroTemp.FindAll(static hero => hero.IsExist()))
        {
            if (IsLocalPlayer(hero) && hero.SkillCostItems.Count > 0)
                m_SkillCostItems = [.. hero.SkillCostItems];
            if (m_IsTimeOut && hero.IsAlive())
                hero.Dead(true);
            hero.ReadyRemove();
        }
        BlackScene();
    }

    /// <summary>Brings in the next heroes behind a black screen, then starts the countdown. Skips the black screen if no fade times are configured.</summary>
    private void BlackScene()
    {
        if (GlobalConfig.sceneTranss is not [var fadeIn, var hold, var fadeOut])
        {
            CreateNext();
            FollowLocalTeamWithCamera();
            StartCountdownTime();
            return;
        }
        GameLuaBridge.BattleTransitions(fadeIn / 1000f, 1);
        SetBattleFlow(BATTLE_FLOW_TYPE.Transition);
        AddRoundTransitionTimer("PrepareCreateNext", fadeIn + FadeOutMarginMs, () =>
        {
            CreateNext();
            AddRoundTransitionTimer("TransitionsToIn", hold + FadeInMarginMs, () => FadeInAndScheduleCountdown(fadeOut));
        });
    }

    private void FadeInAndScheduleCountdown(int ms)
    {
        GameLuaBridge.BattleTransitions(ms / 1000f, 0);
        FollowLocalTeamWithCamera();
        AddRoundTransitionTimer("TransitionsToOut", ms, StartCountdownTime);
    }

    private void FollowLocalTeamWithCamera()
    {
        BattleView.ChangeFollowTarget(GetOwnSideInBattle());
        BattleView.Camera.DirectSetToActor();
    }

    /// <summary>Resets the surviving heroes and brings in the next waiting heroes. Also ends the battle scripts of all living monsters.</summary>
    private void CreateNext()
    {
        m_IsLockHeroHP = false;
        GameLuaBridge.ResetPvpUIData();
        foreach (var monster in GetBattleScene()!.GetAllMonster().FindAll(static monster => monster.IsAlive()))
            monster.PandoraController.ClearPandora();
        foreach (var hero in m_ListSceneRed.Concat(m_ListSceneBlue))
            ResetData(hero);
        ReplaceDefeatedFighters();
        foreach (var hero in SceneHeroes)
            hero.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.BattleFinishBlackScreen);
    }

    /// <summary>Moves the next waiting heroes into the scene. These heroes were already created at the start of the battle.</summary>
    protected virtual void ReplaceDefeatedFighters()
    {
        m_ListDeadHeroTemp.Clear();
        CreateBothPlayer(m_OnceCreateNum - m_ListSceneRed.Count, m_OnceCreateNum - m_ListSceneBlue.Count);
    }

    /// <summary>Resets a surviving hero for the next round. The hero only regains a fixed percentage of its maximum HP.</summary>
    private static void ResetData(BattleHero hero)
    {
        if (hero.IsDead())
            return;
        int hp = hero.Attr.HP;
        hero.ResetAllData();
        int max = hero.Attr.GetMaxHp();
        long missingHp = max - hp - (long)max * GlobalConfig.scuffleHpRcover / 1000;
        if (missingHp > 0)
            hero.Attr.AdjustHp((int)(max - missingHp), 0);
        hero.SetAiEnable(false);
    }

    private void StartCountdownTime()
    {
        ResetBattleTime();
        GameLuaBridge.NoticeBattleViewHpReset();
        SetBattleFlow(BATTLE_FLOW_TYPE.Battle);
        GameLuaBridge.BattleEndTransitions();
        StartPvpCountdown();
    }

    /// <summary>Restarts the battle timer, because the time limit applies to each round separately.</summary>
    private void ResetBattleTime() => (m_IsBattleTimeOver, m_BattlePastTime) = (false, BTimerManager.Instance.BTime);
}
