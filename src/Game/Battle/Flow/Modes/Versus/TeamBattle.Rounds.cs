using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.Units.Monsters;
using Frameward.Game.Battle.Units.SceneObjects;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow.Modes;

// The rounds of a team battle, from one count-down to the next. All of it runs on logic timers, so in the same step everywhere.
public abstract partial class TeamBattle
{
    private const int RoundEndMs = 3000;

    // The picture is surely black before the field changes, and the camera has settled before it is shown again.
    private const int AfterFadeMs = 5, BeforeFadeMs = 80;

    /// <summary>Results are red's until the finish is asked for.</summary>
    private readonly List<BATTLE_FINISHTYPE> m_ListRoundResult = [];

    private BATTLE_FINISHTYPE m_CurrentRedResult = BATTLE_FINISHTYPE.Tie;

    /// <summary>A round is being fought.</summary>
    protected bool m_IsInBattle;

    private bool m_IsTimeOut;
    private bool m_IsLockHeroHP;
    private bool _isOver;

    /// <summary>Between rounds of three against three no hero gains or loses HP.</summary>
    public bool IsLockHeroHP => m_IsLockHeroHP;

    protected override bool IsFighting => m_IsInBattle;

    /// <summary>Red's result of a whole battle: ties aside, the side with more rounds has won.</summary>
    public static BATTLE_FINISHTYPE SumUp(IReadOnlyList<BATTLE_FINISHTYPE> rounds) =>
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

    /// <summary>A round opens, or is lost at once by those who have fallen since the last one.</summary>
    protected virtual void SetBattleStart()
    {
        (m_IsTimeOut, m_IsInBattle) = (false, !_isOver);
        foreach (var hero in SceneHeroes)
            hero.SetCanAction(!_isOver);
        TakeOutFallen();
    }

    protected override void OnPlayerDead(BattleHero hero) => TakeOutFallen();

    /// <summary>Ends the round when a side has nobody left. Whoever is dead counts, also one who still falls: no corpse is left to the next round.</summary>
    /// <param name="gone">One who is out although he lives.</param>
    protected void TakeOutFallen(BattleHero? gone = null)
    {
        if (!m_IsInBattle)
            return;
        BattleHero[] fallen = [.. m_ListSceneRed.Concat(m_ListSceneBlue).Where(hero => hero == gone || hero.IsDead())];
        CountFallen(fallen);
        foreach (var hero in fallen)
            TakeOutOfFight(hero);
        if (m_ListSceneRed.Count == 0 || m_ListSceneBlue.Count == 0)
            EndRound(m_ListSceneRed.Count.CompareTo(m_ListSceneBlue.Count) switch
            {
                > 0 => BATTLE_FINISHTYPE.Win,
                < 0 => BATTLE_FINISHTYPE.Failure,
                _ => BATTLE_FINISHTYPE.Tie,
            });
    }

    /// <summary>Some of those who fight have fallen together. They are still among the fighters.</summary>
    protected abstract void CountFallen(BattleHero[] fallen);

    private void TakeOutOfFight(BattleHero hero)
    {
        m_ListDeadHeroTemp.Add(hero);
        m_ListSceneRed.Remove(hero);
        m_ListSceneBlue.Remove(hero);
        // Also those who outlive their master, or are still to come: until the next round nobody can answer them.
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
        TakeOutFallen();
        // The pause after a knockout is no round.
        if (!m_IsInBattle)
            return;
        m_IsTimeOut = true;
        var heroes = SceneHeroes;
        var result = Compare(heroes.Where(IsRed), heroes.Where(hero => !IsRed(hero)));
        BattleHero[] losers = result switch
        {
            BATTLE_FINISHTYPE.Win => [.. m_ListSceneBlue],
            BATTLE_FINISHTYPE.Failure => [.. m_ListSceneRed],
            _ => heroes,
        };
        foreach (var hero in losers)
            TakeOutOfFight(hero);
        EndRound(result);
    }

    private void EndRound(BATTLE_FINISHTYPE redResult)
    {
        m_CurrentRedResult = redResult;
        m_ListRoundResult.Add(redResult);
        CheckBattleResult();
    }

    protected virtual void CloseRound()
    {
        (m_IsInBattle, m_IsLockHeroHP) = (false, true);
        StopFighters();
    }

    private void CheckBattleResult()
    {
        CloseRound();
        bool isRedSpent = m_ListRedSide.Count == 0 && m_CurrentRedResult != BATTLE_FINISHTYPE.Win;
        bool isBlueSpent = m_ListBlueSide.Count == 0 && m_CurrentRedResult != BATTLE_FINISHTYPE.Failure;
        if (isRedSpent || isBlueSpent)
            BattleOver();
        else
            StartNextBattle();
    }

    protected void StopFighters()
    {
        foreach (var hero in SceneHeroes)
        {
            hero.SetCanAction(false);
            if (!hero.IsAlive())
                continue;
            hero.SetAiEnable(false); // an agent sends no commands that could be dropped
            hero.StopMove();
            hero.ClearMoveSpeed();
            hero.SkillController.ForceBreak();
        }
    }

