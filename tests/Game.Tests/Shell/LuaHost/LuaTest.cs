/*
 * Provides the runtime and the sample classes for tests of the Lua host. The constructor binds the
 * samples and defines the Lua function join, which Run needs to turn results into text. Api,
 * Ratio, Manager and its State are bound as whole types, while Widget exposes the members marked
 * with LuaVisible. The samples are small on purpose, and tests rely on their exact values, so a
 * change here alters expected results elsewhere.
 */
using System.Text;
using Lua;

namespace Frameward.Game.Tests.Shell.LuaHost;

/// <summary>Base class for tests with a Lua state. It binds the sample classes, loads scripts from memory and stores the logged errors.</summary>
public abstract class LuaTest
{
    /// <summary>
    /// Maps module names, with slashes and no extension, to script text. The loader reads it at the
    /// time of a require, so a test may add or replace entries after the constructor.
    /// </summary>
    protected readonly Dictionary<string, string> Files = [];
    protected readonly List<string> Errors = [];
    protected readonly LuaRuntime Lua;

    protected LuaTest()
    {
        // A name that is not in Files yields null. Errors.Add receives the messages that TryCall
        // and similar methods log.
        Lua = new(name => Files.TryGetValue(name, out string? text) ? Encoding.UTF8.GetBytes(text) : null, _ => { }, Errors.Add);
        foreach (var type in (Type[])[typeof(Api), typeof(Ratio), typeof(Manager.State), typeof(Manager)])
            Lua.Bind(type);
        Lua.BindByAttribute<LuaVisibleAttribute>(typeof(Widget).Assembly);
        // The count comes from select('#'), because #t may stop at a nil. Converting each value
        // with tostring fills such gaps, which table.concat would reject.
        Lua.DoString("function join(...) local t = {...} for i = 1, select('#', ...) do t[i] = tostring(t[i]) end return table.concat(t, ' ') end");
    }

    /// <summary>Runs a script and returns all of its results as one line of text.</summary>
    protected string Run(string script) => Lua.Read<string>(Lua.DoString($"return join((function() {script} end)())"));
}

/// <summary>
/// Takes a span, which is valid just during the call, so the values must be handed to Lua before
/// the handler returns.
/// </summary>
public delegate void LuaEventHandler(LuaTable self, int type, ReadOnlySpan<EventArg> args);

public static class Api
{
    public static int Twice(int value) => value * 2;
    public static string Kind(int value) => "int";
    public static string Kind(float value) => "float";
    public static string Kind(string value) => "text";
    public static string Kind(LuaTable value) => "table";
    public static string Kind(Ratio value) => "ratio";
    /// <summary>
    /// Competes with the overload below: a call with a table or nil in second place fits the other
    /// one, and a number fits this one.
    /// </summary>
    public static string Summon(int id, int life = 7, bool link = false) => $"{life} {link}";
    public static string Summon(int id, int[]? buffs, int life = 7) => $"[{string.Join(',', buffs ?? [])}] {life}";
    /// <summary>
    /// The comparison uses calls before it is increased: with value 9 and calls 1 it tests 4 &gt; 1
    /// and leaves calls at 2.
    /// </summary>
    public static bool HalveAndCountCall(int value, out int half, ref int calls) => (half = value / 2) > calls++;
    public static int Sum(params ReadOnlySpan<int> values) => values.ToArray().Sum();
    public static int[] Ids() => [4, 5];
    public static long Big(long value) => value + 1;
    public static ulong RoleId(ulong value) => value;
    public static int CountCharacters(string text) => text.Length;
    public static string Greeting => "你好";
    /// <summary>
    /// The default Idle is 5, so a call without an argument returns 6, which is Busy.
    /// </summary>
    public static Manager.State Next(Manager.State state = Manager.State.Idle) => state + 1;
    public static string GetTypeName(Type type) => type.Name;
    public static int Apply(Func<int, int> function, int value) => function(value);
    public static Func<int, int> GetDoublingFunction() => Twice;
    /// <summary>
    /// Passes the fixed type 3 between the table and the span, so a test can tell that the
    /// arguments arrive in the right order.
    /// </summary>
    public static void Raise(LuaTable self, LuaEventHandler handler, ReadOnlySpan<EventArg> args) => handler(self, 3, args);
    public static LuaValue CallLuaFunction(LuaValue function, LuaValue value) => Current!.Call(function, value);
    public static void Fail() => throw new InvalidOperationException("坏");

    /// <summary>
    /// One value per thread keeps test classes that run in parallel from calling into each other's
    /// runtime.
    /// </summary>
    [ThreadStatic]
    internal static LuaRuntime? Current;
}

public record struct Ratio(long Numerator, long Denominator)
{
    public static Ratio operator *(Ratio a, long n) => new(a.Numerator * n, a.Denominator);
    public static Ratio operator -(Ratio a) => new(-a.Numerator, a.Denominator);
    /// <summary>
    /// Multiplies instead of dividing, which avoids rounding: 3:2 &gt; 1 becomes 3 &gt; 1 * 2. This
    /// holds for positive denominators.
    /// </summary>
    public static bool operator <(Ratio a, long n) => a.Numerator < n * a.Denominator;
    public static bool operator >(Ratio a, long n) => a.Numerator > n * a.Denominator;
    public override readonly string ToString() => $"{Numerator}:{Denominator}";
}

/// <summary>
/// Holds members that Manager inherits, so that tests can reach a static property and an overridden
/// method through a generic base class.
/// </summary>
public class SampleSingletonBase<T> where T : new()
{
    public static T Instance { get; } = new();
    public virtual string Describe() => "base";
}

public class Manager : SampleSingletonBase<Manager>
{
    /// <summary>
    /// Starts at 5, so a value that was lost in conversion and became 0 cannot pass for Idle.
    /// </summary>
    public enum State { Idle = 5, Busy }

    public Action<string>? onClick;
    /// <summary>
    /// Starts with one element, so adding another from Lua gives a count of 2.
    /// </summary>
    public List<int> Slots { get; set; } = [1];
    public Dictionary<string, string> Texts { get; } = [];
    public event Action<int>? Changed;

    public void Fire(int value) => Changed?.Invoke(value);
    public override string Describe() => "manager";
    public Manager CreateDerivedManager() => new DerivedManager();
    /// <summary>
    /// The declared type is object and StringBuilder is not bound, so Lua receives a value whose
    /// members it cannot use.
    /// </summary>
    public object CreateUnboundObject() => new StringBuilder("x");

    /// <summary>
    /// This private type is not bound, so Lua has to fall back on Manager for its instances.
    /// </summary>
    private sealed class DerivedManager : Manager
    {
        public int Secret => 1;
    }
}

public sealed class LuaVisibleAttribute : Attribute;

/// <summary>
/// The target method puts the attribute on the primary constructor, which lets scripts create a
/// Widget.
/// </summary>
[method: LuaVisible]
public class Widget()
{
    [LuaVisible] public int Width { get; set; }
    [LuaVisible] public event Action? Moved;
    /// <summary>
    /// Has no attribute, so a script reads nil here.
    /// </summary>
    public int HiddenFromLua => 1;
    [LuaVisible] public void Move() => Moved?.Invoke();
}
