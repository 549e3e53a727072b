/*
 * Turns a .NET method, constructor or field into a delegate that a Lua call can run. Of, Getter
 * and Setter return the cached LuaCall of a member, whose constructor works out which arguments
 * scripts pass. The static Run chooses among overloads by scoring the arguments; the instance Run
 * compiles the member if necessary and invokes the delegate, which reads the arguments, performs
 * the action and pushes the results. Prepare does the compilation ahead of time. Since the cache
 * is shared by all states and threads, nothing that belongs to one state may be stored in a
 * LuaCall or built into its delegate.
 */
using System.Collections.Concurrent;
using System.Linq.Expressions;
using System.Reflection;
using System.Runtime.CompilerServices;
using Lua;
using static System.Linq.Expressions.Expression;

namespace Frameward.Game.Shell.LuaHost;

/// <summary>
/// One method, constructor or field access as scripts call it. It is compiled at its first call and serves every state of the process.
/// An object comes first among the arguments; "out" and "ref" values follow the result.
/// </summary>
internal sealed class LuaCall
{
    /// <summary>
    /// Returns the number of values that it has pushed on the Lua stack.
    /// </summary>
    private delegate int Thunk(LuaRuntime lua, LuaFunctionExecutionContext call, ReadOnlySpan<LuaValue> args);

    /// <param name="Type">Without "ref"; an array in place of a span.</param>
    private readonly record struct Input(Type Type, bool IsOptional = false, bool IsRest = false);

    /// <summary>
    /// The flag is part of the key because a field has two entries, one that reads it and one that
    /// assigns it.
    /// </summary>
    private static readonly ConcurrentDictionary<(MemberInfo Member, bool Sets), LuaCall> _known = [];

    private readonly MemberInfo _member;
    /// <summary>
    /// The declaring type of an instance method or field. Null for static members and for
    /// constructors, which take no object.
    /// </summary>
    private readonly Type? _self;
    private readonly bool _sets;
    /// <summary>
    /// What scripts pass, in order: the object if there is one, then the parameters without "out".
    /// Fit and Compile must number the arguments in the same way.
    /// </summary>
    private readonly Input[] _inputs;
    private Thunk? _thunk;

    private LuaCall(MemberInfo member, bool sets)
    {
        (_member, _sets) = (member, sets);
        _self = member is MethodInfo { IsStatic: false } or FieldInfo { IsStatic: false } ? member.DeclaringType : null;
        var inputs = member is MethodBase method ? method.GetParameters().Where(p => !IsOut(p)).Select(InputOf)
            : sets ? [new(((FieldInfo)member).FieldType)] : [];
        _inputs = _self == null ? [.. inputs] : [new(_self), .. inputs];
    }

    public static LuaCall Of(MethodBase method) => Get(method, false);

    public static LuaCall Getter(FieldInfo field) => Get(field, false);

    public static LuaCall Setter(FieldInfo field) => Get(field, true);

    /// <summary>Those that scripts can call: a class's own before those that it hides, then in the order of their declaration.</summary>
    public static LuaCall[] All(IEnumerable<MethodBase> methods) =>
        [.. methods.Where(m => !m.ContainsGenericParameters).OrderByDescending(m => Depth(m.DeclaringType)).ThenBy(m => m.MetadataToken).Select(Of)];

    /// <summary>Compiles the methods of a static class, and the callbacks that they take, ahead of their first use. Any thread may.</summary>
    public static void Prepare(Type type)
    {
        foreach (LuaCall call in All(type.GetMethods(BindingFlags.Public | BindingFlags.Static)))
        {
            call._thunk ??= call.Compile();
            foreach (Input input in call._inputs.Where(input => input.Type.IsSubclassOf(typeof(Delegate))))
                LuaCallbacks.Maker(input.Type);
        }
        // Their own code too, with that of their helpers and lambdas.
        const BindingFlags any = BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.Static | BindingFlags.Instance | BindingFlags.DeclaredOnly;
        // Compiling a thunk does not compile the method that it calls, so the JIT is run here for
        // the class and its directly nested types. Open generic methods are skipped, as they have
        // no code without type arguments.
        foreach (MethodInfo method in type.GetNestedTypes(any).Append(type).SelectMany(part => part.GetMethods(any)).Where(m => !m.ContainsGenericParameters))
            RuntimeHelpers.PrepareMethod(method.MethodHandle);
    }

