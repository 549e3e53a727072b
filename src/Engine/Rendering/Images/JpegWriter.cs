/*
 * Encodes a Bitmap as JPEG in memory. The constructor scales the quantization tables to the
 * quality, and Write emits the header and then the blocks, left to right and top to bottom. Each
 * component of a block passes through LoadBlock, TransformAndQuantize and WriteBlock in this
 * order, because they hand over their results in shared buffers. WriteBits collects the codes into
 * bytes. The output stream and the bit state are not reset, so each image needs a new instance.
 */
namespace Frameward.Engine;

/// <summary>Writes an image as a baseline JPEG file, with the standard tables and without chroma subsampling.</summary>
internal sealed class JpegWriter
{
    /// <summary>The order in which the coefficients of an 8 x 8 block are written.</summary>
    private static readonly byte[] _zigzag =
    [
        0, 1, 8, 16, 9, 2, 3, 10, 17, 24, 32, 25, 18, 11, 4, 5, 12, 19, 26, 33, 40, 48, 41, 34, 27, 20, 13, 6, 7, 14, 21, 28,
        35, 42, 49, 56, 57, 50, 43, 36, 29, 22, 15, 23, 30, 37, 44, 51, 58, 59, 52, 45, 38, 31, 39, 46, 53, 60, 61, 54, 47, 55, 62, 63,
    ];

    /// <summary>The luminance quantization table for quality 50, from Annex K of the JPEG standard.</summary>
    private static readonly byte[] _luminanceQuantization =
    [
        16, 11, 10, 16, 24, 40, 51, 61, 12, 12, 14, 19, 26, 58, 60, 55, 14, 13, 16, 24, 40, 57, 69, 56, 14, 17, 22, 29, 51, 87, 80, 62,
        18, 22, 37, 56, 68, 109, 103, 77, 24, 35, 55, 64, 81, 104, 113, 92, 49, 64, 78, 87, 103, 121, 120, 101, 72, 92, 95, 98, 112, 100, 103, 99,
    ];

    /// <summary>The chrominance quantization table for quality 50, from Annex K of the JPEG standard.</summary>
    private static readonly byte[] _chrominanceQuantization =
    [
        17, 18, 24, 47, 99, 99, 99, 99, 18, 21, 26, 66, 99, 99, 99, 99, 24, 26, 56, 99, 99, 99, 99, 99, 47, 66, 99, 99, 99, 99, 99, 99,
        99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99, 99,
    ];

    /// <summary>The number of Huffman codes for each code length from 1 to 16 bits, from Annex K of the JPEG standard.</summary>
    private static readonly byte[] _dcCodeCountsByLength = [0, 1, 5, 1, 1, 1, 1, 1, 1, 0, 0, 0, 0, 0, 0, 0];
    private static readonly byte[] _dcSymbols = [0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10, 11];
    /// <summary>
    /// The counts must add up to the number of symbols below, since BuildHuffmanCodes takes one
    /// symbol per code.
    /// </summary>
    private static readonly byte[] _acCodeCountsByLength = [0, 2, 1, 3, 3, 2, 4, 3, 5, 5, 4, 4, 0, 0, 1, 0x7D];
    /// <summary>
    /// The high four bits of a symbol are the number of zeros before a coefficient, the low four
    /// bits its bit length.
    /// </summary>
    private static readonly byte[] _acSymbols = Convert.FromHexString(
        "01020300041105122131410613516107227114328191A1082342B1C11552D1F02433627282090A161718191A25262728292A3435363738393A43444546474849"
        + "4A535455565758595A636465666768696A737475767778797A838485868788898A92939495969798999AA2A3A4A5A6A7A8A9AAB2B3B4B5B6B7B8B9BAC2C3C4C5"
        + "C6C7C8C9CAD2D3D4D5D6D7D8D9DAE1E2E3E4E5E6E7E8E9EAF1F2F3F4F5F6F7F8F9FA");
    /// <summary>
    /// Static fields are initialized from top to bottom, so these must stay below the counts and
    /// symbols they are built from.
    /// </summary>
    private static readonly (int Code, int Length)[] _dcCodes = BuildHuffmanCodes(_dcCodeCountsByLength, _dcSymbols),
        _acCodes = BuildHuffmanCodes(_acCodeCountsByLength, _acSymbols);
    private static readonly float[] _dctTable = BuildDctTable();

    private readonly Bitmap _bitmap;
    /// <summary>
    /// Luminance first, then chrominance. Both are stored row by row, and only the header lists
    /// them in zigzag order.
    /// </summary>
    private readonly byte[][] _quantizationTables;
    private readonly MemoryStream _file = new();
    private readonly float[] _block = new float[64], _transformedRows = new float[64];
    private readonly int[] _coefficients = new int[64];
    /// <summary>
    /// Only the lowest _bitCount bits are still waiting to be written. Bits above them are
    /// leftovers that have already gone to the file.
    /// </summary>
    private uint _bitBuffer;
    private int _bitCount;

