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
    private const int LongestValue = 48;

    private static readonly SearchValues<char> _escaped =
        SearchValues.Create("\"\\\u0085\u2028\u2029" + string.Concat(Enumerable.Range(0, 0x20).Select(code => (char)code)));

    private byte[] _text = [];
    private int _length;

    /// <summary>What was written since the last <see cref="Clear"/>. It is overwritten after the next.</summary>
    public ReadOnlyMemory<byte> Text => _text.AsMemory(0, _length);

    public void Clear() => _length = 0;

    /// <summary>Starts anew with one record.</summary>
    public void Write<T>(T record) where T : ISnapshotRecord
    {
        Clear();
        Value(ref record);
    }

    public void Add(ReadOnlySpan<byte> name, long value) => Name(name).Number(value).Put(',');
    public void Add(ReadOnlySpan<byte> name, bool value) => Name(name).Put(value ? "true,"u8 : "false,"u8);
    public void AddFixed(ReadOnlySpan<byte> name, FInt value) => Name(name).Put('"').Number(value.i).EndText();
    public void AddRatio(ReadOnlySpan<byte> name, FFactor value) => Name(name).Put('"').Ratio(value).EndText();
    public void Add(ReadOnlySpan<byte> name, FVector3 value) => Name(name).Put('"').Vector(value).EndText();
    public void Add(ReadOnlySpan<byte> name, FVector2 value) => Name(name).Put("\"("u8).Number(value.x).Put(',').Number(value.y).Put(')').EndText();
    public void AddName<T>(ReadOnlySpan<byte> name, T value) where T : struct, Enum => Add(name, Enum.GetName(value) ?? value.ToString());

    /// <summary>A text that is already UTF-8, and has nothing to escape.</summary>
    public void AddText(ReadOnlySpan<byte> name, ReadOnlyMemory<byte> text) => Name(name).Put('"').Append(text.Span).EndText();

    /// <summary>A list whose elements are already JSON, each with a comma behind it.</summary>
    public void AddList(ReadOnlySpan<byte> name, ReadOnlyMemory<byte> elements = default) => Name(name).Put('[').Append(elements.Span).Close(']').Put(',');

    public void Add(ReadOnlySpan<byte> name, ulong value)
    {
        Name(name);
        Utf8Formatter.TryFormat(value, _text.AsSpan(_length), out int written);
        _length += written;
        Put(',');
    }

    public void Add(ReadOnlySpan<byte> name, string text)
    {
        Name(name).Put('"');
        var rest = text.AsSpan();
        for (int next; (next = rest.IndexOfAny(_escaped)) >= 0; rest = rest[(next + 1)..])
        {
            Append(rest[..next]);
            Append(Escape(rest[next]));
        }
        Append(rest).EndText();
    }

    /// <summary>One text of the numbers, with commas between them.</summary>
    public void AddJoined(ReadOnlySpan<byte> name, List<int>? numbers)
    {
        Name(name).Put('"');
        foreach (int number in CollectionsMarshal.AsSpan(numbers))
            Reserve().Number(number).Put(',');
        Close('"').Put(',');
    }

    /// <summary>A list with a text for each number.</summary>
    public void AddTexts(ReadOnlySpan<byte> name, List<int> numbers)
    {
        Name(name).Put('[');
        foreach (int number in numbers)
            Reserve().Put('"').Number(number).EndText();
        Close(']').Put(',');
    }

    public void AddRecord<T>(ReadOnlySpan<byte> name, T? record) where T : struct, ISnapshotRecord
    {
        Name(name);
        if (record is { } present)
            Value(ref present).Put(',');
        else
            Put("null,"u8);
    }

    public void AddRecords<T>(ReadOnlySpan<byte> name, List<T> records) where T : struct, ISnapshotRecord
    {
        Name(name).Put('[');
        foreach (ref var record in CollectionsMarshal.AsSpan(records))
            Value(ref record).Put(',');
        Close(']').Put(',');
    }

    // Pieces of the texts that their owners keep from step to step.
    internal void AppendAttribute(int main, int sub, FFactor value) =>
        Reserve(LongestValue).Put('"').Number(main).Put(':').Number(sub).Put(':').Ratio(value).EndText();

    internal void AppendPush(FVector3 way) => Reserve().Put(';').Vector(way);
    internal void AppendPush(FFactor rest) => Reserve().Put(';').Ratio(rest);

    private static string Escape(char letter) => letter switch
    {
        '"' => "\\\"",
        '\\' => @"\\",
        '\b' => @"\b",
        '\t' => @"\t",
        '\n' => @"\n",
        '\f' => @"\f",
        '\r' => @"\r",
        _ => $"\\u{(int)letter:x4}",
    };

    private SnapshotWriter Value<T>(ref T record) where T : ISnapshotRecord
    {
        Reserve().Put('{');
        record.WriteTo(this);
        return Close('}');
    }

    // Every member and element ends with a comma; the last one makes room for the bracket.
    private SnapshotWriter Close(char bracket)
    {
        if (_text[_length - 1] == ',')
            _length--;
        return Reserve().Put(bracket);
    }

    private SnapshotWriter Append(ReadOnlySpan<byte> text) => Reserve(text.Length).Put(text);

    private SnapshotWriter Append(ReadOnlySpan<char> text)
    {
        Reserve(text.Length * 3);
        _length += Encoding.UTF8.GetBytes(text, _text.AsSpan(_length));
        return this;
    }

    /// <summary>Makes room for so many bytes and one value. What follows here relies on that.</summary>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private SnapshotWriter Reserve(int bytes = 0)
    {
        if (_length + bytes + LongestValue > _text.Length)
            Grow(bytes);
        return this;
    }

    private void Grow(int bytes) => Array.Resize(ref _text, 2 * (_length + bytes + LongestValue));

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private SnapshotWriter Name(ReadOnlySpan<byte> name) => Reserve(name.Length + 3).Put('"').Put(name).Put("\":"u8);

    private void EndText() => Put("\","u8);
    private SnapshotWriter Ratio(FFactor value) => Number(value.nom).Put(':').Number(value.den);
    private SnapshotWriter Vector(FVector3 value) => Put('(').Number(value.x).Put(',').Number(value.y).Put(',').Number(value.z).Put(')');

    private SnapshotWriter Number(long value)
    {
        // Most members are 0, or -1 for "none".
        if (value is >= -9 and <= 9)
            return (value < 0 ? Put('-') : this).Put((char)('0' + Math.Abs(value)));
        Utf8Formatter.TryFormat(value, _text.AsSpan(_length), out int written);
        _length += written;
        return this;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private SnapshotWriter Put(char letter)
    {
        _text[_length++] = (byte)letter;
        return this;
    }

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private SnapshotWriter Put(ReadOnlySpan<byte> text)
    {
        text.CopyTo(_text.AsSpan(_length));
        _length += text.Length;
        return this;
    }
}

/// <summary>A part of the state snapshot by which clients compare their battles.</summary>
/// <remarks>Names and order of the members are part of the format: nothing may be renamed, moved or left out.</remarks>
public interface ISnapshotRecord
{
    void WriteTo(SnapshotWriter to);
}
