using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config;
using Newtonsoft.Json;

namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>Players against players: what a duel and the battles of teams share.</summary>
/// <remarks>Red is the camp <c>Hero</c>, blue every other.</remarks>
public abstract class PVPBattle : BaseBattle
{
    private const int BotStartDelayMs = 1000;

    protected static BattleGlobalConfig GlobalConfig => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    /// <summary>A copy: scripts hear of what is done to each hero.</summary>
    protected BattleHero[] SceneHeroes => GetBattleScene()?.GetAllHeros().ToArray() ?? [];

    /// <summary>False between two rounds.</summary>
    protected virtual bool IsFighting => true;

    public bool IsEnemy(BattleHero hero, BattleHero other) => hero.IsEnemy(other);

    /// <summary>The <see cref="PlayerBattleResult"/> of every player, as JSON.</summary>
    public string GetBattleResult() => JsonConvert.SerializeObject(PlayerManager.GetAllPlayers().ConvertAll(CreatePlayerResult));

    /// <summary>How many heroes each side has in a level of this type.</summary>
    internal static int GetTeamSize(BATTLE_LEVEL_TYPE level) => level is BATTLE_LEVEL_TYPE.Qualifying3V3 or BATTLE_LEVEL_TYPE.TavrenPvp ? 3 : 1;

    /// <summary>The mode for a level of this type.</summary>
    internal static PVPBattle Create(BATTLE_LEVEL_TYPE level) => level switch
    {
        BATTLE_LEVEL_TYPE.Qualifying3V3 => new ScuffleBattle(),
        BATTLE_LEVEL_TYPE.TavrenPvp => new TavernBattle(),
        _ => new DuelBattle(),
    };

    /// <summary>A robot knows to the step when a fight begins, and a player does not. A round can be over by then.</summary>
    protected override void EnableBotAi() => BTimerManager.Instance.AddLogicTimer("WakeRobots", new FFactor(BotStartDelayMs, 1), () =>
    {
        if (IsFighting)
            base.EnableBotAi();
    });

    protected static bool IsRed(BattleHero hero) => (hero.PlayerData?.Camp ?? hero.Camp) == UNIT_CAMP.Hero;
    protected static bool IsRed(BattlePlayer player) => player.Data?.Camp == UNIT_CAMP.Hero;

    /// <summary>
    /// How one side stands against the other when the time is over: the share of HP that it has left decides, then the damage that it has dealt.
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

    /// <summary>The damage that decides when the time is over.</summary>
    protected virtual long GetDamageForTimeout(BattleHero hero) => GetHurtAmount(hero.GetUid());

    protected virtual PlayerBattleResult CreatePlayerResult(BattlePlayer player) =>
        new() { m_iRoleId = player.Data!.RoleId, m_iLastScore = player.Data.Score3v3 };

    private (long Hp, long MaxHp, long Damage) GetTeamTotals(IEnumerable<BattleHero> heroes)
    {
        long hp = 0, maxHp = 0, damage = 0;
        foreach (var hero in heroes)
        {
            hp += hero.Attr.HP;
            maxHp += hero.Attr.GetMaxHp();
            damage += GetDamageForTimeout(hero);
        }
        return (hp, Math.Max(maxHp, 1), damage);
    }

    /// <summary>What a player has earned. Only three against three there is anything to earn.</summary>
    public sealed class PlayerBattleResult
    {
        public ulong m_iRoleId;

        /// <summary>Its score before the battle.</summary>
        public int m_iLastScore;

        public int m_iGetBuffScore;
        public int m_iMaxHurtScore;
        public int m_iKillScore;
        public bool m_IsOffline;
    }
}
