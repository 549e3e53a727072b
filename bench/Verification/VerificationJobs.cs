using Frameward.LocalServer;
using Netprotocol;

/// <summary>Jobs on the sample's levels, in which the heroes fight by themselves and nothing is claimed.</summary>
public static class VerificationJobs
{
    private const int Warden = 1101;

    private static readonly string[] Party = ["Blade", "Lamplighter", "Veteran", "Lamplighter"];
    private static readonly int[] Kinds = [1001, 1002, 1003, 1004, 1005, 1001, 1006];
    private static readonly string[] Setups = ["Duel", "Undercroft", "Team", "Tavern"];

    /// <summary>Four heroes with pets against 40 monsters, who are too tough to fall and too weak to win.</summary>
    public static BattleVerifyReqNet Brawl(int seconds, uint seed = 1)
    {
        var info = Describe("Undercroft", seed);
        (info.LevelInfo.MonsterHpFactor, info.LevelInfo.MonsterAtkFactor) = (1_000_000, -990);
        info.PlayerList.Clear();
        info.PlayerList.Add(Party.Select(Player));
        var room = info.LevelInfo.RoomInfos.Single(one => one.RoomId == info.LevelInfo.StartRoomId);
        var spawners = room.SceneInfo.NormalList[^1].EntityList;
        foreach (var wave in spawners.SelectMany(spawner => spawner.MonsterGroupList))
            wave.MonsterList.Clear();
        spawners[0].MonsterGroupList[0].MonsterList.Add(Enumerable.Range(0, 40).Select(Monster));
        return Job(info, seconds);
    }

    /// <summary>Every kind of battle in turn, each with a seed of its own.</summary>
    public static BattleVerifyReqNet Mixed(int number, int seconds) => number % (Setups.Length + 1) is var turn && turn == 0
        ? Brawl(seconds, (uint)number)
        : Job(Describe(Setups[turn - 1], (uint)number), seconds);

    private static BattleInfo Describe(string setup, uint seed, string? hero = null) =>
        BattleBuilder.Build(BattleSetup.Read(setup, SampleFiles.Read, hero), seed);

    private static BattlePlayerInfo Player(string hero, int seat)
    {
        var player = Describe("Undercroft", 1, hero).PlayerList[0];
        player.Seat = seat;
        player.EntityBaseInfo.Uid = player.RoleBaseInfo.RoleId = BattleBuilder.FirstRoleId + (ulong)seat;
        return player;
    }

    private static MonsterInfo Monster(int number) =>
        new() { ConfigId = number == 0 ? Warden : Kinds[number % Kinds.Length], BaseInfo = new EntityBaseInfo { Uid = 2_000_000 + (ulong)number } };

    // The switch comes again and again, since count-downs and new rounds turn it off.
    private static BattleVerifyReqNet Job(BattleInfo info, int seconds)
    {
        var record = new BattleRecordInfo { BattleUid = 1, BattleInfo = info, MaxFrameId = (uint)(seconds * 1000 / FrameSyncMgr.LogicFrameMs) };
        var switches = info.PlayerList.Where(player => player.BattleRobotInfo == null)
            .Select(player => new ToggleAIFrame { IsToggle = true }.ToPackage((uint)player.Seat, 0));
        for (uint frame = 150; frame < record.MaxFrameId; frame += 150)
            record.FrameList.Add(new FrameSyncRspNet { Id = frame, Package = { switches } });
        return new BattleVerifyReqNet { RecordInfo = record };
    }
}
