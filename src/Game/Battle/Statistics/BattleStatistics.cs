using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Flow.Modes;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Statistics;

/// <summary>Collects each player's statistics until the battle ends.</summary>
/// <remarks>Damage is part of the checksum, so it must only be added during logic steps.</remarks>
public sealed partial class BattleStatistics
{
    private readonly OrderedMap<ulong, PlayerStatistics> players = new();
    private readonly List<ulong> m_DeadEntityList = [];
    private readonly int m_BattleStartTime;

    /// <summary>
    /// Maps the uid of each character to the uid of the controlling player. Only used in tavern battles, where one player controls a whole team.
    /// </summary>
    private readonly OrderedMap<ulong, ulong> _controllingPlayerUids = new();

    private int m_BattleFinishTime;
    /// <summary>Total number of revive coins used by all players.</summary>
    private int m_TeamRebornNum;
    private bool m_IsWinBattle;
    private bool m_IsFinishStatistics;

    public BattleStatistics(List<BattlePlayer> players)
    {
        m_BattleStartTime = m_BattleFinishTime = BTimerManager.Instance.BTime;
        bool isTavrenPvp = BattleManager.Instance.IsTavrenPVPLevel();
        foreach (var data in players.Select(player => player.Data).OfType<PlayerData>())
        {
            this.players[data.Uid] = new PlayerStatistics
            {
                playerUid = data.Uid,
                playerName = data.RoleName,
                playerLevel = data.RoleLevel,
                playerJobId = data.jobConfig?.id ?? 0,
            };
            if (isTavrenPvp && FindControllingPlayer(players, data.Camp)?.Data is { } controllingPlayer)
                _controllingPlayerUids[data.Uid] = controllingPlayer.Uid;
        }
    }

    public void AccumulateBeHitAmount(ulong uid, long value) => FindWritableStatistics(GetControllingPlayerUid(uid))?.beHitAmount.Accumulate(value);
    public void AccumulateDeadCount(ulong uid, int value) => FindWritableStatistics(GetControllingPlayerUid(uid))?.deathCount.Accumulate(value);
    public void AccumulateAttackCount(ulong uid, int value) => FindWritableStatistics(GetControllingPlayerUid(uid))?.attackCount.Accumulate(value);
    public void AccumulateHurtAmount(ulong uid, long value) => FindWritableStatistics(GetControllingPlayerUid(uid))?.hurtAmount.Accumulate(value);
    public void AccumulateHurtBossAmount(ulong uid, long value) => FindWritableStatistics(GetControllingPlayerUid(uid))?.hurtBossAmount.Accumulate(value);
    public void AccumulateCritCount(ulong uid, int value) => FindWritableStatistics(GetControllingPlayerUid(uid))?.critCount.Accumulate(value);
    public void AccumulateCritAmount(ulong uid, long value) => FindWritableStatistics(GetControllingPlayerUid(uid))?.critAmount.Accumulate(value);
    public void AccumulateBeCritCount(ulong uid, int value) => FindWritableStatistics(GetControllingPlayerUid(uid))?.beCritCount.Accumulate(value);
    public void AccumulateBeCritAmount(ulong uid, long value) => FindWritableStatistics(GetControllingPlayerUid(uid))?.beCritAmount.Accumulate(value);
    public void AccumulateBeMissCount(ulong uid, int value) => FindWritableStatistics(GetControllingPlayerUid(uid))?.beMissCount.Accumulate(value);
    public void AccumulateMissCount(ulong uid, int value) => FindWritableStatistics(GetControllingPlayerUid(uid))?.missCount.Accumulate(value);
    /// <summary>Records how long the hero was alive before first becoming enraged, in ms.</summary>
    public void AccumulateAngryActivateSecTime(ulong uid, int value) => FindWritableStatistics(uid)?.activateTime.Set(value);
    public void AccumulateAngryTimeIntTotal(ulong uid, int value) => FindWritableStatistics(uid)?.angryTimeIntTotal.Accumulate(value);
    /// <summary>Adds the hero's rage regeneration rate, in points per minute, to the statistics. Called each time the hero enters the rage state.</summary>
    public void AccumulateAngryRecoverIntTotal(ulong uid, int value) => FindWritableStatistics(uid)?.angryRecoverIntTotal.Accumulate(value);

