/*
 * Passes pointer events of a scene object to callbacks that scripts assign. OnCreate subscribes
 * once to the plain events, and InvokeCallback drops them while the listener is disabled. Drag
 * events are subscribed only while at least one drag callback is set, and a flag pairs each
 * reported end with a drag that was seen while enabled.
 */
namespace Frameward.Presentation.Widgets;

public delegate void VoidDelegate(SceneObject go);

public delegate void VoidDelegatePoint(SceneObject go, Pointer data);

/// <summary>Forwards pointer events on an object to script callbacks.</summary>
public sealed class EventTriggerListener : Component, ICallbackHolder
{
    public VoidDelegate? onClick, onDown, onEnter, onExit, onUp, onBeginLongPress, onLongPress, onSelect, onUpdateSelect;

    private PointerEvents _pointerEvents = null!;
    /// <summary>
    /// The first flag mirrors whether the three drag handlers are attached; the second is true from
    /// the first drag event seen while enabled until the drag ends.
    /// </summary>
    private bool _isSubscribedToDragEvents, _isDragging;

    public VoidDelegatePoint? onBeginDrag { get; set => SetDragCallback(ref field, value); }
    public VoidDelegatePoint? onDrag { get; set => SetDragCallback(ref field, value); }
    public VoidDelegatePoint? onEndDrag { get; set => SetDragCallback(ref field, value); }

    /// <summary>Returns the listener component of an object. Adds one if it is missing.</summary>
    public static EventTriggerListener Get(SceneObject obj) => obj.GetOrAdd<EventTriggerListener>();

    public void Clear()
    {
        onClick = onDown = onEnter = onExit = onUp = onBeginLongPress = onLongPress = onSelect = onUpdateSelect = null;
        // These assignments run the property setters, so removing the last drag callback also
        // detaches the drag handlers. The plain subscriptions stay, and callbacks can be assigned
        // again later.
        onBeginDrag = onDrag = onEndDrag = null;
    }

    protected override void OnCreate()
    {
        _pointerEvents = SceneObject.GetOrAdd<PointerEvents>();
        // The lambda reads the field when the event fires, so a callback can be replaced without
        // subscribing again.
        _pointerEvents.Click.Add(_ => InvokeCallback(onClick));
        _pointerEvents.Down.Add(_ => InvokeCallback(onDown));
        _pointerEvents.Enter.Add(_ => InvokeCallback(onEnter));
        _pointerEvents.Exit.Add(_ => InvokeCallback(onExit));
        _pointerEvents.Up.Add(_ => InvokeCallback(onUp));
        _pointerEvents.HoldBegan.Add(_ => InvokeCallback(onBeginLongPress));
        _pointerEvents.WhileHeld.Add(_ => InvokeCallback(onLongPress));
        _pointerEvents.Selected.Add(() => InvokeCallback(onSelect));
        _pointerEvents.WhileSelected.Add(() => InvokeCallback(onUpdateSelect));
    }

    private void InvokeCallback(VoidDelegate? callback)
    {
        if (EnabledInScene)
            callback?.Invoke(SceneObject);
    }

    /// <summary>Sets a drag callback. Without drag callbacks, the object ignores drag events, so that a parent list can scroll.</summary>
    private void SetDragCallback(ref VoidDelegatePoint? slot, VoidDelegatePoint? callback)
    {
        // Must be stored first, since the next line reads all three properties. Setting onDrag on
        // an empty listener changes the result from false to true and attaches all three handlers;
        // setting onEndDrag afterwards leaves it true and returns early.
        slot = callback;
        bool hasDragCallback = (onBeginDrag ?? onDrag ?? onEndDrag) != null;
        if (hasDragCallback == _isSubscribedToDragEvents)
            return;
        _isSubscribedToDragEvents = hasDragCallback;
        UpdateDragSubscription(_pointerEvents.DragBegan, HandleBeginDrag);
        UpdateDragSubscription(_pointerEvents.Drag, HandleDrag);
        UpdateDragSubscription(_pointerEvents.DragEnded, HandleEndDrag);
    }

    private void UpdateDragSubscription(Signal<Pointer> signal, Action<Pointer> handler)
    {
        if (_isSubscribedToDragEvents)
            signal.Add(handler);
        else
            signal.Remove(handler);
    }

    private void HandleBeginDrag(Pointer pointer) => InvokeDragCallback(onBeginDrag, pointer);

    private void HandleDrag(Pointer pointer) => InvokeDragCallback(onDrag, pointer);

    private void InvokeDragCallback(VoidDelegatePoint? callback, Pointer pointer)
    {
        if (!EnabledInScene)
            return;
        // Set even when the callback is null, so a listener with only onEndDrag still hears the
        // end of the drag.
        _isDragging = true;
        callback?.Invoke(SceneObject, pointer);
    }

    /// <summary>Also reports the end of a drag during which the listener was disabled, so that the script can clean up.</summary>
    private void HandleEndDrag(Pointer pointer)
    {
        // A drag that passed entirely while the listener was disabled never set the flag, so its
        // end is not reported.
        if (!_isDragging)
            return;
        _isDragging = false;
        onEndDrag?.Invoke(SceneObject, pointer);
    }
}
