using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Players;
using Frameward.Game.Battle.Session;
using Frameward.Game.Battle.Units.Monsters;

namespace Frameward.Game.Battle.Levels;

// Reports the boss HP and the party's progress to the server in levels that require it.
public partial class BattleLevel
{
    private const string BossHpReportTimerName = "UploadBossHpNum";
    private const int BossHpReportIntervalMs = 10000, FullHpInThousandths = 1000;

    private readonly List<BattleMonster> _monsterBuffer = [];

    /// <summary>Whether this client sends the reports. Only one client in the party does this.</summary>
    private static bool IsReportingClient => BattlePlayerManager.Instance.IsScriptCommandSender;

    /// <summary>Starts or restarts the periodic boss HP reports. Does nothing if the level does not require them.</summary>
    public void CheckNeedUpBossHp()
    {
        if (m_LevelData is not { ServerNeedUpBossHp: true } || m_CurScene == null)
            return;
        BTimerManager.Instance.Destroy(BossHpReportTimerName);
        BTimerManager.Instance.AddLogicTimerRepeat(BossHpReportTimerName, new FFactor(BossHpReportIntervalMs, 1), UploadBossHpAndProgress);
    }

    /// <summary>
    /// Reports the number of rooms, the current room and the boss HP to the server. If isEnterBattle is true, also requests the other team's progress.
    /// </summary>
    public void UploadCurrentRoomInfoAndBossHPPer(bool isEnterBattle)
    {
        if (BattleMain.Instance.GetLevelType() is not (BATTLE_LEVEL_TYPE.Steam or BATTLE_LEVEL_TYPE.DarkFieldMaze or BATTLE_LEVEL_TYPE.INSTANCE_78))
            return;
        if (m_LevelData == null || !IsReportingClient)
            return;
        var boss = FindMonsterForHpReport();
        int bossHpPer = boss == null ? FullHpInThousandths : (int)((float)boss.Attr.HP / Math.Max(boss.Attr.GetMaxHp(), 1) * FullHpInThousandths);
        NetLogicBattle.Instance.C2S_UploadBattleProgressReqNet(m_LevelData.count, GetCurrentRoomNumber(m_LevelData), boss != null, bossHpPer, isEnterBattle);
    }

    private void UploadBossHpAndProgress()
    {
        if (!IsReportingClient || FindMonsterForHpReport() is not { } boss)
            return;
        NetLogicBattle.Instance.C2S_UploadBossHp(boss.Attr.HP, boss.Attr.GetMaxHp());
        UploadCurrentRoomInfoAndBossHPPer(false);
    }

    private BattleMonster? FindMonsterForHpReport()
    {
        var first = m_CurScene?.GetUpHpMonsters(_monsterBuffer) is [var monster, ..] ? monster : null;
        _monsterBuffer.Clear();
        return first;
    }

    /// <summary>
    /// Returns the 1-based index of the current room in <see cref="LevelData.GetRoomsRightwardFromStart"/>. If the list does not contain the room, returns the
    /// index of the last room.
    /// </summary>
    private int GetCurrentRoomNumber(LevelData level)
    {
        var rooms = level.GetRoomsRightwardFromStart();
        int index = rooms.FindIndex(room => room.ID == m_CurScene?.ID);
        return index < 0 ? rooms.Count : index + 1;
    }
}
