using Netprotocol;

namespace Frameward.Game.Battle.Flow.Entrances;

/// <summary>Builds for local battles what a server would send.</summary>
public static partial class BattleFactory
{
    private const string TestHero = "Blade";

    /// <summary>The sample's first hero if it has the job, else a bare player of the job.</summary>
    public static BattlePlayerInfo CreateTestPlayerData(int jobId)
    {
        var player = HeroRecords.Load(TestHero) is { } hero && hero.RoleBaseInfo?.JobId == jobId
            ? hero
            : new BattlePlayerInfo { RoleBaseInfo = new BattleRoleBaseInfo { JobId = jobId, Level = 1 } };
        player.EntityBaseInfo = new EntityBaseInfo { PosInfo = new MapPosInfo() };
        return player;
    }
}
