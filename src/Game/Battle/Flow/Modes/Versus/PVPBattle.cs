using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config;
using Newtonsoft.Json;

namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>The base class for battles between players: duels and team battles.</summary>
/// <remarks>Players in the <c>Hero</c> camp form the red team, and all other players form the blue team.</remarks>
public abstract class PVPBattle : BaseBattle
{
    private const int BotStartDelayMs = 1000;

    protected static BattleGlobalConfig GlobalConfig => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    /// <summary>A copy of the list of heroes in the scene. Scripts may modify the original list while it is being enumerated.</summary>
    protected BattleHero[] SceneHeroes => GetBattleScene()?.GetAllHeros().ToArray() ?? [];

    /// <summary>Whether a round is in progress. Always true in battles without rounds.</summary>
    protected virtual bool IsRoundInProgress => true;

    protected override bool IsBetweenRounds => IsCountingDown || !IsRoundInProgress;

    public bool IsEnemy(BattleHero hero, BattleHero other) => hero.IsEnemy(other);

    /// <summary>Returns the <see cref="PlayerBattleResult"/> of all players as JSON.</summary>
    public string GetBattleResult() => JsonConvert.SerializeObject(PlayerManager.GetAllPlayers().ConvertAll(CreatePlayerResult));

    /// <summary>Returns the number of heroes per team for the given level type.</summary>
    internal static int GetTeamSize(BATTLE_LEVEL_TYPE level) => level is BATTLE_LEVEL_TYPE.Qualifying3V3 or BATTLE_LEVEL_TYPE.TavrenPvp ? 3 : 1;

    /// <summary>Creates the PvP battle for the given level type.</summary>
    internal static PVPBattle Create(BATTLE_LEVEL_TYPE level) => level switch
    {
        BATTLE_LEVEL_TYPE.Qualifying3V3 => new ScuffleBattle(),
        BATTLE_LEVEL_TYPE.TavrenPvp => new TavernBattle(),
        _ => new DuelBattle(),
    };

    /// <summary>Enables bots after a short delay, because they would otherwise react faster than a player can.</summary>
    protected override void EnableBotAi() => BTimerManager.Instance.AddLogicTimer("WakeRobots", new FFactor(BotStartDelayMs, 1), () =>
    {
        if (IsRoundInProgress)
            base.EnableBotAi();
    });

    protected static bool IsOnRedTeam(BattleHero hero) => (hero.PlayerData?.Camp ?? hero.Camp) == UNIT_CAMP.Hero;
    protected static bool IsOnRedTeam(BattlePlayer player) => player.Data?.Camp == UNIT_CAMP.Hero;

    /// <summary>
    /// Returns the result for <paramref name="team"/> after a timeout. The team with the higher percentage of remaining HP wins. In a tie, the team that dealt
    /// more damage wins.
    /// </summary>
    protected BATTLE_FINISHTYPE CompareTeams(IEnumerable<BattleHero> team, IEnumerable<BattleHero> other)
    {
        var (teamTotals, otherTotals) = (GetTeamTotals(team), GetTeamTotals(other));
        return (teamTotals.Hp * otherTotals.MaxHp, teamTotals.Damage).CompareTo((otherTotals.Hp * teamTotals.MaxHp, otherTotals.Damage)) switch
        {
            > 0 => BATTLE_FINISHTYPE.Win,
            < 0 => BATTLE_FINISHTYPE.Failure,
            _ => BATTLE_FINISHTYPE.Tie,
        };
    }

    protected long GetHurtAmount(ulong uid) => m_BattleStatistics?.GetHurtAmount(uid) ?? 0;

    /// <summary>Returns the damage dealt by a hero, which is used as a tiebreaker after a timeout.</summary>
    protected virtual long GetTiebreakDamage(BattleHero hero) => GetHurtAmount(hero.GetUid());

    protected virtual PlayerBattleResult CreatePlayerResult(BattlePlayer player) =>
        new() { m_iRoleId = player.Data!.RoleId, m_iLastScore = player.Data.Score3v3 };

    private (long Hp, long MaxHp, long Damage) GetTeamTotals(IEnumerable<BattleHero> heroes)
    {
        long hp = 0, maxHp = 0, damage = 0;
        foreach (var hero in heroes)
        {
            hp += hero.Attr.HP;
            maxHp += hero.Attr.GetMaxHp();
            damage += GetTiebreakDamage(hero);
        }
        return (hp, Math.Max(maxHp, 1), damage);
    }

    /// <summary>A player's score before the battle and the points earned in it. Only 3v3 battles award points.</summary>
    public sealed class PlayerBattleResult
    {
        public ulong m_iRoleId;

        /// <summary>The player's score before the battle.</summary>
        public int m_iLastScore;

        /// <summary>The number of support buffs that the player's team has received through voting.</summary>
        public int m_iGetBuffScore;
        /// <summary>The bonus points that the player earned for dealing the most damage on the team.</summary>
        public int m_iMaxHurtScore;
        /// <summary>The number of opponents that the player has defeated.</summary>
        public int m_iKillScore;
        /// <summary>Whether the player has left the battle.</summary>
        public bool m_IsOffline;
    }
}
