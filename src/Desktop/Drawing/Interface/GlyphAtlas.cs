using System.Runtime.InteropServices;
using Raylib_cs;

namespace Frameward.Desktop.Drawing.Interface;

/// <summary>Where a letter lies in the atlas, and how it stands on its line. Measures are shares of the text's size.</summary>
internal readonly record struct Glyph(Rectangle Source, float Left, float Top, float Width, float Height, float Advance);

/// <summary>Every letter that has been written so far, as distance fields in one texture.</summary>
internal sealed unsafe class GlyphAtlas
{
    /// <summary>Pixels of a letter of size 1, and the margin around it; outlines can be half as wide.</summary>
    public const int Size = 48, Margin = 8;

    private const int Edge = 1024;

    private readonly List<(GCHandle Data, int Length)> _words = [], _numbers = [];
    private readonly Dictionary<(Typeface, int), Glyph> _glyphs = [];
    private int _x, _y, _row;

    public Texture2D Texture { get; }

    public GlyphAtlas()
    {
        foreach (byte[] face in Fonts.Load(Typeface.Label))
            _words.Add((GCHandle.Alloc(face, GCHandleType.Pinned), face.Length));
        foreach (byte[] face in Fonts.Load(Typeface.Number))
            _numbers.Add((GCHandle.Alloc(face, GCHandleType.Pinned), face.Length));
        // Numbers need no typeface of their own, and may hold words that it lacks.
        _numbers.AddRange(_words);
        if (_words.Count == 0)
            Log.Warn("No font found: texts show in the built-in letters. On Debian install fonts-lato.");
        fixed (byte* black = new byte[Edge * Edge])
            Texture = Raylib.LoadTextureFromImage(new Image
            {
                Data = black,
                Width = Edge,
                Height = Edge,
                Mipmaps = 1,
                Format = PixelFormat.UncompressedGrayscale
            });
        Raylib.SetTextureFilter(Texture, TextureFilter.Bilinear);
    }

    public Glyph this[Typeface face, int letter] =>
        _glyphs.TryGetValue((face, letter), out Glyph glyph) ? glyph : _glyphs[(face, letter)] = Make(face, letter);

    private Glyph Make(Typeface face, int letter)
    {
        foreach (var (data, length) in face == Typeface.Number ? _numbers : _words)
        {
            GlyphInfo* info = Raylib.LoadFontData((byte*)data.AddrOfPinnedObject(), length, Size, &letter, 1, FontType.Default);
            if (info == null)
                continue;
            bool has = info->AdvanceX > 0;
            Glyph glyph = has ? Keep(*info) : default;
            Raylib.UnloadFontData(info, 1);
            if (has)
                return glyph;
        }
        return BuiltIn(letter);
    }

    /// <summary>The library's own pixel letters stand in when the system has no font; an unknown one becomes a question mark.</summary>
    private Glyph BuiltIn(int letter)
    {
        Font font = Raylib.GetFontDefault();
        int index = Raylib.GetGlyphIndex(font, letter);
        GlyphInfo info = font.Glyphs[index];
        Image large = Raylib.ImageCopy(info.Image);
        // These pictures are white all over, and the letter stands in their alpha.
        Raylib.ImageAlphaPremultiply(ref large);
        int scale = Size / font.BaseSize;
        Raylib.ImageResizeNN(ref large, large.Width * scale, large.Height * scale);
        info.Image = large;
        info.AdvanceX = large.Width + scale;
        (info.OffsetX, info.OffsetY) = (info.OffsetX * scale, info.OffsetY * scale);
        Glyph glyph = Keep(info);
        Raylib.UnloadImage(large);
        return glyph;
    }

    private Glyph Keep(in GlyphInfo info)
    {
        float advance = info.AdvanceX / (float)Size;
        Image image = Raylib.ImageCopy(info.Image);
        if (image.Width <= 0 || image.Height <= 0 || image.Data == null)
            return new Glyph(default, 0, 0, 0, 0, advance);
        Raylib.ImageFormat(ref image, PixelFormat.UncompressedGrayscale);
        byte[] field = DistanceField.Of(new ReadOnlySpan<byte>(image.Data, image.Width * image.Height), image.Width, image.Height, Margin);
        int width = image.Width + 2 * Margin, height = image.Height + 2 * Margin;
        Raylib.UnloadImage(image);

        Rectangle place = Place(width, height);
        fixed (byte* pixels = field)
            Raylib.UpdateTextureRec(Texture, place, pixels);
        return new Glyph(place, (info.OffsetX - Margin) / (float)Size, (info.OffsetY - Margin) / (float)Size,
            width / (float)Size, height / (float)Size, advance);
    }

    /// <summary>Letters stand in rows, a pixel apart. A full atlas starts again: what is still on screen comes back with the next frame.</summary>
    private Rectangle Place(int width, int height)
    {
        if (_x + width > Edge)
            (_x, _y, _row) = (0, _y + _row + 1, 0);
        if (_y + height > Edge)
        {
            Rlgl.DrawRenderBatchActive();
            _glyphs.Clear();
            (_x, _y, _row) = (0, 0, 0);
        }
        var place = new Rectangle(_x, _y, width, height);
        _x += width + 1;
        _row = Math.Max(_row, height);
        return place;
    }
}
