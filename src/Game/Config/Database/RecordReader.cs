using System.Buffers.Binary;
using System.Runtime.CompilerServices;
using System.Text;

namespace Frameward.Game.Config.Database;

/// <summary>
/// Reads MessagePack values one after another. All tables pass through here at start, so it is small enough to be compiled
/// into the codecs: the library's reader, made for streams, took most of the time there.
/// </summary>
internal ref struct RecordReader(ReadOnlySpan<byte> bytes)
{
    private const int MostLevels = 500;

    private readonly ReadOnlySpan<byte> _bytes = bytes;
    private int _level;

    /// <summary>How many bytes were read.</summary>
    public int Position { get; private set; }

    public bool TryReadNil()
    {
        if (Position >= _bytes.Length || _bytes[Position] != 0xc0)
            return false;
        Position++;
        return true;
    }

    public bool ReadBoolean() => Code() switch
    {
        0xc2 => false,
        0xc3 => true,
        var code => throw Unexpected(code, "true or false"),
    };

    /// <summary>A whole number in any of its forms.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public int ReadInt32()
    {
        int code = Code();
        return code <= 0x7f ? code : code >= 0xe0 ? (sbyte)code : checked((int)Whole(code));
    }

    /// <summary>A number in any form.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public float ReadSingle() => Code() switch
    {
        0xca => BinaryPrimitives.ReadSingleBigEndian(Take(4)),
        0xcb => (float)BinaryPrimitives.ReadDoubleBigEndian(Take(8)),
        0xcf => BinaryPrimitives.ReadUInt64BigEndian(Take(8)),
        var code => Whole(code),
    };

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public string? ReadString() => TryReadNil() ? null : Encoding.UTF8.GetString(ReadText());

    /// <summary>The bytes of a text.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public ReadOnlySpan<byte> ReadText()
    {
        int code = Code();
        return Take(code is >= 0xa0 and <= 0xbf ? code & 0x1f : code switch
        {
            0xd9 => Code(),
            0xda => BinaryPrimitives.ReadUInt16BigEndian(Take(2)),
            0xdb => Length(),
            _ => throw Unexpected(code, "a text"),
        });
    }

    /// <summary>The number of items that follow; never more than there are bytes for.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public int ReadArrayHeader()
    {
        int code = Code();
        return Count(code is >= 0x90 and <= 0x9f ? code & 0xf : code switch
        {
            0xdc => BinaryPrimitives.ReadUInt16BigEndian(Take(2)),
            0xdd => Length(),
            _ => throw Unexpected(code, "a list"),
        }, 1);
    }

    /// <summary>The number of keys with values that follow; never more than there are bytes for.</summary>
    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    public int ReadMapHeader()
    {
        int code = Code();
        return Count(code is >= 0x80 and <= 0x8f ? code & 0xf : code switch
        {
            0xde => BinaryPrimitives.ReadUInt16BigEndian(Take(2)),
            0xdf => Length(),
            _ => throw Unexpected(code, "a map"),
        }, 2);
    }

    /// <summary>Passes over a value with everything in it.</summary>
    public void Skip()
    {
        for (long left = 1; left > 0; left--)
        {
            int code = Code();
            switch (code)
            {
                case <= 0x7f or >= 0xe0 or 0xc0 or 0xc2 or 0xc3:
                    break;
                case <= 0x8f or 0xde or 0xdf:
                    Position--;
                    left += 2 * ReadMapHeader();
                    break;
                case <= 0x9f or 0xdc or 0xdd:
                    Position--;
                    left += ReadArrayHeader();
                    break;
                case <= 0xbf or 0xd9 or 0xda or 0xdb:
                    Position--;
                    ReadText();
                    break;
                case 0xc4:
                    Take(Code());
                    break;
                case 0xc5:
                    Take(BinaryPrimitives.ReadUInt16BigEndian(Take(2)));
                    break;
                case 0xc6:
                    Take(Length());
                    break;
                case 0xc7:
                    Take(Code() + 1);
                    break;
                case 0xc8:
                    Take(BinaryPrimitives.ReadUInt16BigEndian(Take(2)) + 1);
                    break;
                case 0xc9:
                    Take(Length());
                    Code();
                    break;
                case 0xca or 0xcb:
                    Take(code == 0xca ? 4 : 8);
                    break;
                case >= 0xcc and <= 0xd3:
                    Take(1 << (code & 3));
                    break;
                case >= 0xd4 and <= 0xd8:
                    Take((1 << (code - 0xd4)) + 1);
                    break;
                default:
                    throw Unexpected(code, "a value");
            }
        }
    }

    /// <summary>Goes into a record. Records in records in records would use up the stack.</summary>
    public void Enter()
    {
        if (++_level > MostLevels)
            throw new InvalidDataException($"records are nested more than {MostLevels} levels deep");
    }

    public void Leave() => _level--;

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    private long Whole(int code) => code switch
    {
        <= 0x7f => code,
        >= 0xe0 => (sbyte)code,
        0xcc => Code(),
        0xcd => BinaryPrimitives.ReadUInt16BigEndian(Take(2)),
        0xce => BinaryPrimitives.ReadUInt32BigEndian(Take(4)),
        0xcf => checked((long)BinaryPrimitives.ReadUInt64BigEndian(Take(8))),
        0xd0 => (sbyte)Code(),
        0xd1 => BinaryPrimitives.ReadInt16BigEndian(Take(2)),
        0xd2 => BinaryPrimitives.ReadInt32BigEndian(Take(4)),
        0xd3 => BinaryPrimitives.ReadInt64BigEndian(Take(8)),
        _ => throw Unexpected(code, "a number"),
    };

    private int Code() => Take(1)[0];

    private int Length() => (int)Math.Min(BinaryPrimitives.ReadUInt32BigEndian(Take(4)), int.MaxValue);

    private readonly int Count(int count, int bytesEach) =>
        (long)count * bytesEach <= _bytes.Length - Position ? count : throw new EndOfStreamException("the data ends early");

    private ReadOnlySpan<byte> Take(int count)
    {
        if (count > _bytes.Length - Position)
            throw new EndOfStreamException("the data ends early");
        var taken = _bytes.Slice(Position, count);
        Position += count;
        return taken;
    }

    private static InvalidDataException Unexpected(int code, string wanted) => new($"{wanted} belongs here, not the code 0x{code:x2}");
}
