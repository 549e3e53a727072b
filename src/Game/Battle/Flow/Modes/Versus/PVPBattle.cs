using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config;
using Newtonsoft.Json;

namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>Players against players: what a duel and the battles of teams share.</summary>
/// <remarks>Red is the camp <c>Hero</c>, blue every other.</remarks>
public abstract class PVPBattle : BaseBattle
{
    private const int RobotsGraceMs = 1000;

    protected static BattleGlobalConfig Global => DataManager.GetContainer<BattleGlobalsConfig>().Global;

    /// <summary>A copy: scripts hear of what is done to each hero.</summary>
    protected BattleHero[] SceneHeroes => GetBattleScene()?.GetAllHeros().ToArray() ?? [];

    /// <summary>False between two rounds.</summary>
    protected virtual bool IsFighting => true;

    public bool IsEnemy(BattleHero hero, BattleHero other) => hero.IsEnemy(other);

    /// <summary>The <see cref="PlayerBattleResult"/> of every player, as JSON.</summary>
    public string GetBattleResult() => JsonConvert.SerializeObject(Roster.GetAllPlayers().ConvertAll(ResultOf));

    /// <summary>How many heroes each side has in a level of this type.</summary>
    internal static int SizeOfSide(BATTLE_LEVEL_TYPE level) => level is BATTLE_LEVEL_TYPE.Qualifying3V3 or BATTLE_LEVEL_TYPE.TavrenPvp ? 3 : 1;

    /// <summary>The mode for a level of this type.</summary>
    internal static PVPBattle Create(BATTLE_LEVEL_TYPE level) => level switch
    {
        BATTLE_LEVEL_TYPE.Qualifying3V3 => new ScuffleBattle(),
        BATTLE_LEVEL_TYPE.TavrenPvp => new TavernBattle(),
        _ => new DuelBattle(),
    };

    /// <summary>A robot knows to the step when a fight begins, and a player does not. A round can be over by then.</summary>
    protected override void WakeRobots() => BTimerManager.Instance.AddLogicTimer("WakeRobots", new FFactor(RobotsGraceMs, 1), () =>
    {
        if (IsFighting)
            base.WakeRobots();
    });

    protected static bool IsRed(BattleHero hero) => (hero.PlayerData?.Camp ?? hero.Camp) == UNIT_CAMP.Hero;
    protected static bool IsRed(BattlePlayer player) => player.Data?.Camp == UNIT_CAMP.Hero;

    /// <summary>How one side stands against the other when the time is over: the share of HP that it has left decides, then the damage that it has dealt.</summary>
    protected BATTLE_FINISHTYPE Compare(IEnumerable<BattleHero> side, IEnumerable<BattleHero> other)
    {
        var (mine, theirs) = (StandingOf(side), StandingOf(other));
        return (mine.Hp * theirs.MaxHp, mine.Damage).CompareTo((theirs.Hp * mine.MaxHp, theirs.Damage)) switch
        {
            > 0 => BATTLE_FINISHTYPE.Win,
            < 0 => BATTLE_FINISHTYPE.Failure,
            _ => BATTLE_FINISHTYPE.Tie,
        };
    }

    protected long GetHurtAmount(ulong uid) => m_BattleStatistics?.GetHurtAmount(uid) ?? 0;

    /// <summary>The damage that decides when the time is over.</summary>
    protected virtual long GetDamageThatCounts(BattleHero hero) => GetHurtAmount(hero.GetUid());

    protected virtual PlayerBattleResult ResultOf(BattlePlayer player) =>
        new() { m_iRoleId = player.Data!.RoleId, m_iLastScore = player.Data.Score3v3 };

    private (long Hp, long MaxHp, long Damage) StandingOf(IEnumerable<BattleHero> heroes)
    {
        long hp = 0, maxHp = 0, damage = 0;
        foreach (var hero in heroes)
        {
            hp += hero.Attr.HP;
            maxHp += hero.Attr.GetMaxHp();
            damage += GetDamageThatCounts(hero);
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
