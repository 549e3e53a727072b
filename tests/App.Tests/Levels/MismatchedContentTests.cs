/*
 * Edits sample files by text replacement, lets only one side of a solo game see the result, and
 * checks what entering a battle does. An altered client file goes in front of the other asset
 * sources once the game exists, while altered server files are passed to the SoloTestGame
 * constructor. A fault either keeps the battle from starting or costs one entity, and the logged
 * errors tell which.
 */
using static Frameward.App.Tests.Levels.SoloTestGame;

namespace Frameward.App.Tests.Levels;

/// <summary>Tests battles in which the content of the client differs from that of the server.</summary>
public sealed class MismatchedContentTests
{
    private const string SetupFile = "Config/Server/Causeway", SceneFile = "Config/LevelScene/Scene_CausewayWest", RoomFile = "Config/LevelRoom/Room_Causeway";

    /// <summary>
    /// An extra bracket leaves the JSON unbalanced, so the file cannot be parsed. A changed id
    /// leaves it readable, but looking up the old id fails, which is why the message must contain
    /// 10001 and not 7.
    /// </summary>
    [Theory]
    [InlineData(RoomFile, "\"Rooms\": [", "\"Rooms\": [[", "Room_Causeway", 2)]
    [InlineData(RoomFile, "\"GlobalId\": 10001", "\"GlobalId\": 7", "10001")]
    [InlineData(SceneFile, "\"Entitys\": [", "\"Entitys\": [[", "Scene_CausewayWest")]
    [InlineData("Config/Json/LevelsConfig", "\"id\": 1001", "\"id\": 7", "1001")]
    public void InvalidContentPreventsBattleEntry(string file, string original, string replacement, string expectedText, int lines = 1)
    {
        using var solo = new SoloTestGame();
        Assets.AddSource(new MemorySource { [file + ".json"] = ReadAndReplace(file, original, replacement) }, first: true);
        AssertEnteringBattleFails(solo, expectedText, lines);
    }

    [Theory]
    [InlineData("Room_Causeway", "Room_Elsewhere", RoomFile)]
    [InlineData("Scene_CausewayWest", "Scene_Elsewhere", SceneFile)]
    public void FileMissingOnClientPreventsBattleEntry(string known, string unknown, string file)
    {
        // The setup names the room and the room names the scene, so the reference to change sits
        // one file above the missing one.
        string naming = file == RoomFile ? SetupFile : RoomFile;
        using var solo = new SoloTestGame(new()
        {
            [naming] = ReadAndReplace(naming, known, unknown),
            [file.Replace(known, unknown)] = SampleFiles.Read(file)!
        });
        AssertEnteringBattleFails(solo, unknown, 1);
        // The failed entry must leave the same game able to start another battle.
        Assert.True(solo.TryEnterBattle("Lesson"));
    }

    [Theory]
    [InlineData("Config/Json/MonsterGroupsConfig", "[1002, 1001]", "[4711, 1001]", "4711")]
    [InlineData(SceneFile, "\"Resid\": 1, \"Position\": [6.75", "\"Resid\": 4711, \"Position\": [6.75",
        "entity 151 is skipped: DestructConfig 4711 does not exist")]
    [InlineData(SceneFile, "151, \"Name\": \"Jar\", \"Type\": 2", "151, \"Name\": \"Jar\", \"Type\": 4", "entity 151 is skipped: the server sent no")]
    public void InvalidServerEntityIsSkipped(string file, string original, string replacement, string expectedText)
    {
        using var solo = new SoloTestGame(new() { [file] = ReadAndReplace(file, original, replacement) });
        solo.EnterBattle("Causeway:Veteran");
        solo.RunUntil(() => Scene.Room.SceneData.isVia);
        Assert.Contains(expectedText, Assert.Single(Errors));
    }

    /// <param name="lines">The expected number of log messages. Some errors are reported more than once.</param>
    private static void AssertEnteringBattleFails(SoloTestGame solo, string expectedText, int lines)
    {
        Assert.False(solo.TryEnterBattle("Causeway"));
        Assert.Contains("ShowErrorPop enterBattleFailed", solo.LuaBridgeCalls);
        // This also passes for an empty list, so the count below is what proves that something was
        // logged.
        Assert.All(Errors, line => Assert.Contains(expectedText, line));
        Assert.Equal(lines, Errors.Count);
    }

    private static string ReadAndReplace(string file, string original, string replacement)
    {
        string text = SampleFiles.Read(file)!;
        // Replace returns the text unchanged when nothing matches, and the test would then run on
        // intact content.
        Assert.Contains(original, text);
        return text.Replace(original, replacement);
    }
}
