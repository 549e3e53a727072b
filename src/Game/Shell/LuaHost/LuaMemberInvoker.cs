/*
 * Turns a method, constructor or field access into a compiled delegate that takes its arguments
 * from a span of Lua values and returns how many results it pushed. Invokers come from a shared
 * cache. The static Run picks one by scoring the overloads against the arguments, and the instance
 * Run counts the call and compiles the delegate if that has not happened yet. The compiled code
 * calls back into the private static helpers at the end of the class, which it finds by name.
 */
using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;
using System.Runtime.CompilerServices;
using Lua;
using static System.Linq.Expressions.Expression;

namespace Frameward.Game.Shell.LuaHost;

/// <summary>
/// Lets Lua call a C# method or constructor, or access a field. For instance members, the first argument is the object. Values of "out" and "ref" parameters
/// are returned after the result.
/// </summary>
internal sealed class LuaMemberInvoker
{
    private delegate int CompiledCall(LuaRuntime lua, LuaFunctionExecutionContext call, ReadOnlySpan<LuaValue> args);

    /// <param name="Type">The type to which the argument is converted. For a span, this is an array.</param>
    private readonly record struct ParameterSpec(Type Type, bool IsOptional = false, bool IsParams = false);

    /// <summary>
    /// The flag keeps the getter and the setter of the same field apart. For methods it is false.
    /// </summary>
    private static readonly ConcurrentDictionary<(MemberInfo Member, bool Sets), LuaMemberInvoker> _cache = [];

    private readonly MemberInfo _member;
    /// <summary>
    /// Null for static members and constructors, which take no object as their first argument.
    /// </summary>
    private readonly Type? _selfType;
    private readonly bool _isSetter;
    /// <summary>
    /// The arguments in the order Lua passes them: the object first, if there is one, and no "out"
    /// parameters. GetMatchScore relies on this order and Compile counts its indexes the same way,
    /// so change both together.
    /// </summary>
    private readonly ParameterSpec[] _parameters;
    /// <summary>
    /// Null until the first run or Precompile. Threads that race here may each compile it, but the
    /// delegates do the same work.
    /// </summary>
    private CompiledCall? _compiledCall;

    private LuaMemberInvoker(MemberInfo member, bool isSetter)
    {
        (_member, _isSetter) = (member, isSetter);
        _selfType = member is MethodInfo { IsStatic: false } or FieldInfo { IsStatic: false } ? member.DeclaringType : null;
        // For a static `bool TryGet(string key, out int value)` this leaves one input, the key.
        var inputs = member is MethodBase method ? method.GetParameters().Where(p => !IsOut(p)).Select(CreateParameterSpec)
            : isSetter ? [new(((FieldInfo)member).FieldType)] : [];
        _parameters = _selfType == null ? [.. inputs] : [new(_selfType), .. inputs];
    }

    public static LuaMemberInvoker ForMethod(MethodBase method) => GetOrCreate(method, false);

    public static LuaMemberInvoker ForFieldGetter(FieldInfo field) => GetOrCreate(field, false);

    public static LuaMemberInvoker ForFieldSetter(FieldInfo field) => GetOrCreate(field, true);

    /// <summary>
    /// Returns the overloads that scripts can call, starting with those of the most derived class. If several overloads match equally well, the first is
    /// called.
    /// </summary>
    public static LuaMemberInvoker[] ForOverloads(IEnumerable<MethodBase> methods) =>
        [.. methods.Where(m => !m.ContainsGenericParameters).OrderByDescending(m => GetInheritanceDepth(m.DeclaringType)).ThenBy(m => m.MetadataToken)
            .Select(ForMethod)];

    /// <summary>Compiles all methods of a static class in advance, so that the first calls from scripts are not delayed. Thread-safe.</summary>
    public static void Precompile(Type type)
    {
        foreach (LuaMemberInvoker call in ForOverloads(type.GetMethods(BindingFlags.Public | BindingFlags.Static)))
        {
            call._compiledCall ??= call.Compile();
            // Factories for callback parameters are compiled now too, not when one is first
            // requested.
            foreach (ParameterSpec spec in call._parameters.Where(spec => spec.Type.IsSubclassOf(typeof(Delegate))))
                LuaDelegateFactories.GetDelegateFactory(spec.Type);
        }
        // Also JIT-compile the method bodies, including private helpers and lambdas.
        const BindingFlags allMembers = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;
        foreach (MethodInfo method in type.GetNestedTypes(allMembers).Append(type).SelectMany(part => part.GetMethods(allMembers))
            .Where(m => !m.ContainsGenericParameters))
            RuntimeHelpers.PrepareMethod(method.MethodHandle);
    }

    /// <summary>
    /// A single overload is not scored, so its argument count is not checked: missing arguments are
    /// read as nil and extra ones are ignored. An empty array ends in the error.
    /// </summary>
    public static int Run(LuaRuntime lua, LuaMemberInvoker[] overloads, in LuaFunctionExecutionContext call, ReadOnlySpan<LuaValue> args) =>
        (overloads is [var only] ? only : ChooseOverload(lua, overloads, args) ?? throw CreateOverloadNotFoundError(args)).Run(lua, call, args);

