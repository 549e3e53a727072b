namespace Frameward.Game.Tests.Battle.Rooms;

/// <summary>When regions fire, on whom, and how long they last.</summary>
public class RegionTests
{
    private const int Row = 900, Fire = 202, Barkling = 1001;

    private static readonly FVector3 Middle = new(20f, 0, 0), Away = new(28f, 0, 0);

    private Arena _arena = null!;

    [Theory]
    [InlineData("'shapeParams': [10000]", 6000, 8000, true)]
    [InlineData("'shapeParams': [10000]", 6002, 8000, false)]
    [InlineData("'shapeType': 1, 'shapeParams': [40001, 10000]", -20000, 5000, true)]
    [InlineData("'shapeType': 1, 'shapeParams': [40001, 10000]", 20001, 0, false)]
    [InlineData("'shapeType': 1, 'shapeParams': [40001, 10000]", 0, 5001, false)]
    [InlineData("'shapeSpeed': 3900", 10096, 0, true)]
    [InlineData("'shapeSpeed': 3900", 10097, 0, false)]
    public void EdgesAreInsideAndCirclesGrow(string row, int x, int z, bool isInside)
    {
        var region = Region(row);
        _arena.Steps();
        Assert.Equal(isInside, region.IsInRegion(Middle + new FVector3(x, 50000, z)));
    }

    // One sign a step. Where the unit is: i inside, o outside. What the region says: Enter, Inside, eXit, in capitals when it fires, or nothing.
    [Theory]
    [InlineData("'repeatCount': 0", "iii", "E..")]
    [InlineData("'repeatCount': 2, 'repeatTime': 64", "iiiiii", "EIiIi.")]
    [InlineData("'repeatCount': 3, 'repeatTime': 64", "iioii", "EIXEi")]
    [InlineData("'repeatTime': 64", "iiii", "EiII")]
    [InlineData("'isSingle': 1, 'repeatTime': 96", "iiiioiii", "EiiIxeIi")]
    [InlineData("'validTimeLife': 64", "oiiii", ".Ei..")]
    public void RepeatsKeepTheirTime(string row, string path, string expected)
    {
        var region = Region(row + ", 'regionType': 2");
        string said = "";
        foreach (char place in path)
        {
            said += Check(region, _arena.Hero, place == 'i');
            region.UpdateLogic(Arena.Step);
        }
        Assert.Equal(expected, said);
    }

    [Fact]
    public void WhoComesWhileAnEndlessRegionRestsHasEnteredAStepLater()
    {
        var region = Region("'regionType': 0");
        region.UpdateLogic(Arena.Step);
        Assert.Equal('.', Check(region, _arena.Hero, true));
        region.UpdateLogic(Arena.Step);
        Assert.Equal('E', Check(region, _arena.Hero, true));
    }

    [Fact]
    public void EachUnitHasItsOwnTimeInASingleRegion()
    {
        var region = Region("'isSingle': 1, 'repeatTime': 64");
        var monster = _arena.Monster(Barkling, 28);
        Check(region, _arena.Hero, true);
        region.UpdateLogic(Arena.Step);
        Assert.Equal('E', Check(region, monster, true));
        region.UpdateLogic(Arena.Step);
        Assert.Equal(('I', 'i'), (Check(region, _arena.Hero, true), Check(region, monster, true)));
    }

    [Theory]
    [InlineData(1, false, false)]
    [InlineData(1, true, true)]
    [InlineData(2, false, true)]
    public void AnEmptiedRegionResetsUnlessSomebodyComesBack(int regionType, bool comesBack, bool staysActive)
    {
        var region = Region($"'isSingle': 1, 'regionType': {regionType}, 'regionTypeParams': [64]");
        Assert.False(region.GetSyncData().ia);
        Check(region, _arena.Hero, true);
        Check(region, _arena.Hero, false);
        region.UpdateLogic(Arena.Step);
        Assert.True(region.GetSyncData().ia);
        Check(region, _arena.Hero, comesBack);
        region.UpdateLogic(Arena.Step);
        Assert.Equal(staysActive, region.GetSyncData().ia);
    }