    public void AccumulateBeHitCount(ulong uid, int value)
    {
        AccumulatPlayerNum(ref uid);
        if (FindWritableStatistics(uid)?.beHitCount is not { } hits)
            return;
        hits.Accumulate(value);
        if (IsLocalPlayer(uid))
            GameLuaBridge.SelfBeHit(hits.value);
    }

    public void AccumulateRebornCount(ulong uid, int value)
    {
        if (FindWritableStatistics(uid)?.rebornCount is not { } rebirths)
            return;
        rebirths.Accumulate(value);
        if (IsLocalPlayer(uid))
            GameLuaBridge.SelfReborn(rebirths.value);
        m_TeamRebornNum++;
    }

    public long GetBeHitCount(ulong uid) => FindStatistics(GetControllingPlayerUid(uid))?.beHitCount.value ?? 0;
    public long GetBeHitAmount(ulong uid) => FindStatistics(GetControllingPlayerUid(uid))?.beHitAmount.value ?? 0;
    public long GetDeadCount(ulong uid) => FindStatistics(GetControllingPlayerUid(uid))?.deathCount.value ?? 0;
    /// <summary>Returns the number of hits that the player has landed.</summary>
    public long GetAttackCount(ulong uid) => FindStatistics(GetControllingPlayerUid(uid))?.attackCount.value ?? 0;
    public long GetHurtAmount(ulong uid) => FindStatistics(GetControllingPlayerUid(uid))?.hurtAmount.value ?? 0;
    /// <summary>Returns the damage that the player has dealt to bosses, excluding damage over time.</summary>
    public long GetHurtBossAmount(ulong uid) => FindStatistics(GetControllingPlayerUid(uid))?.hurtBossAmount.value ?? 0;
    public long GetCritCount(ulong uid) => FindStatistics(GetControllingPlayerUid(uid))?.critCount.value ?? 0;
    public long GetCritAmount(ulong uid) => FindStatistics(GetControllingPlayerUid(uid))?.critAmount.value ?? 0;
    public long GetBeCritCount(ulong uid) => FindStatistics(GetControllingPlayerUid(uid))?.beCritCount.value ?? 0;
    public long GetBeCritAmount(ulong uid) => FindStatistics(GetControllingPlayerUid(uid))?.beCritAmount.value ?? 0;
    public long GetBeMissCount(ulong uid) => FindStatistics(GetControllingPlayerUid(uid))?.beMissCount.value ?? 0;
    public long GetMissCount(ulong uid) => FindStatistics(GetControllingPlayerUid(uid))?.missCount.value ?? 0;
    /// <summary>Returns how many times the hero was revived with a revive coin. Revivals by scripts are not counted.</summary>
    public long GetRebornCount(ulong uid) => FindStatistics(uid)?.rebornCount.value ?? 0;
    /// <summary>Returns how long the hero was alive before it first became enraged, in ms. Returns 0 if the hero has not been enraged yet.</summary>
    public long GetAngryActivateSecTime(ulong uid) => FindStatistics(uid)?.activateTime.value ?? 0;
    public long GetAngryTimeIntTotal(ulong uid) => FindStatistics(uid)?.angryTimeIntTotal.value ?? 0;
    /// <summary>Returns the sum of the hero's rage regeneration rates, sampled each time the hero entered the rage state.</summary>
    public long GetAngryRecoverIntTotal(ulong uid) => FindStatistics(uid)?.angryRecoverIntTotal.value ?? 0;

