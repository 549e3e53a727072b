using System.Buffers;
using System.Buffers.Text;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>Writes records as the JSON text that every client must share byte for byte: members in order, no white space.</summary>
/// <remarks>It runs after every step, so it allocates nothing but its buffer. Fixed-point values and members of enumerations are written as texts.</remarks>
public sealed class SnapshotWriter
{
    /// <summary>Room for any value that is no text, with its quotes and its comma.</summary>
    private const int MaxValueLength = 48;

    private static readonly SearchValues<char> _escapedCharacters =
        SearchValues.Create("\"\\\u0085\u2028\u2029" + string.Concat(Enumerable.Range(0, 0x20).Select(code => (char)code)));

    private byte[] _buffer = [];
    private int _length;

    /// <summary>What was written since the last <see cref="Clear"/>. It is overwritten after the next.</summary>
    public ReadOnlyMemory<byte> Text => _buffer.AsMemory(0, _length);

    public void Clear() => _length = 0;

    /// <summary>Starts anew with one record.</summary>
    public void Write<T>(T record) where T : ISnapshotRecord
    {
        Clear();
        WriteRecord(ref record);
    }

    public void Add(ReadOnlySpan<byte> name, long value) => WriteName(name).WriteNumber(value).Put(',');
    public void Add(ReadOnlySpan<byte> name, bool value) => WriteName(name).Put(value ? "true,"u8 : "false,"u8);
    public void AddFixed(ReadOnlySpan<byte> name, FInt value) => WriteName(name).Put('"').WriteNumber(value.i).EndString();
    public void AddRatio(ReadOnlySpan<byte> name, FFactor value) => WriteName(name).Put('"').WriteRatio(value).EndString();
    public void Add(ReadOnlySpan<byte> name, FVector3 value) => WriteName(name).Put('"').WriteVector(value).EndString();
    public void Add(ReadOnlySpan<byte> name, FVector2 value) =>
        WriteName(name).Put("\"("u8).WriteNumber(value.x).Put(',').WriteNumber(value.y).Put(')').EndString();
    public void AddEnumName<T>(ReadOnlySpan<byte> name, T value) where T : struct, Enum => Add(name, Enum.GetName(value) ?? value.ToString());

    /// <summary>A text that is already UTF-8, and has nothing to escape.</summary>
    public void AddRawText(ReadOnlySpan<byte> name, ReadOnlyMemory<byte> text) => WriteName(name).Put('"').Append(text.Span).EndString();

    /// <summary>A list whose elements are already JSON, each with a comma behind it.</summary>
    public void AddRawList(ReadOnlySpan<byte> name, ReadOnlyMemory<byte> elements = default) =>
        WriteName(name).Put('[').Append(elements.Span).Close(']').Put(',');

    public void Add(ReadOnlySpan<byte> name, ulong value)
    {
        WriteName(name);
        Utf8Formatter.TryFormat(value, _buffer.AsSpan(_length), out int written);
        _length += written;
        Put(',');
    }

    public void Add(ReadOnlySpan<byte> name, string text)
    {
        WriteName(name).Put('"');
        var remaining = text.AsSpan();
        for (int next; (next = remaining.IndexOfAny(_escapedCharacters)) >= 0; remaining = remaining[(next + 1)..])
        {
            Append(remaining[..next]);
            Append(EscapeCharacter(remaining[next]));
        }
        Append(remaining).EndString();
    }

    /// <summary>One text of the numbers, with commas between them.</summary>
    public void AddJoinedNumbers(ReadOnlySpan<byte> name, List<int>? numbers)
    {
        WriteName(name).Put('"');
        foreach (int number in CollectionsMarshal.AsSpan(numbers))
            EnsureCapacity().WriteNumber(number).Put(',');
        Close('"').Put(',');
    }

    /// <summary>A list with a text for each number.</summary>
    public void AddNumbersAsStrings(ReadOnlySpan<byte> name, List<int> numbers)
    {
        WriteName(name).Put('[');
        foreach (int number in numbers)
            EnsureCapacity().Put('"').WriteNumber(number).EndString();
        Close(']').Put(',');
    }