    /// <summary>
    /// A single overload runs without a check of its arguments: missing ones are read as nil and
    /// surplus ones are ignored. With several, or none, a failed choice throws.
    /// </summary>
    public static int Run(LuaRuntime lua, LuaCall[] overloads, in LuaFunctionExecutionContext call, ReadOnlySpan<LuaValue> args) =>
        (overloads is [var only] ? only : Choose(lua, overloads, args) ?? throw NoOverload(args)).Run(lua, call, args);

    public int Run(LuaRuntime lua, in LuaFunctionExecutionContext call, ReadOnlySpan<LuaValue> args)
    {
        lua.CountGameCall(call.State);
        return (_thunk ??= Compile())(lua, call, args);
    }

    /// <summary>The overload that fits best; of equals the first.</summary>
    public static LuaCall? Choose(LuaRuntime lua, LuaCall[] overloads, ReadOnlySpan<LuaValue> args)
    {
        (LuaCall? Call, int Fit) best = (null, -1);
        // The comparison is strict, so the order given by All decides ties, and an overload that
        // returns -1 is never chosen.
        foreach (var overload in overloads)
            if (overload.Fit(lua, args) is var fit && fit > best.Fit)
                best = (overload, fit);
        return best.Call;
    }

    private int Fit(LuaRuntime lua, ReadOnlySpan<LuaValue> args)
    {
        bool hasRest = _inputs is [.., { IsRest: true }];
        // Surplus arguments need a rest parameter. With too few, it is enough to look at the first
        // missing input, because optional and rest parameters come last.
        if (args.Length > _inputs.Length ? !hasRest : args.Length < _inputs.Length && _inputs[args.Length] is { IsOptional: false, IsRest: false })
            return -1;
        int sum = 0;
        for (int i = 0; i < args.Length; i++)
        {
            var input = _inputs[Math.Min(i, _inputs.Length - 1)];
            int fit = input.IsOptional && args[i].Type == LuaValueType.Nil ? 1 : lua.Fit(args[i], input.IsRest ? input.Type.GetElementType()! : input.Type);
            if (fit == 0)
                return -1;
            sum += fit;
        }
        // Doubling keeps the last bit free for a tie-break that cannot outweigh a better sum. If
        // one argument fits with 3, f(int) scores 7, but f(int, int = 0) and f(params int[]) score
        // 6.
        return sum * 2 + (args.Length == _inputs.Length && !hasRest ? 1 : 0);
    }

    private Thunk Compile()
    {
        ParameterExpression lua = Parameter(typeof(LuaRuntime)), call = Parameter(typeof(LuaFunctionExecutionContext)),
            args = Parameter(typeof(ReadOnlySpan<LuaValue>));
        List<ParameterExpression> locals = [];
        List<Expression> steps = [], results = [];
        int next = 0;

        // Unbox refers to the value inside the box, so a struct's method or field assignment
        // changes the object that the script holds. Convert would work on a copy.
        Expression? self = _self == null ? null : Call(typeof(LuaCall), nameof(Self), null, Argument(next++));
        if (self != null)
            self = _self!.IsValueType ? Unbox(self, _self) : Convert(self, _self);
        // Value runs at once for each parameter and may add steps, which must precede the action.
        Expression[] values = _member is MethodBase method ? [.. method.GetParameters().Select(Value)] : [];
        Expression action = _member switch
        {
            MethodInfo plain => Call(self, plain, values),
            ConstructorInfo constructor => New(constructor, values),
            FieldInfo field when _sets => Block(typeof(void), Assign(Field(self, field), Read(lua, Argument(next), field.FieldType))),
            _ => Field(self, (FieldInfo)_member),
        };
        if (action.Type == typeof(void))
            steps.Add(action);
        else
            results.Insert(0, Local(Write(lua, action)));

        // All arguments have been read by now, and the result waits in a local. For bool F(int a,
        // out int b, ref int c), scripts pass a and c and receive the result, b and c, so the
        // thunk returns 3.
        steps.Add(Call(call, nameof(LuaFunctionExecutionContext.Return), null));
        steps.AddRange(results.Select(result => Call(typeof(LuaCall), nameof(Push), null, call, Write(lua, result))));
        steps.Add(Constant(results.Count));
        return Lambda<Thunk>(Block(locals, steps), lua, call, args).Compile();

        // At and the other helpers are looked up by name and argument types when this tree is
        // built, so a mismatched signature fails only at run time.
        Expression Argument(int index) => Call(typeof(LuaCall), nameof(At), null, args, Constant(index));

        Expression Local(Expression start)
        {
            locals.Add(Variable(start.Type));
            steps.Add(Assign(locals[^1], start));
            return locals[^1];
        }

        Expression Value(ParameterInfo parameter)
        {
            var (input, type) = (InputOf(parameter), Plain(parameter.ParameterType));
            // An "out" parameter uses up no argument; it starts with the default of its type.
            int index = IsOut(parameter) ? -1 : next++;
            Expression value = index < 0 ? Default(type)
                : input.IsRest ? Call(typeof(LuaCall), nameof(Rest), [input.Type.GetElementType()!], lua, args, Constant(index))
                : Read(lua, Argument(index), input.Type);
            // Nil and a missing argument both select the declared default: with int n = 5, f() and
            // f(nil) pass 5.
            if (input.IsOptional)
                value = Condition(Call(typeof(LuaCall), nameof(IsNil), null, Argument(index)),
                    parameter.DefaultValue is { } given ? Convert(Constant(given), value.Type) : Default(value.Type), value);
            // Only a span differs here: it was read as an array and is now converted.
            if (value.Type != type)
                return Convert(value, type);
            if (!parameter.ParameterType.IsByRef || parameter.IsIn)
                return value;
            // The method writes to this local, which is pushed afterwards as a further result.
            results.Add(Local(value));
            return results[^1];
        }
    }

