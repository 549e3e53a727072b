using Netprotocol;

namespace Frameward.Game.Battle.Flow.Entrances;

/// <summary>Builds for local battles what a server would send.</summary>
public static partial class BattleFactory
{
    private const int TestPet = 1;

    /// <summary>A player of a job, with its pet.</summary>
    public static BattlePlayerInfo CreateTestPlayerData(int jobId)
    {
        var player = new BattlePlayerInfo
        {
            RoleBaseInfo = new BattleRoleBaseInfo { JobId = jobId, Name = "Ren", Level = 1 },
            EntityBaseInfo = new EntityBaseInfo { PosInfo = new MapPosInfo() },
        };
        if (DataManager.GetContainer<PetsConfig>().GetData(TestPet) == null)
            return player;
        player.Pets.Add(new PetBaseInfo { Uid = 1, ConfigID = TestPet, Lv = 1 });
        player.FollowPet = 1;
        return player;
    }
}
