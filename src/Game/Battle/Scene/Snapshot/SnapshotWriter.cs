using System.Buffers;
using System.Buffers.Text;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using System.Text;

namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>Writes snapshots as JSON.</summary>
/// <remarks>All clients must produce identical text. Snapshots are written after every logic step, so avoid memory allocations here.</remarks>
public sealed class SnapshotWriter
{
    /// <summary>The maximum size in bytes of a number, Boolean or vector in the output, including its quotes and the comma after it.</summary>
    private const int MaxValueLength = 48;

    private static readonly SearchValues<char> _escapedCharacters =
        SearchValues.Create("\"\\\u0085\u2028\u2029" + string.Concat(Enumerable.Range(0, 0x20).Select(code => (char)code)));

    private byte[] _buffer = [];
    private int _length;

    /// <summary>The text written so far. Only valid until the buffer is reused.</summary>
    public ReadOnlyMemory<byte> Text => _buffer.AsMemory(0, _length);

    public void Clear() => _length = 0;

    /// <summary>Clears the buffer and writes a record.</summary>
    public void Write<T>(T record) where T : ISnapshotRecord
    {
        Clear();
        WriteRecord(ref record);
    }

    public void Add(ReadOnlySpan<byte> name, long value) => WriteName(name).WriteNumber(value).Put(',');
    public void Add(ReadOnlySpan<byte> name, bool value) => WriteName(name).Put(value ? "true,"u8 : "false,"u8);
    public void AddFixedPoint(ReadOnlySpan<byte> name, FInt value) => WriteName(name).Put('"').WriteNumber(value.i).EndStringAndAddComma();
    public void AddFraction(ReadOnlySpan<byte> name, FFactor value) => WriteName(name).Put('"').WriteFraction(value).EndStringAndAddComma();
    public void Add(ReadOnlySpan<byte> name, FVector3 value) => WriteName(name).Put('"').WriteVector(value).EndStringAndAddComma();
    public void Add(ReadOnlySpan<byte> name, FVector2 value) =>
        WriteName(name).Put("\"("u8).WriteNumber(value.x).Put(',').WriteNumber(value.y).Put(')').EndStringAndAddComma();
    public void AddEnumName<T>(ReadOnlySpan<byte> name, T value) where T : struct, Enum => Add(name, Enum.GetName(value) ?? value.ToString());

    /// <summary>Adds a string that is already encoded as UTF-8. It must not contain characters that need to be escaped.</summary>
    public void AddRawText(ReadOnlySpan<byte> name, ReadOnlyMemory<byte> text) => WriteName(name).Put('"').Append(text.Span).EndStringAndAddComma();

    /// <summary>Adds a list whose elements are already encoded as JSON. Each element must end with a comma.</summary>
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
        Append(remaining).EndStringAndAddComma();
    }

    /// <summary>Adds all numbers as a single string, separated by commas.</summary>
    public void AddCommaSeparatedNumbers(ReadOnlySpan<byte> name, List<int>? numbers)
    {
        WriteName(name).Put('"');
        foreach (int number in CollectionsMarshal.AsSpan(numbers))
            EnsureFreeSpace().WriteNumber(number).Put(',');
        Close('"').Put(',');
    }

    /// <summary>Adds a list of numbers. Each number is written as a string.</summary>
    public void AddNumbersAsStrings(ReadOnlySpan<byte> name, List<int> numbers)
    {
        WriteName(name).Put('[');
        foreach (int number in numbers)
            EnsureFreeSpace().Put('"').WriteNumber(number).EndStringAndAddComma();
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

    // The methods below write the sections of a unit's snapshot that are cached and reused in later logic steps.
    internal void AppendAttribute(int main, int sub, FFactor value) =>
        EnsureFreeSpace(MaxValueLength).Put('"').WriteNumber(main).Put(':').WriteNumber(sub).Put(':').WriteFraction(value).EndStringAndAddComma();

    /// <summary>Appends the distance by which a monster was knocked back in one logic step.</summary>
    internal void AppendKnockbackOffset(FVector3 distance) => EnsureFreeSpace().Put(';').WriteVector(distance);
    internal void AppendRemainingKnockback(FFactor remaining) => EnsureFreeSpace().Put(';').WriteFraction(remaining);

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
        EnsureFreeSpace().Put('{');
        record.WriteTo(this);
        return Close('}');
    }

    // Removes any trailing comma, then appends the closing character of an object, list or string.
    private SnapshotWriter Close(char bracket)
    {
        if (_buffer[_length - 1] == ',')
            _length--;
        return EnsureFreeSpace().Put(bracket);
    }

    private SnapshotWriter Append(ReadOnlySpan<byte> text) => EnsureFreeSpace(text.Length).Put(text);

    private SnapshotWriter Append(ReadOnlySpan<char> text)
    {
        EnsureFreeSpace(text.Length * 3);
        _length += Encoding.UTF8.GetBytes(text, _buffer.AsSpan(_length));
        return this;
    }

    /// <summary>
    /// Ensures that the buffer has space for the given number of bytes plus <see cref="MaxValueLength"/>. Call this before Put and WriteNumber, which do not
    /// check the size.
    /// </summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private SnapshotWriter EnsureFreeSpace(int bytes = 0)
    {
        if (_length + bytes + MaxValueLength > _buffer.Length)
            Grow(bytes);
        return this;
    }

    private void Grow(int bytes) => Array.Resize(ref _buffer, 2 * (_length + bytes + MaxValueLength));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private SnapshotWriter WriteName(ReadOnlySpan<byte> name) => EnsureFreeSpace(name.Length + 3).Put('"').Put(name).Put("\":"u8);

    private void EndStringAndAddComma() => Put("\","u8);
    private SnapshotWriter WriteFraction(FFactor value) => WriteNumber(value.nom).Put(':').WriteNumber(value.den);
    private SnapshotWriter WriteVector(FVector3 value) => Put('(').WriteNumber(value.x).Put(',').WriteNumber(value.y).Put(',').WriteNumber(value.z).Put(')');

    private SnapshotWriter WriteNumber(long value)
    {
        // Fast path for small numbers, because most values are 0 or -1.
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

/// <summary>A part of the battle snapshot.</summary>
/// <remarks>The server compares the snapshot checksums of all clients, so do not rename, move or remove members.</remarks>
public interface ISnapshotRecord
{
    void WriteTo(SnapshotWriter writer);
}
