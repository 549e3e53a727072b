/*
 * Checks battle regions in two ways. MoveUnitAndCheckTrigger places a unit at Center or Outside
 * and asks the region directly, and UpdateLogic then moves the region's clock on by hand; RunSteps
 * instead lets the arena find contacts itself. CreateRegion must come first in tests that use it,
 * because it builds _arena around a config with one region made from the test's JSON fields. Tests
 * of configured regions such as fire or thorns build a plain Arena and use ids from its own
 * config. Contacts are written as letters, so a sequence can be compared as one string.
 */
namespace Frameward.Game.Tests.Battle.Rooms;

/// <summary>Tests when regions trigger, which units they affect, and how long they last.</summary>
public class RegionTests
{
    private const int RegionId = 900, FireRegionId = 202, LineOfLightId = 206, ThornsId = 207;
    private const int BarklingMonsterId = 1001, WispMonsterId = 1201, InvisibleMonsterId = 1;

    /// <summary>
    /// A float first argument gives units, while whole numbers give ten-thousandths of a unit. The
    /// default region radius of 10000 is thus 1 unit, far less than the 8 units between these
    /// points.
    /// </summary>
    private static readonly FVector3 Center = new(20f, 0, 0), Outside = new(28f, 0, 0);

    private Arena _arena = null!;

    /// <summary>
    /// The point 6000, 8000 lies exactly on the circle (distance 10000), and 6002 passes it. For
    /// the box, the 90 degree turn lays the first size along x, so 20000 is inside and 20001
    /// outside. One step at shapeSpeed 3900 moves the edge out by 96, which matches 3900 / 1000 cut
    /// to 3, times 32 ms.
    /// </summary>
    [Theory]
    [InlineData("'shapeParams': [10000]", 6000, 8000, true)]
    [InlineData("'shapeParams': [10000]", 6002, 8000, false)]
    [InlineData("'shapeType': 1, 'shapeParams': [40001, 10000]", -20000, 5000, true)]
    [InlineData("'shapeType': 1, 'shapeParams': [40001, 10000]", 20001, 0, false)]
    [InlineData("'shapeType': 1, 'shapeParams': [40001, 10000]", 0, 5001, false)]
    [InlineData("'shapeSpeed': 3900", 10096, 0, true)]
    [InlineData("'shapeSpeed': 3900", 10097, 0, false)]
    public void RegionIncludesItsEdges(string extraFields, int x, int z, bool isInside)
    {
        var region = CreateRegion(extraFields);
        _arena.RunSteps();
        Assert.Equal(isInside, region.IsInRegion(Center + new FVector3(x, 50000, z)));
    }

    // Each letter stands for one step. In path, i = the unit is inside the region and o = it is outside. In expected, e = the unit enters, i = it stays inside,
    // x = it exits and . = nothing happens. An upper-case letter means that the region also applies its effects.
    [Theory]
    [InlineData("'repeatCount': 0", "iii", "E..")]
    [InlineData("'repeatCount': 2, 'repeatTime': 64", "iiiiii", "EIiIi.")]
    [InlineData("'repeatCount': 3, 'repeatTime': 64", "iioii", "EIXEi")]
    [InlineData("'repeatTime': 64", "iiii", "EiII")]
    [InlineData("'isSingle': 1, 'repeatTime': 96", "iiiioiii", "EiiIxeIi")]
    [InlineData("'validTimeLife': 64", "oiiii", ".Ei..")]
    public void RegionTriggersAtConfiguredIntervals(string extraFields, string path, string expected)
    {
        // With isSingle and 96 ms the unit triggers in step 1 and again in step 4. It leaves and
        // returns while that wait runs, so it enters with a small e and triggers in step 7, three
        // steps after step 4. A repeatCount of 2 allows the first trigger and two repeats, here in
        // steps 1, 2 and 4; step 5 still reports the unit and step 6 nothing.
        var region = CreateRegion(extraFields + ", 'regionType': 2");
        string contacts = "";
        foreach (char place in path)
        {
            contacts += MoveUnitAndCheckTrigger(region, _arena.Hero, place == 'i');
            region.UpdateLogic(Arena.StepMs);
        }
        Assert.Equal(expected, contacts);
    }

