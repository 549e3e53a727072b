using System.Buffers.Binary;
using System.IO.Compression;

namespace Frameward.Engine;

/// <summary>An image in memory with three bytes per pixel (red, green, blue). The first row is at the top.</summary>
[ScriptAccessible]
public sealed class Bitmap
{
    private static readonly uint[] _crcTable = BuildCrcTable();

    public Bitmap(int width, int height, byte[] rgb)
    {
        if (width < 1 || height < 1 || rgb.Length != (long)width * height * 3)
            throw new ArgumentException($"{rgb.Length} bytes do not match {width} x {height} pixels.");
        (Width, Height, Rgb) = (width, height, rgb);
    }

    public int Width { get; }
    public int Height { get; }
    public byte[] Rgb { get; }

    /// <summary>Returns a copy of a region of the image. The region is clipped to the image bounds.</summary>
    public Bitmap Crop(int x, int y, int width, int height)
    {
        int left = Math.Clamp(x, 0, Width - 1), top = Math.Clamp(y, 0, Height - 1);
        width = Math.Clamp(x + width - left, 1, Width - left);
        height = Math.Clamp(y + height - top, 1, Height - top);
        var part = new byte[width * height * 3];
        for (int row = 0; row < height; row++)
            Rgb.AsSpan(((top + row) * Width + left) * 3, width * 3).CopyTo(part.AsSpan(row * width * 3));
        return new Bitmap(width, height, part);
    }

    /// <summary>Encodes the image as a JPEG file with a quality from 1 to 100.</summary>
    public byte[] ToJpeg(int quality = 75) => new JpegWriter(this, quality).Write();

    /// <summary>Encodes the image as a PNG file.</summary>
    public byte[] ToPng()
    {
        using var file = new MemoryStream();
        file.Write([0x89, (byte)'P', (byte)'N', (byte)'G', 13, 10, 26, 10]);
        Span<byte> header = stackalloc byte[13];
        BinaryPrimitives.WriteInt32BigEndian(header, Width);
        BinaryPrimitives.WriteInt32BigEndian(header[4..], Height);
        header[8] = 8; // bits per channel
        header[9] = 2; // colour type: red, green, blue
        WriteChunk(file, "IHDR"u8, header);
        WriteChunk(file, "IDAT"u8, CompressRows());
        WriteChunk(file, "IEND"u8, []);
        return file.ToArray();
    }

    /// <summary>Compresses the pixels. Rows are stored as differences from the row above, because these compress better.</summary>
    private byte[] CompressRows()
    {
        const byte upFilter = 2;
        using var packed = new MemoryStream();
        using (var zip = new ZLibStream(packed, CompressionLevel.Fastest))
        {
            var row = new byte[1 + Width * 3];
            row[0] = upFilter;
            for (int y = 0; y < Height; y++)
            {
                ReadOnlySpan<byte> current = Rgb.AsSpan(y * Width * 3, Width * 3);
                for (int i = 0; i < current.Length; i++)
                    row[i + 1] = (byte)(y == 0 ? current[i] : current[i] - Rgb[(y - 1) * Width * 3 + i]);
                zip.Write(row);
            }
        }
        return packed.ToArray();
    }

    private static void WriteChunk(Stream file, ReadOnlySpan<byte> kind, ReadOnlySpan<byte> data)
    {
        Span<byte> number = stackalloc byte[4];
        BinaryPrimitives.WriteInt32BigEndian(number, data.Length);
        file.Write(number);
        file.Write(kind);
        file.Write(data);
        BinaryPrimitives.WriteUInt32BigEndian(number, ~UpdateCrc(UpdateCrc(uint.MaxValue, kind), data));
        file.Write(number);
    }

    private static uint UpdateCrc(uint crc, ReadOnlySpan<byte> data)
    {
        foreach (byte b in data)
            crc = _crcTable[(crc ^ b) & 255] ^ crc >> 8;
        return crc;
    }

    private static uint[] BuildCrcTable()
    {
        var table = new uint[256];
        for (uint i = 0; i < 256; i++)
        {
            uint c = i;
            for (int bit = 0; bit < 8; bit++)
                c = (c & 1) != 0 ? 0xEDB88320 ^ c >> 1 : c >> 1;
            table[i] = c;
        }
        return table;
    }
}