    public int Run(LuaRuntime lua, in LuaFunctionExecutionContext call, ReadOnlySpan<LuaValue> args)
    {
        lua.CountHostCallAndCheckLimit(call.State);
        return (_compiledCall ??= Compile())(lua, call, args);
    }

    /// <summary>Returns the overload that matches the arguments best, or null. If several match equally well, the first is used.</summary>
    public static LuaMemberInvoker? ChooseOverload(LuaRuntime lua, LuaMemberInvoker[] overloads, ReadOnlySpan<LuaValue> args)
    {
        (LuaMemberInvoker? Call, int Fit) best = (null, -1);
        // The comparison is strict, so the earlier overload wins a tie, and a score of -1 never
        // replaces the initial null.
        foreach (var overload in overloads)
            if (overload.GetMatchScore(lua, args) is var score && score > best.Fit)
                best = (overload, score);
        return best.Call;
    }

    /// <summary>
    /// Returns -1 if the arguments do not fit, otherwise a score of 0 or more.
    /// </summary>
    private int GetMatchScore(LuaRuntime lua, ReadOnlySpan<LuaValue> args)
    {
        bool hasParams = _parameters is [.., { IsParams: true }];
        // Too many arguments fit only a "params" list. With too few, looking at the first missing
        // parameter is enough, because C# puts required parameters before optional ones.
        if (args.Length > _parameters.Length ? !hasParams : args.Length < _parameters.Length
            && _parameters[args.Length] is { IsOptional: false, IsParams: false })
            return -1;
        int sum = 0;
        for (int i = 0; i < args.Length; i++)
        {
            // Extra arguments are scored against the last parameter. With (string, params int[])
            // and four arguments, the last three are each compared with int.
            var spec = _parameters[Math.Min(i, _parameters.Length - 1)];
            int score = spec.IsOptional && args[i].Type == LuaValueType.Nil ? 1
                : lua.GetConversionScore(args[i], spec.IsParams ? spec.Type.GetElementType()! : spec.Type);
            if (score == 0)
                return -1;
            sum += score;
        }
        // Doubling lets the exact-count bonus break ties only: a sum of 3 gives 6 or 7, a sum of 4
        // at least 8. Called without arguments, `f()` scores 1 and `f(int x = 0)` scores 0.
        return sum * 2 + (args.Length == _parameters.Length && !hasParams ? 1 : 0);
    }

    private CompiledCall Compile()
    {
        ParameterExpression lua = Parameter(typeof(LuaRuntime)), call = Parameter(typeof(LuaFunctionExecutionContext)),
            args = Parameter(typeof(ReadOnlySpan<LuaValue>));
        List<ParameterExpression> locals = [];
        List<Expression> steps = [], results = [];
        // Index of the next Lua argument. "out" parameters do not advance it.
        int next = 0;

        Expression? self = _selfType == null ? null : Call(typeof(LuaMemberInvoker), nameof(GetSelf), null, GetArgumentExpression(next++));
        // Unbox refers to the struct inside its box, so changes made by a method or field setter
        // reach the wrapped object. Convert would work on a copy.
        if (self != null)
            self = _selfType!.IsValueType ? Unbox(self, _selfType) : Convert(self, _selfType);
        // This must run before the action is built: ReadParameter advances the index and adds the
        // steps that fill "out" and "ref" locals ahead of the call.
        Expression[] values = _member is MethodBase method ? [.. method.GetParameters().Select(ReadParameter)] : [];
        Expression action = _member switch
        {
            MethodInfo plain => Call(self, plain, values),
            ConstructorInfo constructor => New(constructor, values),
            FieldInfo field when _isSetter => Block(typeof(void),
                Assign(Field(self, field), BuildConversionFromLua(lua, GetArgumentExpression(next), field.FieldType))),
            _ => Field(self, (FieldInfo)_member),
        };
        // Storing the result in a local also makes the call a step of its own. It is inserted at
        // the front, so `TryGet` returns its bool first and then the "out" value.
        if (action.Type == typeof(void))
            steps.Add(action);
        else
            results.Insert(0, AddLocal(BuildConversionToLua(lua, action)));

        steps.Add(Call(call, nameof(LuaFunctionExecutionContext.Return), null));
        // The member's own result is already a LuaValue and passes through unchanged. "out" and
        // "ref" locals are converted here, after the call has written to them.
        steps.AddRange(results.Select(result => Call(typeof(LuaMemberInvoker), nameof(Push), null, call, BuildConversionToLua(lua, result))));
        // The last expression is the value of the block, so the delegate returns this count. It
        // must equal the number of pushes.
        steps.Add(Constant(results.Count));
        return Lambda<CompiledCall>(Block(locals, steps), lua, call, args).Compile();

        Expression GetArgumentExpression(int index) => Call(typeof(LuaMemberInvoker), nameof(GetArgument), null, args, Constant(index));

        // Adds a step that evaluates the expression once, and returns the local that holds its
        // value.
        Expression AddLocal(Expression start)
        {
            locals.Add(Variable(start.Type));
            steps.Add(Assign(locals[^1], start));
            return locals[^1];
        }

        Expression ReadParameter(ParameterInfo parameter)
        {
            var (spec, type) = (CreateParameterSpec(parameter), UnwrapByRefType(parameter.ParameterType));
            int index = IsOut(parameter) ? -1 : next++;
            Expression value = index < 0 ? Default(type)
                : spec.IsParams ? Call(typeof(LuaMemberInvoker), nameof(ReadParamsArray), [spec.Type.GetElementType()!], lua, args, Constant(index))
                : BuildConversionFromLua(lua, GetArgumentExpression(index), spec.Type);
            // A nil or missing argument gives the declared default. If that is null, the default
            // of the type is used.
            if (spec.IsOptional)
                value = Condition(Call(typeof(LuaMemberInvoker), nameof(IsNil), null, GetArgumentExpression(index)),
                    parameter.DefaultValue is { } given ? Convert(Constant(given), value.Type) : Default(value.Type), value);
            // A span parameter was read as an array and is converted to the span here.
            if (value.Type != type)
                return Convert(value, type);
            // "ref" and "out" need a variable that the member can write to and that is returned
            // later. "in" parameters are only read, so they add no result.
            if (!parameter.ParameterType.IsByRef || parameter.IsIn)
                return value;
            results.Add(AddLocal(value));
            return results[^1];
        }
    }

