namespace Frameward.Presentation.Widgets;

/// <summary>A carousel that shows its children as an endless loop of slides. After a drag, it snaps to the nearest slide.</summary>
public sealed class ScrollRectLoop : Component, ICallbackHolder
{
    private const float SnapSeconds = 0.2f;

    private int _currentSlide;

    public bool Vertical { get; set; }

    /// <summary>Distance between two slides in UI units.</summary>
    public float Spacing { get; set; } = 100;

    public Signal<float> onValueChanged { get; } = new();

    /// <summary>Called when a different slide moves to the centre. Slide numbers start at 1.</summary>
    public Action<int>? OnSlideChange { get; set; }

    /// <summary>The index of the slide in the centre. During a transition, the value lies between two indices.</summary>
    public float Value
    {
        get;
        set
        {
            int count = SceneObject.Children.Count;
            if (count == 0)
                return;
            field = Wrap(value, count);
            ArrangeSlides();
            onValueChanged.Emit(field);
            int nearest = (int)MathF.Round(field) % count;
            if (nearest == _currentSlide)
                return;
            _currentSlide = nearest;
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
        SceneObject.GetOrAdd<ClipArea>();
        PointerEvents pointerEvents = SceneObject.GetOrAdd<PointerEvents>();
        pointerEvents.DragBegan.Add(HandleDrag);
        pointerEvents.Drag.Add(HandleDrag);
        pointerEvents.DragEnded.Add(_ => Tweens.Value(Value, MathF.Round(Value), SnapSeconds, value => Value = value, this).UseRealTime());
    }

    protected override void OnStart() => ArrangeSlides();

    private static float Wrap(float value, int count) => (value % count + count) % count;

    private void HandleDrag(Pointer pointer)
    {
        Tweens.Stop(this);
        Vec2 movement = GameUtil.GetMousePosInUI(pointer.Delta);
        Value += (Vertical ? movement.Y : -movement.X) / Spacing;
    }

    private void ArrangeSlides()
    {
        int count = SceneObject.Children.Count;
        for (int i = 0; i < count; i++)
        {
            float offset = (Wrap(i - Value + count / 2f, count) - count / 2f) * Spacing;
            SceneObject.Children[i].Position = Vertical ? new Vec3(0, -offset, 0) : new Vec3(offset, 0, 0);
        }
    }
}