    [Fact]
    public void RegionWithoutTriggerLimitIgnoresUnitsInFirstStep()
    {
        var region = CreateRegion("'regionType': 0");
        region.UpdateLogic(Arena.StepMs);
        // The early contact is not remembered, so the next one is an entry (E) and not a stay.
        Assert.Equal('.', MoveUnitAndCheckTrigger(region, _arena.Hero, true));
        region.UpdateLogic(Arena.StepMs);
        Assert.Equal('E', MoveUnitAndCheckTrigger(region, _arena.Hero, true));
    }

    [Fact]
    public void RegionTriggerIntervalCanApplyPerUnit()
    {
        var region = CreateRegion("'isSingle': 1, 'repeatTime': 64");
        var monster = _arena.CreateMonster(BarklingMonsterId, 28);
        MoveUnitAndCheckTrigger(region, _arena.Hero, true);
        region.UpdateLogic(Arena.StepMs);
        Assert.Equal('E', MoveUnitAndCheckTrigger(region, monster, true));
        region.UpdateLogic(Arena.StepMs);
        // At 64 ms the hero's wait is over, but the monster entered at 32 ms and is only halfway
        // through its own.
        Assert.Equal(('I', 'i'), (MoveUnitAndCheckTrigger(region, _arena.Hero, true), MoveUnitAndCheckTrigger(region, monster, true)));
    }

    [Theory]
    [InlineData(1, false, false)]
    [InlineData(1, true, true)]
    [InlineData(2, false, true)]
    public void EmptyRegionResetsOnlyIfConfiguredAndNoUnitReturns(int regionType, bool returns, bool staysActive)
    {
        // The reset wait of 64 ms is two steps. The region is still active 32 ms after the hero
        // leaves; at 64 ms type 1 goes inactive unless the hero is back, while type 2 stays active
        // even when empty.
        var region = CreateRegion($"'isSingle': 1, 'regionType': {regionType}, 'regionTypeParams': [64]");
        Assert.False(region.GetSyncData().ia);
        MoveUnitAndCheckTrigger(region, _arena.Hero, true);
        MoveUnitAndCheckTrigger(region, _arena.Hero, false);
        region.UpdateLogic(Arena.StepMs);
        Assert.True(region.GetSyncData().ia);
        MoveUnitAndCheckTrigger(region, _arena.Hero, returns);
        region.UpdateLogic(Arena.StepMs);
        Assert.Equal(staysActive, region.GetSyncData().ia);
    }

    [Fact]
    public void EmptyRegionResetsAfterItsLastTrigger()
    {
        var region = CreateRegion("'repeatCount': 0, 'repeatTime': 32, 'regionType': 1, 'regionTypeParams': [64]");
        Assert.Equal('E', MoveUnitAndCheckTrigger(region, _arena.Hero, true));
        region.UpdateLogic(Arena.StepMs);
        // repeatCount 0 is spent by the entry, so leaving gives no exit. The region must still
        // notice that it is empty and reset.
        Assert.Equal('.', MoveUnitAndCheckTrigger(region, _arena.Hero, false));
        Assert.True(region.GetSyncData().ia);
        region.UpdateLogic(64);
        Assert.Equal((false, false), (region.InRange(_arena.Hero), region.GetSyncData().ia));
    }

    [Fact]
    public void ReturningUnitActivatesResetRegionBeforeItsIntervalEnds()
    {
        // The region resets 32 ms after the hero leaves. This also drops the hero's own 5000 ms
        // wait, so the return is a capital E.
        var region = CreateRegion("'isSingle': 1, 'repeatTime': 5000, 'regionType': 1, 'regionTypeParams': [32]");
        string contacts = "";
        foreach (bool isInside in new[] { true, false, true })
        {
            contacts += MoveUnitAndCheckTrigger(region, _arena.Hero, isInside);
            region.UpdateLogic(Arena.StepMs);
        }
        Assert.Equal(("ExE", true), (contacts, region.GetSyncData().ia));
    }

    [Fact]
    public void RegionLimitAppliesToRegionsCreatedInOneStep()
    {
        CreateRegion("'regionNum': 2").SetRegionCanRemove();
        _arena.RunSteps();
        for (int created = 0; created < 4; created++)
        {
            // Must run before each creation to make room for it. No step runs in the loop, so
            // regions given up here may still be in the list, and IsExist leaves them out of the
            // count.
            _arena.Scene.CheckDestorySameRegion(RegionId, 0);
            _arena.Scene.CreateRegion(RegionId, Center, default);
        }
        Assert.Equal(2, _arena.Scene.GetGlobalEntityList().OfType<BattleRegion>().Count(region => region.IsExist()));
    }

