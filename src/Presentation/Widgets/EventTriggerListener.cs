namespace Frameward.Presentation.Widgets;

public delegate void VoidDelegate(SceneObject go);

public delegate void VoidDelegatePoint(SceneObject go, Pointer data);

/// <summary>Tells a script what pointers do on an object, through one callback for each thing that they can do.</summary>
public sealed class EventTriggerListener : Component, IHoldsCallbacks
{
    public VoidDelegate? onClick, onDown, onEnter, onExit, onUp, onBeginLongPress, onLongPress, onSelect, onUpdateSelect;

    private PointerEvents _touch = null!;
    private bool _hearsDrags;

    public VoidDelegatePoint? onBeginDrag { get; set => SetDragCallback(ref field, value); }
    public VoidDelegatePoint? onDrag { get; set => SetDragCallback(ref field, value); }
    public VoidDelegatePoint? onEndDrag { get; set => SetDragCallback(ref field, value); }

    /// <summary>The listener of an object, which gets one if need be.</summary>
    public static EventTriggerListener Get(SceneObject obj) => obj.GetOrAdd<EventTriggerListener>();

    public void Clear()
    {
        onClick = onDown = onEnter = onExit = onUp = onBeginLongPress = onLongPress = onSelect = onUpdateSelect = null;
        onBeginDrag = onDrag = onEndDrag = null;
    }

    protected override void OnCreate()
    {
        _touch = Object.GetOrAdd<PointerEvents>();
        _touch.Click.Add(_ => Tell(onClick));
        _touch.Down.Add(_ => Tell(onDown));
        _touch.Enter.Add(_ => Tell(onEnter));
        _touch.Exit.Add(_ => Tell(onExit));
        _touch.Up.Add(_ => Tell(onUp));
        _touch.HoldBegan.Add(_ => Tell(onBeginLongPress));
        _touch.Held.Add(_ => Tell(onLongPress));
        _touch.Selected.Add(() => Tell(onSelect));
        _touch.SelectedUpdate.Add(() => Tell(onUpdateSelect));
    }

    private void Tell(VoidDelegate? callback)
    {
        if (EnabledInScene)
            callback?.Invoke(Object);
    }

    /// <summary>Whoever listens to drags takes them from the list around it, so it listens only while somebody wants them.</summary>
    private void SetDragCallback(ref VoidDelegatePoint? slot, VoidDelegatePoint? callback)
    {
        slot = callback;
        bool isWanted = (onBeginDrag ?? onDrag ?? onEndDrag) != null;
        if (isWanted == _hearsDrags)
            return;
        _hearsDrags = isWanted;
        Hear(_touch.DragBegan, BeginDrag);
        Hear(_touch.Drag, Drag);
        Hear(_touch.DragEnded, EndDrag);
    }

    private void Hear(Signal<Pointer> signal, Action<Pointer> handler)
    {
        if (_hearsDrags)
            signal.Add(handler);
        else
            signal.Remove(handler);
    }

    private void BeginDrag(Pointer pointer) => onBeginDrag?.Invoke(Object, pointer);

    private void Drag(Pointer pointer) => onDrag?.Invoke(Object, pointer);

    private void EndDrag(Pointer pointer) => onEndDrag?.Invoke(Object, pointer);
}
