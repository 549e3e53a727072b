/*
 * Builds delegates of a requested type that forward their calls to a Lua function.
 * GetDelegateFactory looks the type up in a shared cache, and CompileDelegateFactory builds a
 * missing entry from an expression tree. A delegate made this way prepares the call, pushes its
 * converted arguments in declaration order, runs the call, and then reads a result unless its type
 * returns void.
 */
using System.Collections.Concurrent;
using System.Linq.Expressions;
using Lua;
using static System.Linq.Expressions.Expression;

namespace Frameward.Game.Shell.LuaHost;

/// <summary>Creates delegates that call a Lua function. If the function fails, the error is logged and the delegate returns the default value.</summary>
internal static class LuaDelegateFactories
{
    private static readonly ConcurrentDictionary<Type, Func<LuaRuntime, LuaValue, Delegate>> _factoriesByType = [];

    public static Func<LuaRuntime, LuaValue, Delegate> GetDelegateFactory(Type type) => _factoriesByType.GetOrAdd(type, CompileDelegateFactory);

    private static Func<LuaRuntime, LuaValue, Delegate> CompileDelegateFactory(Type type)
    {
        var invoke = type.GetMethod("Invoke")!;
        ParameterExpression lua = Parameter(typeof(LuaRuntime)), function = Parameter(typeof(LuaValue)), top = Variable(typeof(int));
        ParameterExpression[] parameters = [.. invoke.GetParameters().Select(p => Parameter(p.ParameterType))];
        Expression finish = Call(lua, nameof(LuaRuntime.TryRunPreparedCall), null, top);
        var body = Block(invoke.ReturnType, [top],
        [
            Assign(top, Call(lua, nameof(LuaRuntime.PrepareCall), null, function, Default(typeof(ReadOnlySpan<LuaValue>)))),
            .. parameters.Select(p => Call(lua, nameof(LuaRuntime.PushArgument), null, LuaMemberInvoker.BuildConversionToLua(lua, p))),
            invoke.ReturnType == typeof(void) ? finish : Call(lua, nameof(LuaRuntime.ReadOrDefault), [invoke.ReturnType], finish),
        ]);
        // The inner lambda captures the runtime and the function, so one compiled factory serves
        // every function that is turned into this delegate type.
        return Lambda<Func<LuaRuntime, LuaValue, Delegate>>(Lambda(type, body, parameters), lua, function).Compile();
    }
}
