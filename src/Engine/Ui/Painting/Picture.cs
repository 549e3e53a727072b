namespace Frameward.Engine;

/// <summary>From where a <see cref="Picture"/> fills up. Clock: the rest of a waiting time, which shrinks towards twelve.</summary>
[Scripted]
public enum Bar { None, Left, Right, Up, Down, Clock }

/// <summary>A sprite or a plain shape that covers its box, whole or up to some amount.</summary>
[Scripted]
public sealed class Picture : Piece
{
    private const float KeepLost = 0.5f;

    private static readonly Vec2 _middle = new(0.5f, 0.5f);

    private float _amount = 1, _lostFrom, _lostAt = float.NegativeInfinity;

    /// <summary>Null draws a plain shape.</summary>
    public Sprite? Sprite { get; set; }

    /// <summary>Multiplies the sprite.</summary>
    public Tint Color { get; set; } = Tint.White;

    /// <summary>The colour at the bottom, when it differs from <see cref="Color"/> at the top.</summary>
    public Tint? Low { get; set; }

    /// <summary>An ellipse instead of a rectangle; pointers meet only that.</summary>
    public bool Round { get; set; }

    /// <summary>How far the top is pushed to the right, as a share of the height.</summary>
    public float Slant { get; set; }

    /// <summary>Above 0 only a line of this width along the edge of a plain shape is drawn.</summary>
    public float Line { get; set; }

    public Bar Bar { get; set; }

    /// <summary>How much of the bar is filled, 0 to 1.</summary>
    public float Amount
    {
        get => _amount;
        set
        {
            value = Math.Clamp(value, 0, 1);
            // A loss within the wait joins the one before, or a hail of blows would never let the strip follow.
            if (value < _amount && Clock.Now - _lostAt >= KeepLost)
                (_lostFrom, _lostAt) = (Remains, Clock.Now);
            _amount = value;
        }
    }

    /// <summary>Fills it up to there without showing what was lost.</summary>
    public void SetQuietly(float amount)
    {
        _amount = Math.Clamp(amount, 0, 1);
        _lostAt = float.NegativeInfinity;
    }

    /// <summary>What the bar loses stays in this colour for half a second and then follows.</summary>
    public Tint? Lost { get; set; }

    /// <summary>Keeps pointers from what lies behind it.</summary>
    public bool Touchable { get; set; }

    public override void CopyFrom(Component source)
    {
        var p = (Picture)source;
        (Sprite, Color, Low, Round, Slant, Line, Bar, _amount, Lost, Touchable) =
            (p.Sprite, p.Color, p.Low, p.Round, p.Slant, p.Line, p.Bar, p._amount, p.Lost, p.Touchable);
    }

    internal override bool Catches => Touchable;

    /// <summary>Nothing shines through its box.</summary>
    internal bool IsSolid => Sprite == null && !Round && Slant == 0 && Line <= 0 && Bar == Bar.None && Color.A >= 1 && (Low?.A ?? 1) >= 1;

    internal override Vec2 Content(float width) => Sprite?.Size ?? Vec2.Zero;

    internal override string Describe() =>
        (Sprite == null ? "Picture" : $"Picture {Sprite.Name}") + (Bar == Bar.None ? "" : FormattableString.Invariant($" {_amount:0.###}"));

    internal override void Paint(Brush brush)
    {
        if (Lost is { } lost && Remains is var remains && remains > _amount + 0.002f)
            Paint(brush, remains, lost, lost);
        Paint(brush, Bar == Bar.None ? 1 : _amount, Color, Low ?? Color);
    }

    /// <summary>How far the bar reaches together with what it lost a moment ago.</summary>
    private float Remains
    {
        get
        {
            float since = Clock.Now - _lostAt;
            if (since < KeepLost)
                return MathF.Max(_lostFrom, _amount);
            return MathF.Max(_amount, _amount + (_lostFrom - _amount) * MathF.Exp(-6 * (since - KeepLost)));
        }
    }

    private void Paint(Brush brush, float share, Tint high, Tint low)
    {
        if (share <= 0)
            return;
        if (Sprite is { Border: > 0 } bordered && Bar != Bar.Clock && !Round)
        {
            PaintBordered(brush, bordered, share, high, low);
            return;
        }
        Span<Vec2> outline = stackalloc Vec2[Brush.MostCorners + 4], places = stackalloc Vec2[outline.Length];
        int sides = Sides(brush.Plane.Scale);
        int count = Bar == Bar.Clock && share < 1 ? Sector(outline, sides, share) : Cut(outline, Whole(outline, sides), share);
        if (count < 3)
            return;
        outline = outline[..count];
        places = places[..count];
        for (int i = 0; i < count; i++)
            places[i] = Place(outline[i]);
        if (Sprite == null && Line > 0)
            brush.Line(places, Line, high, low);
        else if (Sprite == null)
            brush.Fill(places, Bar == Bar.Clock ? Place(_middle) : Middle(places), high, low);
        else
        {
            foreach (ref Vec2 p in outline)
                p = new(p.X, 1 - p.Y);
            brush.Stamp(Sprite, places, outline, high, low, Box.Low.Y, Box.Low.Y + Box.Extent.Y);
        }
    }

