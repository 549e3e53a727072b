namespace Frameward.Engine;

/// <summary>Draws the UI on the screen. Implemented by the window. Positions are in screen pixels, with y up.</summary>
public interface IUiRenderer
{
    /// <summary>Draws a triangle for every three vertices, in any winding order. The vertex colours also tint the sprite, if there is one.</summary>
    void DrawTriangles(Sprite? sprite, ReadOnlySpan<UiVertex> vertices);

    /// <summary>Draws a line of text.</summary>
    void DrawText(in TextDrawCall drawCall);

    /// <summary>Clips everything that is drawn afterwards to the given area. Null disables clipping.</summary>
    void SetClipArea(Rect? area);
}

/// <summary>A vertex of a triangle. <see cref="TexCoord"/> is its position in the sprite: (0, 0) is top left, (1, 1) is bottom right.</summary>
public readonly record struct UiVertex(Vec2 Position, Color Color, Vec2 TexCoord = default);

/// <summary>A line of text to draw on the screen.</summary>
public readonly ref struct TextDrawCall
{
    public ReadOnlySpan<char> Text { get; init; }

    /// <summary>The midpoint of the left edge of the text.</summary>
    public Vec2 Position { get; init; }

    /// <summary>The normalized writing direction.</summary>
    public Vec2 Direction { get; init; }

    /// <summary>The up vector of the text. Its length scales the glyphs vertically.</summary>
    public Vec2 Up { get; init; }

    /// <summary>The font size in pixels.</summary>
    public float Size { get; init; }

    public Typeface Typeface { get; init; }

    /// <summary>The colour at the top of the letters.</summary>
    public Color TopColor { get; init; }

    /// <summary>The colour at the bottom of the letters.</summary>
    public Color BottomColor { get; init; }

    /// <summary>The width of the outline in pixels.</summary>
    public float OutlineWidth { get; init; }
    public Color OutlineColor { get; init; }
}

/// <summary>The typefaces: a regular one for labels, and an italic one for headings and important numbers.</summary>
[ScriptAccessible]
public enum Typeface { Label, Number }
