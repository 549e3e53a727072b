namespace Frameward.Engine;

/// <summary>
/// A text. It knows the marks &lt;color=…&gt;, &lt;size=…&gt;, &lt;b&gt; and &lt;link=…&gt; with their ends; others are shown as written.
/// </summary>
[Scripted]
public sealed class Label : UiComponent
{
    private readonly TextLayout _layout = new();

    public string Text
    {
        get;
        set => field = value ?? ""; // scripts may say nothing
    } = "";

    /// <summary>Height of the type.</summary>
    public float Size { get; set; } = 18;

    public Typeface Typeface { get; set; }

    public Color Color { get; set; } = Color.White;

    /// <inheritdoc cref="Image.BottomColor"/>
    public Color? BottomColor { get; set; }

    /// <summary>Where the text stands in its box: (0, 0) bottom left, (1, 1) top right.</summary>
    public Vec2 Alignment { get; set; } = new(0, 0.5f);

    /// <summary>What stays free to the left and right of it.</summary>
    public float Indent { get; set; }

    /// <summary>Width of the line around the letters.</summary>
    public float OutlineWidth { get; set; }

    public Color OutlineColor { get; set; } = Palette.Ink;

    /// <summary>Breaks lines that are longer than the box.</summary>
    public bool Wrap { get; set; }

    /// <summary>Marks are shown as written: for texts that players type.</summary>
    public bool IsPlainText { get; set; }

    /// <summary>The size that the whole text takes.</summary>
    public Vec2 PreferredSize => MeasureContent(float.NaN);

    /// <summary>What a link names at this place of the screen; null when there is none.</summary>
    public string? LinkAt(Vec2 screen)
    {
        Vec2 p = Box.UpdateLayout().FromParent(screen);
        UpdateLayout(Box.ActualSize.X);
        foreach (TextRun run in _layout.Runs)
        {
            if (run.Link != null && new Rect(0, -run.Size / 2, run.Width, run.Size).Contains(p - GetStart(run)))
                return run.Link;
        }
        return null;
    }

    public override void CopyFrom(Component source)
    {
        var label = (Label)source;
        (Text, Size, Typeface, Color, BottomColor, Alignment, OutlineWidth, OutlineColor, Wrap, IsPlainText, Indent) =
            (label.Text, label.Size, label.Typeface, label.Color, label.BottomColor, label.Alignment, label.OutlineWidth, label.OutlineColor, label.Wrap,
                label.IsPlainText, label.Indent);
    }

    /// <summary>A hint in place of a text.</summary>
    internal bool IsPlaceholder { get; set; }

    /// <summary>Where the character with this number begins, on a single line.</summary>
    internal float GetCharacterPosition(int character)
    {
        UpdateLayout(Box.ActualSize.X);
        return _layout.Runs.Count == 0 ? Box.BottomLeft.X + Indent + (Box.ActualSize.X - 2 * Indent) * Alignment.X
            : GetStart(_layout.Runs[0]).X + _layout.Measure(0, character, Size);
    }

    internal override Vec2 MeasureContent(float width)
    {
        UpdateLayout(width);
        return new(_layout.Size.X + 2 * Indent, _layout.Size.Y);
    }

    internal override bool IsHitTarget => !IsPlainText && Text.Contains("<link=");

    internal override string Describe() => $"Label \"{Text}\"";

    internal override void Draw(ShapeRenderer brush)
    {
        if (Text.Length == 0)
            return;
        UpdateLayout(Box.ActualSize.X);
        Transform2D plane = brush.Transform;
        float scale = plane.Scale, alpha = IsPlaceholder ? brush.Alpha * 0.5f : brush.Alpha;
        Vec2 along = plane.Right.Normalized, up = plane.Up / MathF.Max(scale, 1e-5f);
        foreach (ref readonly TextRun run in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_layout.Runs))
        {
            Color high = run.Color ?? Color, low = run.Color ?? BottomColor ?? Color;
            var writing = new TextDrawCall
            {
                Text = Text.AsSpan(run.Start, run.Length),
                Position = plane.ToParent(GetStart(run)),
                Direction = along,
                Up = up,
                Size = run.Size * scale,
                Typeface = Typeface,
                TopColor = high.MultiplyAlpha(alpha),
                BottomColor = low.MultiplyAlpha(alpha),
                OutlineWidth = OutlineWidth * scale,
                OutlineColor = OutlineColor.MultiplyAlpha(alpha * high.A),
            };
            if (!run.Bold)
            {
                brush.DrawText(writing);
                continue;
            }
            // Bold letters are the same ones, made fatter by a line of their own colour.
            float extra = run.Size * 0.015f * scale;
            if (OutlineWidth > 0)
                brush.DrawText(writing with { OutlineWidth = writing.OutlineWidth + extra });
            brush.DrawText(writing with { OutlineWidth = extra, OutlineColor = writing.TopColor });
        }
    }

    /// <summary>Where a run begins, halfway up its line.</summary>
    private Vec2 GetStart(in TextRun run)
    {
        Vec2 low = Box.BottomLeft, room = Box.ActualSize;
        return new(low.X + Indent + (room.X - 2 * Indent - run.LineWidth) * Alignment.X + run.X,
            low.Y + (room.Y - _layout.Size.Y) * Alignment.Y + _layout.Size.Y - run.CenterY);
    }

    private void UpdateLayout(float width) => _layout.Update(Text, Size, Typeface, Wrap ? width - 2 * Indent : float.NaN, IsPlainText);
}