    public JpegWriter(Bitmap picture, int quality)
    {
        // The header stores each dimension in two bytes.
        if (picture.Width > ushort.MaxValue || picture.Height > ushort.MaxValue)
            throw new ArgumentException("A JPEG file can have at most 65535 x 65535 pixels.");
        _bitmap = picture;
        quality = Math.Clamp(quality, 1, 100);
        // Quality 50 gives 100 percent, 75 gives 50 and 10 gives 500. The clamp above keeps the
        // divisor from being 0.
        int percent = quality < 50 ? 5000 / quality : 200 - quality * 2;
        _quantizationTables = [ScaleTable(_luminanceQuantization), ScaleTable(_chrominanceQuantization)];

        // At quality 75, the entry 16 becomes (16 * 50 + 50) / 100 = 8. The lower limit of 1
        // prevents a division by zero when quantizing, as quality 100 scales everything to 0, and
        // the upper limit keeps each entry in one byte.
        byte[] ScaleTable(byte[] table) => [.. table.Select(s => (byte)Math.Clamp((s * percent + 50) / 100, 1, 255))];
    }

    public byte[] Write()
    {
        WriteHeader();
        // Each component stores its first coefficient as the difference from its own previous
        // block, so the three values must not be mixed.
        Span<int> previousDcValues = stackalloc int[3];
        for (int y = 0; y < _bitmap.Height; y += 8)
        {
            for (int x = 0; x < _bitmap.Width; x += 8)
            {
                for (int component = 0; component < 3; component++)
                {
                    LoadBlock(x, y, component);
                    TransformAndQuantize(_quantizationTables[component == 0 ? 0 : 1]);
                    WriteBlock(ref previousDcValues[component]);
                }
            }
        }
        // If one to seven bits are waiting, these ones complete the byte and the surplus is
        // dropped. If none are waiting, seven bits are too few to write anything.
        WriteBits(0x7F, 7); // pads the last byte
        // The end marker bypasses WriteBits, which would insert a zero after 0xFF.
        _file.Write([0xFF, 0xD9]);
        return _file.ToArray();
    }

    private void WriteHeader()
    {
        _file.Write([0xFF, 0xD8]);
        WriteSegment(0xE0, [.. "JFIF\0"u8, 1, 1, 0, 0, 1, 0, 1, 0, 0]);
        // The tables use the same zigzag order as the coefficients in WriteBlock, so a decoder can
        // match them.
        for (byte i = 0; i < 2; i++)
            WriteSegment(0xDB, [i, .. _zigzag.Select(z => _quantizationTables[i][z])]);
        (int width, int height) = (_bitmap.Width, _bitmap.Height);
        // Height comes before width. Each component has an identifier, the sampling 0x11 (one
        // block each) and the index of its quantization table, which must match the choice in
        // Write.
        WriteSegment(0xC0, [8, (byte)(height >> 8), (byte)height, (byte)(width >> 8), (byte)width, 3, 1, 0x11, 0, 2, 0x11, 1, 3, 0x11, 1]);
        WriteSegment(0xC4, [0x00, .. _dcCodeCountsByLength, .. _dcSymbols]);
        WriteSegment(0xC4, [0x10, .. _acCodeCountsByLength, .. _acSymbols]);
        WriteSegment(0xDA, [3, 1, 0, 2, 0, 3, 0, 0, 63, 0]);

        // The stored length includes its own two bytes, so 14 bytes of data are announced as 16.
        void WriteSegment(byte kind, byte[] data) => _file.Write([0xFF, kind, (byte)(data.Length + 2 >> 8), (byte)(data.Length + 2), .. data]);
    }

    /// <summary>Loads one component of an 8 x 8 block: luminance (0) or chrominance (1 or 2). Outside the image, the edge pixels are repeated.</summary>
    private void LoadBlock(int left, int top, int component)
    {
        for (int i = 0; i < 64; i++)
        {
            int x = Math.Min(left + i % 8, _bitmap.Width - 1), y = Math.Min(top + i / 8, _bitmap.Height - 1);
            ReadOnlySpan<byte> p = _bitmap.Rgb.AsSpan((y * _bitmap.Width + x) * 3, 3);
            // Subtracting 128 centres luminance around 0. The chrominance weights add up to 0, so
            // grey pixels are already there.
            _block[i] = component switch
            {
                0 => 0.299f * p[0] + 0.587f * p[1] + 0.114f * p[2] - 128,
                1 => -0.168736f * p[0] - 0.331264f * p[1] + 0.5f * p[2],
                _ => 0.5f * p[0] - 0.418688f * p[1] - 0.081312f * p[2],
            };
        }
    }

