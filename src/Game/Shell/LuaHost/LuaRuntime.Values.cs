using System.Collections;
using System.Runtime.CompilerServices;
using System.Text;
using Lua;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Shell.LuaHost;

// Converts values between C# and Lua. Common value types are not boxed, because the JIT removes the casts to object.
public sealed partial class LuaRuntime
{
    private const int NoMatch = 0, WeakMatch = 1, CloseMatch = 2, ExactMatch = 3;

    // The same object or function must always convert to the same value, so that comparisons work.
    private readonly ConditionalWeakTable<object, ObjectWrapper> _wrappersByObject = [];
    private readonly ConditionalWeakTable<LuaFunction, Dictionary<Type, Delegate>> _delegatesByFunction = [];

    public LuaValue ToLua<T>(T value)
    {
        if (typeof(T) == typeof(int))
            return (int)(object)value!;
        if (typeof(T) == typeof(bool))
            return (bool)(object)value!;
        if (typeof(T) == typeof(float))
            return (float)(object)value!;
        if (typeof(T) == typeof(double))
            return (double)(object)value!;
        if (typeof(T) == typeof(long))
            return LuaInt64.Create((long)(object)value!);
        if (typeof(T) == typeof(LuaValue))
            return (LuaValue)(object)value!;
        if (typeof(T).IsEnum && Unsafe.SizeOf<T>() == sizeof(int))
            return Unsafe.As<T, int>(ref value);
        if (typeof(T) == typeof(EventArg))
            return EventArgToLua((EventArg)(object)value!);
        return ObjectToLua(value);
    }

    /// <summary>Copies the values to a new Lua array.</summary>
    public LuaValue ToTable<T>(ReadOnlySpan<T> values)
    {
        var table = new LuaTable(Math.Max(values.Length, 2), 0);
        var items = table.GetArraySpan();
        for (int i = 0; i < values.Length; i++)
            items[i] = ToLua(values[i]);
        return table;
    }

    /// <exception cref="InvalidCastException">The value cannot be converted to the type.</exception>
    public T Read<T>(LuaValue value)
    {
        if (value.Type == LuaValueType.Number && value.TryRead(out double number))
        {
            if (typeof(T) == typeof(int))
                return (T)(object)(int)number;
            if (typeof(T) == typeof(long))
                return (T)(object)(long)number;
            if (typeof(T) == typeof(float))
                return (T)(object)(float)number;
            if (typeof(T) == typeof(double))
                return (T)(object)number;
            if (typeof(T).IsEnum && Unsafe.SizeOf<T>() == sizeof(int))
                return Unsafe.BitCast<int, T>((int)number);
            if (typeof(T) == typeof(EventArg) && number == (int)number)
                return (T)(object)(EventArg)(int)number;
        }
        if (typeof(T) == typeof(bool) && value.Type == LuaValueType.Boolean)
            return (T)(object)value.ToBoolean();
        if (typeof(T) == typeof(LuaValue))
            return (T)(object)value;
        if (value.Type == LuaValueType.String && typeof(T) == typeof(string))
            return (T)(object)LuaStringConverter.FromLua(value.ToString());
        if (GetWrappedObject(value) is T target)
            return target;
        return (T)ToObject(value, typeof(T))!;
    }

    /// <summary>Converts the result of a script. Returns the default value for nil and for values of an unexpected type.</summary>
    public T? ReadOrDefault<T>(LuaValue value)
    {
        try
        {
            return GetConversionScore(value, typeof(T)) == NoMatch ? default : Read<T>(value);
        }
        catch (Exception e) when (e is InvalidCastException or OverflowException)
        {
            return default; // wrong items in a table and numbers out of range are only detected during the conversion
        }
    }

    internal T[] ReadAll<T>(ReadOnlySpan<LuaValue> values)
    {
        T[] result = values.IsEmpty ? [] : new T[values.Length];
        for (int i = 0; i < values.Length; i++)
            result[i] = Read<T>(values[i]);
        return result;
    }

