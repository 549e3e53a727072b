using static System.Buffers.Binary.BinaryPrimitives;

namespace Frameward.Game.Net;

/// <summary>What stands before each segment of a KCP datagram, little-endian.</summary>
/// <param name="Conv">The conversation.</param>
/// <param name="Fragment">How many pieces of this message follow.</param>
/// <param name="Window">How many more segments the sender can take.</param>
/// <param name="Timestamp">When the data was sent; an acknowledgement echoes it.</param>
/// <param name="SequenceNumber">The sequence number of the data, or of the data that is acknowledged.</param>
/// <param name="NextExpected">The next number that the sender expects: it has all below.</param>
/// <param name="Length">The bytes that follow the header.</param>
public readonly record struct KcpHeader(uint Conv, KcpCommand Command, byte Fragment, ushort Window, uint Timestamp, uint SequenceNumber, uint NextExpected,
    int Length)
{
    public const int Size = 24;

    /// <summary>False when the bytes do not begin with a whole segment of a known kind.</summary>
    public static bool TryRead(ReadOnlySpan<byte> bytes, out KcpHeader header)
    {
        header = bytes.Length < Size ? default : new KcpHeader(ReadUInt32LittleEndian(bytes), (KcpCommand)bytes[4], bytes[5],
            ReadUInt16LittleEndian(bytes[6..]), ReadUInt32LittleEndian(bytes[8..]), ReadUInt32LittleEndian(bytes[12..]),
            ReadUInt32LittleEndian(bytes[16..]), ReadInt32LittleEndian(bytes[20..]));
        return header.Command is >= KcpCommand.Data and <= KcpCommand.WindowReply && (uint)header.Length <= bytes.Length - Size;
    }

    public void Write(Span<byte> bytes)
    {
        WriteUInt32LittleEndian(bytes, Conv);
        bytes[4] = (byte)Command;
        bytes[5] = Fragment;
        WriteUInt16LittleEndian(bytes[6..], Window);
        WriteUInt32LittleEndian(bytes[8..], Timestamp);
        WriteUInt32LittleEndian(bytes[12..], SequenceNumber);
        WriteUInt32LittleEndian(bytes[16..], NextExpected);
        WriteInt32LittleEndian(bytes[20..], Length);
    }
}

public enum KcpCommand : byte
{
    Data = 81,
    Acknowledgement = 82,
    WindowProbe = 83,
    WindowReply = 84,
}
