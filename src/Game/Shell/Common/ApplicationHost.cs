using Frameward.Game.Battle.Scene;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Resources;
using Frameward.Game.Shell.Sdk;

namespace Frameward.Game.Shell.Common;

/// <summary>
/// The application object: one root object, never destroyed by a change of scene, that carries the single instances,
/// runs tasks for code without a component of its own, and holds the Lua state. The game and the verification server
/// each bring their own.
/// </summary>
public class ApplicationHost : Component
{
    /// <summary>The host in force; null before the first scene.</summary>
    public static ApplicationHost? Instance { get; private set; }

    private LuaRuntime? m_LuaState;
    private LuaLooper? m_LuaLooper;
    private LuaLoader? m_LuaLoader;

    /// <summary>False where Lua runs battle scripts only: then nothing is built for the bridge.</summary>
    public bool HasBridge { get; protected set; } = true;

    /// <summary>The current Lua state; null between two of them.</summary>
    public LuaRuntime? GetLua() => m_LuaState;

    /// <summary>The caller binds it.</summary>
    public LuaBehaviour AddLuaBehaviour() => Object.Add<LuaBehaviour>();

    public LuaBehaviour? GetLuaBehaviour(string name) =>
        Object.GetAll(typeof(LuaBehaviour)).Cast<LuaBehaviour>().FirstOrDefault(behaviour => behaviour.TableName == name);

    public void RemoveLuaBehavious(string name) => GetLuaBehaviour(name)?.Destroy();

    /// <summary>Loads an asset bundle from an address; hands over null when there is none.</summary>
    public void LoadAssetBundleCor(string path, Action<AssetPack?>? onLoadFinished, bool fileCompress) =>
        StartCoroutine(LoadAssetBundle(path, onLoadFinished, fileCompress));

    /// <summary>Tells whether something can be read from an address, packaged files included.</summary>
    public void ExistInAndroid(string path, Action<bool>? existCallBack) => StartCoroutine(ExistInAndroidStreamFolder(path, existCallBack));

    public bool IsNetworkConnect() => Services.Device.NetworkType != NetworkType.None;

    /// <summary>The background update of late resources has ended.</summary>
    public virtual void EndLateUpdate() { }

    /// <summary>Lua has loaded the configuration of the verification server.</summary>
    public virtual void FinishLoadConfig() { }

    /// <summary>Resources are damaged, so whatever goes on must give way to an update.</summary>
    public virtual void RequestRepair() { }

    /// <summary>The update has ended, and with it the time of the launcher view.</summary>
    protected internal virtual void DestroyLauncher() { }

    protected override void OnCreate()
    {
        Instance = this;
        Object.KeepOnSceneChange = true;
        NumbersLog.Info = GameLog.Log;
        NumbersLog.Error = GameLog.LogError;
        BattleRandom.FreeRange = RandomSource.Int;
        Assets.ReferenceLoader = ResourcesManager.Instance.LoadReference;
        SceneFile.RegisterComponent<UIRoot>();
        SceneFile.RegisterComponent<SceneRoot>();
    }

    protected override void OnDestroy()
    {
        DestoryLuaState();
        if (Instance == this)
            Instance = null;
    }

    /// <summary>Makes the Lua state with the modules and classes that every host has. No script has run in it yet.</summary>
    protected LuaRuntime CreateLuaState(LuaLoader loader)
    {
        DestoryLuaState();
        m_LuaLoader = loader;
        m_LuaState = new LuaRuntime(loader.ReadFile, Log.Info, Log.Error);
        m_LuaState.OpenProtobuf(typeof(Netprotocol.PackageNet).Assembly);
        LuaClasses.Bind(m_LuaState);
        m_LuaLooper = Object.Add<LuaLooper>();
        m_LuaLooper.Attach(m_LuaState);
        return m_LuaState;
    }

    protected void DestoryLuaState()
    {
        if (m_LuaState == null)
            return;
        LuaFunctionCaller.Instance.Clear();
        m_LuaState.Dispose();
        m_LuaLooper?.DestroyNow();
        m_LuaLoader?.Dispose();
        (m_LuaState, m_LuaLooper, m_LuaLoader) = (null, null, null);
    }

    private static IEnumerator<Wait> LoadAssetBundle(string path, Action<AssetPack?>? onLoadFinished, bool fileCompress)
    {
        using HttpRequest call = Http.Get(path);
        yield return Wait.For(call);
        string error = call.Error;
        byte[] data = call.Bytes;
        if (error == "" && fileCompress)
        {
            try
            {
                data = GameUtil.DeCompressBytesLZMA(ref data);
            }
            catch (InvalidDataException e)
            {
                error = e.Message;
            }
        }
        if (error != "")
            Log.Warn($"{path}error:{error}");
        onLoadFinished?.Invoke(error == "" ? Assets.OpenPack(data) : null);
    }

    private static IEnumerator<Wait> ExistInAndroidStreamFolder(string path, Action<bool>? existCallBack)
    {
        using HttpRequest call = Http.Get(path);
        yield return Wait.For(call);
        existCallBack?.Invoke(call.Error == "");
    }
}
