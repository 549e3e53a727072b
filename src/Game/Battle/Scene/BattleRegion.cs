namespace Frameward.Game.Battle.Scene;

public partial class BattleRegion : BattleUnit
{
    public BattleRegionSyncData GetSyncData() => new();
}

public enum RegionTargetType
{
    All = 0,
    EnemyAll = 1,
    FriendAll = 2,
    FriendWithSelfSummon = 3,
}

public enum RegionActiveType
{
    CreateActive = 0,
    EnterActive = 1,
    EnterActiveOnce = 2,
}

public enum RegionLifeType
{
    CreateStart = 0,
    ActiveStart = 1,
}