    public void AddRecord<T>(ReadOnlySpan<byte> name, T? record) where T : struct, ISnapshotRecord
    {
        WriteName(name);
        if (record is { } present)
            WriteRecord(ref present).Put(',');
        else
            Put("null,"u8);
    }

    public void AddRecords<T>(ReadOnlySpan<byte> name, List<T> records) where T : struct, ISnapshotRecord
    {
        WriteName(name).Put('[');
        foreach (ref var record in CollectionsMarshal.AsSpan(records))
            WriteRecord(ref record).Put(',');
        Close(']').Put(',');
    }

    // Pieces of the texts that their owners keep from step to step.
    internal void AppendAttribute(int main, int sub, FFactor value) =>
        EnsureCapacity(MaxValueLength).Put('"').WriteNumber(main).Put(':').WriteNumber(sub).Put(':').WriteRatio(value).EndString();

    internal void AppendPush(FVector3 distance) => EnsureCapacity().Put(';').WriteVector(distance);
    internal void AppendPush(FFactor remaining) => EnsureCapacity().Put(';').WriteRatio(remaining);

    private static string EscapeCharacter(char character) => character switch
    {
        '"' => "\\\"",
        '\\' => @"\\",
        '\b' => @"\b",
        '\t' => @"\t",
        '\n' => @"\n",
        '\f' => @"\f",
        '\r' => @"\r",
        _ => $"\\u{(int)character:x4}",
    };

    private SnapshotWriter WriteRecord<T>(ref T record) where T : ISnapshotRecord
    {
        EnsureCapacity().Put('{');
        record.WriteTo(this);
        return Close('}');
    }

    // Every member and element ends with a comma; the last one makes room for the bracket.
    private SnapshotWriter Close(char bracket)
    {
        if (_buffer[_length - 1] == ',')
            _length--;
        return EnsureCapacity().Put(bracket);
    }

    private SnapshotWriter Append(ReadOnlySpan<byte> text) => EnsureCapacity(text.Length).Put(text);

    private SnapshotWriter Append(ReadOnlySpan<char> text)
    {
        EnsureCapacity(text.Length * 3);
        _length += Encoding.UTF8.GetBytes(text, _buffer.AsSpan(_length));
        return this;
    }

    /// <summary>Makes room for so many bytes and one value. What follows here relies on that.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private SnapshotWriter EnsureCapacity(int bytes = 0)
    {
        if (_length + bytes + MaxValueLength > _buffer.Length)
            Grow(bytes);
        return this;
    }

    private void Grow(int bytes) => Array.Resize(ref _buffer, 2 * (_length + bytes + MaxValueLength));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private SnapshotWriter WriteName(ReadOnlySpan<byte> name) => EnsureCapacity(name.Length + 3).Put('"').Put(name).Put("\":"u8);

    private void EndString() => Put("\","u8);
    private SnapshotWriter WriteRatio(FFactor value) => WriteNumber(value.nom).Put(':').WriteNumber(value.den);
    private SnapshotWriter WriteVector(FVector3 value) => Put('(').WriteNumber(value.x).Put(',').WriteNumber(value.y).Put(',').WriteNumber(value.z).Put(')');

    private SnapshotWriter WriteNumber(long value)
    {
        // Most members are 0, or -1 for "none".
        if (value is >= -9 and <= 9)
            return (value < 0 ? Put('-') : this).Put((char)('0' + Math.Abs(value)));
        Utf8Formatter.TryFormat(value, _buffer.AsSpan(_length), out int written);
        _length += written;
        return this;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private SnapshotWriter Put(char character)
    {
        _buffer[_length++] = (byte)character;
        return this;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private SnapshotWriter Put(ReadOnlySpan<byte> text)
    {
        text.CopyTo(_buffer.AsSpan(_length));
        _length += text.Length;
        return this;
    }
}

/// <summary>A part of the state snapshot by which clients compare their battles.</summary>
/// <remarks>Names and order of the members are part of the format: nothing may be renamed, moved or left out.</remarks>
public interface ISnapshotRecord
{
    void WriteTo(SnapshotWriter writer);
}
