using System.Buffers;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Net;

/// <summary>
/// Reads and writes <see cref="PackageNet"/>, the envelope of every message. Replaces the generated class, which would copy each message body twice.
/// </summary>
public static class EnvelopeCodec
{
    private const byte IdTag = PackageNet.IdFieldNumber << 3 | (int)WireFormat.WireType.Varint;
    private const byte BodyTag = PackageNet.BodyFieldNumber << 3 | (int)WireFormat.WireType.LengthDelimited;
    private const byte PackageTag = FrameSyncReqNet.PackageFieldNumber << 3 | (int)WireFormat.WireType.LengthDelimited;
    private const byte CommandIdTag = FrameSyncPackage.IdFieldNumber << 3 | (int)WireFormat.WireType.Varint;
    private const byte PayloadTag = FrameSyncPackage.BodyFieldNumber << 3 | (int)WireFormat.WireType.LengthDelimited;
    private const byte SendTimeTag = FrameSyncPackage.SendTimeFieldNumber << 3 | (int)WireFormat.WireType.Varint;

    public static byte[] ToBytes(CSMsgId id, IMessage message)
    {
        var bytes = new ArrayBufferWriter<byte>();
        Write(bytes, id, message);
        return bytes.WrittenSpan.ToArray();
    }

    public static void Write(ArrayBufferWriter<byte> target, CSMsgId id, IMessage message)
    {
        WriteVarintIfNonZero(target, IdTag, (uint)id);
        WriteMessage(target, BodyTag, message);
    }

    /// <summary>Writes a <see cref="FrameSyncReqNet"/> and its envelope without creating the request objects.</summary>
    public static void WriteCommand(ArrayBufferWriter<byte> target, FRAMESYNC_CMD_ID id, IMessage? payload, uint sendTime)
    {
        uint payloadSize = (uint)(payload?.CalculateSize() ?? 0);
        uint packageSize = GetVarintFieldSize((uint)id) + GetVarintFieldSize(payloadSize) + payloadSize + GetVarintFieldSize(sendTime);
        WriteVarintIfNonZero(target, IdTag, (uint)CSMsgId.CsFrameSync);
        WriteVarintIfNonZero(target, BodyTag, GetVarintFieldSize(packageSize) + packageSize);
        WriteVarintIfNonZero(target, PackageTag, packageSize);
        WriteVarintIfNonZero(target, CommandIdTag, (uint)id);
        WriteMessage(target, PayloadTag, payload);
        WriteVarintIfNonZero(target, SendTimeTag, sendTime);
    }

    /// <summary>Reads the message id and body from an envelope. Returns false if the envelope is invalid.</summary>
    public static bool TryRead(ReadOnlySpan<byte> bytes, out int id, out ReadOnlySpan<byte> body)
    {
        id = 0;
        body = default;
        while (!bytes.IsEmpty)
        {
            if (!TryReadVarint(ref bytes, out ulong tag) || tag >> 3 == 0)
                return false;
            var wireType = (WireFormat.WireType)(tag & 7);
            ulong number = 0;
            if (wireType is WireFormat.WireType.Varint or WireFormat.WireType.LengthDelimited && !TryReadVarint(ref bytes, out number))
                return false;
            ulong length = wireType switch
            {
                WireFormat.WireType.Varint => 0,
                WireFormat.WireType.LengthDelimited => number,
                WireFormat.WireType.Fixed32 => 4,
                WireFormat.WireType.Fixed64 => 8,
                _ => ulong.MaxValue,
            };
            if (length > (ulong)bytes.Length)
                return false;
            if (tag == IdTag)
                id = (int)number;
            else if (tag == BodyTag)
                body = bytes[..(int)length];
            bytes = bytes[(int)length..];
        }
        return true;
    }

    private static void WriteMessage(ArrayBufferWriter<byte> target, byte tag, IMessage? message)
    {
        if (message?.CalculateSize() is not (> 0 and int size))
            return;
        WriteVarintIfNonZero(target, tag, (uint)size);
        message.WriteTo(target.GetSpan(size)[..size]);
        target.Advance(size);
    }

    private static uint GetVarintFieldSize(uint number) => number == 0 ? 0 : 1 + (uint)CodedOutputStream.ComputeUInt32Size(number);

    // Writes an integer field. Omits the field if the value is 0, as the generated protobuf classes do.
    private static void WriteVarintIfNonZero(ArrayBufferWriter<byte> target, byte tag, uint number)
    {
        if (number == 0)
            return;
        var bytes = target.GetSpan(6);
        int length = 0;
        bytes[length++] = tag;
        for (; number >= 0x80; number >>= 7)
            bytes[length++] = (byte)(number | 0x80);
        bytes[length++] = (byte)number;
        target.Advance(length);
    }

    private static bool TryReadVarint(scoped ref ReadOnlySpan<byte> bytes, out ulong number)
    {
        number = 0;
        for (int i = 0; i < Math.Min(bytes.Length, 10); i++)
        {
            number |= (ulong)(bytes[i] & 0x7f) << 7 * i;
            if (bytes[i] >= 0x80)
                continue;
            bytes = bytes[(i + 1)..];
            return true;
        }
        return false;
    }
}
