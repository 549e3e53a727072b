namespace Frameward.Engine;

/// <summary>
/// A text. It knows the marks &lt;color=…&gt;, &lt;size=…&gt;, &lt;b&gt; and &lt;link=…&gt; with their ends; others are shown as written.
/// </summary>
[Scripted]
public sealed class Label : Piece
{
    private readonly TextLayout _layout = new();

    public string Text
    {
        get;
        set => field = value ?? ""; // scripts may say nothing
    } = "";

    /// <summary>Height of the type.</summary>
    public float Size { get; set; } = 18;

    public Face Face { get; set; }

    public Tint Color { get; set; } = Tint.White;

    /// <inheritdoc cref="Picture.Low"/>
    public Tint? Low { get; set; }

    /// <summary>Where the text stands in its box: (0, 0) bottom left, (1, 1) top right.</summary>
    public Vec2 Align { get; set; } = new(0, 0.5f);

    /// <summary>What stays free to the left and right of it.</summary>
    public float Indent { get; set; }

    /// <summary>Width of the line around the letters.</summary>
    public float Outline { get; set; }

    public Tint Edge { get; set; } = Palette.Ink;

    /// <summary>Breaks lines that are longer than the box.</summary>
    public bool Wrap { get; set; }

    /// <summary>Marks are shown as written: for texts that players type.</summary>
    public bool Plain { get; set; }

    /// <summary>The size that the whole text takes.</summary>
    public Vec2 Wanted => Content(float.NaN);

    /// <summary>What a link names at this place of the screen; null when there is none.</summary>
    public string? LinkAt(Vec2 screen)
    {
        Vec2 p = Box.Locate().In(screen);
        Lay(Box.Extent.X);
        foreach (TextRun run in _layout.Runs)
        {
            if (run.Link != null && new Rect(0, -run.Size / 2, run.Width, run.Size).Contains(p - Start(run)))
                return run.Link;
        }
        return null;
    }

    public override void CopyFrom(Component source)
    {
        var label = (Label)source;
        (Text, Size, Face, Color, Low, Align, Outline, Edge, Wrap, Plain, Indent) =
            (label.Text, label.Size, label.Face, label.Color, label.Low, label.Align, label.Outline, label.Edge, label.Wrap, label.Plain, label.Indent);
    }

    /// <summary>A hint in place of a text.</summary>
    internal bool Faint { get; set; }

    /// <summary>Where the character with this number begins, on a single line.</summary>
    internal float PlaceOf(int character)
    {
        Lay(Box.Extent.X);
        return _layout.Runs.Count == 0 ? Box.Low.X + Indent + (Box.Extent.X - 2 * Indent) * Align.X
            : Start(_layout.Runs[0]).X + _layout.Measure(0, character, Size);
    }

    internal override Vec2 Content(float width)
    {
        Lay(width);
        return new(_layout.Size.X + 2 * Indent, _layout.Size.Y);
    }

    internal override bool Catches => !Plain && Text.Contains("<link=");

    internal override string Describe() => $"Label \"{Text}\"";

    internal override void Paint(Brush brush)
    {
        if (Text.Length == 0)
            return;
        Lay(Box.Extent.X);
        Plane plane = brush.Plane;
        float scale = plane.Scale, alpha = Faint ? brush.Alpha * 0.5f : brush.Alpha;
        Vec2 along = plane.Right.Unit, up = plane.Up / MathF.Max(scale, 1e-5f);
        foreach (ref readonly TextRun run in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_layout.Runs))
        {
            Tint high = run.Color ?? Color, low = run.Color ?? Low ?? Color;
            var writing = new Writing
            {
                Text = Text.AsSpan(run.Start, run.Length),
                At = plane.Out(Start(run)),
                Along = along,
                Up = up,
                Size = run.Size * scale,
                Face = Face,
                High = high.Fade(alpha),
                Low = low.Fade(alpha),
                Outline = Outline * scale,
                Edge = Edge.Fade(alpha * high.A),
            };
            if (!run.Bold)
            {
                brush.Text(writing);
                continue;
            }
            // Bold letters are the same ones, made fatter by a line of their own colour.
            float extra = run.Size * 0.015f * scale;
            if (Outline > 0)
                brush.Text(writing with { Outline = writing.Outline + extra });
            brush.Text(writing with { Outline = extra, Edge = writing.High });
        }
    }

    /// <summary>Where a run begins, halfway up its line.</summary>
    private Vec2 Start(in TextRun run)
    {
        Vec2 low = Box.Low, room = Box.Extent;
        return new(low.X + Indent + (room.X - 2 * Indent - run.LineWidth) * Align.X + run.X,
            low.Y + (room.Y - _layout.Size.Y) * Align.Y + _layout.Size.Y - run.Down);
    }

    private void Lay(float width) => _layout.Update(Text, Size, Face, Wrap ? width - 2 * Indent : float.NaN, Plain);
}
