/*
 * Decodes a JPEG file in one pass, so that the encoder can be checked without its own code. Read
 * walks the segments, storing quantization tables, Huffman tables and the image size, and hands
 * over to ReadPixels at the start of the scan. From there ReadBlock pulls symbols and coefficients
 * bit by bit and turns them into 8x8 samples. The read position and bit buffer are shared state,
 * so blocks must be read in file order, and an instance serves for a single Read.
 */
namespace Frameward.Engine.Tests.Rendering;

/// <summary>Decodes baseline JPEG files with three colour components and no chroma subsampling.</summary>
internal sealed class JpegReader(byte[] file)
{
    /// <summary>
    /// Maps a position in the file to a row-major index, along diagonals of alternating direction:
    /// 0, 1, 8, 16, 9, 2 and so on.
    /// </summary>
    private static readonly int[] _zigzag = BuildZigzag();

    /// <summary>
    /// The values stay in the zigzag order of the file, so they are indexed by file position and
    /// not by row-major index.
    /// </summary>
    private readonly byte[][] _quantizationTables = new byte[4][];
    /// <summary>
    /// Indexed by the table's id byte, where 0 to 15 are for DC and 16 to 31 for AC coefficients.
    /// </summary>
    private readonly Dictionary<(int Length, int Code), byte>[] _huffmanTables = new Dictionary<(int, int), byte>[32];
    /// <summary>
    /// Starts behind the two bytes of the start marker.
    /// </summary>
    private int _position = 2, _bits, _remainingBits;

    public byte[] Read(out int width, out int height)
    {
        (width, height) = (0, 0);
        while (true)
        {
            (int kind, int length) = (file[_position + 1], file[_position + 2] << 8 | file[_position + 3]);
            // The length counts its own two bytes but not the two of the marker.
            byte[] data = file[(_position + 4)..(_position + 2 + length)];
            _position += 2 + length;
            switch (kind)
            {
                case 0xDB:
                    _quantizationTables[data[0]] = data[1..];
                    break;
                case 0xC4:
                    _huffmanTables[data[0]] = ReadHuffmanTable(data);
                    break;
                case 0xC0:
                    (height, width) = (data[1] << 8 | data[2], data[3] << 8 | data[4]);
                    break;
                case 0xDA:
                    // The scan header is already skipped, so _position is at the first byte of
                    // compressed data.
                    return ReadPixels(width, height);
            }
        }
    }

    private byte[] ReadPixels(int width, int height)
    {
        var rgb = new byte[width * height * 3];
        // DC values are stored as differences to the previous block of the same component, so
        // these sums run through the whole image.
        var means = new int[3];
        for (int y = 0; y < height; y += 8)
        {
            for (int x = 0; x < width; x += 8)
            {
                // The three blocks follow each other in the file. The spread runs the query once
                // and in order, which the shared bit position requires.
                double[][] parts = [.. Enumerable.Range(0, 3).Select(c => ReadBlock(c, means))];
                for (int i = 0; i < 64; i++)
                {
                    (int px, int py) = (x + i % 8, y + i / 8);
                    // Blocks at the edges are read in full, but samples outside the image are
                    // dropped.
                    if (px >= width || py >= height)
                        continue;
                    (double light, double blue, double red) = (parts[0][i] + 128, parts[1][i], parts[2][i]);
                    double[] color = [light + 1.402 * red, light - 0.344136 * blue - 0.714136 * red, light + 1.772 * blue];
                    for (int c = 0; c < 3; c++)
                        rgb[(py * width + px) * 3 + c] = (byte)Math.Clamp(Math.Round(color[c]), 0, 255);
                }
            }
        }
        return rgb;
    }

    private double[] ReadBlock(int component, int[] means)
    {
        int table = component == 0 ? 0 : 1;
        var waves = new double[64];
        // All components share Huffman tables 0 and 16. Just the quantization differs between
        // brightness and colour.
        means[component] += ReadCoefficient(ReadSymbol(0));
        waves[0] = means[component] * _quantizationTables[table][0];
        for (int i = 1; i < 64; i++)
        {
            int symbol = ReadSymbol(16);
            // Symbol 0 ends the block, and the remaining coefficients stay 0.
            if (symbol == 0)
                break;
            // The high 4 bits count the zeros to skip and the low 4 give the bit length of the
            // next value. For 0xF0, 15 are skipped and a 0 is stored, which makes 16 zeros.
            i += symbol >> 4;
            waves[_zigzag[i]] = ReadCoefficient(symbol & 15) * _quantizationTables[table][i];
        }
        var block = new double[64];
        for (int i = 0; i < 64; i++)
        {
            for (int k = 0; k < 64; k++)
                block[i] += waves[k] * GetDctBasisValue(k % 8, i % 8) * GetDctBasisValue(k / 8, i / 8);
        }
        return block;
    }

    /// <summary>
    /// The factors make the basis orthonormal, so that the plain double sum in ReadBlock is the
    /// inverse transform.
    /// </summary>
    private static double GetDctBasisValue(int k, int x) => Math.Cos((2 * x + 1) * k * Math.PI / 16) * (k == 0 ? Math.Sqrt(0.125) : 0.5);

    private int ReadSymbol(int table)
    {
        int code = 0;
        for (int length = 1; length <= 16; length++)
        {
            code = code << 1 | ReadBit();
            // The length is part of the key because codes such as 0 and 00 have the same number.
            if (_huffmanTables[table].TryGetValue((length, code), out byte symbol))
                return symbol;
        }
        throw new InvalidDataException("The data contains an invalid Huffman code.");
    }

    private int ReadCoefficient(int length)
    {
        int value = 0;
        for (int i = 0; i < length; i++)
            value = value << 1 | ReadBit();
        // A value without its top bit set is negative. With 3 bits, 4 to 7 stand for themselves
        // and 0 to 3 become -7 to -4. Length 0 gives 0.
        return length > 0 && value < 1 << length - 1 ? value - (1 << length) + 1 : value;
    }

    private int ReadBit()
    {
        if (_remainingBits == 0)
        {
            (_bits, _remainingBits) = (file[_position++], 8);
            // In compressed data, 0xFF is followed by a stuffed 0 that is not part of the bits.
            // Another byte would be a marker, and the test fails.
            if (_bits == 0xFF)
                Assert.Equal(0, file[_position++]);
        }
        return _bits >> --_remainingBits & 1;
    }

    private static Dictionary<(int, int), byte> ReadHuffmanTable(byte[] data)
    {
        var found = new Dictionary<(int, int), byte>();
        // Bytes 1 to 16 hold the number of codes of each length, and the symbols follow from 17.
        // Codes count upwards and gain a 0 bit with each length: two codes of length 2 are 00 and
        // 01, and the next one of length 3 is 100.
        int code = 0, next = 17;
        for (int length = 1; length <= 16; length++, code <<= 1)
        {
            for (int i = 0; i < data[length]; i++)
                found[(length, code++)] = data[next++];
        }
        return found;
    }

    /// <summary>Returns the row-major indices of an 8x8 block in zigzag order.</summary>
    private static int[] BuildZigzag() =>
        [.. Enumerable.Range(0, 64).OrderBy(i => i % 8 + i / 8).ThenBy(i => (i % 8 + i / 8) % 2 == 0 ? i % 8 : i / 8)];
}
