using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.Loader;

namespace Frameward.App.Tests.Online;

/// <summary>A whole game with statics of its own, so that several can play in one test.</summary>
/// <remarks>
/// Code that is handed to <see cref="Run"/> or <see cref="Get"/> runs inside it. What the code captures and answers must be of types
/// that all share: numbers, texts, their collections, and messages of the protocol.
/// </remarks>
public sealed class Client
{
    /// <summary>They are kept from test to test, since each compiles the game anew.</summary>
    private static readonly Stack<ClientLoadContext> _idleContexts = [];

    private readonly ClientLoadContext _loadContext = _idleContexts.TryPop(out var loadContext) ? loadContext : new ClientLoadContext();
    private readonly Action<double> _runFrame;

    internal Client(NetworkProxy network, string home, string? autoBattle = null)
    {
        Network = network;
        _runFrame = BindToClient<Action<double>>(static seconds => MainLoop.RunFrame(seconds));
        HomeFolder = home;
        string address = network.Address, package = autoBattle == null ? "" : AppTest.PackagePath;
        if (autoBattle == null)
            Run(() => ClientSetup.StartConnected(home, address));
        else
            Run(() => ClientSetup.StartWholeGame(home, package, address, autoBattle));
    }

    public string HomeFolder { get; }

    /// <summary>Its way to the server.</summary>
    public NetworkProxy Network { get; }

    /// <summary>1 for 60 frames a second, 2 for 30.</summary>
    public int TurnsPerFrame { get; set; } = 1;

    /// <summary>The last logic step that has run.</summary>
    public uint Step => Get(() => FrameSyncMgr.Instance.GetCurRunFrame);

    public bool IsEntering => Get(() => BattleManager.Instance.m_BattleEntrance != null);

    /// <summary>The errors and exceptions that it has logged.</summary>
    public List<string> Errors => Get(() => ClientSetup.Errors);

    public void Run(Action action) => BindToClient(action)();

    public T Get<T>(Func<T> getValue) => BindToClient(getValue)();

    public void EnterBattle(string token, int level = 1001) => Run(() => BattleManager.Instance.EnterBattle(level, token));

    /// <summary>Holds the stick; (0, 0) lets it go.</summary>
    public void SetStick(float x, float y) => Run(() => BattleManager.Instance.ActorMove(new Vec2(x, y)));

    /// <summary>Where this client sees the hero of a seat, in ten-thousandths.</summary>
    public (int X, int Z) GetHeroPosition(int seat) => Get(() =>
    {
        var position = BattlePlayerManager.Instance.GetPlayerBySeat(seat)!.Hero!.GetPosition();
        return (position.x, position.z);
    });

    internal void RunFrame(double seconds) => _runFrame(seconds);

    internal void Release()
    {
        Run(ProcessState.Reset);
        _idleContexts.Push(_loadContext);
    }

    // The same method in this client's copy of the tests, on a copy of what it has captured.
    private T BindToClient<T>(T callback) where T : Delegate
    {
        var method = (MethodInfo)_loadContext.TestModule.ResolveMethod(callback.Method.MetadataToken)!;
        return method.CreateDelegate<T>(method.IsStatic ? null : CopyCaptures(callback.Target!, method.DeclaringType!));
    }

    private static object CopyCaptures(object captures, Type targetType)
    {
        const BindingFlags all = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        object copy = RuntimeHelpers.GetUninitializedObject(targetType);
        foreach (var field in targetType.GetFields(all))
        {
            object? value = captures.GetType().GetField(field.Name, all)!.GetValue(captures);
            if (field.FieldType.IsInstanceOfType(value))
                field.SetValue(copy, value);
            else if (value != null && field.FieldType.IsDefined(typeof(CompilerGeneratedAttribute)))
                field.SetValue(copy, CopyCaptures(value, field.FieldType));
        }
        return copy;
    }

    /// <summary>Loads our own assemblies once more. The protocol has no state and stays shared, as do all libraries.</summary>
    private sealed class ClientLoadContext : AssemblyLoadContext
    {
        public Module TestModule => field ??= LoadFromAssemblyName(typeof(ClientLoadContext).Assembly.GetName()).ManifestModule;

        protected override Assembly? Load(AssemblyName name) =>
            name.Name is { } simple and not "Frameward.Protocol" && simple.StartsWith("Frameward.", StringComparison.Ordinal)
                ? LoadFromAssemblyPath(Path.Combine(AppContext.BaseDirectory, simple + ".dll"))
                : null;
    }
}
