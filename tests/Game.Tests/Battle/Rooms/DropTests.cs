using Netprotocol;

namespace Frameward.Game.Tests.Battle.Rooms;

/// <summary>What falls, where it lands, and that it is booked once.</summary>
public class DropTests
{
    private const int Item = 1, Equip = 2, Coin = 3, Bark = 4, Barkling = 1001;
    private const ulong Uid = 77;

    private readonly ScriptHost _host = new SceneObject("Application").Add<ScriptHost>();
    private readonly Arena _arena = new();

    public DropTests() => _host.OpenLua().DoString("CsharpBridge.PickUpItem = note");

    private List<BattleDrop> Drops => _arena.Scene.GetAllDrops();

    [Fact]
    public void LootFallsAfterTheDeathAndIsPickedUpOnceItHasLanded()
    {
        var monster = _arena.Monster(Barkling, 15);
        List(monster.GetUid(), Drop(Item, Bark, 3));
        List(monster.GetUid(), Drop(Coin, 1, 20));
        monster.ForceKill();
        Assert.True(_arena.StepsUntil(() => Drops.Count == 2));
        Assert.Equal(monster.EntityIndex + 1, _arena.Monster(Barkling, 28).EntityIndex);

        var bark = Drops[0];
        Assert.False(bark.OnTrigger(bark.Root.WorldPosition));
        Frames(0.9);
        Assert.True(Vec3.Distance(bark.targetPos, bark.Root.WorldPosition) < 0.001f);
        Assert.Equal((true, false), (bark.OnTrigger(bark.targetPos + Vec3.Up * 0.99f), bark.OnTrigger(bark.targetPos + Vec3.Up * 1.01f)));

        Drops[1].Root.WorldPosition = new Vec3(25, 0, 0);
        _arena.Hero.ForceSetPosition(new FVector3(bark.targetPos), true);
        _arena.Steps(3);
        Assert.Equal("1 4 3", _host.Notes());
        Assert.Single(Drops);
    }

    [Fact]
    public void WhatIsSweptUpInTheAirIsBookedOnce()
    {
        List(Uid, Drop(Item, Bark, 1));
        _arena.Scene.CheckDropEnable(Uid, _arena.Hero.GetPosition());
        _arena.Scene.AllDropFly();
        Frames(0.9);
        _arena.Scene.AllDropFly();
        _arena.Steps(2);

        Assert.Equal("1 4 1", _host.Notes());
        Assert.Empty(Drops);
    }

    [Fact]
    public void WhatTheServerHearsOfIsBookedWhenTheRoomIsLeftAndNothingElse()
    {
        var counted = _arena.Monster(Barkling, 15);
        var tooLate = _arena.Monster(Barkling, 20);
        List(counted.GetUid(), Drop(Item, Bark, 3));
        List(tooLate.GetUid(), Drop(Coin, 1, 20));
        counted.ForceKill();
        BattleMain.Instance.Statistics!.SetBattleFinish();
        tooLate.ForceKill();
        _arena.Steps();
        Assert.Empty(Drops);

        _arena.Scene.OnExit();
        Frames(3);
        Assert.Equal("1 4 3", _host.Notes());
    }

    [Fact]
    public void ARequiredKillDropsWhenTheServerConfirmsIt()
    {
        BattleMain.Instance.GetLevelConfig()!.requiredMonsters = [Barkling];
        var monster = _arena.Monster(Barkling, 15);
        List(monster.GetUid(), Drop(Item, Bark, 1));
        monster.ForceKill();
        _arena.Steps(150);
        _arena.Scene.MustKillMonsterSCBack(Uid);
        Assert.Equal((true, 0), (_arena.Scene.IsWaitingMustKillMonster(), Drops.Count));

        _arena.Scene.MustKillMonsterSCBack(monster.GetUid());
        _arena.Scene.MustKillMonsterSCBack(monster.GetUid());
        Assert.Equal((false, 1), (_arena.Scene.IsWaitingMustKillMonster(), Drops.Count));
    }

