namespace Frameward.Engine;

/// <summary>
/// Draws the UI on the screen. It is implemented by the window and called by canvases from back to front. Positions are in screen
/// pixels, with y up.
/// </summary>
public interface IUiRenderer
{
    /// <summary>
    /// Draws triangles with three vertices each, in any winding order. If there is a sprite, it is multiplied by the colours of
    /// the vertices.
    /// </summary>
    void DrawTriangles(Sprite? picture, ReadOnlySpan<UiVertex> corners);

    /// <summary>Draws a line of text, or a part of one.</summary>
    void DrawText(in TextDrawCall writing);

    /// <summary>Limits all following drawing to an area. Null removes the limit.</summary>
    void SetClip(Rect? area);
}

/// <summary>A vertex of a triangle. <see cref="TexCoord"/> is its position in the sprite: (0, 0) is top left, (1, 1) is bottom right.</summary>
public readonly record struct UiVertex(Vec2 Position, Color Color, Vec2 TexCoord = default);

/// <summary>A piece of text to draw on the screen.</summary>
public readonly ref struct TextDrawCall
{
    public ReadOnlySpan<char> Text { get; init; }

    /// <summary>The start of the text, at half the height of the line.</summary>
    public Vec2 Position { get; init; }

    /// <summary>The writing direction, with a length of 1.</summary>
    public Vec2 Direction { get; init; }

    /// <summary>The up direction. Its length is the vertical scale of the letters.</summary>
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

/// <summary>The typefaces: upright for text, slanted for important numbers in a battle.</summary>
[Scripted]
public enum Typeface { Label, Number }
