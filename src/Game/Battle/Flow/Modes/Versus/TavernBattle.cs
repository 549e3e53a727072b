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

    private readonly TavernTeam _redTeam = new(), _blueTeam = new();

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
        AssignCharactersToPlayers();
        base.CreateTeams();
        foreach (var player in WaitingPlayers)
            BattleManager.PrepareHero(player.Hero!); // it may not be in the roster when the battle starts
        m_PlayerSelf = PlayerManager.GetMainPlayer();
        PlayerManager.ResetDataByTavren();
    }

    /// <summary>The roster knows only the characters on the field.</summary>
    protected override IEnumerator<Wait> PreLoadResources(float startProgress, float endProgress) =>
        PreLoadResources([.. PlayerManager.GetAllPlayers().Concat(WaitingPlayers).OrderBy(player => !player.IsMain)], startProgress, endProgress);

    protected override void OnFinishBattleBlackScreen()
    {
        base.OnFinishBattleBlackScreen();
        ChangeTavrenSkillStatus(GetOwnSideInBattle());
    }

    protected override bool RegisterFighter(BattlePlayer player)
    {
        PlayerManager.AddPlayerByTavren(player, (int)m_campSelf);
        return player.Data!.Camp == m_campSelf;
    }

    protected override void SetBattleStart()
    {
        base.SetBattleStart();
        foreach (var team in new[] { _redTeam, _blueTeam })
            team.LastHurt = team.ControllingPlayer is { } controllingPlayer ? GetHurtAmount(controllingPlayer.Uid) : 0;
    }

    protected override void CountKnockouts(BattleHero[] defeated) =>
        m_BeatNumber = Array.Exists(defeated, hero => hero.PlayerData?.Camp == m_campSelf) ? 0 : m_BeatNumber + defeated.Length;

    /// <summary>All characters of a side count their damage as its player's, and for this round only what is new.</summary>
    protected override long GetDamageForTimeout(BattleHero hero) => base.GetDamageForTimeout(hero) - GetTeam(hero).LastHurt;

    protected override void CreateNextFighters()
    {
        // Only now: a seat that stood empty would lose the news that its player has left.
        m_ListDeadHeroTemp.ForEach(PlayerManager.RemovePlayerByTavren);
        base.CreateNextFighters();
        RefreshLocalSkills();
    }

    /// <summary>All rounds that could still come count against the one who leaves.</summary>
    protected override void OnPlayerLeave(BattleHero hero) => ForfeitRemainingRounds(IsRed(hero) ? BATTLE_FINISHTYPE.Failure : BATTLE_FINISHTYPE.Win);

    protected override void OnResultDecided(BATTLE_FINISHTYPE redResult)
    {
        StopFighters();
        if (m_PlayerSelf != null)
        {
            m_PlayerSelf.Hero?.SetCanAction(false);
            PlayerManager.SetMainPlayerByTavren(m_PlayerSelf);
            PlayerManager.AddPlayerByTavren(m_PlayerSelf, (int)m_campSelf);
        }
        SetTavrenUIResult(redResult);
    }

    /// <summary>Lets the commands of each side's player reach whichever of its characters fights. Both sides alike, or their clients would differ.</summary>
    private void AssignCharactersToPlayers()
    {
        var players = PlayerManager.GetAllPlayers();
        _redTeam.ControllingPlayer = BattleStatistics.FindControllingPlayer(players, UNIT_CAMP.Hero)?.Data;
        _blueTeam.ControllingPlayer = BattleStatistics.FindControllingPlayer(players, UNIT_CAMP.Enemy)?.Data;
        foreach (var player in players)
        {
            var (data, controllingPlayer) = (player.Data!, (IsRed(player) ? _redTeam : _blueTeam).ControllingPlayer);
            player.IsMain = data.Camp == m_campSelf;
            data.Seat = controllingPlayer?.Seat ?? -1;
            if (controllingPlayer is { IsRobot: false })
                data.IsRobot = false;
        }
    }

    private TavernTeam GetTeam(BattleHero hero) => IsRed(hero) ? _redTeam : _blueTeam;

    private void RefreshLocalSkills()
    {
        foreach (var hero in LocalTeamFighters)
        {
            hero.ResetSkills(false);
            hero.InitSkillJoystick();
        }
        ChangeTavrenSkillStatus(GetOwnSideInBattle());
    }

    /// <summary>After a tie each player is shown its own team.</summary>
    private void SetTavrenUIResult(BATTLE_FINISHTYPE redResult)
    {
        bool showsRedTeam = redResult == BATTLE_FINISHTYPE.Tie ? m_campSelf == UNIT_CAMP.Hero : redResult == BATTLE_FINISHTYPE.Win;
        m_BattleResult = JsonConvert.SerializeObject(m_ListAllHeroUIInfo.FindAll(info => info.isRedSide == showsRedTeam));
    }

    /// <summary>What outlasts the characters of one side.</summary>
    private sealed class TavernTeam
    {
        public int EnergyLine, EnergyBeans;

        /// <summary>The player who leads them, and under whose uid their damage is counted.</summary>
        public PlayerData? ControllingPlayer;

        /// <summary>The damage that the side had dealt when the round began.</summary>
        public long LastHurt;
    }
}
