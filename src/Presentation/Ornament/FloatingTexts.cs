namespace Frameward.Presentation.Ornament;

/// <summary>The appearance of a floating text.</summary>
internal sealed record FloatingTextStyle(float Size, Color TopColor, Color BottomColor, Color OutlineColor, float StartScale = 1.35f)
{
    public static readonly FloatingTextStyle Damage = new(30, Color.White, Palette.Cream, Palette.Ink);
    public static readonly FloatingTextStyle DamageToLocalHero = new(34, Color.FromRgb(0xFFB4B4), Color.FromRgb(0xFF3B54), Palette.Ink);
    public static readonly FloatingTextStyle Crit = new(46, Palette.Cream, Palette.Gold, Color.FromRgb(0x962232), 1.6f);
    public static readonly FloatingTextStyle Buff = new(22, Color.FromRgb(0xEBD2FF), Color.FromRgb(0xC878FF), Palette.Ink, 1.15f);
    public static readonly FloatingTextStyle Heal = new(26, Palette.Cream, Color.FromRgb(0x6EE65A), Palette.Ink, 1.15f);
    public static readonly FloatingTextStyle Word = new(24, Palette.Silver, Palette.Steel, Palette.Ink, 1.15f);
}

/// <summary>Shows floating damage numbers, text and icons above units, and keeps them from overlapping.</summary>
internal sealed class FloatingTexts(SceneObject layer)
{
    private const int MaxTexts = 60, LifetimeMs = 750, PopMs = 120, ShrinkMs = 150;

    // Distances in UI units.
    private const float RiseDistance = 60, MaxStartOffset = 24, HeightAboveHead = 28, IconHeight = 36, Gap = 1;

    /// <summary>The height of the bars at the top of the screen, in UI units.</summary>
    private const float TopBarHeight = 96;

    /// <summary>The maximum starting height of floating text, as a fraction of the screen height. Leaves room for the text to rise.</summary>
    private const float MaxStartHeightFraction = 0.56f;

    private sealed class FloatingText(SceneObject node)
    {
        public readonly SceneObject Node = node;
        public readonly Label Label = node.GetOrAddChild<Label>("Text");
        public readonly Image Icon = node.GetOrAddChild<Image>("Icon");
        public Vec3 WorldPosition;
        public Vec2 Size;
        public float StartScale;
        public int ElapsedMs;

        /// <summary>
        /// The offset that prevents the text from overlapping other texts. The offset is kept even after the overlap ends, so that the text does not jump back.
        /// </summary>
        public Vec2 Offset;
    }

    /// <summary>Ordered from oldest to newest.</summary>
    private readonly List<FloatingText> _activeTexts = [];

    private readonly Stack<FloatingText> _pool = [];
    private readonly List<Rect> _occupiedAreas = [];

    /// <summary>Areas that must not be covered. Texts are moved sideways to avoid them.</summary>
    public List<Rect> AreasToAvoid { get; } = [];

    public void Add(Vec3 from, FloatingTextStyle style, string? text, Sprite? icon)
    {
        if (_activeTexts.Count == MaxTexts)
            Release(0);
        var floatingText = _pool.TryPop(out var spare) ? spare : new FloatingText(layer.GetOrAddChild("Sign").Copy());
        var label = floatingText.Label;
        (label.Size, label.Color, label.BottomColor, label.OutlineColor, label.OutlineWidth) =
            (style.Size, style.TopColor, style.BottomColor, style.OutlineColor, style.Size * 0.07f);
        label.Show(text);
        floatingText.Icon.Show(icon);
        floatingText.Size = icon == null ? new Vec2(label.PreferredSize.X + style.Size * 0.3f, style.Size * 0.86f) : icon.Size * (IconHeight / icon.Size.Y);
        floatingText.Icon.Box.Size = floatingText.Size;

        float excessHeight = (BattleUiHelper.WorldToUi(from)?.Y ?? 0) + HeightAboveHead - BattleUiHelper.ScreenSizeInUiUnits.Y * MaxStartHeightFraction;
        (floatingText.WorldPosition, floatingText.StartScale, floatingText.ElapsedMs) = (from, style.StartScale, 0);
        floatingText.Offset = new Vec2(NonDeterministicRandom.Float(-MaxStartOffset, MaxStartOffset), HeightAboveHead - MathF.Max(0, excessHeight));
        floatingText.Node.Active = false;
        _activeTexts.Add(floatingText);
    }

    /// <summary>Updates all texts, starting with the newest, so that older texts make room for newer ones.</summary>
    public void Update(int delta)
    {
        _occupiedAreas.Clear();
        for (int i = _activeTexts.Count - 1; i >= 0; i--)
        {
            if (_activeTexts[i].ElapsedMs < LifetimeMs && UpdatePosition(_activeTexts[i]))
                _activeTexts[i].ElapsedMs += delta;
            else
                Release(i);
        }
    }

    /// <summary>Moves a floating text to a free position. Returns false if there is none.</summary>
    private bool UpdatePosition(FloatingText floatingText)
    {
        if (BattleUiHelper.WorldToUi(floatingText.WorldPosition) is not { } start)
        {
            floatingText.Node.Active = false;
            return true;
        }
        float scale = float.Lerp(floatingText.StartScale, 1,
            BattleUiHelper.GetFraction(floatingText.ElapsedMs, PopMs)) * BattleUiHelper.GetFraction(LifetimeMs - floatingText.ElapsedMs, ShrinkMs);
        Vec2 path = start + new Vec2(0, RiseDistance * MathF.Sqrt(BattleUiHelper.GetFraction(floatingText.ElapsedMs, LifetimeMs))),
            size = floatingText.Size * scale;
        for (int tries = 0; tries < MaxTexts; tries++)
        {
            Vec2 center = path + floatingText.Offset;
            var area = new Rect(center.X - size.X / 2, center.Y - size.Y / 2, size.X, size.Y);
            if (area.Top > BattleUiHelper.ScreenSizeInUiUnits.Y - TopBarHeight)
                return false;
            if (AreasToAvoid.FindOverlappingArea(area) is { } avoided)
            {
                floatingText.Offset += new Vec2(center.X < avoided.Center.X ? avoided.X - area.Right - Gap : avoided.Right - area.X + Gap, 0);
            }
            else if (_occupiedAreas.FindOverlappingArea(area) is { } newer)
            {
                floatingText.Offset += new Vec2(0, newer.Top - area.Y + Gap);
            }
            else
            {
                _occupiedAreas.Add(area);
                (floatingText.Node.Position, floatingText.Node.Scale, floatingText.Node.Active) = (new Vec3(center.X, center.Y, 0), Vec3.One * scale, true);
                return true;
            }
        }
        return false;
    }

    private void Release(int index)
    {
        _activeTexts[index].Node.Active = false;
        _pool.Push(_activeTexts[index]);
        _activeTexts.RemoveAt(index);
    }
}