    /// <summary>Nine parts: corners keep their size, edges stretch one way, the middle both.</summary>
    private void PaintBordered(Brush brush, Sprite sprite, float share, Tint high, Tint low)
    {
        Vec2 size = Box.Extent;
        float border = MathF.Min(sprite.Border, MathF.Min(size.X, size.Y) / 2), x = border / size.X, y = border / size.Y;
        float u = sprite.Border / sprite.Size.X, v = sprite.Border / sprite.Size.Y;
        ReadOnlySpan<float> across = [0, x, 1 - x, 1], up = [0, y, 1 - y, 1], acrossIn = [0, u, 1 - u, 1], upIn = [0, v, 1 - v, 1];
        Span<Vec2> outline = stackalloc Vec2[8], places = stackalloc Vec2[8];
        for (int part = 0; part < 9; part++)
        {
            int i = part % 3, j = part / 3;
            float left = across[i], right = across[i + 1], bottom = up[j], top = up[j + 1];
            if (right <= left || top <= bottom)
                continue;
            (outline[0], outline[1], outline[2], outline[3]) = (new(left, bottom), new(left, top), new(right, top), new(right, bottom));
            int count = Cut(outline, 4, share);
            for (int k = 0; k < count; k++)
            {
                Vec2 p = outline[k];
                places[k] = Place(p);
                outline[k] = new(acrossIn[i] + (p.X - left) / (right - left) * (acrossIn[i + 1] - acrossIn[i]),
                    1 - upIn[j] - (p.Y - bottom) / (top - bottom) * (upIn[j + 1] - upIn[j]));
            }
            if (count >= 3)
                brush.Stamp(sprite, places[..count], outline[..count], high, low, Box.Low.Y, Box.Low.Y + size.Y);
        }
    }

    /// <summary>A point of the picture, of which each side is 1 long, as a place of the object.</summary>
    private Vec2 Place(Vec2 p) => new(Box.Low.X + p.X * Box.Extent.X + Slant * p.Y * Box.Extent.Y, Box.Low.Y + p.Y * Box.Extent.Y);

    private static Vec2 Middle(ReadOnlySpan<Vec2> points)
    {
        Vec2 sum = Vec2.Zero;
        foreach (Vec2 p in points)
            sum += p;
        return sum / points.Length;
    }

    private int Whole(Span<Vec2> outline, int sides)
    {
        if (!Round)
        {
            (outline[0], outline[1], outline[2], outline[3]) = (new(0, 0), new(0, 1), new(1, 1), new(1, 0));
            return 4;
        }
        for (int i = 0; i < sides; i++)
            outline[i] = Edge(360f * i / sides);
        return sides;
    }

    /// <summary>So many corners that no side lies farther than a quarter of a pixel inside the circle.</summary>
    private int Sides(float scale)
    {
        float radius = MathF.Max(Box.Extent.X, Box.Extent.Y) / 2 * scale;
        return (int)Math.Clamp(MathF.PI * MathF.Sqrt(radius * 2), 12, Brush.MostCorners);
    }

    /// <summary>The part of the clock that is left until twelve.</summary>
    private int Sector(Span<Vec2> outline, int sides, float share)
    {
        float from = 360 * (1 - share), step = Round ? 360f / sides : 45;
        int count = 0;
        outline[count++] = _middle;
        outline[count++] = Edge(from);
        for (float angle = (MathF.Floor(from / step) + 1) * step; angle < 359.9f; angle += step)
            outline[count++] = Edge(angle);
        outline[count++] = Edge(360);
        return count;
    }

    /// <summary>The point on the edge in a direction, clockwise from the top.</summary>
    private Vec2 Edge(float angle)
    {
        (float sin, float cos) = MathF.SinCos(angle * (MathF.PI / 180));
        float reach = Round ? 1 : MathF.Max(MathF.Abs(sin), MathF.Abs(cos));
        return new(0.5f + sin / reach / 2, 0.5f + cos / reach / 2);
    }

    /// <summary>Cuts off what lies beyond the share; answers how many corners are left.</summary>
    private int Cut(Span<Vec2> outline, int count, float share)
    {
        if (share >= 1 || Bar is Bar.None or Bar.Clock)
            return count;
        Span<Vec2> left = stackalloc Vec2[count + 2];
        int kept = 0;
        Vec2 before = outline[count - 1];
        float spareBefore = Spare(before, share);
        for (int i = 0; i < count; i++)
        {
            Vec2 p = outline[i];
            float spare = Spare(p, share);
            if (spare >= 0 != spareBefore >= 0)
                left[kept++] = Vec2.Lerp(before, p, spareBefore / (spareBefore - spare));
            if (spare >= 0)
                left[kept++] = p;
            (before, spareBefore) = (p, spare);
        }
        left[..kept].CopyTo(outline);
        return kept;
    }

    private float Spare(Vec2 p, float share) => Bar switch
    {
        Bar.Left => share - p.X,
        Bar.Right => p.X - (1 - share),
        Bar.Up => p.Y - (1 - share),
        _ => share - p.Y,
    };
}
