namespace Frameward.Engine;

/// <summary>Something that an interface object shows or does within its <see cref="Box"/>.</summary>
[Scripted]
public abstract class UiComponent : Component
{
    private LayoutBox? _box;

    /// <summary>The place of its object.</summary>
    public LayoutBox Box => _box ??= Object.GetOrAdd<LayoutBox>();

    protected override void OnCreate() => Box.Components.Add(this);

    protected override void OnDestroy() => Box.Components.Remove(this);

    /// <summary>The size that it would like to have, within a given width if that is known.</summary>
    internal virtual Vec2 MeasureContent(float width) => Vec2.Zero;

    /// <summary>Changes how its object and all that lies in it appear.</summary>
    internal virtual void ModifyAppearance(ref Appearance appearance) { }

    internal virtual void Draw(ShapeRenderer brush) { }

    /// <summary>A line for <see cref="Ui.Describe(SceneObject?)"/>.</summary>
    internal virtual string Describe() => GetType().Name;

    /// <summary>Pointers do not reach what lies behind it.</summary>
    internal virtual bool IsHitTarget => false;

    /// <summary>It wants to hear of pointers on its object.</summary>
    internal virtual bool ReceivesPointers => false;

    /// <summary>It is played and not chosen: it answers a press at once, also on a view that has only just come.</summary>
    internal virtual bool RespondsImmediately => false;

    /// <summary>It wants to be dragged. 0: not; 1: once the pointer has moved a little; 2: from the first touch on.</summary>
    internal virtual int DragMode => 0;

    /// <summary>A pointer does something on its object.</summary>
    internal virtual void OnGesture(Gesture gesture, in Pointer pointer) { }
}

/// <summary>What a pointer does on an object. Up also comes when something else takes the pointer over; then there is no click.</summary>
internal enum Gesture { Enter, Exit, Down, Up, Click, HoldBegan, Held, DragBegan, Drag, DragEnded }

/// <summary>How an object appears on the screen.</summary>
internal struct Appearance
{
    public LayoutBox Box;

    /// <summary>From the object to the screen.</summary>
    public Transform2D Transform;
    public float Alpha;

    /// <summary>Nothing outside of it is seen.</summary>
    public Rect? Clip;

    public bool Hidden;
}