    internal static object? GetWrappedObject(LuaValue value) => value.Type == LuaValueType.UserData ? (value.Read<object>() as ObjectWrapper)?.Target : null;

    /// <summary>Returns how well a value matches a parameter type, from NoMatch to ExactMatch. Used to choose between overloads.</summary>
    internal int GetConversionScore(LuaValue value, Type type)
    {
        type = Nullable.GetUnderlyingType(type) is { } inner && value.Type != LuaValueType.Nil ? inner : type;
        var code = Type.GetTypeCode(type);
        bool whole = code is >= TypeCode.SByte and <= TypeCode.UInt64, wide = code is TypeCode.Int64 or TypeCode.UInt64,
            real = code is TypeCode.Single or TypeCode.Double;
        return value.Type switch
        {
            _ when type == typeof(object) || type == typeof(LuaValue) || type == typeof(EventArg) => WeakMatch,
            LuaValueType.Nil => !type.IsValueType || Nullable.GetUnderlyingType(type) != null ? CloseMatch : code == TypeCode.Boolean ? WeakMatch : NoMatch,
            LuaValueType.Boolean => code == TypeCode.Boolean ? ExactMatch : NoMatch,
            LuaValueType.Number when whole => value.Read<double>() is var number && number == (wide ? (long)number : (int)number) ? ExactMatch : WeakMatch,
            LuaValueType.Number => real ? CloseMatch : code == TypeCode.String ? WeakMatch : NoMatch,
            LuaValueType.String => code == TypeCode.String ? ExactMatch : type == typeof(byte[]) ? CloseMatch
                : (whole || real) && LuaInt64.TryRead(value, out _, out _) ? WeakMatch : NoMatch,
            LuaValueType.Function => type == typeof(LuaFunction) || type.IsSubclassOf(typeof(Delegate)) ? ExactMatch : NoMatch,
            LuaValueType.Table => type == typeof(LuaTable) || type == typeof(Type) && GetBoundType(value) != null
                ? ExactMatch : GetItemType(type) != null ? CloseMatch : NoMatch,
            _ when GetWrappedObject(value) is { } target => target.GetType() == type ? ExactMatch : type.IsInstanceOfType(target) ? CloseMatch : NoMatch,
            _ when value.TryRead(out LuaInt64 _) => wide ? ExactMatch : whole || real || code == TypeCode.String ? WeakMatch : NoMatch,
            _ => NoMatch,
        };
    }

    private LuaValue EventArgToLua(EventArg arg) => arg switch
    {
        { IsInt: true } => arg.Int,
        { IsFloat: true } => (LuaValue)arg.Float,
        { IsBool: true } => arg.Bool,
        _ => ObjectToLua(arg.BoxedValue),
    };

    internal LuaValue ObjectToLua(object? value) => value switch
    {
        null => LuaValue.Nil,
        string text => LuaStringConverter.ToLua(text),
        LuaTable table => table,
        LuaValue given => given,
        LuaFunction function => function,
        bool boolean => boolean,
        long number => LuaInt64.Create(number),
        ulong number => LuaInt64.Create(number),
        IConvertible number when number.GetTypeCode() is >= TypeCode.SByte and <= TypeCode.Double => number.ToDouble(null),
        byte[] bytes => Encoding.Latin1.GetString(bytes),
        Array items => items.GetType() == typeof(int[]) ? ToTable<int>((int[])items) : ToTable<object?>([.. items.Cast<object?>()]),
        Delegate callback => ToFunction(callback),
        EventArg arg => EventArgToLua(arg),
        ValueType => new(new ObjectWrapper(value, GetMetatable(value.GetType()))),
        _ => new(_wrappersByObject.GetOrAdd(value, static (target, lua) => new(target, lua.GetMetatable(target.GetType())), this)),
    };

