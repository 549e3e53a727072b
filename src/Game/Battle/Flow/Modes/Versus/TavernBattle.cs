using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Statistics;
using Frameward.Game.Battle.Units.Heroes;
using Newtonsoft.Json;

namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>A battle between two players who each control three characters, one after another.</summary>
public sealed partial class TavernBattle : TeamBattle
{
    /// <summary>Distinguishes players from the characters that they control. Only players have a uid above this value.</summary>
    public const ulong m_ControlRoleUidRange = 10000;

    private readonly TavernTeam _redTeam = new(), _blueTeam = new();

    /// <summary>The local player. Stored separately, because during the battle the player list contains only the characters of the current round.</summary>
    private BattlePlayer? m_PlayerSelf;

    private string? m_BattleResult;
    private int m_BeatNumber;

    /// <summary>The data of the winning team for the result screen, as JSON. Null until the battle ends.</summary>
    public string? BattleResult => m_BattleResult;

    /// <summary>Returns how many opponents the local player has defeated in a row. Rounds that end by timeout do not count.</summary>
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

    /// <summary>Creates all characters, then empties the player list. Each character is added to the list again when it starts to fight.</summary>
    protected override void CreateTeams()
    {
        AssignCharactersToPlayers();
        base.CreateTeams();
        foreach (var player in WaitingPlayers)
            BattleManager.InitHeroHpAndMp(player.Hero!); // the player list may not contain this hero when the battle starts
        m_PlayerSelf = PlayerManager.GetMainPlayer();
        PlayerManager.ResetDataByTavren();
    }

    /// <summary>Preloads the resources of all characters, including those that are still waiting for their turn to fight.</summary>
    protected override IEnumerator<Wait> PreLoadResources(float startProgress, float endProgress) =>
        PreLoadResources([.. PlayerManager.GetAllPlayers().Concat(WaitingPlayers).OrderBy(player => !player.IsMain)], startProgress, endProgress);

    /// <summary>Starts the countdown to the first round while the screen fades in, and updates the local team's special skill buttons.</summary>
    protected override void OnFinishBattleBlackScreen()
    {
        base.OnFinishBattleBlackScreen();
        ChangeTavrenSkillStatus(GetOwnSideInBattle());
    }

    protected override void OnHeroEnteringFight(BattlePlayer player) => PlayerManager.AddPlayerByTavren(player, (int)m_campSelf);

    protected override bool ShouldTakeControlOfHero(BattlePlayer player) => player.Data!.Camp == m_campSelf;

    protected override void SetBattleStart()
    {
        base.SetBattleStart();
        foreach (var team in new[] { _redTeam, _blueTeam })
            team.m_LastHurt = team.ControllingPlayer is { } controllingPlayer ? GetHurtAmount(controllingPlayer.Uid) : 0;
    }

    protected override void RecordKnockouts(BattleHero[] defeated) =>
        m_BeatNumber = Array.Exists(defeated, hero => hero.PlayerData?.Camp == m_campSelf) ? 0 : m_BeatNumber + defeated.Length;

    /// <summary>Returns the damage dealt in the current round. The statistics only contain the total of all rounds.</summary>
    protected override long GetTiebreakDamage(BattleHero hero) => base.GetTiebreakDamage(hero) - GetTeam(hero).m_LastHurt;

    protected override void ReplaceDefeatedFighters()
    {
        // Defeated characters are kept until now because they determine the losing team if a player leaves between rounds.
        m_ListDeadHeroTemp.ForEach(PlayerManager.RemovePlayerByTavren);
        base.ReplaceDefeatedFighters();
        RefreshLocalTeamSkillButtons();
    }

    /// <summary>A player who leaves loses all remaining rounds.</summary>
    protected override void OnPlayerLeave(BattleHero hero) => ForfeitRemainingRounds(IsOnRedTeam(hero) ? BATTLE_FINISHTYPE.Failure : BATTLE_FINISHTYPE.Win);

    protected override void OnBattleResultDecided(BATTLE_FINISHTYPE redResult)
    {
        StopAndDisableHeroes();
        if (m_PlayerSelf != null)
        {
            m_PlayerSelf.Hero?.SetCanAction(false);
            PlayerManager.SetMainPlayerByTavren(m_PlayerSelf);
            PlayerManager.AddPlayerByTavren(m_PlayerSelf, (int)m_campSelf);
        }
        SetTavrenUIResult(redResult);
    }

    /// <summary>Makes each character execute the commands of the player who controls its team.</summary>
    private void AssignCharactersToPlayers()
    {
        var players = PlayerManager.GetAllPlayers();
        _redTeam.ControllingPlayer = BattleStatistics.FindControllingPlayer(players, UNIT_CAMP.Hero)?.Data;
        _blueTeam.ControllingPlayer = BattleStatistics.FindControllingPlayer(players, UNIT_CAMP.Enemy)?.Data;
        foreach (var player in players)
        {
            var (data, controllingPlayer) = (player.Data!, (IsOnRedTeam(player) ? _redTeam : _blueTeam).ControllingPlayer);
            player.IsMain = data.Camp == m_campSelf;
            data.Seat = controllingPlayer?.Seat ?? -1;
            if (controllingPlayer is { IsRobot: false })
                data.IsRobot = false;
        }
    }

    private TavernTeam GetTeam(BattleHero hero) => IsOnRedTeam(hero) ? _redTeam : _blueTeam;

    /// <summary>Updates only the skill buttons, and does not reset the skills or their cooldowns.</summary>
    private void RefreshLocalTeamSkillButtons()
    {
        foreach (var hero in LocalTeamFighters)
        {
            hero.ResetSkills(false);
            hero.InitSkillJoystick();
        }
        ChangeTavrenSkillStatus(GetOwnSideInBattle());
    }

    /// <summary>Stores the UI data of the winning team, or of the local player's team after a tie.</summary>
    private void SetTavrenUIResult(BATTLE_FINISHTYPE redResult)
    {
        bool showsRedTeam = redResult == BATTLE_FINISHTYPE.Tie ? m_campSelf == UNIT_CAMP.Hero : redResult == BATTLE_FINISHTYPE.Win;
        m_BattleResult = JsonConvert.SerializeObject(m_ListAllHeroUIInfo.FindAll(info => info.isRedSide == showsRedTeam));
    }

    /// <summary>The energy and damage of a team. Its characters fight one after another and share these values.</summary>
    private sealed class TavernTeam
    {
        /// <summary>The team's current energy and number of charges. Filling the energy bar grants a charge, and special skills spend charges.</summary>
        public int EnergyLine, EnergyCharges;

        /// <summary>The player who controls the characters. All damage dealt by the characters is credited to this player.</summary>
        public PlayerData? ControllingPlayer;

        /// <summary>The damage that the team had dealt before the current round.</summary>
        public long m_LastHurt;
    }
}
