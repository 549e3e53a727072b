namespace Frameward.Engine;

/// <summary>
/// The side from which an <see cref="Image"/> is filled. In <c>Clock</c> mode, the image disappears clockwise from the top as the fill amount decreases.
/// </summary>
[ScriptAccessible]
public enum FillMode { None, Left, Right, Up, Down, Clock }

/// <summary>Shows a sprite or a plain shape. If <see cref="FillMode"/> is set, only the filled part is visible, for example in a progress bar.</summary>
[ScriptAccessible]
public sealed class Image : UiComponent
{
    private const float TrailingFillDelaySeconds = 0.5f;

    private static readonly Vec2 _center = new(0.5f, 0.5f);

    private float _fillAmount = 1, _fillBeforeDecrease, _fillDecreaseTime = float.NegativeInfinity;

    // The visible fill amount before the latest increase, which includes the trailing fill, and the frame of this increase.
    private float _fillBeforeIncrease;
    private long _increaseFrame = -1;

    /// <summary>The sprite to show, or null for a plain shape.</summary>
    public Sprite? Sprite { get; set; }

    /// <summary>The colour of the shape, or the tint of the sprite.</summary>
    public Color Color { get; set; } = Color.White;

    /// <summary>The bottom colour of a vertical gradient, or null for a solid colour.</summary>
    public Color? BottomColor { get; set; }

    /// <summary>Whether the shape is an ellipse instead of a rectangle. This also applies to pointer hit tests.</summary>
    public bool IsEllipse { get; set; }

    /// <summary>The distance by which the top is shifted to the right, as a fraction of the height.</summary>
    public float Skew { get; set; }

    /// <summary>The outline width of a shape that is drawn without a sprite, or 0 to fill the shape.</summary>
    public float LineWidth { get; set; }

    public FillMode FillMode { get; set; }

    /// <summary>The fraction of the image that is filled, from 0 to 1.</summary>
    public float FillAmount
    {
        get => _fillAmount;
        set
        {
            value = Math.Clamp(value, 0, 1);
            if (value > _fillAmount && _increaseFrame != Clock.FrameNumber)
                (_fillBeforeIncrease, _increaseFrame) = (TrailingFillAmount, Clock.FrameNumber);
            // An increase in the current frame was never visible, so decreases are compared with the amount before it.
            float visibleAmount = _increaseFrame == Clock.FrameNumber ? _fillBeforeIncrease : TrailingFillAmount;
            // If the value decreases several times in quick succession, all decreases share one trailing animation.
            if (value < _fillAmount && value < visibleAmount && Clock.Now - _fillDecreaseTime >= TrailingFillDelaySeconds)
                (_fillBeforeDecrease, _fillDecreaseTime) = (visibleAmount, Clock.Now);
            _fillAmount = value;
        }
    }

    /// <summary>Sets the fill amount immediately, skipping the animation that normally plays when it decreases.</summary>
    public void SetFillImmediately(float amount)
    {
        _fillAmount = Math.Clamp(amount, 0, 1);
        _fillDecreaseTime = float.NegativeInfinity;
    }

    /// <summary>
    /// The colour of the trailing fill, or null for none. When the fill amount decreases, the trailing fill briefly shows the part that was lost.
    /// </summary>
    public Color? TrailingFillColor { get; set; }

    /// <summary>Whether the image blocks pointer input for the objects behind it.</summary>
    public bool BlockPointerInput { get; set; }

    public override void CopyFrom(Component source)
    {
        var p = (Image)source;
        (Sprite, Color, BottomColor, IsEllipse, Skew, LineWidth, FillMode, _fillAmount, TrailingFillColor, BlockPointerInput) =
            (p.Sprite, p.Color, p.BottomColor, p.IsEllipse, p.Skew, p.LineWidth, p.FillMode, p._fillAmount, p.TrailingFillColor, p.BlockPointerInput);
    }

    internal override bool IsHitTarget => BlockPointerInput;

    /// <summary>Whether the image is a solid rectangle that hides everything behind it.</summary>
    internal bool IsOpaque => Sprite == null && !IsEllipse && Skew == 0 && LineWidth <= 0 && FillMode == FillMode.None && Color.A >= 1
        && (BottomColor?.A ?? 1) >= 1;

