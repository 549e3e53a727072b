using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.Loader;

namespace Frameward.App.Tests.Online;

/// <summary>A separate instance of the game with its own static fields.</summary>
/// <remarks>
/// Delegates for <see cref="Run"/> and <see cref="Get"/> can only capture and return numbers, strings, collections of these, and protocol messages.
/// </remarks>
public sealed class Client
{
    /// <summary>Load contexts of clients that have shut down. New clients reuse them to avoid another JIT compilation.</summary>
    private static readonly Stack<ClientLoadContext> _availableLoadContexts = [];

    private readonly ClientLoadContext _loadContext = _availableLoadContexts.TryPop(out var loadContext) ? loadContext : new ClientLoadContext();
    private readonly Action<double> _runFrame;

    internal Client(NetworkProxy network, string home, string? autoPlayedBattle = null)
    {
        Network = network;
        _runFrame = BindToClient<Action<double>>(static seconds => MainLoop.RunFrame(seconds));
        UserDataFolder = home;
        string address = network.Address, package = autoPlayedBattle == null ? "" : AppTest.PackagePath;
        if (autoPlayedBattle == null)
            Run(() => HeadlessGame.StartOnlineGame(home, address));
        else
            Run(() => HeadlessGame.StartFullGame(home, package, address, autoPlayedBattle));
    }

    public string UserDataFolder { get; }

    /// <summary>The connection to the server. It can simulate network problems.</summary>
    public NetworkProxy Network { get; }

    /// <summary>The duration of a frame in ticks of 1/60 s: 1 for 60 frames per second, 2 for 30.</summary>
    public int TicksPerFrame { get; set; } = 1;

    /// <summary>The number of the last logic step.</summary>
    public uint Step => Get(() => FrameSyncMgr.Instance.GetCurRunFrame);

    public bool IsEnteringOrInBattle => Get(() => BattleManager.Instance.m_BattleEntrance != null);

    /// <summary>All errors and exceptions that were logged.</summary>
    public List<string> Errors => Get(() => HeadlessGame.Errors);

    public void Run(Action action) => BindToClient(action)();

    public T Get<T>(Func<T> getValue) => BindToClient(getValue)();

    public void EnterBattle(string token, int level = 1001) => Run(() => BattleManager.Instance.EnterBattle(level, token));

    /// <summary>Sets the direction of the stick. (0, 0) releases it.</summary>
    public void SetStickDirection(float x, float y) => Run(() => BattleManager.Instance.ActorMove(new Vec2(x, y)));

    /// <summary>Returns the position of a player's hero on this client, in ten-thousandths of a metre.</summary>
    public (int X, int Z) GetHeroPosition(int seat) => Get(() =>
    {
        var position = BattlePlayerManager.Instance.GetPlayerBySeat(seat)!.Hero!.GetPosition();
        return (position.x, position.z);
    });

    internal void RunFrame(double seconds) => _runFrame(seconds);

    internal void Release()
    {
        Run(GlobalStateResetter.Reset);
        _availableLoadContexts.Push(_loadContext);
    }

    // Returns a delegate that runs the callback in the context of this client. Captured variables are copied, so assignments to them do not affect the caller.
    private T BindToClient<T>(T callback) where T : Delegate
    {
        var method = (MethodInfo)_loadContext.TestModule.ResolveMethod(callback.Method.MetadataToken)!;
        return method.CreateDelegate<T>(method.IsStatic ? null : CopyCapturedVariables(callback.Target!, method.DeclaringType!));
    }

    private static object CopyCapturedVariables(object captures, Type targetType)
    {
        const BindingFlags all = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        object copy = RuntimeHelpers.GetUninitializedObject(targetType);
        foreach (var field in targetType.GetFields(all))
        {
            object? value = captures.GetType().GetField(field.Name, all)!.GetValue(captures);
            if (field.FieldType.IsInstanceOfType(value))
                field.SetValue(copy, value);
            else if (value != null && field.FieldType.IsDefined(typeof(CompilerGeneratedAttribute)))
                field.SetValue(copy, CopyCapturedVariables(value, field.FieldType));
        }
        return copy;
    }

    /// <summary>Loads a separate copy of the game's assemblies. Libraries and the protocol assembly are shared.</summary>
    private sealed class ClientLoadContext : AssemblyLoadContext
    {
        public Module TestModule => field ??= LoadFromAssemblyName(typeof(ClientLoadContext).Assembly.GetName()).ManifestModule;

        protected override Assembly? Load(AssemblyName name) =>
            name.Name is { } simple and not "Frameward.Protocol" && simple.StartsWith("Frameward.", StringComparison.Ordinal)
                ? LoadFromAssemblyPath(Path.Combine(AppContext.BaseDirectory, simple + ".dll"))
                : null;
    }
}
