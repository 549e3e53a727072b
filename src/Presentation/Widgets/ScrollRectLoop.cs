namespace Frameward.Presentation.Widgets;

/// <summary>Shows its children as slides on a ring: dragged past the last one, the first comes again. Let go, it settles on the nearest.</summary>
public sealed class ScrollRectLoop : Component, IHoldsCallbacks
{
    private const float SettleSeconds = 0.2f;

    private int _slide;

    public bool Vertical { get; set; }

    /// <summary>From one slide to the next, in units of the interface.</summary>
    public float Spacing { get; set; } = 100;

    public Signal<float> onValueChanged { get; } = new();

    /// <summary>Another slide is nearest to the middle; they count from 1.</summary>
    public Action<int>? OnSlideChange { get; set; }

    /// <summary>Which slide is in the middle: from 0 up to their number, with fractions in between.</summary>
    public float Value
    {
        get;
        set
        {
            int count = Object.Children.Count;
            if (count == 0)
                return;
            field = Wrap(value, count);
            Arrange();
            onValueChanged.Emit(field);
            int nearest = (int)MathF.Round(field) % count;
            if (nearest == _slide)
                return;
            _slide = nearest;
            OnSlideChange?.Invoke(nearest + 1);
        }
    }

    public void Clear()
    {
        onValueChanged.Clear();
        OnSlideChange = null;
    }

    protected override void OnCreate()
    {
        Object.GetOrAdd<ClipArea>();
        PointerEvents touch = Object.GetOrAdd<PointerEvents>();
        touch.DragBegan.Add(Drag);
        touch.Drag.Add(Drag);
        touch.DragEnded.Add(_ => Tweens.Value(Value, MathF.Round(Value), SettleSeconds, value => Value = value, this).UseRealTime());
    }

    protected override void OnStart() => Arrange();

    private static float Wrap(float value, int count) => (value % count + count) % count;

    private void Drag(Pointer pointer)
    {
        Tweens.Stop(this);
        Vec2 way = GameUtil.GetMousePosInUI(pointer.Delta);
        Value += (Vertical ? way.Y : -way.X) / Spacing;
    }

    private void Arrange()
    {
        int count = Object.Children.Count;
        for (int i = 0; i < count; i++)
        {
            float away = (Wrap(i - Value + count / 2f, count) - count / 2f) * Spacing;
            Object.Children[i].Position = Vertical ? new Vec3(0, -away, 0) : new Vec3(away, 0, 0);
        }
    }
}
