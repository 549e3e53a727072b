/*
 * Builds a Lua call for each public static method of PandoraSystem by reflection and runs it with
 * unit ids that are missing, of the wrong kind or already disposed. FindFailingScriptFunctions
 * fills in the arguments and collects the calls that throw, so one run reports them together. The
 * tests choose the moment: during a battle, after it or while a unit is being disposed. Another
 * test checks that a script can find units while its hero is still being created.
 */
using System.Reflection;

namespace Frameward.Game.Tests.Battle.Scripts;

/// <summary>Calls every script function from Lua with units that do not exist or have the wrong type.</summary>
public class ScriptCallsWithInvalidUnitsTests
{
    private const int BarklingMonsterId = 1001, BurningGroundRegionId = 202, DuskWatchScriptId = 109;

    /// <summary>
    /// Matched exactly against the C# parameter names. A unit parameter with a name that is not
    /// listed gets an ordinary example value instead of the unit under test, so new names must be
    /// added here.
    /// </summary>
    private static readonly string[] UnitParameterNames =
    [
        "unitId", "entityId", "actorId", "ownerId", "casterId", "targetId", "attackerId", "victimId", "attacker", "victim", "masterId", "monsterId", "heroId",
        "ballId", "srcId", "senderId", "srcUnitId", "monsterUnitId", "roleUnitId", "heroEntityId", "checkUnitId", "rebirthUnitId", "activeUnitId",
        "targetUnitId", "haloOwner", "checkUniter", "slaveId", "comeId", "followId", "entity1", "entity2", "x", "y",
    ];

    private readonly LuaRuntime _lua;
    private readonly Arena _arena = new();

    /// <summary>
    /// Field initializers run before this body, so the arena exists by the time the Lua runtime is
    /// read.
    /// </summary>
    public ScriptCallsWithInvalidUnitsTests() => _lua = ApplicationHost.Instance!.GetLua()!;

    [Theory]
    [InlineData("the id 0")]
    [InlineData("an unknown id")]
    [InlineData("a region")]
    [InlineData("a pet")]
    [InlineData("a summon without attributes")]
    [InlineData("a monster")]
    [InlineData("a hero")]
    [InlineData("a hero after the battle")]
    public void NoScriptFunctionThrowsForMissingOrWrongUnit(string unitKind)
    {
        _arena.RunSteps(2);
        // The unit is created while the battle is still running. Both hero cases use the last arm,
        // and the second leaves the battle afterwards, so its id then belongs to a unit that is
        // gone.
        int hero = _arena.Hero.EntityIndex, id = unitKind switch
        {
            "the id 0" => 0,
            "an unknown id" => 987654,
            "a region" => _arena.Scene.CreateRegion(BurningGroundRegionId, FVector3.zero, FVector3.zero)!.EntityIndex,
            "a pet" => _arena.Hero.BattlePet!.EntityIndex,
            "a summon without attributes" => _arena.Scene.CreateSummon(new SummonConfig { lifetime = -1 }, UNIT_CAMP.Hero, null, 0, 0, 0).EntityIndex,
            "a monster" => _arena.CreateMonster(BarklingMonsterId, 8).EntityIndex,
            _ => hero,
        };
        if (unitKind == "a hero after the battle")
            _arena.LeaveBattle();

        // Some functions have several unit parameters, so also combine the invalid unit with the hero.
        Assert.Empty(FindFailingScriptFunctions(id, id).Concat(FindFailingScriptFunctions(id, hero)).Concat(FindFailingScriptFunctions(hero, id)));
        // Further steps reveal damage that a call did to the battle without throwing. After
        // leaving, there may be no battle to step.
        if (BattleMain.Instance.Battle != null)
            _arena.RunSteps(5);
    }

    [Fact]
    public void EquipmentScriptFindsHeroAndEnemiesDuringHeroCreation()
    {
        const int effectId = 9999, bladeItemId = 1000;
        // The enemy must exist before the hero, because the script searches for it during the
        // hero's creation.
        int enemy = _arena.CreateMonster(BarklingMonsterId, 8).EntityIndex;
        DataManager.GetContainer<EquipRandsConfig>().GetDatas()[effectId] =
            new EquipRandConfig { id = effectId, type = (int)EquipRandType.Pandora, pandoraId = DuskWatchScriptId };
        DataManager.GetContainer<EquipsConfig>().GetData(bladeItemId)!.equipRands = [effectId];
        // Stores the results in Lua globals, since the script runs inside CreateHero and returns
        // nothing to the test.
        _lua.DoString("function DuskWatch:OnInit(o) seen, isHero = PandoraSystem.GetClosestEnemy(o, 0, false), self.IsHero(o) end");

        _arena.Scene.CreateHero(new PlayerData(HeroFiles.Parse(
            $$"""{ "roleBaseInfo": { "jobId": 1, "level": 1 }, "equips": [{ "baseInfo": { "configId": {{bladeItemId}} } }] }""")), false);
        Assert.Equal((enemy, true), (_lua.Read<int>(_lua.Globals["seen"]), _lua.Globals["isHero"].ToBoolean()));
    }

    [Fact]
    public void NoScriptFunctionThrowsDuringUnitDisposal()
    {
        List<string>? failures = null;
        int hero = _arena.Hero.EntityIndex;
        // The failures are collected inside the Lua callback and checked afterwards. If Stop is
        // never called, the list stays null and the assertion fails, so the test cannot pass
        // without running the calls.
        _lua.Globals["whenDisposed"] = _lua.ToLua<Action>(() => failures = FindFailingScriptFunctions(hero, hero));
        _lua.DoString("DuskWatch.Stop = whenDisposed");
        _arena.Hero.PandoraController.OpenPandora(null, DuskWatchScriptId);

        _arena.LeaveBattle();

        Assert.Empty(failures!);
    }

    private List<string> FindFailingScriptFunctions(int first, int otherUnits)
    {
        List<string> failures = [];
        // Call the Kill functions last, so that all other functions are tested with living units.
        foreach (var method in typeof(PandoraSystem).GetMethods(BindingFlags.Public | BindingFlags.Static).OrderBy(method => method.Name.Contains("Kill")))
        {
            int units = 0;
            // The query is lazy and advances the counter, so it must be enumerated only once, as
            // Join does. With first 0 and otherUnits 7, the parameters (unitId, targetId, bool)
            // become "0, 7, true".
            var arguments = method.GetParameters()
                .Select(p => UnitParameterNames.Contains(p.Name) ? $"{(units++ == 0 ? first : otherUnits)}" : GetExampleArgument(p.ParameterType));
            string call = $"PandoraSystem.{method.Name}({string.Join(", ", arguments)})";
            if (Record.Exception(() => _lua.DoString(call)) is { } error)
                failures.Add($"{call}: {error.InnerException ?? error}");
        }
        return failures;
    }

    /// <summary>
    /// The specific types must come before the last arm, which passes 1 for the remaining value
    /// types, enums included, and a table for other reference types.
    /// </summary>
    private static string GetExampleArgument(Type type) => type switch
    {
        _ when type == typeof(bool) => "true",
        _ when type == typeof(string) => "'name'",
        _ when type == typeof(Vec3) => "Vec3(1, 2, 3)",
        _ when type == typeof(FFactor) => "FFactor(1, 2)",
        _ when type == typeof(BattleCritData) => "BattleCritData()",
        _ when type.IsSubclassOf(typeof(Delegate)) => "function() end",
        _ => type.IsValueType ? "1" : "{ 1 }",
    };
}
