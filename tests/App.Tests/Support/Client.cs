using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.Loader;

namespace Frameward.App.Tests.Online;

/// <summary>A whole game with statics of its own, so that several can play in one test.</summary>
/// <remarks>
/// Code that is handed to <see cref="Do"/> or <see cref="Ask"/> runs inside it. What the code captures and answers must be of types
/// that all share: numbers, texts, their collections, and messages of the protocol.
/// </remarks>
public sealed class Client
{
    /// <summary>They are kept from test to test, since each compiles the game anew.</summary>
    private static readonly Stack<Room> _idle = [];

    private readonly Room _room = _idle.TryPop(out var room) ? room : new Room();
    private readonly Action<double> _frame;

    internal Client(Wire wire, string home, string? autoBattle = null)
    {
        Wire = wire;
        _frame = Inside<Action<double>>(static seconds => MainLoop.RunFrame(seconds));
        Home = home;
        string address = wire.Address, package = autoBattle == null ? "" : AppTest.Package;
        if (autoBattle == null)
            Do(() => ClientStart.Begin(home, address));
        else
            Do(() => ClientStart.BeginWholeGame(home, package, address, autoBattle));
    }

    public string Home { get; }

    /// <summary>Its way to the server.</summary>
    public Wire Wire { get; }

    /// <summary>1 for 60 frames a second, 2 for 30.</summary>
    public int TurnsPerFrame { get; set; } = 1;

    /// <summary>The last logic step that has run.</summary>
    public uint Step => Ask(() => FrameSyncMgr.Instance.GetCurRunFrame);

    public bool IsEntering => Ask(() => BattleManager.Instance.m_BattleEntrance != null);

    /// <summary>The errors and exceptions that it has logged.</summary>
    public List<string> Errors => Ask(() => ClientStart.Errors);

    public void Do(Action work) => Inside(work)();

    public T Ask<T>(Func<T> question) => Inside(question)();

    public void Enter(string token, int level = 1001) => Do(() => BattleManager.Instance.EnterBattle(level, token));

    /// <summary>Holds the stick; (0, 0) lets it go.</summary>
    public void Walk(float x, float y) => Do(() => BattleManager.Instance.ActorMove(new Vec2(x, y)));

    /// <summary>Where this client sees the hero of a seat, in ten-thousandths.</summary>
    public (int X, int Z) PlaceOf(int seat) => Ask(() =>
    {
        var place = BattlePlayerManager.Instance.GetPlayerBySeat(seat)!.Hero!.GetPosition();
        return (place.x, place.z);
    });

    internal void Frame(double seconds) => _frame(seconds);

    internal void End()
    {
        Do(ProcessState.Reset);
        _idle.Push(_room);
    }

    // The same method in this client's copy of the tests, on a copy of what it has captured.
    private T Inside<T>(T code) where T : Delegate
    {
        var method = (MethodInfo)_room.Tests.ResolveMethod(code.Method.MetadataToken)!;
        return method.CreateDelegate<T>(method.IsStatic ? null : CopyCaptures(code.Target!, method.DeclaringType!));
    }

    private static object CopyCaptures(object captures, Type twin)
    {
        const BindingFlags all = BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic;
        object copy = RuntimeHelpers.GetUninitializedObject(twin);
        foreach (var field in twin.GetFields(all))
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
    private sealed class Room : AssemblyLoadContext
    {
        public Module Tests => field ??= LoadFromAssemblyName(typeof(Room).Assembly.GetName()).ManifestModule;

        protected override Assembly? Load(AssemblyName name) =>
            name.Name is { } simple and not "Frameward.Protocol" && simple.StartsWith("Frameward.", StringComparison.Ordinal)
                ? LoadFromAssemblyPath(Path.Combine(AppContext.BaseDirectory, simple + ".dll"))
                : null;
    }
}