    [Theory]
    [InlineData(-1, 32)]
    [InlineData(3, 64)]
    public void ARegionThatResetBetweenTwoHitsWaitsForTheNextOne(int repeatCount, int wait)
    {
        var region = Region($"'repeatCount': {repeatCount}, 'repeatTime': 320, 'regionType': 1, 'regionTypeParams': [{wait}]");
        string said = "";
        foreach (bool isInside in new[] { true, false, false, true })
        {
            said += Check(region, _arena.Hero, isInside);
            region.UpdateLogic(Arena.Step);
        }
        Assert.Equal("EX.E", said);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void WhoDiesInItOrIsTakenAwayIsForgottenWithoutAnExit(bool dies)
    {
        var region = Region("'isSingle': 1, 'regionType': 1, 'regionTypeParams': [64]");
        var monster = _arena.Monster(Barkling, 28);
        bool left = false;
        region.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnExitBattleRegion, (_, _) => left = true);
        Assert.Equal('E', Check(region, monster, true));
        if (dies)
            monster.ForceKill();
        else
            monster.ReadyRemove();
        _arena.Steps(3);
        Assert.Equal((false, false, false), (region.InRange(monster), region.GetSyncData().ia, left));
    }

    [Fact]
    public void ALifeThatStartsWithTheActivationWaitsForIt()
    {
        var region = Region("'regionType': 1, 'timeLifeType': 1, 'timeLife': 64");
        _arena.Steps(5);
        Check(region, _arena.Hero, true);
        _arena.Steps();
        Assert.True(region.IsAlive());
        _arena.Steps();
        Assert.Null(_arena.Scene.GetUnit<BattleRegion>(region.EntityIndex));
    }

    [Theory]
    [InlineData(RegionTargetType.All, "EEEE")]
    [InlineData(RegionTargetType.EnemyAll, ".E..")]
    [InlineData(RegionTargetType.FriendAll, "E.EE")]
    [InlineData(RegionTargetType.FriendWithSelfSummon, "E.E.")]
    public void TheOwnerDecidesWhomItNotices(RegionTargetType targets, string heroEnemyOwnSummonOtherSummon)
    {
        var region = Region($"'regionTargetType': {(int)targets}");
        region.SetMasterId(_arena.Hero.EntityIndex, ENTITY_TYPE.Hero);
        BattleUnit[] units = [_arena.Hero, _arena.Monster(Barkling, 28), Summon(_arena.Hero.EntityIndex), Summon(999)];
        Assert.Equal(heroEnemyOwnSummonOtherSummon, string.Concat(units.Select(unit => Check(region, unit, true))));

        BattleMonster Summon(int masterId)
        {
            var wisp = _arena.Monster(1201, 28);
            wisp.SetCamp(_arena.Hero.Camp);
            wisp.MasterId = masterId;
            return wisp;
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void FireBurnsInTheNameOfItsOwnerOnly(bool hasOwner)
    {
        _arena = new Arena();
        var monster = _arena.Monster(Barkling, 20);
        var fire = _arena.Scene.CreateRegion(Fire, Middle, default)!;
        if (hasOwner)
            fire.SetMasterId(_arena.Hero.EntityIndex, ENTITY_TYPE.Hero);
        _arena.Steps(60);

        Assert.Equal(hasOwner, monster.Attr.HP < monster.Attr.GetMaxHp());
        Assert.Empty(_arena.Errors);
    }

    private static char Check(BattleRegion region, BattleUnit unit, bool isInside)
    {
        unit.ForceSetPosition(isInside ? Middle : Away, true);
        char sign = "exi."[(int)region.CheckTrigger(unit, out bool fires)];
        return fires ? char.ToUpperInvariant(sign) : sign;
    }

    private BattleRegion Region(string row)
    {
        var fields = Newtonsoft.Json.Linq.JObject.Parse(
            $"{{ 'id': {Row}, 'repeatCount': -1, 'timeLife': -1, 'validTimeLife': -1, 'shapeParams': [10000], {row} }}");
        _arena = new Arena(new ArenaSetup { Files = new MemorySource { ["Config/Json/SceneRegionsConfig.json"] = $"[{fields}]" } });
        return _arena.Scene.CreateRegion(Row, Middle, new FVector3(0f, 90, 0))!;
    }
}
