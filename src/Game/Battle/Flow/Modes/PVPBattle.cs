using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Battle.View;
using Frameward.Game.Config;

namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>Players against players: a duel, or a team battle in rounds, which is three against three or a tavern's.</summary>
/// <remarks>This file tells the kinds apart and decides duels. Red is the camp <c>Hero</c>, blue every other.</remarks>
public partial class PVPBattle : BaseBattle
{
    private const int DeadCameraMs = 1000, RobotsGraceMs = 1000;

    private bool m_Is3v3Level;
    private bool m_IsTavrenPvp;

    private static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;
    private static BattlePlayerManager Roster => BattlePlayerManager.Instance;

    private bool IsTeamBattle => m_Is3v3Level || m_IsTavrenPvp;

    /// <summary>A copy: scripts hear of what is done to each hero.</summary>
    private BattleHero[] SceneHeroes => GetBattleScene()?.GetAllHeros().ToArray() ?? [];

    public bool IsEnemy(BattleHero hero, BattleHero other) => hero.IsEnemy(other);

    public override void UpdateLogic(int delta)
    {
        base.UpdateLogic(delta);
        if (m_Is3v3Level)
            UpdateLogic3v3(delta);
    }

    public override void FinishCountDownWaitTime()
    {
        base.FinishCountDownWaitTime();
        if (m_Is3v3Level)
            FinishCountDownWaitTime3v3();
        else if (m_IsTavrenPvp)
            FinishCountDownWaitTimeTavren();
    }

    public override void Dispose()
    {
        // First, while their room stands: it does not know the heroes who still wait.
        foreach (var player in m_ListRedSide.Concat(m_ListBlueSide))
            player.Hero?.Dispose();
        base.Dispose();
        Dispose3v3();
    }

    protected override void OnInit()
    {
        base.OnInit();
        m_Is3v3Level = GetLevelType() == BATTLE_LEVEL_TYPE.Qualifying3V3;
        m_IsTavrenPvp = GetLevelType() == BATTLE_LEVEL_TYPE.TavrenPvp;
        if (IsTeamBattle)
            Init3v3();
    }

    /// <summary>A robot knows to the step when a fight begins, and a player does not. A round can be over by then.</summary>
    protected override void WakeRobots() => BTimerManager.Instance.AddLogicTimer("WakeRobots", new FFactor(RobotsGraceMs, 1), () =>
    {
        if (!IsTeamBattle || m_IsInBattle)
            base.WakeRobots();
    });

    protected override void CreatePlayers()
    {
        if (IsTeamBattle)
            CreatePlayers3v3();
        else
            base.CreatePlayers();
    }

    protected override void OnCreatePlayersFinished()
    {
        if (IsTeamBattle)
            SendInNewFighters();
        else
            base.OnCreatePlayersFinished();
    }

    /// <summary>A tavern's roster knows only the characters on the field.</summary>
    protected override IEnumerator<Wait> PreLoadResources(float startProgress, float endProgress) => m_IsTavrenPvp
        ? PreLoadResources([.. Roster.GetAllPlayers().Concat(m_ListRedSide).Concat(m_ListBlueSide).OrderBy(player => !player.IsMain)],
        startProgress, endProgress)
        : base.PreLoadResources(startProgress, endProgress);

    protected override void OnFinishBattleBlackScreen()
    {
        base.OnFinishBattleBlackScreen();
        if (m_IsTavrenPvp)
            ChangeTavrenSkillStatus(GetOwnSideInBattle());
    }

    protected override void OnPlayerDead(BattleHero hero)
    {
        if (m_Is3v3Level)
            OnPlayerDead3v3(hero);
        else if (m_IsTavrenPvp)
            OnDeathTavren(hero);
        else if (hero.IsMainActor())
            LoseDuel(hero);
        else
            BattleManager.Instance.ReqWinBattle();
    }

    protected override void OnPlayerLeave(BattleHero hero)
    {
        if (m_IsTavrenPvp)
            OnHeroLeaveTavren(hero);
        else if (!m_Is3v3Level && !hero.IsMainActor())
            BattleManager.Instance.ReqWinBattle();
    }

    protected override void OnBattleTimeOver()
    {
        if (IsTeamBattle)
            OnBattleTimeOver3v3();
        else
            BattleManager.Instance.ReqFinishBattle(JudgeDuel());
    }

    private void LoseDuel(BattleHero fallen)
    {
        BattleManager.Instance.ReqFinishBattle(BATTLE_FINISHTYPE.Failure);
        foreach (var winner in SceneHeroes)
            if (winner != fallen)
                BTimerManager.Instance.AddRealTimer("PvpDeadCamera", DeadCameraMs, () => ShowWinner(winner));
    }

    private static void ShowWinner(BattleHero winner)
    {
        if (winner.IsExist())
            BattleView.ChangeFollowTarget(winner);
        BattleView.Ornament.HideCombo();
    }

    /// <summary>What the end of the time means for this client's player. A ranked match knows no tie.</summary>
    private BATTLE_FINISHTYPE JudgeDuel()
    {
        var players = Roster.GetAllPlayers();
        if (players.Count == 1)
            return BATTLE_FINISHTYPE.Win;
        if (Roster.GetMainPlayer() is not { Hero: { } own } main || players.Find(player => player != main)?.Hero is not { } other)
            return BATTLE_FINISHTYPE.Failure;
        var result = StandingOf([own]).Against(StandingOf([other]));
        return result == BATTLE_FINISHTYPE.Tie && GetLevelType() == BATTLE_LEVEL_TYPE.RankMatch ? BATTLE_FINISHTYPE.Failure : result;
    }

    private Standing StandingOf(IEnumerable<BattleHero> heroes)
    {
        long hp = 0, maxHp = 0, damage = 0;
        foreach (var hero in heroes)
        {
            hp += hero.Attr.HP;
            maxHp += hero.Attr.GetMaxHp();
            damage += GetHurtAmount(hero.GetUid()) - (IsRed(hero) ? _redTavern : _blueTavern).LastHurt;
        }
        return new Standing(hp, Math.Max(maxHp, 1), damage);
    }

    private long GetHurtAmount(ulong uid) => m_BattleStatistics?.GetHurtAmount(uid) ?? 0;

    private static bool IsRed(BattleHero hero) => (hero.PlayerData?.Camp ?? hero.Camp) == UNIT_CAMP.Hero;
    private static bool IsRed(BattlePlayer player) => player.Data?.Camp == UNIT_CAMP.Hero;

    /// <summary>How a side stands when the time is over: the share of HP that it has left decides, then the damage that it has dealt.</summary>
    private readonly record struct Standing(long Hp, long MaxHp, long Damage)
    {
        public BATTLE_FINISHTYPE Against(Standing other) => (Hp * other.MaxHp, Damage).CompareTo((other.Hp * MaxHp, other.Damage)) switch
        {
            > 0 => BATTLE_FINISHTYPE.Win,
            < 0 => BATTLE_FINISHTYPE.Failure,
            _ => BATTLE_FINISHTYPE.Tie,
        };
    }
}
