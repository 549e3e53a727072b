using System.Buffers;
using System.Globalization;
using System.Text;

namespace Frameward.Game.Battle.Scene.Snapshot;

/// <summary>Writes records as the JSON text that every client must share byte for byte: members in order, no white space.</summary>
public sealed class SnapshotWriter
{
    private const int MostDigits = 20;

    private static readonly SearchValues<char> _escaped =
        SearchValues.Create("\"\\\u0085\u2028\u2029" + string.Concat(Enumerable.Range(0, 0x20).Select(code => (char)code)));

    private byte[] _text = new byte[16 * 1024];
    private int _length;

    /// <summary>What <see cref="Write"/> has written last.</summary>
    public ReadOnlySpan<byte> Text => _text.AsSpan(0, _length);

    public void Write(ISnapshotRecord record)
    {
        _length = 0;
        Value(record);
    }

    public void Add(ReadOnlySpan<byte> name, long value)
    {
        Name(name);
        Number(value);
        Put(',');
    }

    public void Add(ReadOnlySpan<byte> name, ulong value)
    {
        Name(name);
        Number(value);
        Put(',');
    }

    public void Add(ReadOnlySpan<byte> name, bool value)
    {
        Name(name);
        Put(value ? "true,"u8 : "false,"u8);
    }

    public void Add(ReadOnlySpan<byte> name, string? value)
    {
        Name(name);
        Value(value);
        Put(',');
    }

    public void Add(ReadOnlySpan<byte> name, ISnapshotRecord? value)
    {
        Name(name);
        Value(value);
        Put(',');
    }

    public void Add(ReadOnlySpan<byte> name, List<string>? values)
    {
        Name(name);
        int start = Open('[');
        foreach (string value in values ?? [])
        {
            Value(value);
            Put(',');
        }
        Close(start, ']');
        Put(',');
    }

    public void Add<T>(ReadOnlySpan<byte> name, List<T> records) where T : ISnapshotRecord
    {
        Name(name);
        int start = Open('[');
        foreach (var record in records)
        {
            Value(record);
            Put(',');
        }
        Close(start, ']');
        Put(',');
    }

    private void Value(ISnapshotRecord? record)
    {
        if (record == null)
        {
            Put("null"u8);
            return;
        }
        int start = Open('{');
        record.WriteTo(this);
        Close(start, '}');
    }

    private void Value(string? text)
    {
        if (text == null)
        {
            Put("null"u8);
            return;
        }
        Put('"');
        var rest = text.AsSpan();
        for (int next; (next = rest.IndexOfAny(_escaped)) >= 0; rest = rest[(next + 1)..])
        {
            Plain(rest[..next]);
            Escape(rest[next]);
        }
        Plain(rest);
        Put('"');
    }

    private void Plain(ReadOnlySpan<char> text)
    {
        Reserve(Encoding.UTF8.GetMaxByteCount(text.Length));
        _length += Encoding.UTF8.GetBytes(text, _text.AsSpan(_length));
    }

    private void Escape(char letter)
    {
        switch (letter)
        {
            case '"':
                Put("\\\""u8);
                break;
            case '\\':
                Put("\\\\"u8);
                break;
            case '\b':
                Put("\\b"u8);
                break;
            case '\t':
                Put("\\t"u8);
                break;
            case '\n':
                Put("\\n"u8);
                break;
            case '\f':
                Put("\\f"u8);
                break;
            case '\r':
                Put("\\r"u8);
                break;
            default:
                Plain($"\\u{(int)letter:x4}");
                break;
        }
    }

    private void Number<T>(T value) where T : IUtf8SpanFormattable
    {
        Reserve(MostDigits);
        value.TryFormat(_text.AsSpan(_length), out int written, default, CultureInfo.InvariantCulture);
        _length += written;
    }

    private void Name(ReadOnlySpan<byte> name)
    {
        Put('"');
        Put(name);
        Put("\":"u8);
    }

    private int Open(char bracket)
    {
        Put(bracket);
        return _length;
    }

    // Every member and element ends with a comma; the last one makes room for the bracket.
    private void Close(int start, char bracket)
    {
        if (_length > start)
            _length--;
        Put(bracket);
    }

    private void Put(char letter)
    {
        Reserve(1);
        _text[_length++] = (byte)letter;
    }

    private void Put(ReadOnlySpan<byte> text)
    {
        Reserve(text.Length);
        text.CopyTo(_text.AsSpan(_length));
        _length += text.Length;
    }

    private void Reserve(int more)
    {
        if (_length + more > _text.Length)
            Array.Resize(ref _text, Math.Max(_text.Length * 2, _length + more));
    }
}

/// <summary>A part of the state snapshot by which clients compare their battles.</summary>
/// <remarks>Names and order of the members are part of the format: nothing may be renamed, moved or left out.</remarks>
public interface ISnapshotRecord
{
    void WriteTo(SnapshotWriter to);
}
