/*
 * Replays specific kinds of damage and checks that the game contains them. The first test patches
 * one content file in memory and plays a battle with Ordeal, while the others provoke repeated
 * exceptions in Solo and too many entities in an Arena.
 */
using System.Text.RegularExpressions;
using Frameward.App.Tests.Levels;

namespace Frameward.App.Tests.Damage;

/// <summary>One case of each kind of damage that the game once did not survive.</summary>
public sealed class FindTests
{
    [Theory]
    [InlineData("Lua/Views/Battle/Signs.lua", @"function Signs:update\(\)", "$0 error('broken')", 3)]
    [InlineData("Lua/Main.lua", @"Add\(Views.update\)", "Add(function() error('broken') end)", 22)] // once before the battle, once in it
    [InlineData("Config/SkillAction/Blade_Slash1.json", @"""vibrato"": \d+", @"""vibrato"": 2147483647", 0)]
    [InlineData("Config/Server/Cindral.json", @"""levelInfo"": \{", @"$0 ""guildActBufferId"": 1003, ""guildActBuffLv"": 2147483647,", 1)] // more buffs than a step takes
    public void TheBattleGoesOn(string file, string sound, string broken, int errors)
    {
        string text = File.ReadAllText($"{ContentPackage.FindSources()}/{file}");
        // If the pattern no longer matched, Replace would return the file unchanged and the test
        // would play undamaged content.
        Assert.Matches(sound, text);
        using var ordeal = new Ordeal();
        ordeal.Play("Cindral", new MemorySource { [file] = Regex.Replace(text, sound, broken) }, 300);
        // The error count must match exactly, so extra log entries fail the test as well.
        Assert.Equal((true, false, errors), (ordeal.HasBegun, ordeal.HasQuit, ordeal.Errors.Count));
    }

    [Fact]
    public void ABattleWhoseStepsKeepThrowingIsEndedAndTheNextCanBePlayed()
    {
        using var solo = new Solo();
        solo.Enter("Cindral");
        BTimerManager.Instance.AddLogicTimerRepeat("broken", FFactor.one, static () => throw new InvalidOperationException());
        // The flow becomes null when the game gives up the battle.
        solo.Until(() => Solo.Flow == null);
        Assert.Equal(11, Solo.Errors.Count);
        Assert.Equal("ShowErrorPop Error_BattleBroken", ((ScriptHost)ApplicationHost.Instance!).Notes().Split(", ")[^1]);

        solo.Enter("Cindral");
        solo.Frames(50);
        // The total is still 11, so the second battle has logged no error in its 50 frames.
        Assert.Equal((BATTLE_FLOW_TYPE.Battle, 11), (Solo.Flow, Solo.Errors.Count));
    }

    [Fact]
    public void ARoomTakesNoEntitiesWithoutEnd()
    {
        var arena = new Arena();
        // Count forces the lazy sequence to run. The exception must come before all 3000 attempts
        // are made.
        Assert.Throws<InvalidOperationException>(() => Enumerable.Range(0, 3000).Count(_ => arena.Monster(1001, 20) != null));
        Assert.Equal(2000, arena.Scene.GetGlobalEntityList().Count);
    }
}
