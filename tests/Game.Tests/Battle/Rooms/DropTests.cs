using Netprotocol;

namespace Frameward.Game.Tests.Battle.Rooms;

/// <summary>Tests which drops are created and where they land. Also tests that each drop is only collected once.</summary>
public class DropTests
{
    private const int ItemDropType = 1, EquipDropType = 2, CoinDropType = 3, FashionDropType = 4, BarkItemId = 4, BarklingMonsterId = 1001;
    private const ulong Uid = 77;

    private readonly TestScriptHost _host = new SceneObject("Application").Add<TestScriptHost>();
    private readonly Arena _arena = new();

    public DropTests() => _host.CreateLua().DoString("CsharpBridge.PickUpItem = note");

    private List<BattleDrop> Drops => _arena.Scene.GetAllDrops();

    [Fact]
    public void DropsCanBePickedUpAfterLanding()
    {
        var monster = _arena.CreateMonster(BarklingMonsterId, 15);
        AddServerDrop(monster.GetUid(), CreateDropInfo(ItemDropType, BarkItemId, 3));
        AddServerDrop(monster.GetUid(), CreateDropInfo(CoinDropType, 1, 20));
        monster.ForceKill();
        Assert.True(_arena.RunStepsUntil(() => Drops.Count == 2));
        Assert.Equal(monster.EntityIndex + 1, _arena.CreateMonster(BarklingMonsterId, 28).EntityIndex);

        var bark = Drops[0];
        Assert.False(bark.OnTrigger(bark.Root.WorldPosition));
        RunFrames(0.9);
        Assert.True(Vec3.Distance(bark.targetPos, bark.Root.WorldPosition) < 0.001f);
        Assert.Equal((true, false), (bark.OnTrigger(bark.targetPos + Vec3.Up * 0.99f), bark.OnTrigger(bark.targetPos + Vec3.Up * 1.01f)));

        Drops[1].Root.WorldPosition = new Vec3(25, 0, 0);
        _arena.Hero.ForceSetPosition(new FVector3(bark.targetPos), true);
        _arena.RunSteps(3);
        Assert.Equal("1 4 3", _host.TakeRecordedCalls());
        Assert.Single(Drops);
    }

    [Fact]
    public void DropCollectedBeforeLandingIsCountedOnce()
    {
        AddServerDrop(Uid, CreateDropInfo(ItemDropType, BarkItemId, 1));
        _arena.Scene.CheckDropEnable(Uid, _arena.Hero.GetPosition());
        _arena.Scene.AllDropFly();
        RunFrames(0.9);
        _arena.Scene.AllDropFly();
        _arena.RunSteps(2);

        Assert.Equal("1 4 1", _host.TakeRecordedCalls());
        Assert.Empty(Drops);
    }

    [Fact]
    public void LeavingRoomCollectsEarnedDrops()
    {
        var countedMonster = _arena.CreateMonster(BarklingMonsterId, 15);
        var lateMonster = _arena.CreateMonster(BarklingMonsterId, 20);
        AddServerDrop(countedMonster.GetUid(), CreateDropInfo(ItemDropType, BarkItemId, 3));
        AddServerDrop(lateMonster.GetUid(), CreateDropInfo(CoinDropType, 1, 20));
        countedMonster.ForceKill();
        BattleMain.Instance.Statistics!.SetBattleFinish();
        lateMonster.ForceKill();
        _arena.RunSteps();
        Assert.Empty(Drops);

        _arena.Scene.OnExit();
        RunFrames(3);
        Assert.Equal("1 4 3", _host.TakeRecordedCalls());
        Assert.Empty(_arena.Scene.RegionNode!.Children); // the room is no longer updated, so nothing else would remove the drop
    }

    [Fact]
    public void RequiredMonsterDropsItemsOnlyAfterServerConfirmsKill()
    {
        RequireBarklings(hasEntryCost: true);
        var monster = _arena.CreateMonster(BarklingMonsterId, 15);
        AddServerDrop(monster.GetUid(), CreateDropInfo(ItemDropType, BarkItemId, 1));
        monster.ForceKill();
        _arena.RunSteps(150);
        _arena.Scene.MustKillMonsterSCBack(Uid);
        Assert.Equal((true, 0), (_arena.Scene.IsWaitingMustKillMonster(), Drops.Count));

        _arena.Scene.MustKillMonsterSCBack(monster.GetUid());
        _arena.Scene.MustKillMonsterSCBack(monster.GetUid());
        Assert.Equal((false, 1), (_arena.Scene.IsWaitingMustKillMonster(), Drops.Count));
    }

    [Fact]
    public void RequiredMonsterDropsItemsAtOnceIfKillIsNotReported()
    {
        RequireBarklings(hasEntryCost: false);
        var monster = _arena.CreateMonster(BarklingMonsterId, 15);
        AddServerDrop(monster.GetUid(), CreateDropInfo(ItemDropType, BarkItemId, 1));
        monster.ForceKill();
        _arena.RunSteps(150);
        Assert.Single(Drops);
    }