    public static Expression Read(Expression lua, Expression value, Type type) => Call(lua, nameof(LuaRuntime.Read), [type], value);

    public static Expression Write(Expression lua, Expression value) =>
        value.Type == typeof(LuaValue) ? value
        : value.Type.IsByRefLike ? Call(lua, nameof(LuaRuntime.ToTable), value.Type.GenericTypeArguments, value)
        : Call(lua, nameof(LuaRuntime.ToLua), [value.Type], value);

    private static LuaCall Get(MemberInfo member, bool sets) => _known.GetOrAdd((member, sets), static key => new(key.Member, key.Sets));

    /// <summary>
    /// For example, params ReadOnlySpan&lt;int&gt; becomes a rest input of type int[].
    /// </summary>
    private static Input InputOf(ParameterInfo parameter)
    {
        var type = Plain(parameter.ParameterType);
        return new(type.IsByRefLike && type.GenericTypeArguments is [var item] ? item.MakeArrayType() : type, parameter.IsOptional,
            parameter.IsDefined(typeof(ParamArrayAttribute)) || parameter.IsDefined(typeof(ParamCollectionAttribute)));
    }

    /// <summary>
    /// object has depth 1 and each subclass one more, so sorting downwards puts derived classes
    /// first.
    /// </summary>
    private static int Depth(Type? type) => type == null ? 0 : 1 + Depth(type.BaseType);

    private static Type Plain(Type type) => type.IsByRef ? type.GetElementType()! : type;

    /// <summary>
    /// IsOut alone is not enough, since an [Out] attribute can also mark a parameter that is passed
    /// by value.
    /// </summary>
    private static bool IsOut(ParameterInfo parameter) => parameter.IsOut && parameter.ParameterType.IsByRef;

    public static MissingMethodException NoOverload(ReadOnlySpan<LuaValue> args) =>
        new($"no overload takes ({string.Join(", ", args.ToArray().Select(arg => arg.TypeToString()))})");

    // What the compiled code calls.
    private static LuaValue At(ReadOnlySpan<LuaValue> args, int index) => index < args.Length ? args[index] : default;

    private static bool IsNil(LuaValue value) => value.Type == LuaValueType.Nil;

    /// <summary>
    /// The limit keeps the slice valid when fewer arguments were passed: with 1 argument and first
    /// = 2, it is empty.
    /// </summary>
    private static T[] Rest<T>(LuaRuntime lua, ReadOnlySpan<LuaValue> args, int first) => lua.ReadAll<T>(args[Math.Min(first, args.Length)..]);

    private static object Self(LuaValue value) => LuaRuntime.TargetOf(value) ?? throw new InvalidCastException("object expected: a method is called with ':'");

    private static void Push(LuaFunctionExecutionContext call, LuaValue value) => call.State.Stack.Push(value);
}
