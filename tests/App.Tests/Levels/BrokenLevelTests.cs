/*
 * Damages single passages in the sample files and checks what happens when the level is entered.
 * Either the entry fails with an error that names the culprit, or the faulty element is left out
 * with one error line and the room can still be cleared. Changed produces the damaged text. It is
 * placed in front of the client's assets in the first test and handed to Solo in the others, which
 * decides who sees the damage.
 */
using static Frameward.App.Tests.Levels.Solo;

namespace Frameward.App.Tests.Levels;

/// <summary>A client whose content does not fit what the server tells it.</summary>
public sealed class BrokenLevelTests
{
    private const string Setup = "Config/Server/Causeway", West = "Config/LevelScene/Scene_CausewayWest", Layout = "Config/LevelRoom/Room_Causeway";

    /// <summary>
    /// An extra bracket makes a file unreadable as JSON, while a changed id leaves it readable but
    /// without the expected entry.
    /// </summary>
    [Theory]
    [InlineData(Layout, "\"Rooms\": [", "\"Rooms\": [[", "Room_Causeway", 2)]
    [InlineData(Layout, "\"GlobalId\": 10001", "\"GlobalId\": 7", "10001")]
    [InlineData(West, "\"Entitys\": [", "\"Entitys\": [[", "Scene_CausewayWest")]
    [InlineData("Config/Json/LevelsConfig", "\"id\": 1001", "\"id\": 7", "1001")]
    public void ABrokenFileFailsTheEntryAndIsNamed(string file, string sound, string broken, string named, int lines = 1)
    {
        using var solo = new Solo();
        // Solo gets no changed files here. The damaged copy goes in front of the other asset
        // sources and so hides the sound file.
        Assets.AddSource(new MemorySource { [file + ".json"] = Changed(file, sound, broken) }, first: true);
        AssertFails(solo, named, lines);
    }

    [Theory]
    [InlineData("Room_Causeway", "Room_Elsewhere", Layout)]
    [InlineData("Scene_CausewayWest", "Scene_Elsewhere", West)]
    public void AFileThatOnlyTheServerHasFailsTheEntryAndIsNamed(string known, string unknown, string file)
    {
        // Picks the file that mentions the name: the setup names the rooms file, and the rooms
        // file names the scene. Solo gets the changed mention together with a copy of the file
        // under its new name, which the client's assets lack.
        string naming = file == Layout ? Setup : Layout;
        using var solo = new Solo(new() { [naming] = Changed(naming, known, unknown), [file.Replace(known, unknown)] = SampleFiles.Read(file)! });
        AssertFails(solo, unknown, 1);
        // A failed entry must not prevent the next one.
        Assert.True(solo.TryEnter("Lesson"));
    }

    [Theory]
    [InlineData("Config/Json/MonsterGroupsConfig", "[1002, 1001]", "[4711, 1001]", "4711")]
    [InlineData(West, "\"Resid\": 1, \"Position\": [6.75", "\"Resid\": 4711, \"Position\": [6.75", "entity 151 is left out, there is no DestructConfig 4711")]
    [InlineData(West, "151, \"Name\": \"Jar\", \"Type\": 2", "151, \"Name\": \"Jar\", \"Type\": 4", "entity 151 is left out, the server sent no")]
    public void WhatTheServerDescribesAmissIsLeftOutWithOneLineAndTheRoomIsStillCleared(string file, string sound, string broken, string named)
    {
        using var solo = new Solo(new() { [file] = Changed(file, sound, broken) });
        solo.Enter("Causeway:Veteran");
        // The room must still be cleared, which shows that the missing element does not block the
        // level.
        solo.Until(() => Scene.Room.SceneData.isVia);
        Assert.Contains(named, Assert.Single(Errors));
    }

    /// <param name="lines">A rooms file is missed by its table too, not only by the level.</param>
    private static void AssertFails(Solo solo, string named, int lines)
    {
        Assert.False(solo.TryEnter("Causeway"));
        Assert.Contains("ShowErrorPop enterBattleFailed", solo.Told);
        // This check alone would pass without any errors; the count that follows rules that out.
        Assert.All(Errors, line => Assert.Contains(named, line));
        Assert.Equal(lines, Errors.Count);
    }

    private static string Changed(string file, string sound, string broken)
    {
        string text = SampleFiles.Read(file)!;
        // If the passage were missing, Replace would return the text unchanged and the test would
        // run with a sound file.
        Assert.Contains(sound, text);
        return text.Replace(sound, broken);
    }
}