    [Theory]
    [InlineData(-1, 32)]
    [InlineData(3, 64)]
    public void RegionResetClearsTriggerCooldown(int repeatCount, int wait)
    {
        // The return comes at 96 ms, long before the repeatTime of 320 ends, yet it triggers
        // because the reset after 32 or 64 ms clears the wait. The exit is a capital X here; in
        // the isSingle cases it is a small x.
        var region = CreateRegion($"'repeatCount': {repeatCount}, 'repeatTime': 320, 'regionType': 1, 'regionTypeParams': [{wait}]");
        string contacts = "";
        foreach (bool isInside in new[] { true, false, false, true })
        {
            contacts += MoveUnitAndCheckTrigger(region, _arena.Hero, isInside);
            region.UpdateLogic(Arena.StepMs);
        }
        Assert.Equal("EX.E", contacts);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void DeadOrRemovedUnitLeavesRegionWithoutExitEvent(bool dies)
    {
        var region = CreateRegion("'isSingle': 1, 'regionType': 1, 'regionTypeParams': [64]");
        var monster = _arena.CreateMonster(BarklingMonsterId, 28);
        bool left = false;
        // Death and removal must clear the unit from the region and let the region reset, but
        // without raising this event.
        region.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnExitBattleRegion, (_, _) => left = true);
        Assert.Equal('E', MoveUnitAndCheckTrigger(region, monster, true));
        if (dies)
            monster.ForceKill();
        else
            monster.ReadyRemove();
        _arena.RunSteps(3);
        Assert.Equal((false, false, false), (region.InRange(monster), region.GetSyncData().ia, left));
    }

    [Fact]
    public void RegionLifetimeStartsOnActivation()
    {
        var region = CreateRegion("'regionType': 1, 'timeLifeType': 1, 'timeLife': 64");
        // Five steps (160 ms) outlast the 64 ms life, so the region survives them only if its
        // clock waits for the first entry. After that it lives through one step and is gone after
        // the second.
        _arena.RunSteps(5);
        MoveUnitAndCheckTrigger(region, _arena.Hero, true);
        _arena.RunSteps();
        Assert.True(region.IsAlive());
        _arena.RunSteps();
        Assert.Null(_arena.Scene.GetUnit<BattleRegion>(region.EntityIndex));
    }

