namespace Frameward.Game.Shell.Resources;

/// <summary>The one asset loader: every part that shows or reads an asset asks it by a folder and a name.</summary>
public partial class ResourcesManager
{
    public static ResourcesManager Instance { get; } = new();

    public string? LoadJsonConfig(string name, bool isRemoveAsset) => LoadConfig(name, "Config/Json", isRemoveAsset);

    public string? LoadLevelRoomConfig(string name) => LoadConfig(name, "Config/LevelRoom", false);

    public string? LoadLevelSceneConfig(string name) => LoadConfig(name, "Config/LevelScene", false);

    public string? LoadConfig(string name, string path, bool isRemoveAsset)
    {
        var asset = LoadTextAsset(path + "/" + name);
        string? text = asset?.Text;
        if (isRemoveAsset) asset?.Unload();
        return text;
    }

    public TextAsset? LoadTextAsset(string fullPath) => Assets.Built<TextAsset>(fullPath);
}
