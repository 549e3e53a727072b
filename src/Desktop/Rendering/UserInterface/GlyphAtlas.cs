using System.Globalization;
using System.Runtime.InteropServices;
using System.Text;
using Raylib_cs;

namespace Frameward.Desktop.Rendering.UserInterface;

/// <summary>The position of a glyph in the atlas, and its size and spacing relative to the font size.</summary>
internal readonly record struct Glyph(Rectangle Source, float Left, float Top, float Width, float Height, float Advance);

/// <summary>A texture that stores glyphs as distance fields. Each glyph is added on first use.</summary>
internal sealed unsafe class GlyphAtlas
{
    /// <summary>The glyph size and the margin around each glyph, in pixels. The margin limits the width of outlines.</summary>
    public const int FontSize = 48, Margin = 8;

    private const int AtlasSize = 1024;

    /// <summary>The space in Chinese and Japanese texts, which is as wide as a character.</summary>
    private const int IdeographicSpace = 0x3000;

    private readonly List<(GCHandle Data, int Length)> _textFonts = [], _numberFonts = [];
    private readonly Dictionary<(Typeface, int), Glyph> _glyphs = [];
    private int _x, _y, _rowHeight;

    public Texture2D Texture { get; }

    public GlyphAtlas()
    {
        foreach (byte[] face in SystemFonts.Load(Typeface.Label))
            _textFonts.Add((GCHandle.Alloc(face, GCHandleType.Pinned), face.Length));
        foreach (byte[] face in SystemFonts.Load(Typeface.Number))
            _numberFonts.Add((GCHandle.Alloc(face, GCHandleType.Pinned), face.Length));
        // Fall back to the text fonts for characters that the number fonts do not contain.
        _numberFonts.AddRange(_textFonts);
        if (_textFonts.Count == 0)
            Log.Warn("No font found, using the built-in pixel font. On Debian, install the package fonts-lato.");
        fixed (byte* black = new byte[AtlasSize * AtlasSize])
            Texture = Raylib.LoadTextureFromImage(new Image
            {
                Data = black,
                Width = AtlasSize,
                Height = AtlasSize,
                Mipmaps = 1,
                Format = PixelFormat.UncompressedGrayscale
            });
        Raylib.SetTextureFilter(Texture, TextureFilter.Bilinear);
    }

    public Glyph this[Typeface face, int codePoint] =>
        _glyphs.TryGetValue((face, codePoint), out Glyph glyph) ? glyph : _glyphs[(face, codePoint)] = CreateGlyph(face, codePoint);

    private Glyph CreateGlyph(Typeface face, int codePoint)
    {
        // The font loader does not return glyphs without an image, except for the normal space.
        if (codePoint != ' ' && Rune.IsValid(codePoint) && Rune.GetUnicodeCategory(new Rune(codePoint)) == UnicodeCategory.SpaceSeparator)
            return default(Glyph) with { Advance = codePoint == IdeographicSpace ? 1 : this[face, ' '].Advance };
        foreach (var (data, length) in face == Typeface.Number ? _numberFonts : _textFonts)
        {
            GlyphInfo* info = Raylib.LoadFontData((byte*)data.AddrOfPinnedObject(), length, FontSize, &codePoint, 1, FontType.Default);
            if (info == null)
                continue;
            bool hasGlyph = info->AdvanceX > 0 || info->Image.Width > 0; // combining accents have an image, but no advance
            Glyph glyph = hasGlyph ? AddGlyph(*info) : default;
            Raylib.UnloadFontData(info, 1);
            if (hasGlyph)
                return glyph;
        }
        return IsInvisible(codePoint) ? default : CreateBuiltInGlyph(codePoint);
    }

    /// <summary>Returns whether a character has no image of its own, such as a zero-width space, or only modifies the character before it.</summary>
    private static bool IsInvisible(int codePoint) => Rune.IsValid(codePoint) && Rune.GetUnicodeCategory(new Rune(codePoint))
        is UnicodeCategory.Format or UnicodeCategory.Control or UnicodeCategory.NonSpacingMark or UnicodeCategory.EnclosingMark;

    /// <summary>Creates a glyph from the built-in pixel font. Missing characters become question marks.</summary>
    private Glyph CreateBuiltInGlyph(int codePoint)
    {
        Font font = Raylib.GetFontDefault();
        int index = Raylib.GetGlyphIndex(font, codePoint);
        GlyphInfo info = font.Glyphs[index];
        Image scaled = Raylib.ImageCopy(info.Image);
        // All pixels are white, so premultiplying copies the alpha channel to the colour channels.
        Raylib.ImageAlphaPremultiply(ref scaled);
        int scale = FontSize / font.BaseSize;
        Raylib.ImageResizeNN(ref scaled, scaled.Width * scale, scaled.Height * scale);
        info.Image = scaled;
        info.AdvanceX = scaled.Width + scale;
        (info.OffsetX, info.OffsetY) = (info.OffsetX * scale, info.OffsetY * scale);
        Glyph glyph = AddGlyph(info);
        Raylib.UnloadImage(scaled);
        return glyph;
    }

    private Glyph AddGlyph(in GlyphInfo info)
    {
        float advance = info.AdvanceX / (float)FontSize;
        Image image = Raylib.ImageCopy(info.Image);
        if (image.Width <= 0 || image.Height <= 0 || image.Data == null)
            return new Glyph(default, 0, 0, 0, 0, advance);
        Raylib.ImageFormat(ref image, PixelFormat.UncompressedGrayscale);
        byte[] field = DistanceField.Generate(new ReadOnlySpan<byte>(image.Data, image.Width * image.Height), image.Width, image.Height, Margin);
        int width = image.Width + 2 * Margin, height = image.Height + 2 * Margin;
        Raylib.UnloadImage(image);

        Rectangle area = AllocateArea(width, height);
        fixed (byte* pixels = field)
            Raylib.UpdateTextureRec(Texture, area, pixels);
        return new Glyph(area, (info.OffsetX - Margin) / (float)FontSize, (info.OffsetY - Margin) / (float)FontSize,
            width / (float)FontSize, height / (float)FontSize, advance);
    }

    /// <summary>Reserves an area in the atlas. Clears the atlas if it is full. Removed glyphs are added again when they are next drawn.</summary>
    private Rectangle AllocateArea(int width, int height)
    {
        if (_x + width > AtlasSize)
            (_x, _y, _rowHeight) = (0, _y + _rowHeight + 1, 0);
        if (_y + height > AtlasSize)
        {
            Rlgl.DrawRenderBatchActive();
            _glyphs.Clear();
            (_x, _y, _rowHeight) = (0, 0, 0);
        }
        var area = new Rectangle(_x, _y, width, height);
        _x += width + 1;
        _rowHeight = Math.Max(_rowHeight, height);
        return area;
    }
}
