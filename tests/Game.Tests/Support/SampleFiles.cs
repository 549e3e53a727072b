namespace Frameward.Game.Tests.Support;

/// <summary>The sample's JSON files as a server reads them: by their path without ending.</summary>
public static class SampleFiles
{
    public static string? Read(string path) => GameUtil.GetFileString($"{ContentPackage.FindSourceFolder()}/{path}.json");
}
