namespace Frameward.Engine;

/// <summary>Displays text. Supports the tags &lt;color=…&gt;, &lt;size=…&gt;, &lt;b&gt; and &lt;link=…&gt;. Unknown tags are displayed literally.</summary>
[ScriptAccessible]
public sealed class Label : UiComponent
{
    private readonly TextLayout _layout = new();

    public string Text
    {
        get;
        set => field = value ?? ""; // scripts can pass nil
    } = "";

    /// <summary>The font size.</summary>
    public float Size { get; set; } = 18;

    public Typeface Typeface { get; set; }

    public Color Color { get; set; } = Color.White;

    /// <inheritdoc cref="Image.BottomColor"/>
    public Color? BottomColor { get; set; }

    /// <summary>The alignment of the text in its box: (0, 0) is bottom left, (1, 1) is top right.</summary>
    public Vec2 Alignment { get; set; } = new(0, 0.5f);

    /// <summary>The space to the left and right of the text.</summary>
    public float HorizontalPadding { get; set; }

    /// <summary>The width of the outline around the letters.</summary>
    public float OutlineWidth { get; set; }

    public Color OutlineColor { get; set; } = Palette.Ink;

    /// <summary>Whether lines that are wider than the box are wrapped.</summary>
    public bool Wrap { get; set; }

    /// <summary>Whether markup tags are displayed literally instead of being applied. Used for text entered by players.</summary>
    public bool IsPlainText { get; set; }

    /// <summary>The size of the whole text.</summary>
    public Vec2 PreferredSize => MeasureContent(float.NaN);

    /// <summary>Returns a text whose tags are displayed literally. Use this for text from players that is inserted into a text with tags, such as names.</summary>
    public static string EscapeTags(string text) => text.Replace("<", "<\u2060"); // after an invisible character, a tag is not recognised

    /// <summary>Returns the target of the link at a screen position, or null if there is none.</summary>
    public string? GetLinkAt(Vec2 screen)
    {
        Vec2 p = Box.UpdateLayout().ParentToLocal(screen);
        UpdateLayout(Box.ActualSize.X);
        foreach (TextRun run in _layout.Runs)
        {
            if (run.Link != null && new Rect(0, -run.Size / 2, run.Width, run.Size).Contains(p - GetRunPosition(run)))
                return run.Link;
        }
        return null;
    }

    public override void CopyFrom(Component source)
    {
        var label = (Label)source;
        (Text, Size, Typeface, Color, BottomColor, Alignment, OutlineWidth, OutlineColor, Wrap, IsPlainText, HorizontalPadding) =
            (label.Text, label.Size, label.Typeface, label.Color, label.BottomColor, label.Alignment, label.OutlineWidth, label.OutlineColor, label.Wrap,
                label.IsPlainText, label.HorizontalPadding);
    }

    /// <summary>Whether the text is a placeholder. Placeholders are drawn semi-transparent.</summary>
    internal bool IsPlaceholder { get; set; }

    /// <summary>Returns the x position at which a character starts. Does not support multiple lines.</summary>
    internal float GetCharacterX(int character)
    {
        UpdateLayout(Box.ActualSize.X);
        return _layout.Runs.Count == 0 ? Box.BottomLeft.X + HorizontalPadding + (Box.ActualSize.X - 2 * HorizontalPadding) * Alignment.X
            : GetRunPosition(_layout.Runs[0]).X + _layout.MeasureWidth(0, character, Size);
    }

    internal override Vec2 MeasureContent(float width)
    {
        UpdateLayout(width);
        return new(_layout.Size.X + 2 * HorizontalPadding, _layout.Size.Y);
    }

    internal override bool IsHitTarget => !IsPlainText && Text.Contains("<link=");

    internal override string Describe() => $"Label \"{Text}\"";

    internal override void Draw(ShapeRenderer renderer)
    {
        if (Text.Length == 0)
            return;
        UpdateLayout(Box.ActualSize.X);
        Transform2D plane = renderer.Transform;
        float scale = plane.Scale, alpha = IsPlaceholder ? renderer.Alpha * 0.5f : renderer.Alpha;
        Vec2 along = plane.Right.Normalized, up = plane.Up / MathF.Max(scale, 1e-5f);
        foreach (ref readonly TextRun run in System.Runtime.InteropServices.CollectionsMarshal.AsSpan(_layout.Runs))
        {
            Color high = run.Color ?? Color, low = run.Color ?? BottomColor ?? Color;
            var drawCall = new TextDrawCall
            {
                Text = Text.AsSpan(run.Start, run.Length),
                Position = plane.LocalToParent(GetRunPosition(run)),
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
                renderer.DrawText(drawCall);
                continue;
            }
            // Simulate bold text with an outline in the text colour.
            float extra = run.Size * 0.015f * scale;
            if (OutlineWidth > 0)
                renderer.DrawText(drawCall with { OutlineWidth = drawCall.OutlineWidth + extra });
            renderer.DrawText(drawCall with { OutlineWidth = extra, OutlineColor = drawCall.TopColor });
        }
    }

    /// <summary>Returns the midpoint of the left edge of a text run, in local coordinates.</summary>
    private Vec2 GetRunPosition(in TextRun run)
    {
        Vec2 low = Box.BottomLeft, room = Box.ActualSize;
        return new(low.X + HorizontalPadding + (room.X - 2 * HorizontalPadding - run.LineWidth) * Alignment.X + run.X,
            low.Y + (room.Y - _layout.Size.Y) * Alignment.Y + _layout.Size.Y - run.CenterY);
    }

    private void UpdateLayout(float width) => _layout.Update(Text, Size, Typeface, Wrap ? width - 2 * HorizontalPadding : float.NaN, IsPlainText);
}
