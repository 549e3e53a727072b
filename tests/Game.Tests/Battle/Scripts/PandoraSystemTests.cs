/*
 * Runs Lua snippets against the PandoraSystem functions and compares what they record or change.
 * The constructor builds the scene and defines Lua globals; tests then pass chunks to RunScript,
 * which returns the recorded calls to note as one text. Arguments of one note are joined by
 * spaces, and separate calls by a comma and a space. Positions count 10,000 to the unit.
 */
namespace Frameward.Game.Tests.Battle.Scripts;

/// <summary>The hero is at x = 5 and faces +x. Monsters are at x = 2, 7 and 9, and an ally is at z = 1.</summary>
public class PandoraSystemTests
{
    private readonly Arena _arena = new(new ArenaSetup { Heroes = ["Blade", "Lamplighter"] });
    private readonly TestScriptHost _host = (TestScriptHost)ApplicationHost.Instance!;

    public PandoraSystemTests()
    {
        // The order of creation shows in the results, which list near, far and behind in this
        // order.
        int near = _arena.CreateMonster(1001, 7).EntityIndex, far = _arena.CreateMonster(1002, 9).EntityIndex,
            behind = _arena.CreateMonster(1001, 2).EntityIndex;
        _arena.RunSteps(30);
        // These globals stay in the Lua state for the later chunks of the same test. The function
        // show prints an entity id by its name, so a plain number that equals one of the ids would
        // turn into a name as well. Calling wisp summons a monster for the friend at x = 6, passes
        // extra arguments on and registers its name.
        RunScript($$"""
            P, hero, friend, near, far, behind = PandoraSystem, {{_arena.Hero.EntityIndex}}, {{_arena.GetHero(1).EntityIndex}}, {{near}}, {{far}}, {{behind}}
            names = { [hero] = "hero", [friend] = "friend", [near] = "near", [far] = "far", [behind] = "behind" }
            function wisp(...) local id = P.CreateSummonMonster(friend, 1201, 60000, 0, 0, false, ...) names[id] = "wisp" return id end
            function show(value)
              if type(value) ~= "table" then return names[value] or tostring(value) end
              local words = {}
              for i, item in ipairs(value) do words[i] = show(item) end
              return "[" .. table.concat(words, " ") .. "]"
            end
            """);
    }

    [Theory]
    [InlineData(0, 15000)]
    [InlineData(15000, 0)]
    public void SummonedMonsterKeepsItsHeight(int masterHeight, int height)
    {
        // The master's height differs from the requested one in both cases, so a summon that took
        // it over would be caught.
        _arena.Hero.CacheBirthPos(new FVector3(0, masterHeight, 0));
        int id = PandoraSystem.CreateSummonMonster(_arena.Hero.EntityIndex, 1001, 60000, height, 0, false);
        _arena.RunSteps(50);
        var monster = _arena.Scene.GetUnit<BattleMonster>(id)!;
        Assert.Equal((height, height), (monster.GetPosition().y, monster.GetCacheBirthHeight()));
    }