    [Fact]
    public void WhoIsRaisedAfterARequiredKillDropsNothingMore()
    {
        BattleMain.Instance.GetLevelConfig()!.requiredMonsters = [Barkling];
        var monster = _arena.Monster(Barkling, 15);
        List(monster.GetUid(), Drop(Item, Bark, 1));
        for (int life = 0; life < 2; life++)
        {
            monster.ForceKill();
            _arena.Scene.MustKillMonsterSCBack(monster.GetUid());
            monster.Rebirth();
        }
        Assert.Single(Drops);
    }

    [Fact]
    public void WithoutAFreePlaceItLandsWhereTheUnitDied()
    {
        _arena.Scene.BlockData.SetBlock(new FVector3(15f, 0, 0), 40, 40, true);
        List(Uid, Drop(Item, Bark, 1));
        _arena.Scene.CheckDropEnable(Uid, new FVector3(15f, 0, 0));
        Assert.Equal(new FVector3(15f, 0, 0).vector3, Drops[0].targetPos);
    }

    [Fact]
    public void ADoubledGreedRewardRepeatsOneKindOfItem()
    {
        DataManager.GetContainer<ItemsConfig>().GetData(Bark)!.itemType = 2;
        var reward = new WantMoreBattleDropInfo { Id = 3, Drops = { Drop(Item, 1, 1), Drop(Item, Bark, 1), Drop(Coin, 1, 1) } };
        _arena.Scene.CreateGreedDrop(3, new BattleInfo { WantMoreDropInfo = { reward } }, _arena.Hero.GetPosition(), true);
        Assert.Equal(Bark, Assert.Single(Drops).data.itemConfigId);
    }

    [Theory]
    [InlineData(Item, 2, 0, "Item_Ember 3 item3 Models/Drop/Pouch", 0)]
    [InlineData(Coin, 1, 0, "Currency_Paper 1 item1 Models/Drop/Coin", 0)]
    [InlineData(Equip, 1, 2, "Equip_Sword 2 equip2", 0)]
    [InlineData(Equip, 1, 9, "Equip_Sword 9 ", 0)]
    [InlineData(Equip, 1, 0, " 1 item1", 0)]
    [InlineData(Item, 999, 0, " 1 item1", 1)]
    public void TheRowsDescribeADrop(int type, int id, int equipQuality, string expected, int errors)
    {
        var global = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        (global.itemqualityLists, global.qualityLists) = (["item1", "item2", "item3"], ["equip1", "equip2"]);
        DataManager.GetContainer<EquipsConfig>().GetData(1)!.dropModel = null;
        var info = Drop(type, id, 1);
        if (equipQuality != 0)
            info.EquipDetail = new EquipInfo { BaseInfo = new() { ConfigId = id, Quality = equipQuality } };
        int before = _arena.Errors.Count;
        var data = new LevelDropData(info, Vec3.Zero);

        Assert.Equal(expected.TrimEnd(), $"{data.dropName} {data.quality} {data.qualityPath} {data.resPath}".TrimEnd());
        Assert.Equal((true, data.qualityPath == "", errors), (data.CanShow, data.qualityColor == Color.White, _arena.Errors.Count - before));
    }

    [Fact]
    public void TheCacheFillsStacksAndSumsCoins()
    {
        var cache = new BattleDropedCache();
        cache.AddDrops([Drop(Item, Bark, 70), Drop(Item, Bark, 50), Drop(Item, Bark, 10), Drop(Item, 999, 1), Drop(Coin, Bark, 5), Drop(Coin, Bark, 200)]);
        cache.AddDrops([Drop(Equip, 1, 1), Drop(Equip, 1, 1), Drop(8, 1, 1)]);
        Assert.Equal([99, 31, 205, 1, 1], cache.GetDatas().Select(drop => drop.Count));
    }

    private static DropEntityInfo Drop(int type, int id, int count) => new() { Type = type, Id = id, Count = count };
    private static void List(ulong uid, DropEntityInfo drop) => ClientPlayer.BattleLevelInfo!.DropList.Add(new BattleDropInfo { Uid = uid, Drops = { drop } });

    private static void Frames(double seconds)
    {
        for (double time = 0; time < seconds; time += 0.05)
            MainLoop.RunFrame(0.05);
    }
}
