using Frameward.Game.Battle.Scene;
using Frameward.Game.Battle.View;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Resources;
using Frameward.Game.Shell.Sdk;

namespace Frameward.Game.Shell.Common;

/// <summary>The root component of the application, which survives scene changes. The game and the verification server have their own subclasses.</summary>
public class ApplicationHost : Component
{
    /// <summary>The current host, or null if there is none.</summary>
    public static ApplicationHost? Instance { get; private set; }

    private LuaRuntime? m_LuaState;
    private LuaFrameEvents? m_LuaLooper;
    private LuaLoader? m_LuaLoader;

    /// <summary>False if there is no scripted UI. Calls to <see cref="GameLuaBridge"/> then do nothing.</summary>
    public bool HasScriptedUI { get; protected set; } = true;

    /// <summary>Returns the current Lua state, or null while it is being replaced.</summary>
    public LuaRuntime? GetLua() => m_LuaState;

    /// <summary>Adds a component that the caller must bind to a Lua table.</summary>
    public LuaBehaviour AddLuaBehaviour() => SceneObject.Add<LuaBehaviour>();

    public LuaBehaviour? GetLuaBehaviour(string name) =>
        SceneObject.GetAll(typeof(LuaBehaviour)).Cast<LuaBehaviour>().FirstOrDefault(behaviour => behaviour.TableName == name);

    public void RemoveLuaBehavious(string name) => GetLuaBehaviour(name)?.Destroy();

    /// <summary>Loads an asset bundle from a URL or path. The callback receives null if this fails.</summary>
    public void LoadAssetBundleCor(string path, Action<AssetPack?>? onLoadFinished, bool fileCompress) =>
        StartCoroutine(LoadAssetBundle(path, onLoadFinished, fileCompress));

    /// <summary>Checks whether a URL or path can be read. Also works for files inside the application package.</summary>
    public void ExistInAndroid(string path, Action<bool>? existCallBack) => StartCoroutine(ExistInAndroidStreamFolder(path, existCallBack));

    public bool IsNetworkConnect() => PlatformServices.Device.NetworkType != NetworkType.None;

    /// <summary>Called when the late update, which downloads missing resource files one by one, has finished.</summary>
    public virtual void EndLateUpdate() { }

    /// <summary>Called on the verification server when Lua has loaded the configuration tables.</summary>
    public virtual void FinishLoadConfig() { }

    /// <summary>Called when a required resource file is corrupted. The game must start an update immediately.</summary>
    public virtual void RequestResourceRepair() { }

    /// <summary>Called when the update has finished and the launcher view is no longer needed.</summary>
    protected internal virtual void DestroyLauncher() { }

    protected override void OnCreate()
    {
        Instance = this;
        SceneObject.KeepOnSceneChange = true;
        NumbersLog.Info = GameLog.Log;
        NumbersLog.Error = GameLog.LogError;
        BattleRandom.NonDeterministicRandomRange = NonDeterministicRandom.Int;
        Assets.ReferencedAssetLoader = ResourcesManager.Instance.LoadReferencedAsset;
        SceneFile.RegisterComponent<UIRoot>();
        SceneFile.RegisterComponent<SceneRoot>();
        SceneFile.RegisterComponent<EffectProgressPlayCtrl>();
    }

    protected override void OnDestroy()
    {
        DestoryLuaState();
        if (Instance == this)
            Instance = null;
    }

    /// <summary>Creates a Lua state with the modules and classes that are common to all hosts. Does not run any scripts.</summary>
    protected LuaRuntime CreateLuaState(LuaLoader loader)
    {
        DestoryLuaState();
        m_LuaLoader = loader;
        m_LuaState = new LuaRuntime(loader.ReadFile, Log.Info, Log.Error);
        m_LuaState.OpenProtobuf(typeof(Netprotocol.PackageNet).Assembly);
        LuaBindings.Bind(m_LuaState);
        m_LuaLooper = SceneObject.Add<LuaFrameEvents>();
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
        byte[] data = call.ResponseBody;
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
