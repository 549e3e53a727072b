namespace Frameward.Game.Shell.Common;

/// <summary>One argument of an event: a number, a truth value or a reference, in 16 bytes and without boxing.</summary>
/// <remarks>The reference field holds the object itself or, for plain values, a mark of their kind.</remarks>
public readonly struct EventArg
{
    private static readonly object _intMark = new(), _longMark = new(), _ulongMark = new(), _digitsMark = new(), _floatMark = new(), _boolMark = new();

    private readonly object? _object;
    private readonly long _bits;

    private EventArg(object? value, long bits)
    {
        _object = value;
        _bits = bits;
    }

    public static implicit operator EventArg(int value) => new(_intMark, value);
    public static implicit operator EventArg(long value) => new(_longMark, value);

    // Without these two the language would turn a uid into a float. It keeps its bits: (ulong)Long gives it back.
    public static implicit operator EventArg(ulong value) => new(_ulongMark, (long)value);
    public static implicit operator EventArg(uint value) => new(_longMark, value);

    public static implicit operator EventArg(float value) => new(_floatMark, BitConverter.SingleToInt32Bits(value));
    public static implicit operator EventArg(bool value) => new(_boolMark, value ? 1 : 0);
    public static implicit operator EventArg(string? value) => new(value, 0);

    /// <summary>An argument that refers to an object (a language rule keeps this from being a conversion).</summary>
    public static EventArg Of(object? value) => new(value, 0);

    /// <summary>A number that scripts get as decimal text, such as a role id. The text is only made for them.</summary>
    public static EventArg Digits(ulong value) => new(_digitsMark, (long)value);

    public int Int => (int)_bits;
    public long Long => _bits;
    public float Float => IsFloat ? BitConverter.Int32BitsToSingle((int)_bits) : _bits;
    public bool Bool => _bits != 0;
    public bool IsInt => _object == _intMark;
    public bool IsFloat => _object == _floatMark;
    public bool IsBool => _object == _boolMark;

    public T? As<T>() where T : class => _object as T;

    /// <summary>The value as an object: only for scripts and logs, since it boxes numbers.</summary>
    public object? Boxed =>
        IsInt ? Int :
        IsFloat ? Float :
        IsBool ? Bool :
        _object == _longMark ? _bits :
        _object == _ulongMark ? (ulong)_bits :
        _object == _digitsMark ? ((ulong)_bits).ToString() : _object;

    public override string ToString() => Boxed?.ToString() ?? "null";
}
