namespace Frameward.Game.Tests.Support;

/// <summary>Provides the JSON files of the sample game to server code. Paths have no extension.</summary>
public static class SampleFiles
{
    public static string? Read(string path) => GameUtil.GetFileString($"{ContentPackage.FindSourceFolder()}/{path}.json");
}
