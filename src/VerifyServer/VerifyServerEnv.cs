using Frameward.App;
using Frameward.Game.Config;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.VerifyServer;

/// <summary>The application host of the verification server. It runs Lua scripts without a UI.</summary>
public sealed class VerifyServerEnv : ApplicationHost
{
    private const string MainScript = "verify/verifymain.lua";

    public static new VerifyServerEnv? Instance => ApplicationHost.Instance as VerifyServerEnv;

    /// <summary>True after Lua has loaded the configuration tables.</summary>
    public bool IsInit { get; private set; }

    /// <summary>Loads the configuration tables, then invokes the callback. If loading fails, the server shuts down.</summary>
    public void InitBattleConfig(Action? callBack) =>
        DataManager.Instance.InitConfig(callBack, static () => VerifyMain.QuitWithError("The configuration tables cannot be loaded."));

    public override void FinishLoadConfig()
    {
        IsInit = true;
        VerifyMain.Instance?.LuaLoadFinish();
    }

    public void CollectGC()
    {
        try
        {
            GetLua()?.CallGlobalIfExists("VerifyMain.CollectGC");
        }
        catch (LuaScriptException e)
        {
            Log.Exception(e, "VerifyMain.CollectGC");
        }
    }

    public void InitGameMain() => StartGameMain();

    public void StartGameMain() => InitLuaScriptLoader(true);

    public void InitLuaScriptLoader(bool succ)
    {
        if (succ)
            StartLuaLogic();
        else
            VerifyMain.QuitWithError("Init LuaScript Bundle error. Please check lua script assetbundle in packaged assets folder.");
    }

    public void ClearComponent()
    {
        foreach (Component component in SceneObject.GetAll(typeof(Component)))
            if (component != this)
                component.Destroy();
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        HasScriptedUI = false;
    }

    protected override void OnStart() => StartGameMain();

    private void StartLuaLogic()
    {
        try
        {
            LuaRuntime lua = CreateLuaState(new LuaLoader { LoadsFromBundle = false });
            GameLuaBindings.Bind(lua); // battle scripts and level actions can use any class that exists in the game
            lua.Bind(typeof(VerifyServerEnv));
            lua.DoFile(MainScript);
            if (lua.CallGlobalIfExists("VerifyMain.Start"))
                Log.Info("lua env init finish...");
            else
                VerifyMain.QuitWithError($"{MainScript} has no function VerifyMain.Start");
        }
        catch (Exception e)
        {
            VerifyMain.QuitWithError($"{MainScript} cannot start the server: {e.Message}");
        }
    }
}
