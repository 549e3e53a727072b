using System.IO.Compression;

namespace Frameward.Game.Shell.Common;

/// <summary>Compresses and decompresses byte arrays in the zlib format.</summary>
public static class Zlib
{
    /// <summary>An empty array compressed with zlib. Needed because the .NET compressor writes nothing for empty input.</summary>
    private static readonly byte[] _emptyZlibData = [0x78, 0xDA, 0x03, 0x00, 0x00, 0x00, 0x00, 0x01];

    /// <exception cref="InvalidDataException">The data is corrupted, or its uncompressed size is more than <paramref name="limit"/> bytes.</exception>
    public static byte[]? Decompress(byte[]? bytes, int offset = 0, int len = -1, int limit = int.MaxValue)
    {
        if (bytes == null)
            return null;
        using var packed = new TruncationCheckingStream(bytes, offset, len == -1 ? bytes.Length : len);
        using var inflated = new MemoryStream();
        using var stream = new ZLibStream(packed, CompressionMode.Decompress);
        byte[] buffer = new byte[81920];
        for (int count = stream.Read(buffer); count > 0; count = stream.Read(buffer))
        {
            if (inflated.Length + count > limit)
                throw new InvalidDataException($"The uncompressed data is larger than {limit} bytes.");
            inflated.Write(buffer, 0, count);
        }
        return inflated.ToArray();
    }

    public static byte[]? Compress(byte[]? bytes, int offset = 0, int len = -1)
    {
        if (bytes == null)
            return null;
        ReadOnlySpan<byte> plain = bytes.AsSpan(offset, len == -1 ? bytes.Length : len);
        if (plain.IsEmpty)
            return [.. _emptyZlibData];
        using var packed = new MemoryStream();
        using (var stream = new ZLibStream(packed, CompressionLevel.SmallestSize, leaveOpen: true))
            stream.Write(plain);
        return packed.ToArray();
    }

    /// <summary>Throws an exception if the compressed data is truncated. The .NET decompressor would accept such data.</summary>
    private sealed class TruncationCheckingStream(byte[] bytes, int offset, int length) : MemoryStream(bytes, offset, length, writable: false)
    {
        public override int Read(byte[] buffer, int offset, int count) =>
            Position < Length ? base.Read(buffer, offset, count) : throw new InvalidDataException("The compressed data is incomplete.");
    }
}