    public List<PlayerStatistics> AllPlayers() => [.. players.Select(entry => entry.Value)];
    /// <summary>Returns the total number of revive coins used by all players.</summary>
    public int GetTeamRebornNum() => m_TeamRebornNum;
    /// <summary>Returns the total number of deaths of all players, including players who have left.</summary>
    internal int GetTotalDeadCount()
    {
        long deaths = 0;
        foreach (var (_, player) in players)
            deaths += player.deathCount.value;
        return (int)deaths;
    }

    public long GetAllHurtAmount() => GetTotalHurtAmount();
    public long GetTotalHurtAmount() => players.Sum(entry => entry.Value.hurtAmount.value);
    /// <summary>Returns the total damage that all players have dealt to bosses, excluding damage over time.</summary>
    public long GetTotalHurtBossAmount() => players.Sum(entry => entry.Value.hurtBossAmount.value);

    /// <summary>In tavern battles, replaces the uid of a character with the uid of the player who controls it.</summary>
    public void AccumulatPlayerNum(ref ulong uid) => uid = GetControllingPlayerUid(uid);

    /// <summary>Records the death of an entity. Returns false if the death was already recorded or the statistics are final.</summary>
    public bool AddDeadEntity(ulong uid)
    {
        if (uid == 0 || m_IsFinishStatistics || IsDeath(uid))
            return false;
        m_DeadEntityList.Add(uid);
        return true;
    }

    /// <summary>Returns the uids of all entities that have died, even if they were revived, in the order of their first deaths.</summary>
    public List<ulong> GetBattleDeadEntityList() => m_DeadEntityList;

    public bool IsDeath(ulong uid) => m_DeadEntityList.Contains(uid);

    /// <summary>Returns the duration of the battle in ms, or 0 if the battle has not ended yet.</summary>
    public int GetBattleTime() => m_BattleFinishTime - m_BattleStartTime;

    public int GetBattleStartTime() => m_BattleStartTime;

    /// <summary>Unused. The battle time is measured from the creation of this object.</summary>
    public void SetBattleStart() { }

    public void WinBattle() => m_IsWinBattle = true;
    public bool IsWinBattle() => m_IsWinBattle;

    /// <summary>Makes the statistics final. Later events do not change them.</summary>
    public void SetBattleFinish()
    {
        foreach (var player in BattlePlayerManager.Instance.GetAllPlayers())
            if (player.Data is { } data && FindWritableStatistics(data.Uid) is { } statistics)
                statistics.leftHpThousandths = GetLeftHpThousandths(player.Hero);
        (m_IsFinishStatistics, m_BattleFinishTime) = (true, BTimerManager.Instance.BTime);
    }

    public void Dispose()
    {
        foreach (var (_, player) in players)
            player.Dispose();
        players.Clear();
    }

    /// <summary>Returns the player who controls all characters of a team in a tavern battle.</summary>
    internal static BattlePlayer? FindControllingPlayer(List<BattlePlayer> roster, UNIT_CAMP camp)
    {
        var side = roster.FindAll(player => player.Data?.Camp == camp);
        return side.Find(player => player.Data?.Uid > TavernBattle.m_ControlRoleUidRange) ?? side.Find(player => player.IsMain);
    }

    private static int GetLeftHpThousandths(BattleHero? hero) =>
        hero != null && hero.IsAlive() && hero.Attr.GetMaxHp() > 0 ? (new FFactor(hero.Attr.HP, hero.Attr.GetMaxHp()) * 1000).integer : 0;

    private static bool IsLocalPlayer(ulong uid) => BattleMain.Instance.BattleScene?.MainActor?.GetUid() == uid;

    private ulong GetControllingPlayerUid(ulong uid) => _controllingPlayerUids.TryGetValue(uid, out ulong merged) ? merged : uid;
    private PlayerStatistics? FindStatistics(ulong uid) => players.TryGetValue(uid, out var player) ? player : null;

    /// <summary>Returns the statistics of a player, or null if there are none or the battle has ended.</summary>
    private PlayerStatistics? FindWritableStatistics(ulong uid) => m_IsFinishStatistics ? null : FindStatistics(uid);
}
