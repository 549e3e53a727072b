using Lua;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Shell.LuaHost;

/// <summary>A component that forwards its lifecycle events to functions in a Lua table.</summary>
public class LuaBehaviour : Component
{
    /// <summary>The engine events that scripts can handle. Each member has the same name as the Lua function that handles the event.</summary>
    private enum Hook
    {
        Awake, OnEnable, Start, FixedUpdate, Update, UpdateLogic, LateUpdate, OnApplicationPause, OnDisable, OnDestroy, OnApplicationQuit,
    }

    private static readonly string[] _hookNames = Enum.GetNames<Hook>();

    private readonly LuaFunction?[] _functionsByHook = new LuaFunction?[_hookNames.Length];
    private LuaRuntime? _lua;
    private LuaValue m_LuaTable;
    private bool m_IsInit;

    public string? TableName { get; private set; }

    /// <summary>Binds a Lua table to this component. Calls "Awake" and "OnEnable" immediately, but only for the first table.</summary>
    public virtual void Bind(LuaTable? luaTable, string? name)
    {
        if (luaTable == null || ApplicationHost.Instance?.GetLua() is not { } lua)
            return;
        (_lua, m_LuaTable, TableName) = (lua, luaTable, name);
        luaTable["gameObject"] = luaTable["transform"] = lua.ToLua(SceneObject);
        for (int i = 0; i < _hookNames.Length; i++)
            _functionsByHook[i] = lua.GetField(luaTable, _hookNames[i]).TryRead(out LuaFunction function) ? function : null;
        if (!m_IsInit)
        {
            Call(Hook.Awake, m_LuaTable);
            if (SceneObject.ActiveInScene)
                Call(Hook.OnEnable, m_LuaTable);
        }
        m_IsInit = true;
    }

    /// <summary>Releases the Lua table and all of its event functions except OnApplicationQuit, which OnQuit calls afterwards.</summary>
    public virtual void DisposeFuncs()
    {
        _functionsByHook.AsSpan(..(int)Hook.OnApplicationQuit).Clear();
        m_LuaTable = LuaValue.Nil;
    }

    protected override void OnEnable() => Call(Hook.OnEnable, m_LuaTable);

    protected override void OnStart() => Call(Hook.Start, m_LuaTable);

    protected override void OnFixedUpdate() => CallInFrame(Hook.FixedUpdate, m_LuaTable);

    protected override void OnUpdate()
    {
        CallInFrame(Hook.Update, m_LuaTable);
        CallInFrame(Hook.UpdateLogic, Clock.DeltaMs);
    }

    protected override void OnLateUpdate() => CallInFrame(Hook.LateUpdate, m_LuaTable);

    protected override void OnPauseChanged(bool paused) => Call(Hook.OnApplicationPause, paused);

    protected override void OnDisable() => Call(Hook.OnDisable, m_LuaTable);

    protected override void OnDestroy()
    {
        Call(Hook.OnDestroy, m_LuaTable);
        DisposeFuncs();
    }

    protected override void OnQuit()
    {
        DisposeFuncs();
        Call(Hook.OnApplicationQuit);
        _functionsByHook[(int)Hook.OnApplicationQuit] = null;
    }

    private void Call(Hook hook, params ReadOnlySpan<LuaValue> args)
    {
        if (_functionsByHook[(int)hook] is { } function)
            _lua!.Call(function, args);
    }

    /// <summary>Calls a function that runs in every frame. Logs errors instead of throwing them, because the component would be disabled otherwise.</summary>
    private void CallInFrame(Hook hook, LuaValue arg)
    {
        if (_functionsByHook[(int)hook] is not { } function)
            return;
        _lua!.IsRaisingFrameEvent = true;
        _lua.TryCall(function, arg);
        _lua.IsRaisingFrameEvent = false;
    }
}
