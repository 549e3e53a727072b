using Frameward.Game.Update;

namespace Frameward.Game.Shell.LuaHost;

/// <summary>Serves the scripts of one Lua state: from the bundle that holds them all, or from the built-in resources.</summary>
public sealed class LuaLoader
{
    /// <summary>Where scripts stand in the content.</summary>
    public const string ScriptFolder = "Lua/";

    private const string ScriptExtension = ".lua", m_Suffix = ".w";

    private static readonly string m_SingleLuaScriptBundleName = GameUtil.GetStrMd5("corefile");

    private AssetPack? _bundle;

    /// <summary>The bundle's file in either root of the resources.</summary>
    public static string BundleFileName => m_SingleLuaScriptBundleName + m_Suffix;

    public bool IsBundleMode { get; init; }

    /// <summary>A script's name in the bundle, which knows no folders.</summary>
    public static string GetBundledName(string fileName)
    {
        int slash = fileName.LastIndexOf('/');
        return AddExtension(slash > 0 ? fileName[(slash + 1)..] : fileName) + ".bytes";
    }

    /// <summary>Loads the updated bundle if there is one, else the packaged one, and tells whether that worked.</summary>
    public void AddLuaScriptsBundle(Action<bool>? loadFinished)
    {
        string location = InstalledFiles.Locate(BundleFileName)!;
        if (location.StartsWith(GameUtil.GetStreamingLoadUrl(), StringComparison.Ordinal))
            Log.Info("load lua bundle from packaged assets folder.");
        ApplicationHost.Instance!.LoadAssetBundleCor(location, bundle =>
        {
            _bundle = bundle;
            loadFinished?.Invoke(bundle != null);
        }, fileCompress: false);
    }

    /// <summary>The bytes of a script; null when there is none.</summary>
    public byte[]? ReadFile(string fileName)
    {
        TextAsset? script = IsBundleMode ? _bundle?.Get<TextAsset>(GetBundledName(fileName)) : Assets.Load<TextAsset>(ScriptFolder + AddExtension(fileName));
        script?.Unload();
        return script?.Bytes;
    }

    public void Dispose()
    {
        _bundle?.Unload(withAssets: true);
        _bundle = null;
    }

    private static string AddExtension(string name) => name.EndsWith(ScriptExtension, StringComparison.Ordinal) ? name : name + ScriptExtension;
}

/// <summary>Where scripts would lie as loose files, and the switches for a remote debugger. <see cref="LuaLoader"/> needs none of them.</summary>
public static class LuaConst
{
    public const string osDir = "Android";
    public const bool openLuaSocket = true, openLuaDebugger = false;

    public static string luaDir => Application.DataPath + "/Scripts/Game/Lua";
    public static string luaResDir => $"{Application.HomeFolder}/{osDir}/Lua";
    public static string debuggerDir => luaResDir + "/debugger/";
}
