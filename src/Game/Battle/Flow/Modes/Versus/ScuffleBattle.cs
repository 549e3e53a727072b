using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Units.Heroes;

namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>A 3v3 battle in which one player of each team fights at a time. The waiting players vote on which team receives a buff.</summary>
public sealed partial class ScuffleBattle : TeamBattle
{
    private readonly List<BattlePlayer> m_ListHeroLeave = [];
    private readonly Dictionary<ulong, int> m_DicKillNum = [];
    private Dictionary<ulong, bool>? m_DicIsOwnSideHurtMax;

    public bool GetIsOffline(BattlePlayer player) => m_ListHeroLeave.Contains(player);
    public int GetKillNum(ulong uid) => m_DicKillNum.GetValueOrDefault(uid);

    /// <summary>
    /// Returns 1 if the player has dealt the most damage in their team, otherwise 0. The values are calculated on the first call and then cached.
    /// </summary>
    public int GetIsOwnSideHurtMax(ulong uid) => (m_DicIsOwnSideHurtMax ??= GetIsTopDamageDealerByUid()).GetValueOrDefault(uid) ? 1 : 0;

    /// <summary>Called when a player leaves. A fighting hero is removed immediately. A waiting hero dies when its round starts.</summary>
    public void OnPlayerLeave3v3(BattlePlayer player)
    {
        m_ListHeroLeave.Add(player);
        if (!PlayerIsInBattle(player))
            return;
        LogicEventDispatcher.Instance.SendLogicEvent(LOGICEVENT_TYPE.PlayerLevelBattle, player.Data!.Uid);
        RemoveDefeatedFightersAndCheckRoundEnd(player.Hero);
    }

    public override void UpdateLogic(int delta)
    {
        base.UpdateLogic(delta);
        UpdateLogic3v3(delta);
    }

    public override void Dispose3v3()
    {
        base.Dispose3v3();
        m_ListHeroLeave.Clear();
        m_ListBuffs.Clear();
        m_ListBuffWeight.Clear();
        m_DicGetSupportNum.Clear();
        m_DicGetBuffNum.Clear();
        m_DicKillNum.Clear();
        m_DicIsOwnSideHurtMax = null;
    }

    internal override void RemovePlayer(BattlePlayer player) => OnPlayerLeave3v3(player);

    protected override void OnInit()
    {
        base.OnInit();
        InitSupportVote();
    }

    /// <summary>Called before each round, when the next fighters have been chosen.</summary>
    protected override void OnCreatePlayersFinished()
    {
        base.OnCreatePlayersFinished();
        m_SelfInBattle = m_ListSceneRed.Exists(IsLocalPlayer) || m_ListSceneBlue.Exists(IsLocalPlayer);
    }

    protected override void SetBattleStart()
    {
        base.SetBattleStart();
        ResetTime();
        if (!m_IsInBattle)
            return;
        foreach (var hero in SceneHeroes)
            if (m_ListHeroLeave.Exists(player => player.Hero == hero))
                hero.Dead(false);
    }

    protected override void RecordKnockouts(BattleHero[] defeated) => Array.ForEach(defeated, AddKillNum);

    protected override void OnRoundEnded()
    {
        base.OnRoundEnded();
        HideSupportBuff();
        ResetTime();
    }

    protected override PlayerBattleResult CreatePlayerResult(BattlePlayer player)
    {
        var result = base.CreatePlayerResult(player);
        result.m_IsOffline = GetIsOffline(player);
        foreach (var rank in m_BattleStatistics?.GetScoreRankByPlayer(player) ?? [])
        {
            if (Array.Find(GlobalConfig.scuffleScroes ?? [], entry => entry.type == rank.rankType) is not { } scoring)
                continue;
            switch ((RANK_CONDITION)rank.rankType)
            {
                case RANK_CONDITION.OwnSideHurtMax when m_DicIsOwnSideHurtMax?.GetValueOrDefault(player.Data!.Uid) == true:
                    result.m_iMaxHurtScore = scoring.score;
                    break;
                // Despite their names, m_iGetBuffScore and m_iKillScore are counts.
                case RANK_CONDITION.GetBuffNum:
                    result.m_iGetBuffScore = (int)rank.rankValue;
                    break;
                case RANK_CONDITION.KillNum:
                    result.m_iKillScore = (int)rank.rankValue;
                    break;
            }
        }
        return result;
    }

    private void AddKillNum(BattleHero defeated)
    {
        var winners = defeated.PlayerData?.Camp switch
        {
            UNIT_CAMP.Enemy => m_ListSceneRed,
            UNIT_CAMP.Hero => m_ListSceneBlue,
            _ => [],
        };
        foreach (var hero in winners)
            m_DicKillNum[hero.GetUid()] = GetKillNum(hero.GetUid()) + 1;
    }

    /// <summary>Maps the uid of each player to whether the player dealt the most damage in their team.</summary>
    private Dictionary<ulong, bool> GetIsTopDamageDealerByUid()
    {
        var leaders = new Dictionary<ulong, bool>();
        foreach (var team in PlayerManager.GetAllPlayers().GroupBy(IsOnRedTeam, player => player.Data!.Uid))
        {
            ulong leader = team.MaxBy(GetHurtAmount);
            foreach (ulong uid in team)
                leaders[uid] = uid == leader && GetHurtAmount(uid) > 0;
        }
        return leaders;
    }
}
