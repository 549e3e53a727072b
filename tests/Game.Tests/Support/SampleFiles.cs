namespace Frameward.Game.Tests.Support;

/// <summary>Reads the JSON files of the sample game. Paths do not include the file extension.</summary>
public static class SampleFiles
{
    public static string? Read(string path) => GameUtil.GetFileString($"{ContentPackage.FindContentSourceFolder()}/{path}.json");
}
