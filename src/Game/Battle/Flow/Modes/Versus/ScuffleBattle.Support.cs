using Frameward.Game.Battle.Buffs;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.Game.Battle.Flow.Modes;

// Lets waiting players vote on which team receives a buff. Each vote has four stages: announcement, voting, result and pause.
public sealed partial class ScuffleBattle
{
    private const int NoWinner = 0, RedWins = 1, BlueWins = 2;

    /// <summary>Added to displayed times. The UI rounds down to whole seconds and would otherwise show 0 too early.</summary>
    private const int RoundUpOffsetMs = 999;

    private readonly List<int> m_ListBuffs = [], m_ListBuffWeight = [];
    private readonly Dictionary<UNIT_CAMP, int> m_DicGetSupportNum = [], m_DicGetBuffNum = [];

    // The vote timers, in ms. Fields ending in "Init" contain the configured duration, the others the remaining time.

    /// <summary>The delay from the start of a round until its first vote is announced.</summary>
    private int m_BattleStartHowlongToSupportInit, m_BattleStartHowlongToSupport;
    private int m_WillSupportTimeInit, m_WillSupportTime;
    private int m_SupporttingTimeInit, m_SupporttingTime;
    private int m_SupportOverTimeInit, m_SupportOverTime;
    private int m_SupportLoopTimeInit, m_SupportLoopTime;

    private int m_CurrentSupportBuffId;
    private int m_OnceSupportUp, m_SupportMaxValue;
    private bool m_CurrentAddBuffOver;

    /// <summary>Whether the local player is currently fighting rather than waiting. Only waiting players see the vote on which team receives a buff.</summary>
    private bool m_SelfInBattle;

    /// <summary>
    /// Called when a player votes for their team. Moves points from the opposing team to the player's team. The points determine which team receives a buff.
    /// </summary>
    public void GroupPvpSupport(int seat)
    {
        if (m_CurrentAddBuffOver || PlayerManager.GetPlayerBySeat(seat) is not { } voter)
            return;
        int redVotes = IsOnRedTeam(voter) ? m_OnceSupportUp : -m_OnceSupportUp;
        int red = m_DicGetSupportNum[UNIT_CAMP.Hero] += redVotes;
        int blue = m_DicGetSupportNum[UNIT_CAMP.Enemy] -= redVotes;
        if (!m_SelfInBattle)
            GameLuaBridge.GetOtherSupport((float)red / Math.Max(m_SupportMaxValue, 1));
        // Neither team can win a buff before the first vote has started.
        if (m_BattleStartHowlongToSupport > 0)
            return;
        if (red >= m_SupportMaxValue)
            SnatchBuffResult(RedWins);
        else if (blue >= m_SupportMaxValue)
            SnatchBuffResult(BlueWins);
    }

    public int OwnSideGetBuffNum(UNIT_CAMP camp) => m_DicGetBuffNum.GetValueOrDefault(camp);

    private void InitSupportVote()
    {
        var global = GlobalConfig;
        m_BattleStartHowlongToSupportInit = global.scuffleBuffBegin;
        (m_WillSupportTimeInit, m_SupporttingTimeInit) = (global.scuffleBuffStart, global.scuffleBuff);
        (m_SupportOverTimeInit, m_SupportLoopTimeInit) = (global.scuffleBuffEnd, global.scuffleBuffWait);
        (m_OnceSupportUp, m_SupportMaxValue) = (global.scuffleClickVal, global.scuffleFullVal);
        foreach (var candidate in global.scuffleRandomBuffs ?? [])
        {
            m_ListBuffs.Add(candidate.buff);
            m_ListBuffWeight.Add(candidate.weight);
        }
        m_DicGetBuffNum[UNIT_CAMP.Hero] = m_DicGetBuffNum[UNIT_CAMP.Enemy] = 0;
        ResetTime();
    }

    /// <summary>Resets the vote for a buff and its timers.</summary>
    private void ResetTime()
    {
        m_WillSupportTime = m_SupporttingTime = m_SupportOverTime = m_SupportLoopTime = 0;
        m_BattleStartHowlongToSupport = m_BattleStartHowlongToSupportInit;
        ClearVotes();
    }

