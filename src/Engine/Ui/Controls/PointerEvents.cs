namespace Frameward.Engine;

/// <summary>Raises events for pointer input on the object.</summary>
[ScriptAccessible]
public sealed class PointerEvents : UiComponent
{
    private readonly Signal<Pointer>[] _signals = [.. Enum.GetValues<PointerEventType>().Select(_ => new Signal<Pointer>())];

    public Signal<Pointer> Click => _signals[(int)PointerEventType.Click];
    public Signal<Pointer> Down => _signals[(int)PointerEventType.Down];
    public Signal<Pointer> Up => _signals[(int)PointerEventType.Up];
    public Signal<Pointer> Enter => _signals[(int)PointerEventType.Enter];
    public Signal<Pointer> Exit => _signals[(int)PointerEventType.Exit];

    /// <summary>Raised when a pointer has been held down on the object for half a second.</summary>
    public Signal<Pointer> HoldBegan => _signals[(int)PointerEventType.HoldBegan];

    /// <summary>Raised every frame after <see cref="HoldBegan"/> until the pointer is released.</summary>
    public Signal<Pointer> WhileHeld => _signals[(int)PointerEventType.Held];
    public Signal<Pointer> DragBegan => _signals[(int)PointerEventType.DragBegan];
    public Signal<Pointer> Drag => _signals[(int)PointerEventType.Drag];
    public Signal<Pointer> DragEnded => _signals[(int)PointerEventType.DragEnded];

    /// <summary>Raised when the object is selected by a press. It stays selected until the player presses somewhere else.</summary>
    public Signal Selected { get; } = new();

    /// <summary>Raised every frame while the object is selected.</summary>
    public Signal WhileSelected { get; } = new();

    /// <summary>Removes all listeners.</summary>
    public void Clear()
    {
        foreach (Signal<Pointer> signal in _signals)
            signal.Clear();
        Selected.Clear();
        WhileSelected.Clear();
    }

    internal override bool IsHitTarget => true;

    internal override bool ReceivesPointerEvents => true;

    internal override bool AcceptsInputImmediately => Down.Count > 0;

    internal override int DragStartMode => DragBegan.Count + Drag.Count + DragEnded.Count > 0 ? 1 : 0;

    /// <summary>Raises the event. While a UI group blocks interaction, only events that end an earlier interaction are raised.</summary>
    internal override void OnPointerEvent(PointerEventType gesture, in Pointer pointer)
    {
        if (gesture is PointerEventType.Up or PointerEventType.DragEnded or PointerEventType.Exit || UiGroup.AllowsInteraction(SceneObject))
            _signals[(int)gesture].Emit(pointer);
    }
}