    internal override Vec2 MeasureContent(float width) => Sprite?.Size ?? Vec2.Zero;

    internal override string Describe() =>
        (Sprite == null ? "Picture" : $"Picture {Sprite.Name}") + (FillMode == FillMode.None ? ""
            : FormattableString.Invariant($" {_fillAmount:0.###}"));

    internal override void Draw(ShapeRenderer renderer)
    {
        if (TrailingFillColor is { } lossColor && TrailingFillAmount is var lossFill && lossFill > _fillAmount + 0.002f)
            Draw(renderer, lossFill, lossColor, lossColor);
        Draw(renderer, FillMode == FillMode.None ? 1 : _fillAmount, Color, BottomColor ?? Color);
    }

    /// <summary>The fill amount including a recent loss.</summary>
    private float TrailingFillAmount
    {
        get
        {
            float elapsed = Clock.Now - _fillDecreaseTime;
            if (elapsed < TrailingFillDelaySeconds)
                return MathF.Max(_fillBeforeDecrease, _fillAmount);
            return MathF.Max(_fillAmount, _fillAmount + (_fillBeforeDecrease - _fillAmount) * MathF.Exp(-6 * (elapsed - TrailingFillDelaySeconds)));
        }
    }

    private void Draw(ShapeRenderer renderer, float fraction, Color topColor, Color bottomColor)
    {
        if (fraction <= 0)
            return;
        if (Sprite is { BorderWidth: > 0 } bordered && FillMode != FillMode.Clock && !IsEllipse)
        {
            DrawNineSlice(renderer, bordered, fraction, topColor, bottomColor);
            return;
        }
        Span<Vec2> outline = stackalloc Vec2[ShapeRenderer.MaxVertices + 4], places = stackalloc Vec2[outline.Length];
        int sides = GetCircleSegmentCount(renderer.Transform.Scale);
        int count = FillMode == FillMode.Clock && fraction < 1 ? BuildSector(outline, sides, fraction)
            : ClipToFilledPart(outline, BuildOutline(outline, sides), fraction);
        if (count < 3)
            return;
        outline = outline[..count];
        places = places[..count];
        for (int i = 0; i < count; i++)
            places[i] = NormalizedToLocal(outline[i]);
        if (Sprite == null && LineWidth > 0)
            renderer.DrawOutline(places, LineWidth, topColor, bottomColor);
        else if (Sprite == null)
            renderer.DrawPolygon(places, FillMode == FillMode.Clock ? NormalizedToLocal(_center) : GetCenter(places), topColor, bottomColor);
        else
        {
            foreach (ref Vec2 p in outline)
                p = new(p.X, 1 - p.Y);
            renderer.DrawSprite(Sprite, places, outline, topColor, bottomColor, Box.BottomLeft.Y, Box.BottomLeft.Y + Box.ActualSize.Y);
        }
    }

    /// <summary>Draws a sprite with a border as nine slices, so that its corners are not stretched.</summary>
    private void DrawNineSlice(ShapeRenderer renderer, Sprite sprite, float fraction, Color topColor, Color bottomColor)
    {
        Vec2 size = Box.ActualSize;
        float border = MathF.Min(sprite.BorderWidth, MathF.Min(size.X, size.Y) / 2), x = border / size.X, y = border / size.Y;
        float u = sprite.BorderWidth / sprite.Size.X, v = sprite.BorderWidth / sprite.Size.Y;
        ReadOnlySpan<float> across = [0, x, 1 - x, 1], up = [0, y, 1 - y, 1], acrossIn = [0, u, 1 - u, 1], upIn = [0, v, 1 - v, 1];
        Span<Vec2> outline = stackalloc Vec2[8], places = stackalloc Vec2[8];
        for (int part = 0; part < 9; part++)
        {
            int i = part % 3, j = part / 3;
            float left = across[i], right = across[i + 1], bottom = up[j], top = up[j + 1];
            if (right <= left || top <= bottom)
                continue;
            (outline[0], outline[1], outline[2], outline[3]) = (new(left, bottom), new(left, top), new(right, top), new(right, bottom));
            int count = ClipToFilledPart(outline, 4, fraction);
            for (int k = 0; k < count; k++)
            {
                Vec2 p = outline[k];
                places[k] = NormalizedToLocal(p);
                outline[k] = new(acrossIn[i] + (p.X - left) / (right - left) * (acrossIn[i + 1] - acrossIn[i]),
                    1 - upIn[j] - (p.Y - bottom) / (top - bottom) * (upIn[j + 1] - upIn[j]));
            }
            if (count >= 3)
                renderer.DrawSprite(sprite, places[..count], outline[..count], topColor, bottomColor, Box.BottomLeft.Y, Box.BottomLeft.Y + size.Y);
        }
    }