    private void ClearVotes() => m_DicGetSupportNum[UNIT_CAMP.Hero] = m_DicGetSupportNum[UNIT_CAMP.Enemy] = 0;

    /// <summary>Updates the timers of the vote in which waiting players decide which team receives a buff.</summary>
    private void UpdateLogic3v3(int delta)
    {
        if (!m_IsInBattle)
            return;
        if (TickAndCheckExpired(ref m_BattleStartHowlongToSupport, delta))
            StartSupportVote();
        if (TickAndCheckExpired(ref m_WillSupportTime, delta))
        {
            m_SupporttingTime = m_SupporttingTimeInit;
            if (!m_SelfInBattle)
                GameLuaBridge.StartSupportBuff(m_SupporttingTimeInit + RoundUpOffsetMs);
        }
        if (TickAndCheckExpired(ref m_SupporttingTime, delta))
            SnatchBuffResult(GetSnatchBuffResult());
        if (TickAndCheckExpired(ref m_SupportOverTime, delta))
        {
            m_SupportLoopTime = m_SupportLoopTimeInit;
            HideSupportBuff();
        }
        if (TickAndCheckExpired(ref m_SupportLoopTime, delta))
            StartSupportVote();
    }

    private static bool TickAndCheckExpired(ref int time, int delta) => time > 0 && (time -= delta) < 1;

    private void StartSupportVote()
    {
        m_CurrentAddBuffOver = false;
        ClearVotes();
        m_CurrentSupportBuffId = GetRandomBuff();
        m_WillSupportTime = m_WillSupportTimeInit;
        ShowSupportBuff();
    }

    private void ShowSupportBuff()
    {
        if (!m_SelfInBattle)
            GameLuaBridge.ShowSupportBuff(m_CurrentSupportBuffId, m_WillSupportTimeInit + RoundUpOffsetMs, (int)m_campSelf);
    }

    /// <summary>Hides the buff vote that is shown to waiting players.</summary>
    private void HideSupportBuff()
    {
        if (!m_SelfInBattle)
            GameLuaBridge.HideSupportBuff();
    }

    private int GetRandomBuff() => BattleRandom.RandomWeight(m_ListBuffWeight) is >= 0 and var index && index < m_ListBuffs.Count ? m_ListBuffs[index] : 0;

    private int GetSnatchBuffResult() => (m_DicGetSupportNum[UNIT_CAMP.Hero] - m_DicGetSupportNum[UNIT_CAMP.Enemy]) switch
    {
        > 0 => RedWins,
        < 0 => BlueWins,
        _ => NoWinner,
    };

    private void SnatchBuffResult(int result)
    {
        if (m_CurrentAddBuffOver)
            return;
        (m_CurrentAddBuffOver, m_SupporttingTime, m_SupportOverTime) = (true, 0, m_SupportOverTimeInit);
        int time = result switch
        {
            RedWins => AddSupportBuffAndGetTimeLeft(UNIT_CAMP.Hero, m_ListSceneRed),
            BlueWins => AddSupportBuffAndGetTimeLeft(UNIT_CAMP.Enemy, m_ListSceneBlue),
            _ => 0,
        };
        if (DataManager.GetContainer<BuffsConfig>().GetData(m_CurrentSupportBuffId, 0) != null)
            GameLuaBridge.SnatchBuffResult(result, m_CurrentSupportBuffId, time, m_SelfInBattle);
    }

    /// <summary>Adds the support buff to the fighting heroes of a team. Returns the remaining duration of the first hero's buff in ms.</summary>
    private int AddSupportBuffAndGetTimeLeft(UNIT_CAMP camp, List<BattleHero> fighters)
    {
        m_DicGetBuffNum[camp]++;
        for (int i = 0; i < fighters.Count; i++)
            BuffControl.TryAddBuff(m_CurrentSupportBuffId, 0, 0, fighters[i], fighters[i], false, null);
        return fighters is [var first, ..] ? first.BuffController.GetBuffWithId(m_CurrentSupportBuffId)?.TimeLeft ?? 0 : 0;
    }
}
