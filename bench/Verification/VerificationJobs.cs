using Frameward.LocalServer;
using Netprotocol;

/// <summary>Creates verification jobs for battles in levels of the sample game. The heroes are controlled by the AI, and no result is claimed.</summary>
public static class VerificationJobs
{
    private const int BossId = 1101;

    private static readonly string[] Party = ["Blade", "Lamplighter", "Veteran", "Lamplighter"];
    private static readonly int[] MonsterIds = [1001, 1002, 1003, 1004, 1005, 1001, 1006];
    private static readonly string[] SetupNames = ["Duel", "Undercroft", "Team", "Tavern"];

    /// <summary>
    /// Creates a battle of four heroes with pets against 40 monsters. High HP and a low attack of the monsters ensure that the fight never ends.
    /// </summary>
    public static BattleVerifyReqNet CreateLargeBattle(int seconds, uint seed = 1)
    {
        var info = CreateBattleInfo("Undercroft", seed);
        (info.LevelInfo.MonsterHpFactor, info.LevelInfo.MonsterAtkFactor) = (1_000_000, -990);
        info.PlayerList.Clear();
        info.PlayerList.Add(Party.Select(CreatePlayer));
        var room = info.LevelInfo.RoomInfos.Single(one => one.RoomId == info.LevelInfo.StartRoomId);
        var spawners = room.SceneInfo.NormalList.Last(phase => phase.EntityList.Any(entity => entity.MonsterGroupList.Count > 0)).EntityList;
        foreach (var wave in spawners.SelectMany(spawner => spawner.MonsterGroupList))
            wave.MonsterList.Clear();
        spawners[0].MonsterGroupList[0].MonsterList.Add(Enumerable.Range(0, 40).Select(CreateMonster));
        return CreateJob(info, seconds);
    }

    /// <summary>Creates a battle whose setup and random seed depend on the job number.</summary>
    public static BattleVerifyReqNet CreateMixedBattle(int number, int seconds) => number % (SetupNames.Length + 1) is var setupIndex && setupIndex == 0
        ? CreateLargeBattle(seconds, (uint)number)
        : CreateJob(CreateBattleInfo(SetupNames[setupIndex - 1], (uint)number), seconds);

    private static BattleInfo CreateBattleInfo(string setup, uint seed, string? hero = null) =>
        BattleInfoBuilder.Build(BattleSetup.Read(setup, SampleFiles.Read, hero), seed);

    private static BattlePlayerInfo CreatePlayer(string hero, int seat)
    {
        var player = CreateBattleInfo("Undercroft", 1, hero).PlayerList[0];
        player.Seat = seat;
        player.EntityBaseInfo.Uid = player.RoleBaseInfo.RoleId = BattleInfoBuilder.FirstRoleId + (ulong)seat;
        return player;
    }

    private static MonsterInfo CreateMonster(int number) =>
        new() { ConfigId = number == 0 ? BossId : MonsterIds[number % MonsterIds.Length], BaseInfo = new EntityBaseInfo { Uid = 2_000_000 + (ulong)number } };

    // Turns on the AI repeatedly, because countdowns and new rounds turn it off.
    private static BattleVerifyReqNet CreateJob(BattleInfo info, int seconds)
    {
        var record = new BattleRecordInfo { BattleUid = 1, BattleInfo = info, MaxFrameId = (uint)(seconds * 1000 / FrameSyncMgr.LogicFrameMs) };
        var toggleFrames = info.PlayerList.Where(player => player.BattleRobotInfo == null)
            .Select(player => new ToggleAIFrame { IsToggle = true }.ToPackage((uint)player.Seat, 0));
        for (uint frame = 150; frame < record.MaxFrameId; frame += 150)
            record.FrameList.Add(new FrameSyncRspNet { Id = frame, Package = { toggleFrames } });
        return new BattleVerifyReqNet { RecordInfo = record };
    }
}
