namespace Frameward.Engine;

/// <summary>
/// All that a viewer must be able to put on the screen to show the interface. Places are pixels of the screen, y up.
/// A canvas calls it from back to front.
/// </summary>
public interface IUiRenderer
{
    /// <summary>Triangles, three corners each, in either winding. Their colours multiply the picture; without one they stand alone.</summary>
    void DrawTriangles(Sprite? picture, ReadOnlySpan<UiVertex> corners);

    /// <summary>One line of text, or a piece of one.</summary>
    void DrawText(in TextDrawCall writing);

    /// <summary>From now on nothing outside the area may be seen; null ends that.</summary>
    void SetClip(Rect? area);
}

/// <summary>A corner of a triangle. <see cref="TexCoord"/> is its place in the picture: (0, 0) top left, (1, 1) bottom right.</summary>
public readonly record struct UiVertex(Vec2 Position, Color Color, Vec2 TexCoord = default);

/// <summary>A piece of text as it stands on the screen.</summary>
public readonly ref struct TextDrawCall
{
    public ReadOnlySpan<char> Text { get; init; }

    /// <summary>Where it begins, halfway up the line.</summary>
    public Vec2 Position { get; init; }

    /// <summary>The way in which it runs, 1 long, and the way up; the length of that says how letters are stretched.</summary>
    public Vec2 Direction { get; init; }
    public Vec2 Up { get; init; }

    /// <summary>Height of the type in pixels.</summary>
    public float Size { get; init; }

    public Typeface Typeface { get; init; }

    /// <summary>Colour at the top and at the bottom of the letters.</summary>
    public Color TopColor { get; init; }
    public Color BottomColor { get; init; }

    /// <summary>Width of the line around the letters in pixels, and its colour.</summary>
    public float OutlineWidth { get; init; }
    public Color OutlineColor { get; init; }
}

/// <summary>The typefaces: upright for words, slanted for numbers that count in a fight.</summary>
[Scripted]
public enum Typeface { Label, Number }
