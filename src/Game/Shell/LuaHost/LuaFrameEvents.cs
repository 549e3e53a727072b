using Lua;

namespace Frameward.Game.Shell.LuaHost;

/// <summary>The Lua global "Frames", which lets scripts run code every frame and start coroutines.</summary>
public sealed class LuaFrameEvents : Component
{
    private LuaRuntime _lua = null!;

    public Signal Update { get; } = new();
    public Signal LateUpdate { get; } = new();
    public Signal FixedUpdate { get; } = new();

    /// <summary>
    /// Starts a Lua function as a coroutine. `coroutine.yield()` waits for the next frame, and `coroutine.yield(wait)` waits for the given <see cref="Wait"/>.
    /// </summary>
    public Coroutine Run(LuaFunction body) => StartCoroutine(RunCoroutine(_lua.WrapCoroutine(body)));

    internal void Attach(LuaRuntime lua)
    {
        _lua = lua;
        lua.Globals["Frames"] = lua.ToLua(this);
    }

    protected override void OnUpdate() => Raise(Update);

    protected override void OnLateUpdate() => Raise(LateUpdate);

    protected override void OnFixedUpdate() => Raise(FixedUpdate);

    private void Raise(Signal frameEvent)
    {
        _lua.IsRaisingFrameEvent = true;
        frameEvent.Emit();
        _lua.IsRaisingFrameEvent = false;
    }

    private IEnumerator<Wait> RunCoroutine(LuaValue resume)
    {
        var results = new LuaValue[2];
        while (true)
        {
            _lua.CallWithMultipleResults(results, resume);
            if (!results[0].ToBoolean())
                yield break;
            yield return _lua.Read<Wait?>(results[1]) ?? Wait.NextFrame;
        }
    }
}