    /// <summary>
    /// Near is 20,000 from the hero, so 19,999 finds nothing, while 0 means no limit for
    /// GetAllEnemys. GetAllEnemysWithUnit returns the friend in spite of its name and counts 1000
    /// to the unit. GetClosestEnemy skips the nearer wisp unless its last argument is false.
    /// MoveToTargetBack puts the hero at 75,000, which is 5000 behind near, and turns it round.
    /// CalcDivision cuts towards zero (-7 / 2 gives -3) and returns 0 for a divisor of 0.
    /// </summary>
    [Theory]
    [InlineData("P.GetAllEnemys(hero, 0)", "[near far behind]")]
    [InlineData("P.GetAllEnemys(hero, 19999)", "nil")]
    [InlineData("P.GetAllEnemysWithUnit(hero, 1000)", "[friend]")]
    [InlineData("P.GetAllEnemysWithUnit(hero, 999)", "[]")]
    [InlineData("P.GetRangeEnemy(near, 90000, 0, 0, 0, 2000)", "[far]")]
    [InlineData("P.GetRangeEnemy(near, 50000, 0, 0, 1, 500)", "[hero]")]
    [InlineData("P.GetEnemysByBox(hero, 80000, 99, 0, 1000, 0)", "[near far]")]
    [InlineData("P.GetEnemysByBox(hero, 80000, 0, 0, 1000, -1)", "[]")]
    [InlineData("P.GetRangeFaceUnit(hero, 0, true, true, true)", "[near far]")]
    [InlineData("P.GetRangeFaceUnit(wisp(), 0, true, false, true)", "[]")]
    [InlineData("P.GetRectRangeFaceUnit(wisp(), 10000, 19999, false, false, true)", "[hero]")]
    [InlineData("P.GetFaceFanShapedUnits(hero, 45, 25000, 10000, 0, 0, 0)", "[near]")]
    [InlineData("P.GetFaceFanShapedUnits(hero, 180, 90000, 10000, 0, 1, 0)", "nil")]
    [InlineData("wisp() and P.GetAllFriendsWithUnit(hero, true)", "[hero friend]")]
    [InlineData("wisp() and P.GetCampUnitWithUnit(near, false, 1, true)", "[hero friend wisp]")]
    [InlineData("wisp() and { P.GetClosestEnemy(near, 0), P.GetClosestEnemy(near, 0, false) }", "[hero wisp]")]
    [InlineData("{ P.GetClosestEnemy(hero, 1), P.GetFarthestEnemy(hero, 1, true, false), P.GetFarthestEnemy(hero, 0, true, false) }", "[-1 0 far]")]
    [InlineData("{ P.GetMonsterEntityByConfigIds({ 1002, 1001, 1002 }), P.GetMonsterNumByConfigId({ 1001, 1001 }) }", "[[far near behind far] 2]")]
    [InlineData("P.GetSameCampMonsterEntityByConfigId(1001, near)", "[behind]")]
    [InlineData("P.ForceKillUnit(near) or { P.GetMonsterUnitIdByconfigId(1001), P.GetUnitCurHp(near) }", "[[near behind] 0]")]
    [InlineData("{ P.GetSummonMonsterIds(friend, 0, 1201) == nil, wisp() and P.GetRangeHeroAndSummons(friend, 50000, 0, 1000) }", "[true [hero friend wisp]]")]
    [InlineData("{ P.IsFaceToFace(hero, near), P.IsFaceToFace(hero, behind), P.UnitIsMonster(wisp()), P.UnitIsMonster(far) }", "[true false false true]")]
    [InlineData("P.MoveToTargetBack(hero, 5000, near) or { P.GetUnitPosition(hero), P.GetUnitFace(hero) }", "[[75000 0 0] -1]")]
    [InlineData("P.SetActorTagPos(hero, 'Home', 1, 2, 3) or { P.GetActorTagPos(hero, 'home'), P.GetActorTagPos(hero, 'x') }", "[[1 2 3] [50000 0 0]]")]
    [InlineData("{ P.GetScenePosByFixed(9000000, 5, 0), P.GetUnitPosition(0), P.GetSceneLeftX(0), P.GetUnitType(0) }", "[[300000 0 0] [] -1 -1]")]
    [InlineData("{ P.CalcDivision(7000, 2000), P.FFactorAdd(P.GetFFactor(1, 3), 2), P.GetRandomWeight(2, { 0, '5', 'unread' }) }", "[3 7:3 2]")]
    [InlineData("{ P.CalcDivision(8006, 1), P.CalcDivision(-7, 2), P.CalcDivision(7, -1), P.CalcDivision(7, 0) }", "[8006 -3 -7 0]")]
    [InlineData("(pcall(P.GetRandomWeight, 1, { 1.5 }))", "false")]
    [InlineData("P.AddUnitTimer(hero, 't', 500, {}, show) or { P.GetUnitTimerLeft(hero, 't'), P.DestroyUnitTimer(hero, 't') or P.GetUnitTimerLeft(hero, 't') }",
        "[500 0]")]
    [InlineData("{ P.SetAttenuationValue(0, 0, 1, 2, 0, 0), P.SetAttenuationValue2(0, 0, 1, 2, 500, 0, 0) }", "[[0 1] [250 1000]]")]
    [InlineData("{ P.GetUnitMaxElementType(near), P.GetPandoraUniqueValue(hero, ''), P.GetUnitSkillLevel(hero, 10200) }", "[[0 1 2 3 4 5 6] -1 1]")]
    public void ScriptFunctionsReturnExpectedValues(string expression, string expectedResult)
    {
        // Some expressions chain calls: a function that returns nothing yields nil, so "or" goes
        // on to the table that reads its effect, while the id from wisp() counts as true, so "and"
        // goes on to the query.
        Assert.Equal(expectedResult, RunScript($"note(show({expression}))"));
        Assert.Empty(_arena.Errors);
    }

