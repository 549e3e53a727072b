namespace Frameward.Game.Shell.Resources;

/// <summary>The one asset loader: every part that shows or reads an asset asks it by a folder and a name.</summary>
public partial class ResourcesManager
{
    public static ResourcesManager Instance { get; } = new();

    public string? LoadJsonConfig(string name, bool isRemoveAsset) => null;
}
