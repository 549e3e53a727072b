using Lua;

namespace Frameward.Game.Shell.LuaHost;

/// <summary>Lets scripts act in every frame and wait across frames. They know it as the global "Frames"; it goes with their state.</summary>
public sealed class LuaLooper : Component
{
    private LuaRuntime _lua = null!;

    public Signal Update { get; } = new();
    public Signal LateUpdate { get; } = new();
    public Signal FixedUpdate { get; } = new();

    /// <summary>Runs a function as a task, at once up to its first wait. It waits by yielding a <see cref="Wait"/>, or nothing for one frame.</summary>
    public Coroutine Run(LuaFunction body) => StartCoroutine(RunCoroutine(_lua.CreateResumer(body)));

    internal void Attach(LuaRuntime lua)
    {
        _lua = lua;
        lua.Globals["Frames"] = lua.ToLua(this);
    }

    protected override void OnUpdate() => Update.Emit();

    protected override void OnLateUpdate() => LateUpdate.Emit();

    protected override void OnFixedUpdate() => FixedUpdate.Emit();

    private IEnumerator<Wait> RunCoroutine(LuaValue resume)
    {
        var results = new LuaValue[2];
        while (true)
        {
            _lua.CallForResults(results, resume);
            if (!results[0].ToBoolean())
                yield break;
            yield return _lua.Read<Wait?>(results[1]) ?? Wait.NextFrame;
        }
    }
}