    public static Expression BuildConversionFromLua(Expression lua, Expression value, Type type) => Call(lua, nameof(LuaRuntime.Read), [type], value);

    /// <summary>
    /// Spans become tables, because a by-ref-like value needs its own conversion by item type.
    /// </summary>
    public static Expression BuildConversionToLua(Expression lua, Expression value) =>
        value.Type == typeof(LuaValue) ? value
        : value.Type.IsByRefLike ? Call(lua, nameof(LuaRuntime.ToTable), value.Type.GenericTypeArguments, value)
        : Call(lua, nameof(LuaRuntime.ToLua), [value.Type], value);

    private static LuaMemberInvoker GetOrCreate(MemberInfo member, bool isSetter) =>
        _cache.GetOrAdd((member, isSetter), static key => new(key.Member, key.Sets));

    /// <summary>
    /// A `ReadOnlySpan&lt;int&gt;` gives int[], and a `ref int` gives int. The second attribute
    /// marks "params" on collections other than arrays, such as spans.
    /// </summary>
    private static ParameterSpec CreateParameterSpec(ParameterInfo parameter)
    {
        var type = UnwrapByRefType(parameter.ParameterType);
        return new(type.IsByRefLike && type.GenericTypeArguments is [var item] ? item.MakeArrayType() : type, parameter.IsOptional,
            parameter.IsDefined(typeof(ParamArrayAttribute)) || parameter.IsDefined(typeof(ParamCollectionAttribute)));
    }

    /// <summary>
    /// Null counts 0 and System.Object 1, so a derived class ranks above its base.
    /// </summary>
    private static int GetInheritanceDepth(Type? type) => type == null ? 0 : 1 + GetInheritanceDepth(type.BaseType);

    private static Type UnwrapByRefType(Type type) => type.IsByRef ? type.GetElementType()! : type;

    /// <summary>
    /// IsOut alone is not enough, because [Out] can also mark a parameter that is passed by value,
    /// such as an array.
    /// </summary>
    private static bool IsOut(ParameterInfo parameter) => parameter.IsOut && parameter.ParameterType.IsByRef;

    public static MissingMethodException CreateOverloadNotFoundError(ReadOnlySpan<LuaValue> args) =>
        new($"no overload takes ({string.Join(", ", args.ToArray().Select(arg => arg.TypeToString()))})");

    // Helper methods called by the delegates that this class compiles at run time.
    private static LuaValue GetArgument(ReadOnlySpan<LuaValue> args, int index) => index < args.Length ? args[index] : default;

    private static bool IsNil(LuaValue value) => value.Type == LuaValueType.Nil;

    /// <summary>
    /// Clamping keeps the slice valid when arguments are missing: with first = 2 and one argument,
    /// it is empty.
    /// </summary>
    private static T[] ReadParamsArray<T>(LuaRuntime lua, ReadOnlySpan<LuaValue> args, int first) => lua.ReadAll<T>(args[Math.Min(first, args.Length)..]);

    /// <summary>
    /// Only checks that there is an object. One of the wrong type fails in the cast that follows in
    /// the compiled code.
    /// </summary>
    private static object GetSelf(LuaValue value) => LuaRuntime.GetWrappedObject(value)
        ?? throw new InvalidCastException("object expected: use ':' to call a method");

    private static void Push(LuaFunctionExecutionContext call, LuaValue value) => call.State.Stack.Push(value);
}
