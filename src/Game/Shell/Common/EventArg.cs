namespace Frameward.Game.Shell.Common;

/// <summary>An event argument that holds a number, a boolean or a reference.</summary>
/// <remarks>Numbers and booleans are not boxed.</remarks>
public readonly struct EventArg
{
    private static readonly object _intTag = new(), _longTag = new(), _ulongTag = new(), _numberAsStringTag = new(), _floatTag = new(), _boolTag = new();

    private readonly object? _objectOrTag;
    private readonly long _bits;

    private EventArg(object? value, long bits)
    {
        _objectOrTag = value;
        _bits = bits;
    }

    public static implicit operator EventArg(int value) => new(_intTag, value);
    public static implicit operator EventArg(long value) => new(_longTag, value);

    // Without this operator, C# would convert a ulong to float and lose precision. To read a ulong, use `(ulong)Long`.
    public static implicit operator EventArg(ulong value) => new(_ulongTag, (long)value);

    // Without this operator, converting a uint would be ambiguous between long and ulong.
    public static implicit operator EventArg(uint value) => new(_longTag, value);

    public static implicit operator EventArg(float value) => new(_floatTag, BitConverter.SingleToInt32Bits(value));
    public static implicit operator EventArg(bool value) => new(_boolTag, value ? 1 : 0);
    public static implicit operator EventArg(string? value) => new(value, 0);

    /// <summary>Creates an argument that holds a reference. C# does not allow an implicit conversion from object.</summary>
    public static EventArg FromObject(object? value) => new(value, 0);

    /// <summary>Creates an argument that scripts receive as a decimal string.</summary>
    public static EventArg CreateDecimalString(ulong value) => new(_numberAsStringTag, (long)value);

    public int Int => (int)_bits;
    public long Long => _bits;
    public float Float => IsFloat ? BitConverter.Int32BitsToSingle((int)_bits) : _bits;
    public bool Bool => _bits != 0;
    public bool IsInt => _objectOrTag == _intTag;
    public bool IsFloat => _objectOrTag == _floatTag;
    public bool IsBool => _objectOrTag == _boolTag;

    public T? As<T>() where T : class => _objectOrTag as T;

    /// <summary>The value as an object. Boxes numbers, so it should only be used for scripts and logs.</summary>
    public object? BoxedValue =>
        IsInt ? Int :
        IsFloat ? Float :
        IsBool ? Bool :
        _objectOrTag == _longTag ? _bits :
        _objectOrTag == _ulongTag ? (ulong)_bits :
        _objectOrTag == _numberAsStringTag ? ((ulong)_bits).ToString() : _objectOrTag;

    public override string ToString() => BoxedValue?.ToString() ?? "null";
}
