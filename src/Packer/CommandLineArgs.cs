namespace Frameward.Packer;

/// <summary>The build arguments from the command line. Only `assetBundlePath`, `buildTarget` and `buildName` (the version) are used.</summary>
public class CommandLineArgs
{
    public string buildChannel { get; set; } = "";
    public string buildName { get; set; } = "";
    public int buildNumber { get; set; }
    public string buildTarget { get; set; } = "";
    public string outPath { get; set; } = "";
    public string assetBundlePath { get; set; } = "";
    public string packageMode { get; set; } = "";
    public string assetLoadType { get; set; } = "";
    public bool developmentBuild { get; set; }
    public bool exportAndroidProject { get; set; }
    public bool isAab { get; set; }
    public bool isBubble { get; set; }
}
