namespace Frameward.Engine;

/// <summary>
/// All that a viewer must be able to put on the screen to show the interface. Places are pixels of the screen, y up.
/// A canvas calls it from back to front.
/// </summary>
public interface IPainter
{
    /// <summary>Triangles, three corners each, in either winding. Their colours multiply the picture; without one they stand alone.</summary>
    void Triangles(Sprite? picture, ReadOnlySpan<Corner> corners);

    /// <summary>One line of text, or a piece of one.</summary>
    void Text(in Writing writing);

    /// <summary>From now on nothing outside the area may be seen; null ends that.</summary>
    void Clip(Rect? area);
}

/// <summary>A corner of a triangle. <see cref="In"/> is its place in the picture: (0, 0) top left, (1, 1) bottom right.</summary>
public readonly record struct Corner(Vec2 At, Tint Color, Vec2 In = default);

/// <summary>A piece of text as it stands on the screen.</summary>
public readonly ref struct Writing
{
    public ReadOnlySpan<char> Text { get; init; }

    /// <summary>Where it begins, halfway up the line.</summary>
    public Vec2 At { get; init; }

    /// <summary>The way in which it runs, 1 long, and the way up; the length of that says how letters are stretched.</summary>
    public Vec2 Along { get; init; }
    public Vec2 Up { get; init; }

    /// <summary>Height of the type in pixels.</summary>
    public float Size { get; init; }

    public Face Face { get; init; }

    /// <summary>Colour at the top and at the bottom of the letters.</summary>
    public Tint High { get; init; }
    public Tint Low { get; init; }

    /// <summary>Width of the line around the letters in pixels, and its colour.</summary>
    public float Outline { get; init; }
    public Tint Edge { get; init; }
}

/// <summary>The typefaces: upright for words, slanted for numbers that count in a fight.</summary>
[Scripted]
public enum Face { Label, Number }