    [Fact]
    public void RequiredMonsterDropsItemsOnceEvenIfRevived()
    {
        RequireBarklings(hasEntryCost: true);
        var monster = _arena.CreateMonster(BarklingMonsterId, 15);
        AddServerDrop(monster.GetUid(), CreateDropInfo(ItemDropType, BarkItemId, 1));
        for (int life = 0; life < 2; life++)
        {
            monster.ForceKill();
            _arena.Scene.MustKillMonsterSCBack(monster.GetUid());
            monster.Rebirth();
        }
        Assert.Single(Drops);
    }

    [Fact]
    public void DropLandsAtDeathPositionIfNoCellIsFree()
    {
        _arena.Scene.BlockData.SetBlock(new FVector3(15f, 0, 0), 40, 40, true);
        AddServerDrop(Uid, CreateDropInfo(ItemDropType, BarkItemId, 1));
        _arena.Scene.CheckDropEnable(Uid, new FVector3(15f, 0, 0));
        Assert.Equal(new FVector3(15f, 0, 0).vector3, Drops[0].targetPos);
    }

    [Fact]
    public void OnlyEligibleRewardItemsAreDoubled()
    {
        DataManager.GetContainer<ItemsConfig>().GetData(BarkItemId)!.itemType = 2;
        var reward = new WantMoreBattleDropInfo
        {
            Id = 3,
            Drops =
            { CreateDropInfo(ItemDropType, 1, 1), CreateDropInfo(ItemDropType, BarkItemId, 1), CreateDropInfo(CoinDropType, 1, 1) }
        };
        _arena.Scene.CreateGreedDrop(3, new BattleInfo { WantMoreDropInfo = { reward } }, _arena.Hero.GetPosition(), true);
        Assert.Equal(BarkItemId, Assert.Single(Drops).data.itemConfigId);
    }

    [Theory]
    [InlineData(ItemDropType, 2, 0, "Item_Ember 3 item3 Models/Drop/Pouch", 0)]
    [InlineData(CoinDropType, 1, 0, "Currency_Paper 1 item1 Models/Drop/Coin", 0)]
    [InlineData(FashionDropType, 1, 0, "Fashion_Hat 2 item2 Models/Drop/Pouch", 0)]
    [InlineData(EquipDropType, 1, 2, "Equip_Sword 2 equip2", 0)]
    [InlineData(EquipDropType, 1, 9, "Equip_Sword 9 ", 0)]
    [InlineData(EquipDropType, 1, 0, " 1 item1", 0)]
    [InlineData(ItemDropType, 999, 0, " 1 item1", 1)]
    public void DropAppearanceComesFromConfig(int type, int id, int equipQuality, string expected, int errors)
    {
        var global = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        (global.itemqualityLists, global.qualityLists) = (["item1", "item2", "item3"], ["equip1", "equip2"]);
        DataManager.GetContainer<EquipsConfig>().GetData(1)!.dropModel = null;
        var info = CreateDropInfo(type, id, 1);
        if (equipQuality != 0)
            info.EquipDetail = new EquipInfo { BaseInfo = new() { ConfigId = id, Quality = equipQuality } };
        int before = _arena.Errors.Count;
        var data = new LevelDropData(info, Vec3.Zero);

        Assert.Equal(expected.TrimEnd(), $"{data.dropName} {data.quality} {data.qualityPath} {data.resPath}".TrimEnd());
        Assert.Equal((true, data.qualityPath == "", errors), (data.CanShow, data.qualityColor == Color.White, _arena.Errors.Count - before));
    }

    [Fact]
    public void DropCacheMergesStacksAndCoins()
    {
        var cache = new BattleDropedCache();
        cache.AddDrops([CreateDropInfo(ItemDropType, BarkItemId, 70), CreateDropInfo(ItemDropType, BarkItemId, 50),
            CreateDropInfo(ItemDropType, BarkItemId, 10),
            CreateDropInfo(ItemDropType, 999, 1), CreateDropInfo(CoinDropType, BarkItemId, 5), CreateDropInfo(CoinDropType, BarkItemId, 200)]);
        cache.AddDrops([CreateDropInfo(EquipDropType, 1, 1), CreateDropInfo(EquipDropType, 1, 1), CreateDropInfo(8, 1, 1)]);
        Assert.Equal([99, 31, 205, 1, 1], cache.GetDatas().Select(drop => drop.Count));
    }

    private static DropEntityInfo CreateDropInfo(int type, int id, int count) => new() { Type = type, Id = id, Count = count };
    private static void AddServerDrop(ulong uid, DropEntityInfo drop) =>
        ClientPlayer.BattleLevelInfo!.DropList.Add(new BattleDropInfo { Uid = uid, Drops = { drop } });

    private static void RequireBarklings(bool hasEntryCost)
    {
        var level = BattleMain.Instance.GetLevelConfig()!;
        (level.requiredMonsters, level.costItemType, level.costTimesType) = ([BarklingMonsterId], hasEntryCost ? 1 : 0, 0);
    }

    private static void RunFrames(double seconds)
    {
        for (double time = 0; time < seconds; time += 0.05)
            MainLoop.RunFrame(0.05);
    }
}