    /// <summary>Converts a point from normalized to local coordinates.</summary>
    private Vec2 NormalizedToLocal(Vec2 p) =>
        new(Box.BottomLeft.X + p.X * Box.ActualSize.X + Skew * p.Y * Box.ActualSize.Y, Box.BottomLeft.Y + p.Y * Box.ActualSize.Y);

    private static Vec2 GetCenter(ReadOnlySpan<Vec2> points)
    {
        Vec2 sum = Vec2.Zero;
        foreach (Vec2 p in points)
            sum += p;
        return sum / points.Length;
    }

    private int BuildOutline(Span<Vec2> outline, int sides)
    {
        if (!IsEllipse)
        {
            (outline[0], outline[1], outline[2], outline[3]) = (new(0, 0), new(0, 1), new(1, 1), new(1, 0));
            return 4;
        }
        for (int i = 0; i < sides; i++)
            outline[i] = GetEdgePoint(360f * i / sides);
        return sides;
    }

    /// <summary>Returns the number of segments needed to draw a circle to within about a quarter of a pixel.</summary>
    private int GetCircleSegmentCount(float scale)
    {
        float radius = MathF.Max(Box.ActualSize.X, Box.ActualSize.Y) / 2 * scale;
        return (int)Math.Clamp(MathF.PI * MathF.Sqrt(radius * 2), 12, ShapeRenderer.MaxVertices);
    }

    /// <summary>Builds the outline of the sector for <see cref="FillMode.Clock"/>. Returns the number of vertices.</summary>
    private int BuildSector(Span<Vec2> outline, int sides, float fraction)
    {
        float from = 360 * (1 - fraction), step = IsEllipse ? 360f / sides : 45;
        int count = 0;
        outline[count++] = _center;
        outline[count++] = GetEdgePoint(from);
        for (float angle = (MathF.Floor(from / step) + 1) * step; angle < 359.9f; angle += step)
            outline[count++] = GetEdgePoint(angle);
        outline[count++] = GetEdgePoint(360);
        return count;
    }

    /// <summary>Returns the point on the outline at the given angle, in normalized coordinates. The angle is in degrees, clockwise from the top.</summary>
    private Vec2 GetEdgePoint(float angle)
    {
        (float sin, float cos) = MathF.SinCos(angle * (MathF.PI / 180));
        float reach = IsEllipse ? 1 : MathF.Max(MathF.Abs(sin), MathF.Abs(cos));
        return new(0.5f + sin / reach / 2, 0.5f + cos / reach / 2);
    }

    /// <summary>Clips an outline to the filled part of the image. Returns the number of remaining vertices.</summary>
    private int ClipToFilledPart(Span<Vec2> outline, int count, float fraction)
    {
        if (fraction >= 1 || FillMode is FillMode.None or FillMode.Clock)
            return count;
        Span<Vec2> left = stackalloc Vec2[count + 2];
        int keptCount = 0;
        Vec2 previous = outline[count - 1];
        float previousDistance = GetSignedDistanceToFillEdge(previous, fraction);
        for (int i = 0; i < count; i++)
        {
            Vec2 p = outline[i];
            float distance = GetSignedDistanceToFillEdge(p, fraction);
            if (distance >= 0 != previousDistance >= 0)
                left[keptCount++] = Vec2.Lerp(previous, p, previousDistance / (previousDistance - distance));
            if (distance >= 0)
                left[keptCount++] = p;
            (previous, previousDistance) = (p, distance);
        }
        left[..keptCount].CopyTo(outline);
        return keptCount;
    }

    private float GetSignedDistanceToFillEdge(Vec2 p, float fraction) => FillMode switch
    {
        FillMode.Left => fraction - p.X,
        FillMode.Right => p.X - (1 - fraction),
        FillMode.Up => p.Y - (1 - fraction),
        _ => fraction - p.Y,
    };
}
