using static System.Buffers.Binary.BinaryPrimitives;

namespace Frameward.Game.Net;

/// <summary>The little-endian header of each segment in a KCP datagram.</summary>
/// <param name="ConversationId">The id of the conversation.</param>
/// <param name="Fragment">The number of segments that follow in the same message.</param>
/// <param name="Window">The free space in the sender's receive window, in segments.</param>
/// <param name="Timestamp">The time at which the data was sent. An acknowledgement returns it unchanged.</param>
/// <param name="SequenceNumber">The sequence number of the segment. In an acknowledgement, the number of the acknowledged segment.</param>
/// <param name="NextExpectedNumber">The next sequence number that the sender expects. Acknowledges all lower numbers.</param>
/// <param name="Length">The number of data bytes after the header.</param>
public readonly record struct KcpHeader(uint ConversationId, KcpCommand Command, byte Fragment, ushort Window, uint Timestamp, uint SequenceNumber,
    uint NextExpectedNumber,
    int Length)
{
    public const int Size = 24;

    /// <summary>Reads a header. Returns false if the command is unknown or the segment is incomplete.</summary>
    public static bool TryRead(ReadOnlySpan<byte> bytes, out KcpHeader header)
    {
        header = bytes.Length < Size ? default : new KcpHeader(ReadUInt32LittleEndian(bytes), (KcpCommand)bytes[4], bytes[5],
            ReadUInt16LittleEndian(bytes[6..]), ReadUInt32LittleEndian(bytes[8..]), ReadUInt32LittleEndian(bytes[12..]),
            ReadUInt32LittleEndian(bytes[16..]), ReadInt32LittleEndian(bytes[20..]));
        return header.Command is >= KcpCommand.Data and <= KcpCommand.WindowReply && (uint)header.Length <= bytes.Length - Size;
    }

    public void Write(Span<byte> bytes)
    {
        WriteUInt32LittleEndian(bytes, ConversationId);
        bytes[4] = (byte)Command;
        bytes[5] = Fragment;
        WriteUInt16LittleEndian(bytes[6..], Window);
        WriteUInt32LittleEndian(bytes[8..], Timestamp);
        WriteUInt32LittleEndian(bytes[12..], SequenceNumber);
        WriteUInt32LittleEndian(bytes[16..], NextExpectedNumber);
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