    /// <summary>Ends the battle at once, with all rounds that could still come decided like this.</summary>
    protected void Forfeit(BATTLE_FINISHTYPE redResult)
    {
        if (_isOver)
            return;
        m_CurrentRedResult = redResult;
        while (m_ListRoundResult.Count < m_ListAllHeroUIInfo.Count)
            m_ListRoundResult.Add(redResult);
        BattleOver();
    }

    private void BattleOver()
    {
        (_isOver, m_IsInBattle) = (true, false);
        var result = SumUp(m_ListRoundResult);
        CloseBattle(result);
        ShowBattleResultTip();
        if (m_campSelf == UNIT_CAMP.Enemy && result != BATTLE_FINISHTYPE.Tie)
            result = result == BATTLE_FINISHTYPE.Win ? BATTLE_FINISHTYPE.Failure : BATTLE_FINISHTYPE.Win;
        BattleManager.Instance.ReqFinishBattle(result);
    }

    protected virtual void CloseBattle(BATTLE_FINISHTYPE redResult) { }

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
        After("RoundIsSucc", RoundEndMs, ClearField);
    }

    /// <summary>The next stage of a change of rounds, unless a departure has ended the battle meanwhile.</summary>
    private void After(string timer, int ms, Action then) => BTimerManager.Instance.AddLogicTimer(timer, new FFactor(Math.Max(ms, 0), 1), () =>
    {
        if (!_isOver)
            then();
    });

    private void ClearField()
    {
        foreach (var hero in m_ListDeadHeroTemp.FindAll(static hero => hero.IsExist()))
        {
            if (IsSelf(hero) && hero.SkillCostItems.Count > 0)
                m_SkillCostItems = [.. hero.SkillCostItems];
            if (m_IsTimeOut && hero.IsAlive())
                hero.Dead(true);
            hero.ReadyRemove();
        }
        BlackScene();
    }

    private void BlackScene()
    {
        if (Global.sceneTranss is not [var fadeIn, var hold, var fadeOut])
        {
            CreateNext();
            FollowOwnSide();
            StartCountdownTime();
            return;
        }
        GameLuaBridge.BattleTransitions(fadeIn / 1000f, 1);
        SetBattleFlow(BATTLE_FLOW_TYPE.Transition);
        After("PrepareCreateNext", fadeIn + AfterFadeMs, () =>
        {
            CreateNext();
            After("TransitionsToIn", hold + BeforeFadeMs, () => FadeBack(fadeOut));
        });
    }

    private void FadeBack(int ms)
    {
        GameLuaBridge.BattleTransitions(ms / 1000f, 0);
        FollowOwnSide();
        After("TransitionsToOut", ms, StartCountdownTime);
    }

    private void FollowOwnSide()
    {
        BattleView.ChangeFollowTarget(GetOwnSideInBattle());
        BattleView.Camera.DirectSetToActor();
    }

    private void CreateNext()
    {
        m_IsLockHeroHP = false;
        GameLuaBridge.ResetPvpUIData();
        foreach (var monster in GetBattleScene()!.GetAllMonster().FindAll(static monster => monster.IsAlive()))
            monster.PandoraController.ClearPandora();
        foreach (var hero in m_ListSceneRed.Concat(m_ListSceneBlue))
            ResetData(hero);
        SendInSuccessors();
        foreach (var hero in SceneHeroes)
            hero.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.BattleFinishBlackScreen);
    }

    protected virtual void SendInSuccessors()
    {
        m_ListDeadHeroTemp.Clear();
        CreateBothPlayer(m_OnceCreateNum - m_ListSceneRed.Count, m_OnceCreateNum - m_ListSceneBlue.Count);
    }

    /// <summary>A survivor begins anew, but for its wounds, of which only a part heals.</summary>
    private static void ResetData(BattleHero hero)
    {
        if (hero.IsDead())
            return;
        int hp = hero.Attr.HP;
        hero.ResetAllData();
        int max = hero.Attr.GetMaxHp();
        long wounds = max - hp - (long)max * Global.scuffleHpRcover / 1000;
        if (wounds > 0)
            hero.Attr.ChangeHp(-wounds, 0, new HPChangeInfo(HP_CHANGE_TYPE.Mechanism, 0, DAMAGE_TYPE.None), true, true, false);
        hero.SetAiEnable(false);
    }

    private void StartCountdownTime()
    {
        ResetBattleTime();
        GameLuaBridge.NoticeBattleViewHpReset();
        SetBattleFlow(BATTLE_FLOW_TYPE.Battle);
        GameLuaBridge.BattleEndTransitions();
        StartPvpWait();
        BattleView.Ornament.CheckPvpTag();
    }

    /// <summary>Each round has the whole time limit.</summary>
    private void ResetBattleTime() => (m_IsBattleTimeOver, m_BattlePastTime) = (false, BTimerManager.Instance.BTime);
}