    /// <summary>Applies the discrete cosine transform to the block and quantizes the coefficients.</summary>
    private void TransformAndQuantize(byte[] quantization)
    {
        // Transforms each row first, then the columns of the result. A block filled with 100 ends
        // up with 800 as its first coefficient and about 0 elsewhere; divided by 8, that is stored
        // as 100.
        for (int i = 0; i < 64; i++)
        {
            float sum = 0;
            for (int k = 0; k < 8; k++)
                sum += _block[i / 8 * 8 + k] * _dctTable[i % 8 * 8 + k];
            _transformedRows[i] = sum;
        }
        for (int i = 0; i < 64; i++)
        {
            float sum = 0;
            for (int k = 0; k < 8; k++)
                sum += _transformedRows[k * 8 + i % 8] * _dctTable[i / 8 * 8 + k];
            _coefficients[i] = (int)MathF.Round(sum / quantization[i]);
        }
    }

    private void WriteBlock(ref int previousDc)
    {
        WriteCoefficient(_dcCodes, 0, _coefficients[0] - previousDc);
        previousDc = _coefficients[0];
        int zeros = 0;
        for (int i = 1; i < 64; i++)
        {
            int coefficient = _coefficients[_zigzag[i]];
            if (coefficient == 0)
            {
                zeros++;
                continue;
            }
            // A code can hold at most 15 zeros, so 0xF0 stands for 16 of them. After 20 zeros, it
            // is written once and the remaining 4 go with the coefficient. Waiting for a nonzero
            // coefficient avoids writing it for zeros at the end.
            for (; zeros > 15; zeros -= 16)
                WriteBits(_acCodes[0xF0].Code, _acCodes[0xF0].Length);
            WriteCoefficient(_acCodes, zeros, coefficient);
            zeros = 0;
        }
        // One code replaces all zeros at the end of the block. It is left out if the last
        // coefficient is not 0.
        if (zeros > 0)
            WriteBits(_acCodes[0].Code, _acCodes[0].Length);
    }

    /// <summary>
    /// Writes a Huffman code for the number of preceding zeros and the bit length, followed by the coefficient. Negative coefficients are written as the
    /// inverted bits of their absolute value.
    /// </summary>
    private void WriteCoefficient((int Code, int Length)[] codes, int zeros, int coefficient)
    {
        // For -5 the length is 3, and the low three bits of -6 are 010, the inverse of 101. A
        // coefficient of 0 has length 0 and adds no bits after its code.
        int length = 32 - int.LeadingZeroCount(Math.Abs(coefficient));
        (int code, int codeLength) = codes[zeros << 4 | length];
        WriteBits(code, codeLength);
        WriteBits(coefficient < 0 ? coefficient - 1 : coefficient, length);
    }

    private void WriteBits(int value, int length)
    {
        // The mask removes the sign bits of negative values. At most 7 bits are left over from
        // earlier calls, so a code of 16 bits fits easily.
        _bitBuffer = _bitBuffer << length | (uint)value & (1u << length) - 1;
        for (_bitCount += length; _bitCount >= 8; _bitCount -= 8)
        {
            byte b = (byte)(_bitBuffer >> _bitCount - 8);
            _file.WriteByte(b);
            // A zero after 0xFF tells decoders that the byte is data and not the start of a
            // marker.
            if (b == 0xFF)
                _file.WriteByte(0);
        }
    }

    /// <summary>
    /// Codes of one length are consecutive, and the next length continues with the counter doubled.
    /// For the DC table, symbol 0 gets 00, symbols 1 to 5 get 010 to 110, and symbol 6 gets 1110.
    /// The result is indexed by symbol.
    /// </summary>
    private static (int, int)[] BuildHuffmanCodes(byte[] lengths, byte[] symbols)
    {
        var codes = new (int, int)[256];
        int code = 0, next = 0;
        for (int length = 1; length <= 16; length++, code <<= 1)
        {
            for (int i = 0; i < lengths[length - 1]; i++)
                codes[symbols[next++]] = (code++, length);
        }
        return codes;
    }

    /// <summary>
    /// Each row of eight holds one frequency, each column one sample position. The smaller factor
    /// for row 0 gives all rows the same unit length.
    /// </summary>
    private static float[] BuildDctTable()
    {
        var cosines = new float[64];
        for (int i = 0; i < 64; i++)
            cosines[i] = MathF.Cos((2 * (i % 8) + 1) * (i / 8) * MathF.PI / 16) * (i < 8 ? MathF.Sqrt(0.125f) : 0.5f);
        return cosines;
    }
}