    /// <summary>
    /// Rates are in thousandths. The first call takes 600, leaving 40 percent of the HP. Half of
    /// that would leave 20, but the threshold of 300 stops the loss at 30, and the second round
    /// takes nothing more. ChangeFixHp has no such limit and goes 50 lower.
    /// </summary>
    [Fact]
    public void PercentageDamageStopsAtThreshold() => Assert.Equal("true, true", RunScript("""
        local max = P.GetUnitMaxHp(hero)
        P.ChangeRateHpWithMaxHp(hero, near, 600)
        for _ = 1, 2 do P.ChangeRateHpWithCurrentHpAndThreshold(hero, near, 500, 300) end
        note(P.GetUnitCurHp(hero) == math.floor(max * 3 / 10))
        P.ChangeFixHp(hero, near, -50)
        note(P.GetUnitCurHp(hero) == math.floor(max * 3 / 10) - 50)
        """));

    /// <summary>
    /// The hero is hurt first, because at full health the check would also pass if the HP were
    /// simply filled up. The tolerance of 1 covers rounding.
    /// </summary>
    [Fact]
    public void MaxHpChangeKeepsHpRatio() => Assert.Equal("true true", RunScript("""
        P.ChangeRateHpWithMaxHp(hero, near, 600)
        local max = P.GetUnitMaxHp(hero)
        local share = P.GetUnitHpPercent(hero)
        P.ChangeRateMaxHp(hero, 200)
        note(P.GetUnitMaxHp(hero) > max, math.abs(P.GetUnitHpPercent(hero) - share) <= 1)
        """));

    /// <summary>
    /// The fire value goes to 40, then up by 50 percent to 60, and mode 2 leaves it at 60.
    /// SyncMaxElementAtkAttr carries this value over to ice and dark. A change of the attack rate
    /// by 100 reads as 10.
    /// </summary>
    [Fact]
    public void ScriptsCanChangeAttributes() => Assert.Equal("40, 60, 60, 60 60, 10", RunScript("""
        local element, fire = BATTLE_ATTR_TYPE.Element, BATTLE_ELEMENT_ATTR.FireAtk
        for _, overlay in ipairs({ { 40, 0 }, { 50, 1 }, { 50, 2 } }) do
          P.ChangeAttr(near, true, element, fire, unpack(overlay))
          note(P.GetUnitAttrValue(near, element, fire))
        end
        P.SyncMaxElementAtkAttr(near)
        note(P.GetUnitAttrValue(near, element, BATTLE_ELEMENT_ATTR.IceAtk), P.GetUnitAttrValue(near, element, BATTLE_ELEMENT_ATTR.DarkAtk))
        local before = P.GetUnitAttrValue(near, 2, BATTLE_HIGH_ATTR.AtkRate)
        P.ChangeAtkRate(near, 100)
        note(P.GetUnitAttrValue(near, 2, BATTLE_HIGH_ATTR.AtkRate) - before)
        """));

