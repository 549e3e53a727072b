using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Statistics;
using Frameward.Game.Battle.Units.Heroes;
using Newtonsoft.Json;

namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>Two players who lead three characters each, one after another.</summary>
public sealed partial class TavernBattle : TeamBattle
{
    /// <summary>Players have uids above this; the characters that they lead in turn have not.</summary>
    public const ulong m_ControlRoleUidRange = 10000;

    private readonly TavernSide _redTavern = new(), _blueTavern = new();

    /// <summary>This client's player, while the roster follows the characters.</summary>
    private BattlePlayer? m_PlayerSelf;

    private string? m_BattleResult;
    private int m_BeatNumber;

    /// <summary>The cards of the winning team as JSON, once the battle is over.</summary>
    public string? BattleResult => m_BattleResult;

    /// <summary>The own side's knockouts since it last lost a character.</summary>
    public int GetBeatNumber() => m_BeatNumber;

    public override void Dispose3v3()
    {
        base.Dispose3v3();
        (m_NormalSkillId, m_PlayerSelf) = (null, null);
    }

    protected override void OnInit()
    {
        base.OnInit();
        InitTavren();
    }

    protected override void CreateTeams()
    {
        HandCharactersToHolders();
        base.CreateTeams();
        foreach (var player in Waiting)
            BattleManager.MakeReady(player.Hero!); // it may not be in the roster when the battle starts
        m_PlayerSelf = Roster.GetMainPlayer();
        Roster.ResetDataByTavren();
    }

    /// <summary>The roster knows only the characters on the field.</summary>
    protected override IEnumerator<Wait> PreLoadResources(float startProgress, float endProgress) =>
        PreLoadResources([.. Roster.GetAllPlayers().Concat(Waiting).OrderBy(player => !player.IsMain)], startProgress, endProgress);

    protected override void OnFinishBattleBlackScreen()
    {
        base.OnFinishBattleBlackScreen();
        ChangeTavrenSkillStatus(GetOwnSideInBattle());
    }

    protected override bool TakesOver(BattlePlayer player)
    {
        Roster.AddPlayerByTavren(player, (int)m_campSelf);
        return player.Data!.Camp == m_campSelf;
    }

    protected override void SetBattleStart()
    {
        base.SetBattleStart();
        foreach (var side in new[] { _redTavern, _blueTavern })
            side.LastHurt = side.Holder is { } holder ? GetHurtAmount(holder.Uid) : 0;
    }

    protected override void CountFallen(BattleHero[] fallen) =>
        m_BeatNumber = Array.Exists(fallen, hero => hero.PlayerData?.Camp == m_campSelf) ? 0 : m_BeatNumber + fallen.Length;

    /// <summary>All characters of a side count their damage as its player's, and for this round only what is new.</summary>
    protected override long GetDamageThatCounts(BattleHero hero) => base.GetDamageThatCounts(hero) - TavernOf(hero).LastHurt;

    protected override void SendInSuccessors()
    {
        // Only now: a seat that stood empty would lose the news that its player has left.
        m_ListDeadHeroTemp.ForEach(Roster.RemovePlayerByTavren);
        base.SendInSuccessors();
        ShowOwnSkills();
    }

    /// <summary>All rounds that could still come count against the one who leaves.</summary>
    protected override void OnPlayerLeave(BattleHero hero) => Forfeit(IsRed(hero) ? BATTLE_FINISHTYPE.Failure : BATTLE_FINISHTYPE.Win);

    protected override void CloseBattle(BATTLE_FINISHTYPE redResult)
    {
        StopFighters();
        if (m_PlayerSelf != null)
        {
            m_PlayerSelf.Hero?.SetCanAction(false);
            Roster.SetMainPlayerByTavren(m_PlayerSelf);
            Roster.AddPlayerByTavren(m_PlayerSelf, (int)m_campSelf);
        }
        SetTavrenUIResult(redResult);
    }

    /// <summary>Lets the commands of each side's player reach whichever of its characters fights. Both sides alike, or their clients would differ.</summary>
    private void HandCharactersToHolders()
    {
        var players = Roster.GetAllPlayers();
        _redTavern.Holder = BattleStatistics.FindHolder(players, UNIT_CAMP.Hero)?.Data;
        _blueTavern.Holder = BattleStatistics.FindHolder(players, UNIT_CAMP.Enemy)?.Data;
        foreach (var player in players)
        {
            var (data, holder) = (player.Data!, (IsRed(player) ? _redTavern : _blueTavern).Holder);
            player.IsMain = data.Camp == m_campSelf;
            data.Seat = holder?.Seat ?? -1;
            if (holder is { IsRobot: false })
                data.IsRobot = false;
        }
    }

    private TavernSide TavernOf(BattleHero hero) => IsRed(hero) ? _redTavern : _blueTavern;

    private void ShowOwnSkills()
    {
        foreach (var hero in OwnFighters)
        {
            hero.ResetSkills(false);
            hero.InitSkillJoystick();
        }
        ChangeTavrenSkillStatus(GetOwnSideInBattle());
    }

    /// <summary>After a tie each player is shown its own team.</summary>
    private void SetTavrenUIResult(BATTLE_FINISHTYPE redResult)
    {
        bool showsRed = redResult == BATTLE_FINISHTYPE.Tie ? m_campSelf == UNIT_CAMP.Hero : redResult == BATTLE_FINISHTYPE.Win;
        m_BattleResult = JsonConvert.SerializeObject(m_ListAllHeroUIInfo.FindAll(card => card.isRedSide == showsRed));
    }

    /// <summary>What outlasts the characters of one side.</summary>
    private sealed class TavernSide
    {
        public int Line, Beans;

        /// <summary>The player who leads them, and under whose uid their damage is counted.</summary>
        public PlayerData? Holder;

        /// <summary>The damage that the side had dealt when the round began.</summary>
        public long LastHurt;
    }
}
