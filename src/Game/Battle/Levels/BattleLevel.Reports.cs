using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Session;
using Frameward.Game.Battle.Units.Monsters;

namespace Frameward.Game.Battle.Levels;

// What the server wants to know while some kinds of level are fought: the bosses' HP and how far the party has come.
public partial class BattleLevel
{
    private const string BossHpTimerName = "UploadBossHpNum";
    private const int BossHpIntervalMs = 10000, FullHpThousandths = 1000;

    private readonly List<BattleMonster> _reportedMonsters = [];

    /// <summary>One client speaks for the party. A robot has none.</summary>
    private static bool IsReporter => BattlePlayerManager.Instance.IsLocalPlayerBuffSender;

    /// <summary>Starts the period of the reports of boss HP anew, in levels that have them.</summary>
    public void CheckNeedUpBossHp()
    {
        if (m_LevelData is not { ServerNeedUpBossHp: true } || m_CurScene == null)
            return;
        BTimerManager.Instance.Destroy(BossHpTimerName);
        BTimerManager.Instance.AddLogicTimerRepeat(BossHpTimerName, new FFactor(BossHpIntervalMs, 1), UploadBossHp);
    }

    public void UploadCurrentRoomInfoAndBossHPPer(bool isEnterBattle)
    {
        if (BattleMain.Instance.GetLevelType() is not (BATTLE_LEVEL_TYPE.Steam or BATTLE_LEVEL_TYPE.DarkFieldMaze or BATTLE_LEVEL_TYPE.INSTANCE_78))
            return;
        if (m_LevelData == null || !IsReporter)
            return;
        var boss = FindReportedMonster();
        int bossHpPer = boss == null ? FullHpThousandths : (int)((float)boss.Attr.HP / Math.Max(boss.Attr.GetMaxHp(), 1) * FullHpThousandths);
        NetLogicBattle.Instance.C2S_UploadBattleProgressReqNet(m_LevelData.count, GetCurrentRoomNumber(m_LevelData), boss != null, bossHpPer, isEnterBattle);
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
        var first = m_CurScene?.GetUpHpMonsters(_reportedMonsters) is [var monster, ..] ? monster : null;
        _reportedMonsters.Clear();
        return first;
    }

    /// <summary>A room off the way to the right counts as its end.</summary>
    private int GetCurrentRoomNumber(LevelData level)
    {
        var rooms = level.GetRoomsFromStart();
        int index = rooms.FindIndex(room => room.ID == m_CurScene?.ID);
        return index < 0 ? rooms.Count : index + 1;
    }
}
