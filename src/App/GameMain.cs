using Frameward.Game.Battle.Records;
using Frameward.Game.Shell.LuaHost;
using Frameward.Game.Shell.Resources;
using Frameward.Game.Shell.Sdk;
using Frameward.Game.Update;

namespace Frameward.App;

/// <summary>The main component of the game. It starts the Lua scripts and provides functions for them.</summary>
public sealed partial class GameMain : ApplicationHost
{
    private const string MainScript = "Main.lua";

    private double m_AwakeTime;
    private bool _isRestarting;

    public static new GameMain? Instance => ApplicationHost.Instance as GameMain;

    public LaunchOptions LaunchOptions { get; internal set; } = new(new CommandLineOptions());

    /// <summary>Restarts the game and reloads asset bundles and scripts.</summary>
    public void RestartGameMain()
    {
        if (_isRestarting)
            return;
        _isRestarting = true;
        StartCoroutine(WaitForRestart());
    }

    public void QuitGame() => Application.Quit();

    public int GetNotchHeight() => PlatformServices.Device.NotchHeight;

    /// <summary>Does nothing. Platforms that have an advertising identifier call <see cref="OnGetAdvertisingId"/> on their own.</summary>
    public void ReqAdvertisingId() { }

    public void OnGetAdvertisingId(string? oaidStr)
    {
        if (string.IsNullOrEmpty(oaidStr))
        {
            Log.Info("receive empty oaidStr");
            return;
        }
        Log.Info("receive oaid: " + oaidStr);
        GameLuaBridge.OnReceiveAdvertisingId(oaidStr);
    }

    public override void EndLateUpdate() => CallMainScriptFunction("RemoveResUpdater");

    /// <summary>
    /// Calls the script function that repairs corrupted resources. The call is delayed until the next frame, because the caller is still loading the corrupted
    /// resource.
    /// </summary>
    public override void RequestResourceRepair() => MainLoop.Post(() => CallMainScriptFunction("Repair"));

    protected override void DestroyLauncher() => World.FindComponent<LauncherUI>()?.Destroy();

    protected override void OnStart() => StartCoroutine(StartGame());

    protected override void OnPauseChanged(bool paused) => GameSdkManager.ApplicationPause(paused);

    protected override void OnDestroy()
    {
        CallMainScriptFunction("OnQuit");
        base.OnDestroy();
    }

    private IEnumerator<Wait> StartGame()
    {
        Log.Info("StartGame...");
        LauncherUI.Instance?.Show(null);
        // Render the launcher before the slow part of startup.
        yield return Wait.NextFrame;
        yield return Wait.NextFrame;
        Startup.Initialize();
        yield return Wait.NextFrame;
        FileManager.Init();
        PlaySplashVideo();
    }

    private void PlaySplashVideo()
    {
        string path = GameUtil.GetAppContentResPath() + "/logo_video.mp4";
        GameLog.Log("PlaySplashVideo: " + path);
        ExistInAndroid(path, exists =>
        {
            if (exists && World.Find("Main Camera")?.Add<VideoPlayer>() is { } videoPlayer)
            {
                videoPlayer.Location = path;
                videoPlayer.Ended.Add(() => OnPlayVideoComplete(videoPlayer));
                videoPlayer.Play();
                return;
            }
            GameLog.Log("PlaySplashVideo. video is not exist in path: " + path);
            InitPackageRes();
        });
    }

    private void OnPlayVideoComplete(VideoPlayer videoPlayer)
    {
        videoPlayer.Ended.Clear();
        videoPlayer.Destroy();
        InitPackageRes();
    }

    private void InitPackageRes()
    {
        if (!AssetBundleManager.IsRunningFromReleasePackage)
        {
            StartGameMain();
            return;
        }
        ResourcesUpdater updater = SceneObject.GetOrAdd<ResourcesUpdater>();
        updater.MoveResFinishedEvent += InitPackageResSuccess;
        updater.PrepareResource();

        void InitPackageResSuccess()
        {
            updater.MoveResFinishedEvent -= InitPackageResSuccess;
            updater.RemoveUpdater();
            GameUtil.ASSETBUNDLE_LOAD = true;
            StartGameMain();
        }
    }

    private void StartGameMain()
    {
        Log.Info("Init AssetBundle Manager...");
        if (GameUtil.ASSETBUNDLE_LOAD)
            AssetBundleManager.Instance.Init();
        m_AwakeTime = Clock.RealTime;
        RecordData.CheckBattleLogDir();

        // Load scripts from the bundle, unless the content folder contains the script files.
        var loader = new LuaLoader { LoadsFromBundle = !Directory.Exists($"{Application.ContentPath}/{LuaLoader.ScriptFolder}") };
        if (loader.LoadsFromBundle)
            loader.AddLuaScriptsBundle(succ => InitLuaScriptLoader(loader, succ));
        else
            StartLuaLogic(loader);
    }

    private void InitLuaScriptLoader(LuaLoader loader, bool succ)
    {
        if (succ)
            StartLuaLogic(loader);
        else
            GiveUp("Init LuaScript Bundle error. Please check lua script assetbundle in packaged assets folder.");
    }

    private void StartLuaLogic(LuaLoader loader)
    {
        LuaRuntime lua = CreateLuaState(loader);
        GameLuaBindings.Bind(lua);
        DoLuaMain(lua);
    }

    private void DoLuaMain(LuaRuntime lua)
    {
        Log.Info($"Init lua env const: {(float)(Clock.RealTime - m_AwakeTime)}");
        try
        {
            lua.DoFile(MainScript);
            if (!lua.CallGlobalIfExists("Main.Start"))
                GiveUp($"{MainScript} cannot start the game: it has no function Main.Start");
        }
        catch (LuaScriptException e)
        {
            GiveUp($"{MainScript} cannot start the game: {e.Message}");
        }
    }

    /// <summary>Logs the error and exits the program, because the game cannot run without its scripts.</summary>
    private static void GiveUp(string reason)
    {
        Log.Error(reason);
        Application.Quit(CommandLineOptions.ContentErrorExitCode);
    }

    private IEnumerator<Wait> WaitForRestart()
    {
        ClearComponent();
        LuaFunctionCaller.Instance.Clear();
        if (GetLua() != null)
        {
            CallMainScriptFunction("Destroy");
            // Wait until all components are destroyed, because their callbacks may still use the Lua state.
            yield return Wait.EndOfFrame;
            DestoryLuaState();
            yield return Wait.EndOfFrame;
        }
        AssetBundleManager.Instance.Dispose();
        yield return Wait.NextFrame;
        _isRestarting = false;
        StartGameMain();
    }

    /// <summary>Destroys all other components of this object except the audio source, which continues to play the music.</summary>
    private void ClearComponent()
    {
        foreach (Component component in SceneObject.GetAll(typeof(Component)))
        {
            if (component is not (GameMain or AudioSource))
                component.Destroy();
        }
    }

    /// <summary>Calls a function in the Lua table "Main" if it exists. Errors are logged.</summary>
    private void CallMainScriptFunction(string function)
    {
        try
        {
            GetLua()?.CallGlobalIfExists("Main." + function);
        }
        catch (LuaScriptException e)
        {
            Log.Error(e.Message);
        }
    }
}
