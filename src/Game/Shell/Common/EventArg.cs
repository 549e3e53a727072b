namespace Frameward.Game.Shell.Common;

/// <summary>One argument of an event: a number, a truth value or a reference, in 16 bytes and without boxing.</summary>
/// <remarks>The reference field holds the object itself or, for plain values, a mark of their kind.</remarks>
public readonly struct EventArg
{
    private static readonly object IntegerMark = new(), LongMark = new(), FloatMark = new(), BoolMark = new();

    private readonly object? _object;
    private readonly long _bits;

    private EventArg(object? value, long bits)
    {
        _object = value;
        _bits = bits;
    }

    public static implicit operator EventArg(int value) => new(IntegerMark, value);
    public static implicit operator EventArg(long value) => new(LongMark, value);

    // Without these two the language would turn a uid into a float. It keeps its bits: (ulong)Long gives it back.
    public static implicit operator EventArg(ulong value) => new(LongMark, (long)value);
    public static implicit operator EventArg(uint value) => new(LongMark, value);

    public static implicit operator EventArg(float value) => new(FloatMark, BitConverter.SingleToInt32Bits(value));
    public static implicit operator EventArg(bool value) => new(BoolMark, value ? 1 : 0);
    public static implicit operator EventArg(string? value) => new(value, 0);

    /// <summary>An argument that refers to an object (a language rule keeps this from being a conversion).</summary>
    public static EventArg Of(object? value) => new(value, 0);

    public int Int => (int)_bits;
    public long Long => _bits;
    public float Float => ReferenceEquals(_object, FloatMark) ? BitConverter.Int32BitsToSingle((int)_bits) : _bits;
    public bool Bool => _bits != 0;
    public bool IsNull => _object == null;

    public T? As<T>() where T : class => _object as T;

    /// <summary>The value as an object: only for scripts and logs, since it boxes numbers.</summary>
    public object? Boxed =>
        ReferenceEquals(_object, IntegerMark) ? (int)_bits :
        ReferenceEquals(_object, LongMark) ? _bits :
        ReferenceEquals(_object, FloatMark) ? Float :
        ReferenceEquals(_object, BoolMark) ? _bits != 0 : _object;

    public override string ToString() => Boxed?.ToString() ?? "null";
}