    internal object? ToObject(LuaValue value, Type type)
    {
        if (GetConversionScore(value, type) == NoMatch)
            throw new InvalidCastException($"{type.Name} expected, got {GetWrappedObject(value)?.GetType().Name ?? value.TypeToString()}");
        if (type == typeof(LuaValue))
            return value;
        if (type == typeof(EventArg))
            return ToEventArg(ToClrObject(value));
        if (value.Type == LuaValueType.Nil)
            return type == typeof(bool) ? false : null;
        if (type == typeof(object) || type == typeof(bool) || type == typeof(LuaTable) || type == typeof(LuaFunction) || GetWrappedObject(value) != null)
            return ToClrObject(value);
        if (type == typeof(string))
            return LuaStringConverter.FromLua(Format(value));
        if (type == typeof(Type))
            return GetBoundType(value);
        if (value.TryRead(out LuaFunction function))
            return ToDelegate(function, type);
        if (value.TryRead(out LuaTable table))
            return ToList(table, type);
        if (type == typeof(byte[]))
            return Encoding.Latin1.GetBytes(value.ToString());
        if (Nullable.GetUnderlyingType(type) is { } inner)
            return ToObject(value, inner);

        LuaInt64.TryRead(value, out var whole, out double number);
        if (type.IsEnum)
            return Enum.ToObject(type, (long)whole);
        if (type == typeof(long))
            return (long)whole;
        if (type == typeof(ulong))
            return (ulong)whole;
        return Convert.ChangeType(type == typeof(float) || type == typeof(double) ? number : Math.Truncate(number), type);
    }

    /// <summary>Converts a Lua value to the closest C# type. Numbers become int if possible, otherwise double.</summary>
    private static object? ToClrObject(LuaValue value) => value.Type switch
    {
        LuaValueType.Nil => null,
        LuaValueType.Boolean => value.ToBoolean(),
        LuaValueType.String => LuaStringConverter.FromLua(value.ToString()),
        LuaValueType.Number => value.Read<double>() is var number && number == (int)number ? (int)number : (object)number,
        _ when value.TryRead(out LuaInt64 wide) => wide.Value > long.MaxValue ? (ulong)wide.Value : (object)(long)wide.Value,
        _ => GetWrappedObject(value) ?? value.Read<object>(),
    };

    // Doubles are boxed, because EventArg would otherwise store them as float.
    private static EventArg ToEventArg(object? value) => value switch
    {
        int number => number,
        long number => number,
        ulong number => number,
        bool boolean => boolean,
        _ => EventArg.FromObject(value),
    };

    private static Type? GetItemType(Type type) =>
        type.IsSZArray ? type.GetElementType()
        : type.GenericTypeArguments is [var item] && type.IsAssignableFrom(typeof(List<>).MakeGenericType(item)) ? item : null;

    private object ToList(LuaTable table, Type type)
    {
        var itemType = GetItemType(type)!;
        var items = Array.CreateInstance(itemType, table.ArrayLength);
        for (int i = 0; i < items.Length; i++)
            items.SetValue(ToObject(table[i + 1], itemType), i);
        return type.IsArray ? items : (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(itemType), [items])!;
    }

    private Delegate ToDelegate(LuaFunction function, Type type)
    {
        var known = _delegatesByFunction.GetOrCreateValue(function);
        return known.TryGetValue(type, out var callback) ? callback : known[type] = LuaDelegateFactories.GetDelegateFactory(type)(this, function);
    }

    private LuaFunction ToFunction(Delegate callback)
    {
        var invoke = LuaMemberInvoker.ForMethod(callback.GetType().GetMethod("Invoke")!);
        var self = new LuaValue(new ObjectWrapper(callback, null));
        return new("callback", (call, _) => new(invoke.Run(this, call, (LuaValue[])[self, .. call.Arguments])));
    }
}

/// <summary>Represents a C# object, or a copy of a struct, in Lua.</summary>
internal sealed class ObjectWrapper(object target, LuaTable? metatable) : ILuaUserData
{
    public object Target => target;

    public LuaTable? Metatable { get; set; } = metatable;
}
