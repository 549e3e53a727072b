using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Session;
using Frameward.Game.Battle.Units.Monsters;

namespace Frameward.Game.Battle.Levels;

// What the server wants to know while some kinds of level are fought: the bosses' HP and how far the party has come.
public partial class BattleLevel
{
    private const string BossHpTimer = "UploadBossHpNum";
    private const int BossHpPeriod = 10000, FullHp = 1000;

    private readonly List<BattleMonster> _reported = [];

    /// <summary>One client speaks for the party. A robot has none.</summary>
    private static bool IsReporter => BattlePlayerManager.Instance.IsSelfGiver;

    /// <summary>Starts the period of the reports of boss HP anew, in levels that have them.</summary>
    public void CheckNeedUpBossHp()
    {
        if (m_LevelData is not { ServerNeedUpBossHp: true } || m_CurScene == null)
            return;
        BTimerManager.Instance.Destroy(BossHpTimer);
        BTimerManager.Instance.AddLogicTimerRepeat(BossHpTimer, new FFactor(BossHpPeriod, 1), UploadBossHp);
    }

    public void UploadCurrentRoomInfoAndBossHPPer(bool isEnterBattle)
    {
        if (BattleMain.Instance.GetLevelType() is not (BATTLE_LEVEL_TYPE.Steam or BATTLE_LEVEL_TYPE.DarkFieldMaze or BATTLE_LEVEL_TYPE.INSTANCE_78))
            return;
        if (m_LevelData == null || !IsReporter)
            return;
        var boss = FindReportedMonster();
        int bossHpPer = boss == null ? FullHp : (int)((float)boss.Attr.HP / Math.Max(boss.Attr.GetMaxHp(), 1) * FullHp);
        NetLogicBattle.Instance.C2S_UploadBattleProgressReqNet(m_LevelData.count, CountRoomsToHere(m_LevelData), boss != null, bossHpPer, isEnterBattle);
    }

    private void UploadBossHp()
    {
        if (!IsReporter || FindReportedMonster() is not { } boss)
            return;
        NetLogicBattle.Instance.C2S_UploadBossHp(boss.Attr.HP, boss.Attr.GetMaxHp());
        UploadCurrentRoomInfoAndBossHPPer(false);
    }

    private BattleMonster? FindReportedMonster()
    {
        var first = m_CurScene?.GetUpHpMonsters(_reported) is [var monster, ..] ? monster : null;
        _reported.Clear();
        return first;
    }

    /// <summary>A room off the way to the right counts as its end.</summary>
    private int CountRoomsToHere(LevelData level)
    {
        var chain = level.GetRoomChain();
        int place = chain.FindIndex(room => room.ID == m_CurScene?.ID);
        return place < 0 ? chain.Count : place + 1;
    }
}
