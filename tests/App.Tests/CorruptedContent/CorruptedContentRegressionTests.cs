using System.Text.RegularExpressions;
using Frameward.App.Tests.Levels;

namespace Frameward.App.Tests.CorruptedContent;

/// <summary>Regression tests for corrupted content that used to crash or freeze the game.</summary>
public sealed class CorruptedContentRegressionTests
{
    [Theory]
    [InlineData("Lua/Views/Battle/LevelHud.lua", @"function LevelHud:update\(\)", "$0 error('broken')", 10)] // the log hides further repetitions
    [InlineData("Lua/Main.lua", @"Add\(Views.update\)", "Add(function() error('broken') end)", 10)]
    [InlineData("Config/SkillAction/Blade_Slash1.json", @"""vibrato"": \d+", @"""vibrato"": 2147483647", 0)]
    // This case sets an extremely high level for the guild buff. The game adds one copy of the buff per level, so it must limit the number of copies.
    [InlineData("Config/Server/Cindral.json", @"""levelInfo"": \{", @"$0 ""guildActBufferId"": 1003, ""guildActBuffLv"": 2147483647,", 1)]
    public void BattleContinuesWithDamagedFile(string file, string pattern, string replacement, int errors)
    {
        string text = File.ReadAllText($"{ContentPackage.FindContentSourceFolder()}/{file}");
        Assert.Matches(pattern, text);
        using var run = new CorruptedContentRun();
        run.PlayBattle("Cindral", new MemorySource { [file] = Regex.Replace(text, pattern, replacement) }, 300);
        Assert.Equal((true, false, errors), (run.HasBattleStarted, run.HasQuit, run.Errors.Count));
    }

    [Fact]
    public void RepeatedExceptionsEndOnlyCurrentBattle()
    {
        using var solo = new SoloTestGame();
        solo.EnterBattle("Cindral");
        BTimerManager.Instance.AddLogicTimerRepeat("broken", FFactor.one, static () => throw new InvalidOperationException());
        solo.RunUntil(() => SoloTestGame.Flow == null);
        Assert.Equal(11, SoloTestGame.Errors.Count);
        Assert.Equal("ShowErrorPop Error_BattleBroken", ((TestScriptHost)ApplicationHost.Instance!).TakeRecordedCalls().Split(", ")[^1]);

        solo.EnterBattle("Cindral");
        solo.RunFrames(50);
        Assert.Equal((BATTLE_FLOW_TYPE.Battle, 11), (SoloTestGame.Flow, SoloTestGame.Errors.Count));
    }

    [Fact]
    public void SceneRejectsEntitiesAboveLimit()
    {
        var arena = new Arena();
        Assert.Throws<InvalidOperationException>(() => Enumerable.Range(0, 3000).Count(_ => arena.CreateMonster(1001, 20) != null));
        Assert.Equal(2000, arena.Scene.GetGlobalEntityList().Count);
    }
}
