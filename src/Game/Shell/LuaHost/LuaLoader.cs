using Frameward.Game.Update;

namespace Frameward.Game.Shell.LuaHost;

/// <summary>Loads scripts for a Lua state, either from the script bundle or from the built-in resources.</summary>
public sealed class LuaLoader
{
    /// <summary>The script folder of the content package.</summary>
    public const string ScriptFolder = "Lua/";

    private const string ScriptExtension = ".lua", m_Suffix = ".w";

    private static readonly string m_SingleLuaScriptBundleName = GameUtil.GetStrMd5("corefile");

    private AssetPack? _bundle;

    /// <summary>The file name of the script bundle.</summary>
    public static string BundleFileName => m_SingleLuaScriptBundleName + m_Suffix;

    public bool LoadsFromBundle { get; init; }

    /// <summary>Returns the name of a script in the bundle, where scripts are stored without folders.</summary>
    public static string GetScriptNameInBundle(string fileName)
    {
        int slash = fileName.LastIndexOf('/');
        return EnsureExtension(slash > 0 ? fileName[(slash + 1)..] : fileName) + ".bytes";
    }

    /// <summary>Loads the downloaded script bundle, or the packaged one if there is no valid download. The callback receives true on success.</summary>
    public void AddLuaScriptsBundle(Action<bool>? loadFinished)
    {
        string location = InstalledFiles.ResolvePath(BundleFileName)!;
        if (location.StartsWith(GameUtil.GetStreamingLoadUrl(), StringComparison.Ordinal))
            Log.Info("load lua bundle from packaged assets folder.");
        ApplicationHost.Instance!.LoadAssetBundleCor(location, bundle =>
        {
            _bundle = bundle;
            loadFinished?.Invoke(bundle != null);
        }, fileCompress: false);
    }

    /// <summary>Returns the bytes of a script, or null if it does not exist.</summary>
    public byte[]? ReadFile(string fileName)
    {
        TextAsset? script = LoadsFromBundle ? _bundle?.Get<TextAsset>(GetScriptNameInBundle(fileName))
            : Assets.Load<TextAsset>(ScriptFolder + EnsureExtension(fileName));
        script?.Unload();
        return script?.Bytes;
    }

    public void Dispose()
    {
        _bundle?.Unload(withAssets: true);
        _bundle = null;
    }

    private static string EnsureExtension(string name) => name.EndsWith(ScriptExtension, StringComparison.Ordinal) ? name : name + ScriptExtension;
}

/// <summary>Script folders and settings for a remote debugger. Currently unused.</summary>
public static class LuaConst
{
    public const string osDir = "Android";
    public const bool openLuaSocket = true, openLuaDebugger = false;

    public static string luaDir => Application.ContentPath + "/Scripts/Game/Lua";
    public static string luaResDir => $"{Application.UserDataFolder}/{osDir}/Lua";
    public static string debuggerDir => luaResDir + "/debugger/";
}
