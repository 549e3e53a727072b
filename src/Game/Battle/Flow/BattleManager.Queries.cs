namespace Frameward.Game.Battle.Flow;

public partial class BattleManager
{
    public bool Is3v3Level() => BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.Qualifying3V3;

    /// <summary>The running battle of three against three, or null.</summary>
    public PVPBattle? Get3v3Battle() => Is3v3Level() ? BattleMain.Instance.Battle as PVPBattle : null;

    public bool IsFakeGuildBossBattle() =>
        BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.GuildDayFB && BattleMain.Instance.LevelData is { IsFakeGuildBoss: true };

    public bool IsTrainMustHit() => ClientPlayer.BattleType == BATTLE_TYPE.Train && BattleMain.Instance.Battle is TrainBattle { IsMustHit: true };

    /// <summary>How often the players' heroes have died in this battle.</summary>
    public int GetAllDeadCount() => 0;

    public bool IsPvpRecord() => m_BattleEntrance is RecordBattleEntrance && FrameSyncMgr.RecordPlayType == RecordPlayType.BattleRecord;
    public bool IsClientRecordMode() => m_BattleEntrance is RecordBattleEntrance && FrameSyncMgr.RecordPlayType == RecordPlayType.ClientRecord;
}
