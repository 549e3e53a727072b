namespace Frameward.Game.Battle.Flow;

public partial class BattleManager
{
    public bool Is3v3Level() => BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.Qualifying3V3;
    public bool IsDragonConferenceLevel() => BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.DragonConference;

    /// <summary>The running battle of three against three, or null.</summary>
    public PVPBattle? Get3v3Battle() => Is3v3Level() ? BattleMain.Instance.Battle as PVPBattle : null;

    public bool IsFakeGuildBossBattle() =>
        BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.GuildDayFB && BattleMain.Instance.LevelData is { IsFakeGuildBoss: true };

    public bool IsTrainMustHit() => ClientPlayer.BattleType == BATTLE_TYPE.Train && BattleMain.Instance.Battle is TrainBattle { IsMustHit: true };
    public bool IsTrainBreakHit() => ClientPlayer.BattleType == BATTLE_TYPE.Train && BattleMain.Instance.Battle is TrainBattle { IsBreakHurt: true };

    /// <summary>How often the players' heroes have died in this battle.</summary>
    public int GetAllDeadCount() => 0;

    public bool IsPvpRecord() => m_BattleEntrance is RecordBattleEntrance && FrameSyncMgr.RecordPlayType == RecordPlayType.BattleRecord;
    public bool IsClientRecordMode() => m_BattleEntrance is RecordBattleEntrance && FrameSyncMgr.RecordPlayType == RecordPlayType.ClientRecord;

    public bool IsCindralLevel() => BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.Cindral;
    public bool IsSelfTrain() => BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.SelfTrain;

    /// <summary>The share of a kind of attributes that counts in this week of the league.</summary>
    public FFactor GetRankWeekAttrDis(LeagueWeekAttrDisType type) => BattleMain.Instance.LevelData?.GetRankAttrDisValue(type) ?? FFactor.one;

    public bool HasRankWeekAttrDis(LeagueWeekAttrDisType type) => BattleMain.Instance.LevelData?.HasRankAttrDis(type) ?? false;

    /// <summary>Whether an attribute is one of those that the discount of heart sources spares.</summary>
    public bool IsContainsAttributes(int mainType, int subType)
    {
        foreach (var spared in DataManager.GetContainer<BattleGlobalsConfig>().Global.commFoundation3s ?? [])
            if (spared.minType == mainType && spared.subType == subType)
                return true;
        return false;
    }
}
