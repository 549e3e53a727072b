namespace Frameward.Presentation.Ornament;

/// <summary>How a floating text looks.</summary>
internal sealed record FloatStyle(float Size, Color High, Color Low, Color Edge, float Pop = 1.35f)
{
    public static readonly FloatStyle Damage = new(30, Color.White, Palette.Cream, Palette.Ink);
    public static readonly FloatStyle OwnHurt = new(34, Color.FromRgb(0xFFB4B4), Color.FromRgb(0xFF3B54), Palette.Ink);
    public static readonly FloatStyle Crit = new(46, Palette.Cream, Palette.Gold, Color.FromRgb(0x962232), 1.6f);
    public static readonly FloatStyle Buff = new(22, Color.FromRgb(0xEBD2FF), Color.FromRgb(0xC878FF), Palette.Ink, 1.15f);
    public static readonly FloatStyle Heal = new(26, Palette.Cream, Color.FromRgb(0x6EE65A), Palette.Ink, 1.15f);
    public static readonly FloatStyle Word = new(24, Palette.Silver, Palette.Steel, Palette.Ink, 1.15f);
}

/// <summary>Numbers, words and icons that rise from units and shrink away. None covers another, or what must stay clear.</summary>
internal sealed class FloatingSigns(SceneObject layer)
{
    private const int Most = 60, Life = 750, PopTime = 120, ShrinkTime = 150;

    // In units of the interface
    private const float Rise = 60, Scatter = 24, OverHead = 28, IconHeight = 36, Gap = 1;

    /// <summary>What the bars at the top of the screen take.</summary>
    private const float TopBars = 96;

    /// <summary>The lowest share of the screen's height that is too high for a beginning: from there signs could not rise.</summary>
    private const float HighestStart = 0.56f;

    private sealed class Sign(SceneObject node)
    {
        public readonly SceneObject Node = node;
        public readonly Label Label = node.Part<Label>("Text");
        public readonly Image Icon = node.Part<Image>("Icon");
        public Vec3 From;
        public Vec2 Size;
        public float Pop;
        public int Age;

        /// <summary>How far it stands from its own way. What it was pushed by stays, so that it does not fall back.</summary>
        public Vec2 Shift;
    }

    /// <summary>The oldest first.</summary>
    private readonly List<Sign> _live = [];

    private readonly Stack<Sign> _spare = [];
    private readonly List<Rect> _taken = [];

    /// <summary>Places that signs go round at the side.</summary>
    public List<Rect> Clear { get; } = [];

    public void Add(Vec3 from, FloatStyle style, string? text, Sprite? icon)
    {
        if (_live.Count == Most)
            End(0);
        var sign = _spare.TryPop(out var spare) ? spare : new Sign(layer.Part("Sign").Copy());
        var label = sign.Label;
        (label.Size, label.Color, label.BottomColor, label.OutlineColor, label.OutlineWidth) = (style.Size, style.High, style.Low, style.Edge, style.Size * 0.07f);
        label.Show(text);
        sign.Icon.Show(icon);
        sign.Size = icon == null ? new Vec2(label.PreferredSize.X + style.Size * 0.3f, style.Size * 0.86f) : icon.Size * (IconHeight / icon.Size.Y);
        sign.Icon.Box.Size = sign.Size;

        float tooHigh = (Showing.OnScreen(from)?.Y ?? 0) + OverHead - Showing.ScreenSize.Y * HighestStart;
        (sign.From, sign.Pop, sign.Age) = (from, style.Pop, 0);
        sign.Shift = new Vec2(RandomSource.Float(-Scatter, Scatter), OverHead - MathF.Max(0, tooHigh));
        sign.Node.Active = false;
        _live.Add(sign);
    }

    /// <summary>The newest sign keeps its place; each older one makes room for those after it.</summary>
    public void Update(int delta)
    {
        _taken.Clear();
        for (int i = _live.Count - 1; i >= 0; i--)
        {
            if (_live[i].Age < Life && Place(_live[i]))
                _live[i].Age += delta;
            else
                End(i);
        }
    }

    /// <summary>False when there is no room left for it.</summary>
    private bool Place(Sign sign)
    {
        if (Showing.OnScreen(sign.From) is not { } start)
        {
            sign.Node.Active = false;
            return true;
        }
        float scale = float.Lerp(sign.Pop, 1, Showing.Share(sign.Age, PopTime)) * Showing.Share(Life - sign.Age, ShrinkTime);
        Vec2 way = start + new Vec2(0, Rise * MathF.Sqrt(Showing.Share(sign.Age, Life))), size = sign.Size * scale;
        for (int tries = 0; tries < Most; tries++)
        {
            Vec2 middle = way + sign.Shift;
            var area = new Rect(middle.X - size.X / 2, middle.Y - size.Y / 2, size.X, size.Y);
            if (area.Top > Showing.ScreenSize.Y - TopBars)
                return false;
            if (Clear.FirstMet(area) is { } kept)
            {
                sign.Shift += new Vec2(middle.X < kept.Center.X ? kept.X - area.Right - Gap : kept.Right - area.X + Gap, 0);
            }
            else if (_taken.FirstMet(area) is { } newer)
            {
                sign.Shift += new Vec2(0, newer.Top - area.Y + Gap);
            }
            else
            {
                _taken.Add(area);
                (sign.Node.Position, sign.Node.Scale, sign.Node.Active) = (new Vec3(middle.X, middle.Y, 0), Vec3.One * scale, true);
                return true;
            }
        }
        return false;
    }

    private void End(int index)
    {
        _live[index].Node.Active = false;
        _spare.Push(_live[index]);
        _live.RemoveAt(index);
    }
}
