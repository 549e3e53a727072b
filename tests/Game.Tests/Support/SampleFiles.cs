namespace Frameward.Game.Tests.Support;

/// <summary>Reads JSON files of the sample game for server code. Files are accessed by their path without extension.</summary>
public static class SampleFiles
{
    public static string? Read(string path) => GameUtil.GetFileString($"{ContentPackage.FindSourceFolder()}/{path}.json");
}
