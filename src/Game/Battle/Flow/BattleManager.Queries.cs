namespace Frameward.Game.Battle.Flow;

public partial class BattleManager
{
    /// <summary>The running battle of three against three, or null.</summary>
    public PVPBattle? Get3v3Battle() => null;

    public bool IsFakeGuildBossBattle() =>
        BattleMain.Instance.GetLevelType() == BATTLE_LEVEL_TYPE.GuildDayFB && BattleMain.Instance.LevelData is { IsFakeGuildBoss: true };

    public bool IsTrainMustHit() => ClientPlayer.BattleType == BATTLE_TYPE.Train && BattleMain.Instance.Battle is TrainBattle { IsMustHit: true };

    /// <summary>A replayed battle whose end has come.</summary>
    public bool IsReplayOver() => false;
}
