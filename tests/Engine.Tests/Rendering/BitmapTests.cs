/*
 * Encodes a small generated gradient and decodes it again to compare pixels. PNG goes through
 * ReadPng and must match exactly, while JPEG goes through JpegReader and may differ by a limit
 * that depends on the quality. A third test captures the screen with no window attached.
 */
using System.Buffers.Binary;
using System.IO.Compression;

namespace Frameward.Engine.Tests.Rendering;

/// <summary>Tests screen captures, and checks the PNG and JPEG encoders with independent decoders.</summary>
public sealed class BitmapTests : EngineTest
{
    /// <summary>
    /// Neither side is a multiple of 8, so JPEG blocks at the right and bottom edges are only
    /// partly covered by the image.
    /// </summary>
    private const int Width = 21, Height = 13;

    private static readonly Bitmap _bitmap = CreateGradient();

    [Fact]
    public void PngIsLossless() => Assert.Equal(_bitmap.Rgb, ReadPng(_bitmap.ToPng()));

    [Theory]
    [InlineData(95, 6)]
    [InlineData(50, 25)]
    public void JpegStaysWithinMaxError(int quality, int maxError)
    {
        byte[] read = new JpegReader(_bitmap.ToJpeg(quality)).Read(out int width, out int height);
        Assert.Equal((Width, Height), (width, height));
        Assert.True(_bitmap.Rgb.Zip(read, (a, b) => Math.Abs(a - b)).Max() <= maxError);
    }

    [Fact]
    public void CaptureWithoutWindowIsBlack()
    {
        Bitmap? taken = null;
        // The area is 100 wide but starts at 1270, and the result is 10 wide, cut off at x = 1280.
        // The callback must run before Capture returns, as no frame runs in between.
        Screen.Capture(new Rect(1270, 700, 100, 10), p => taken = p);
        Assert.Equal((10, 10, 0), (taken!.Width, taken.Height, taken.Rgb.Max(b => b)));
    }

    /// <summary>Creates an image with smooth gradients, which JPEG compresses with little loss.</summary>
    private static Bitmap CreateGradient()
    {
        var rgb = new byte[Width * Height * 3];
        for (int i = 0; i < Width * Height; i++)
        {
            (int x, int y) = (i % Width, i / Width);
            (rgb[i * 3], rgb[i * 3 + 1], rgb[i * 3 + 2]) = ((byte)(40 + x * 9), (byte)(200 - y * 8), (byte)(90 + 4 * x - 3 * y));
        }
        return new Bitmap(Width, Height, rgb);
    }

    private static byte[] ReadPng(byte[] file)
    {
        // The chunks start after the 8-byte PNG signature.
        int at = 8;
        byte[] packed = [];
        while (at < file.Length)
        {
            int length = BinaryPrimitives.ReadInt32BigEndian(file.AsSpan(at));
            // A later IDAT chunk would replace an earlier one, so the encoder must write all pixel
            // data into one.
            if (file.AsSpan(at + 4, 4).SequenceEqual("IDAT"u8))
                packed = file[(at + 8)..(at + 8 + length)];
            // Besides its data, a chunk has 4 bytes each for length, type and checksum.
            at += length + 12;
        }
        using var rows = new MemoryStream();
        using (var zip = new ZLibStream(new MemoryStream(packed), CompressionMode.Decompress))
            zip.CopyTo(rows);
        byte[] raw = rows.ToArray();
        var rgb = new byte[Width * Height * 3];
        for (int y = 0; y < Height; y++)
        {
            // A row is 1 filter byte and 21 * 3 colour bytes, 64 in all. Filter 2 (Up) stores the
            // difference to the row above, which counts as 0 for the first row; the cast to byte
            // below wraps the sum modulo 256.
            Assert.Equal(2, raw[y * (Width * 3 + 1)]);
            for (int i = 0; i < Width * 3; i++)
                rgb[y * Width * 3 + i] = (byte)(raw[y * (Width * 3 + 1) + 1 + i] + (y > 0 ? rgb[(y - 1) * Width * 3 + i] : 0));
        }
        return rgb;
    }
}
