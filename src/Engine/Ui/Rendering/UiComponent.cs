namespace Frameward.Engine;

/// <summary>The base class of components that draw or control a UI object.</summary>
[ScriptAccessible]
public abstract class UiComponent : Component
{
    private LayoutBox? _box;

    /// <summary>The layout box of the object.</summary>
    public LayoutBox Box => _box ??= SceneObject.GetOrAdd<LayoutBox>();

    protected override void OnCreate() => Box.Components.Add(this);

    protected override void OnDestroy() => Box.Components.Remove(this);

    /// <summary>Returns the size that the content needs at the given maximum width. NaN means that the width is not limited.</summary>
    internal virtual Vec2 MeasureContent(float width) => Vec2.Zero;

    /// <summary>Called during layout. Can change how the object and its children are drawn, such as their opacity or clip area.</summary>
    internal virtual void ModifyDrawState(ref UiDrawState state) { }

    internal virtual void Draw(ShapeRenderer renderer) { }

    /// <summary>Returns a short description for <see cref="Ui.Describe(SceneObject?)"/>.</summary>
    internal virtual string Describe() => GetType().Name;

    /// <summary>Whether the component blocks pointer input for the objects behind it.</summary>
    internal virtual bool IsHitTarget => false;

    /// <summary>Whether the component receives pointer events.</summary>
    internal virtual bool ReceivesPointerEvents => false;

    /// <summary>Whether the component accepts presses as soon as it appears. Other components wait briefly to prevent accidental clicks.</summary>
    internal virtual bool AcceptsInputImmediately => false;

    /// <summary>When a press becomes a drag: 0 = never, 1 = after a short movement, 2 = immediately.</summary>
    internal virtual int DragStartMode => 0;

    /// <summary>Called for each pointer event on the object.</summary>
    internal virtual void OnPointerEvent(PointerEventType gesture, in Pointer pointer) { }
}

/// <summary>The pointer events of an object. If a press is cancelled, Up is raised without a Click.</summary>
internal enum PointerEventType { Enter, Exit, Down, Up, Click, HoldBegan, Held, DragBegan, Drag, DragEnded }

/// <summary>The transform, opacity and clip area of a UI object, partly inherited from its ancestors.</summary>
internal struct UiDrawState
{
    public LayoutBox Box;

    /// <summary>The transform from object space to screen space.</summary>
    public Transform2D Transform;
    public float Alpha;

    /// <summary>The clip area, or null if drawing is not clipped.</summary>
    public Rect? Clip;

    public bool Hidden;
}
