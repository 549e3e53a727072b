/*
 * Checks how level and region objects turn server messages into game state. The level tests build
 * a BattleInfo, by hand or by cloning the one an Arena leaves in ClientPlayer, pass it to
 * LevelData and inspect the rooms, buffs or exception that result. The region test needs no arena
 * and calls Init directly.
 */
using Netprotocol;

namespace Frameward.Game.Tests.Battle.Levels;

public class LevelDataTests
{
    [Fact]
    public void LevelReadsRoomsAndBuffsFromServerData()
    {
        var arena = new Arena();
        var level = new LevelData(new BattleInfo
        {
            LevelInfo = new BattleLevelInfo
            {
                RoomConfig = "Room_Causeway",
                StartRoomId = 10002,
                RoomInfos = { CreateRoomInfo(10003, "Gate", BattleSceneType.Boss), CreateRoomInfo(10002, "Bridge", BattleSceneType.Normal) },
                BuffList = { new BattleBuffInfo { AttachType = 2, BuffId = 5, Count = 3 }, new BattleBuffInfo { AttachType = 9, BuffId = 6, Count = 1 } },
            },
        });
        // GetAllRooms keeps the server's order, while the rightward walk begins at StartRoomId, so
        // 10002 comes first there.
        Assert.Equal([10003, 10002], level.GetAllRooms().Select(room => room.ID));
        Assert.Equal([10002, 10003], level.GetRoomsRightwardFromStart().Select(room => room.ID));
        Assert.Null(level.GetRoomData(10002)!.Left);
        // Count repeats a buff id: Count 3 of buff 5 gives 5, 5, 5. The AttachType 9 entry adds
        // nothing to this list.
        Assert.Equal([5, 5, 5], level.ServerBossBuffList);
        var gate = level.GetRoomData(10003)!.SceneData;
        Assert.Equal((1, 0), (gate.bossPhases.Count, gate.normalPhases.Count));

        level.SetCurRoomData(10003);
        level.SetCurRoomData(10002);
        // Room 10003 lies to the right of 10002, so going back to 10002 means arriving from the
        // right.
        Assert.Equal((10003, LevelScenePortalDirType.Right), (level.last!.ID, level.come));
        Assert.Empty(arena.Errors);
    }

    [Fact]
    public void LevelRejectsExcessiveServerData()
    {
        var largeGroup = new MonsterGroupInfo { MonsterList = { Enumerable.Repeat(new MonsterInfo { ConfigId = 1001 }, 301) } };
        (string What, Action<BattleInfo> Exceed)[] cases =
        [
            ("players", info => info.PlayerList.Add(Enumerable.Repeat(info.PlayerList[0], 64))),
            ("buffs", info => info.LevelInfo.BuffList.Add(Enumerable.Repeat(new BattleBuffInfo { AttachType = 4, BuffId = 1002, Count = 50 }, 21))),
            ("monsters", info => info.LevelInfo.RoomInfos[0].SceneInfo.NormalList[0].EntityList.Add(
                new BattleEntityInfo { MonsterGroupList = { largeGroup } })),
        ];
        _ = new Arena();
        var validInfo = ClientPlayer.BattleLevelInfo!;
        foreach (var (what, exceed) in cases)
        {
            // Each case spoils its own clone, so only one limit is exceeded and the message must
            // name that one.
            var info = validInfo.Clone();
            exceed(info);
            Assert.Contains(what, Assert.Throws<InvalidDataException>(() => new LevelData(info)).Message);
        }
    }

    /// <summary>
    /// Speeds are divided by 1000 and floored: -500 is -0.5 and becomes -1, where integer division
    /// would give 0.
    /// </summary>
    [Theory]
    [InlineData(2500, 2)]
    [InlineData(-500, -1)]
    public void RegionGrowthSpeedIsRoundedDown(int shapeSpeed, int growth)
    {
        var region = new LevelRegionData();
        region.Init(new SceneRegionConfig { shapeParams = [3], shapeSpeed = shapeSpeed }, default, default);
        Assert.Equal((3f, growth), (region.radius, region.sizeChangeSpeed));
    }

    /// <summary>
    /// Both phase lists are filled whatever the type, so the type alone decides which one LevelData
    /// loads.
    /// </summary>
    private static BattleRoomInfo CreateRoomInfo(int id, string name, BattleSceneType type) => new()
    {
        RoomId = id,
        SceneInfo = new BattleSceneInfo
        {
            SceneConfig = "Scene_Causeway" + name,
            SceneType = type,
            NormalPhaseGroupId = 1,
            NormalList = { new BattlePhaseInfo { Id = 1 } },
            BossList = { new BattlePhaseInfo { Id = 1 } },
        },
    };
}