    [Fact]
    public void ScriptFindsEnemiesByBuffAndMovesThem()
    {
        RunScript("P.AddBuffWithUnit(near, hero, 1017, 0) P.AddBuffWithUnit(far, friend, 1018, 0)");
        _arena.RunSteps();
        // IsExistEnemyWithBuffId leaves out near at exactly 20,000, while the move with the same
        // range takes it along and leaves far at 90,000. The nearest enemy without 1017 is behind,
        // 30,000 away against 40,000 for far. GetUnitBuffDuration returns -1 for the friend, who
        // did not give near the buff.
        Assert.Equal("true false false, behind 0 far, true -1, [10000 0 0] [90000 0 0]", RunScript("""
            note(P.IsExistEnemyWithBuffId(hero, 0, true, { 1017, 1018 }), P.IsExistEnemyWithBuffId(hero, 20000, true, { 1017, 1018 }),
              P.CheckAllEnemyHasBuff(hero, 1017, true))
            note(show(P.GetNearestEnemyWithoutBuff(hero, 90000, false, true, 1017)), P.GetNearestEnemyWithoutBuff(hero, 0, false, true, 0),
              show(P.GetUnitIdWithBuffId(hero, 1018, true)))
            note(P.GetUnitBuffDuration(near, 1017, hero) > 0, P.GetUnitBuffDuration(near, 1017, friend))
            P.ForceSceneEnemyChangePosAndClearBuff(hero, true, 20000, 10000, 0, { 17 })
            note(show(P.GetUnitPosition(near)), show(P.GetUnitPosition(far)))
            """));
        _arena.RunSteps();
        Assert.Equal("false", RunScript("note(P.IsUnitHasBuff(near, 1017))"));
    }

    [Fact]
    public void ScriptCanRemoveItsTimersAndListeners()
    {
        // The table mine is both the self of the event callback and the key by which the beat and
        // the listener are removed later. DestroyUnitTimer with nil does not stop the beat.
        RunScript("""
            mine = {}
            P.RegisterUnitEvent(hero, 106, mine, function(self, event, args) note(self == mine, event, args[1]) end)
            P.AddUnitLooperTimer(hero, "beat", 100, mine, function(_, args) note("beat", args[1]) end, { 7 })
            P.AddUnitDelayAction(hero, 1000, "later", "text")
            P.AddUnitTimer(hero, "later", 32, {}, function() note("never") end)
            P.DestroyUnitTimer(hero, nil)
            """);
        _arena.RunSteps(8);
        // The text returned here was recorded during the eight steps; the event sent last finds no
        // listener left and adds nothing.
        Assert.Equal("true 106 text, beat 7, beat 7",
            RunScript("P.DestroyUnitTimer(hero, mine) P.RemoveUnitEvents(hero, mine) P.SendUnitEvent(hero, 106, { 1 })"));
        _arena.RunSteps(8);
        Assert.Equal("", _host.TakeRecordedCalls());
    }

    [Fact]
    public void SummonLifetimeCanBeShortenedOrMadeUnlimited()
    {
        // Short starts with a lifetime of 3000 and loses 2900, so 100 is left, which runs out
        // within the forty steps. Freed starts with 100 but lives on, because mode 0 with the
        // value 0 lifts the limit.
        RunScript("""
            short, freed = wisp(3000), wisp({ 1002 }, 100)
            P.ChangeJobSummonLifeTime(short, friend, 1, 2900)
            P.ChangeJobSummonLifeTime(freed, friend, 0, 0)
            """);
        _arena.RunSteps(40);
        Assert.Equal("false true true 0",
            RunScript("note(P.IsUnitAlive(short), P.IsUnitAlive(freed), P.IsUnitHasBuff(freed, 1002), P.CreateSummonMonster(hero, 7, 0, 0, 0, true))"));
        Assert.Equal("get monster config error:7", Assert.Single(_arena.Errors));
    }

    private string RunScript(string script)
    {
        _host.GetLua()!.DoString(script);
        // Taking the calls also clears them, so a result holds what was recorded since the last
        // take, including during arena steps in between.
        return _host.TakeRecordedCalls();
    }
}
