using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Units.Heroes;
using Frameward.Game.Shell.LuaHost;
using Newtonsoft.Json;

namespace Frameward.Game.Battle.Flow.Modes;

/// <summary>A battle against the monsters of a level.</summary>
/// <remarks>In the Dragon Conference mode, each round has one boss and its own time limit.</remarks>
public class PVEBattle : BaseBattle
{
    /// <summary>The time in ms that the level has to end the battle after the death animation of the last enemy.</summary>
    private const int VictoryDelayMs = 2000;

    /// <summary>The boss of each round of a dragon conference.</summary>
    private readonly List<LevelMonsterData> m_ListMonster = [];

    private bool m_IsDragonConference;
    private bool m_IsDeath;
    private int m_Round;
    private int m_UseTime;
    private int m_TotalPhases;
    /// <summary>The battle time in ms until which a level whose time is over can still be won.</summary>
    private int _victoryDeadline;
    /// <summary>The config id of the final boss of a Dragon Conference battle.</summary>
    private int m_TodaySChampionConfigID;

    /// <inheritdoc/>
    protected override bool IsBetweenRounds => m_IsDragonConference
        ? IsCountingDown || IsRoundBossDefeated() && GetBattleScene()?.AreAllEnemiesDefeated() == true
        : base.IsBetweenRounds;

    private bool IsSuccessful => m_Round >= m_TotalPhases && !m_IsDeath;

    /// <summary>Called when this client requests the end of a Dragon Conference battle. A player who gives up has lost the current round.</summary>
    public void SetQinglongFinish(BATTLE_FINISHTYPE result) => m_IsDeath |= result == BATTLE_FINISHTYPE.GiveUp;

    /// <summary>Returns the result and the duration in ms. The result is 0 after a lost Dragon Conference battle, otherwise 1.</summary>
    public (int Success, int Elapsed) GetBattleResult() => (IsSuccessful ? 1 : 0, BTimerManager.Instance.BTime - m_UseTime);

    /// <summary>Returns the config id of the final boss if the last round was reached and no round was lost, otherwise 0.</summary>
    public int GetTodaySChampion() => IsSuccessful ? m_TodaySChampionConfigID : 0;

    public override void StartBattle()
    {
        if (m_IsBattleStart)
            return;
        base.StartBattle();
        if (m_IsDragonConference)
            StartDragonConference();
    }

    /// <summary>Advances a Dragon Conference battle to the next round and restarts the round timer. Called before each round's countdown.</summary>
    public override void ActionCountDownTimeToDo()
    {
        if (!m_IsDragonConference)
            return;
        m_IsBattleTimeOver = false;
        m_Round++;
        m_BattlePastTime = BTimerManager.Instance.BTime;
    }

    public override void PlayerDead(BattleHero hero)
    {
        if (m_IsDragonConference)
            FinishBattleAfterLostRound();
        else
            base.PlayerDead(hero);
    }

    protected override void OnInit() => m_IsDragonConference = GetLevelType() == BATTLE_LEVEL_TYPE.DragonConference;

    protected override void OnBattleTimeOver()
    {
        if (m_IsDragonConference ? IsRoundBossDefeated() || GetBattleScene()?.AreAllEnemiesDefeated() != false : CanStillWin())
            m_IsBattleTimeOver = false; // check again in the next logic step, because more enemies can appear
        else if (m_IsDragonConference)
            FinishBattleAfterLostRound();
        else
            BattleManager.Instance.ReqFinishBattle(BATTLE_FINISHTYPE.Failure);
    }

    /// <summary>
    /// Returns whether the boss of the current Dragon Conference round has lost all HP, even if he is still falling. The next round starts with its countdown.
    /// </summary>
    private bool IsRoundBossDefeated()
    {
        if (m_Round < 1 || m_Round > m_ListMonster.Count)
            return false;
        var data = m_ListMonster[m_Round - 1];
        return GetBattleScene()?.GetAllMonster().Find(data, static (monster, data) => monster.monsterData == data) is { } boss
            ? boss.IsDead() || boss.IsReadyDead()
            : data.isDead; // the boss has not appeared yet, or his body has been removed
    }

    /// <summary>Returns whether the last enemies were defeated in time, although they are still dying or the level has not ended the battle yet.</summary>
    private bool CanStillWin()
    {
        if (GetBattleScene() is not { } scene || !scene.AreAllEnemiesDefeated())
            return false;
        int now = BTimerManager.Instance.BTime;
        if (scene.HasDyingEnemy())
            _victoryDeadline = now + VictoryDelayMs;
        return now < _victoryDeadline;
    }

    private void StartDragonConference()
    {
        m_UseTime = BTimerManager.Instance.BTime;
        foreach (var room in GetLevelData()?.GetAllRooms() ?? [])
        {
            m_TotalPhases = room.SceneData.normalPhases.Count;
            foreach (var (_, phase) in room.SceneData.normalPhases)
                if (phase.spawns is [var spawn, ..] && spawn.waves.SelectMany(wave => wave.GetAllMonsterInfo()).FirstOrDefault() is { } boss)
                    m_ListMonster.Add(boss);
        }
        GameLuaBridge.ShowPromotionViewWithData(JsonConvert.SerializeObject(m_ListMonster.ConvertAll(boss => (boss.uid.ToString(), boss.config.id))));
        m_TodaySChampionConfigID = GameLuaBridge.GetTodaySChampion();
    }

    private void FinishBattleAfterLostRound()
    {
        if (Outcome != null)
            return;
        // Makes GetBattleResult report a defeat, even though the battle itself ends in victory.
        m_IsDeath = true;
        BattleManager.Instance.ReqFinishBattle(BATTLE_FINISHTYPE.Win);
    }
}