    [Theory]
    [InlineData("'timeLifeType': 1, 'timeLife': 64")]
    [InlineData("'repeatCount': 0")]
    [InlineData("'validTimeLife': 64")]
    public void MonsterUsesUpRegionTrigger(string limit)
    {
        var region = CreateRegion($"'type': 10, 'regionType': 2, {limit}");
        _arena.CreateMonster(BarklingMonsterId, Center.fx);
        // The test makes no contact call for the monster; these steps let the region find it.
        // Whichever limit is set has run out after them, so the hero gets no contact.
        _arena.RunSteps(5);
        Assert.Equal('.', MoveUnitAndCheckTrigger(region, _arena.Hero, true));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void OnlyHeroUsesUpLineOfLight(bool isWispFirst)
    {
        _arena = new Arena();
        _arena.Scene.CreateRegion(new LevelRegionData { ConfigId = LineOfLightId, position = Center.vector3, scale = Vec3.One, radius = 1 });
        var line = _arena.Scene.GetRegionWithType(LevelSceneRegionConfigType.RegionTrigger)!;
        if (isWispFirst)
            _arena.CreateMonster(WispMonsterId, Center.fx);
        _arena.RunSteps(20);
        // Still in place after 20 steps, so a wisp standing in it has not used it up.
        Assert.True(line.IsInRegion(Center));
        Assert.Equal('E', MoveUnitAndCheckTrigger(line, _arena.Hero, true));
        _arena.RunSteps(15);
        Assert.False(line.IsAlive() && line.IsInRegion(Center));
        Assert.Empty(_arena.Errors);
    }

    [Theory]
    [InlineData(BarklingMonsterId, true)]
    [InlineData(InvisibleMonsterId, false)]
    public void ThornsOnlyHurtVisibleMonsters(int monsterId, bool isHurt)
    {
        _arena = new Arena();
        _arena.Scene.CreateRegion(new LevelRegionData { ConfigId = ThornsId, position = Center.vector3, scale = Vec3.One, radius = 1 });
        var monster = _arena.CreateMonster(monsterId, Center.fx);
        _arena.RunSteps(3);
        Assert.Equal(isHurt, monster.Attr.HP < monster.Attr.GetMaxHp());
        // A failing effect would also leave the HP full, so the unhurt case needs an empty error
        // list too.
        Assert.Empty(_arena.Errors);
    }

    [Fact]
    public void RegionTriggerWithOwnerKeepsItsIntervalForMonsters()
    {
        var region = CreateRegion("'type': 10, 'regionType': 2, 'repeatTime': 64");
        region.SetMasterId(_arena.Hero.EntityIndex, ENTITY_TYPE.Hero);
        var monster = _arena.CreateMonster(BarklingMonsterId, 28);
        string contacts = "";
        for (int step = 0; step < 3; step++)
        {
            contacts += MoveUnitAndCheckTrigger(region, monster, true);
            region.UpdateLogic(Arena.StepMs);
        }
        Assert.Equal("EiI", contacts);
    }

    [Theory]
    [InlineData(BarklingMonsterId)]
    [InlineData(InvisibleMonsterId)]
    public void MonsterTriggersRegion(int monsterId)
    {
        var region = CreateRegion("'regionType': 2");
        _arena.CreateMonster(monsterId, Center.fx);
        _arena.RunSteps(3);
        Assert.True(region.GetSyncData().ia);
    }

    [Theory]
    [InlineData(RegionTargetType.All, "EEEE")]
    [InlineData(RegionTargetType.EnemyAll, ".E..")]
    [InlineData(RegionTargetType.FriendAll, "E.EE")]
    [InlineData(RegionTargetType.FriendWithSelfSummon, "E.E.")]
    public void RegionTargetTypeIsRelativeToOwner(RegionTargetType targets, string heroEnemyOwnSummonOtherSummon)
    {
        var region = CreateRegion($"'regionTargetType': {(int)targets}");
        region.SetMasterId(_arena.Hero.EntityIndex, ENTITY_TYPE.Hero);
        BattleUnit[] units = [_arena.Hero, _arena.CreateMonster(BarklingMonsterId, 28), CreateSummon(_arena.Hero.EntityIndex), CreateSummon(999)];
        Assert.Equal(heroEnemyOwnSummonOtherSummon, string.Concat(units.Select(unit => MoveUnitAndCheckTrigger(region, unit, true))));

        BattleMonster CreateSummon(int masterId)
        {
            var wisp = _arena.CreateMonster(1201, 28);
            // A created monster is an enemy, so it needs the hero's camp to count as a friend. The
            // two summons then differ only in MasterId, which is what separates FriendAll from
            // FriendWithSelfSummon.
            wisp.SetCamp(_arena.Hero.Camp);
            wisp.MasterId = masterId;
            return wisp;
        }
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void RegionDealsDamageOnlyWithOwner(bool hasOwner)
    {
        _arena = new Arena();
        var monster = _arena.CreateMonster(BarklingMonsterId, 20);
        var fire = _arena.Scene.CreateRegion(FireRegionId, Center, default)!;
        if (hasOwner)
            fire.SetMasterId(_arena.Hero.EntityIndex, ENTITY_TYPE.Hero);
        _arena.RunSteps(60);

        Assert.Equal(hasOwner, monster.Attr.HP < monster.Attr.GetMaxHp());
        Assert.Empty(_arena.Errors);
    }

    private static char MoveUnitAndCheckTrigger(BattleRegion region, BattleUnit unit, bool isInside)
    {
        unit.ForceSetPosition(isInside ? Center : Outside, true);
        // The enum value picks the letter: 0 enter, 1 exit, 2 inside, 3 nothing. Upper-casing
        // leaves the dot as it is, so a trigger without contact would not show.
        char sign = "exi."[(int)region.CheckTrigger(unit, out bool isTriggered)];
        return isTriggered ? char.ToUpperInvariant(sign) : sign;
    }

    private BattleRegion CreateRegion(string extraFields)
    {
        // Newtonsoft accepts single quotes and lets a repeated key replace the earlier one. A
        // test's own shapeParams or repeatCount therefore wins, as extraFields comes last.
        var fields = Newtonsoft.Json.Linq.JObject.Parse(
            $"{{ 'id': {RegionId}, 'repeatCount': -1, 'timeLife': -1, 'validTimeLife': -1, 'shapeParams': [10000], {extraFields} }}");
        _arena = new Arena(new ArenaSetup { Files = new MemorySource { ["Config/Json/SceneRegionsConfig.json"] = $"[{fields}]" } });
        return _arena.Scene.CreateRegion(RegionId, Center, new FVector3(0f, 90, 0))!;
    }
}
