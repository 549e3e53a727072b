namespace Frameward.Engine;

/// <summary>Sends pointer and key events to UI objects.</summary>
internal static class InputRouter
{
    private const float HoldThresholdSeconds = 0.5f;

    /// <summary>The distance after which a press becomes a drag, as a fraction of the screen height.</summary>
    private const float DragThresholdScreenFraction = 0.014f;

    /// <summary>Keyboard shortcuts press buttons with simulated pointers. The id of each pointer is this value plus the key code.</summary>
    private const int FirstSimulatedPointerId = 1000;

    /// <summary>The state of one pointer.</summary>
    private sealed class PointerState
    {
        public Pointer Pointer;
        public Vec2 PressPosition;
        public double PressTime;

        /// <summary>The dragged object can be an ancestor of the pressed object.</summary>
        public SceneObject? Hovered, Pressed, Dragged;

        /// <summary>The object under the pointer when the press started, even if its view was not ready for input yet.</summary>
        public SceneObject? PressTarget;
        public bool IsHolding;
    }

    private static readonly List<PointerState> _pointers = [];
    private static SceneObject? _selectedObject;

    public static List<Button> Buttons { get; } = [];
    public static List<Joystick> Joysticks { get; } = [];

    public static void Dispatch(List<InputQueue.Event> events)
    {
        if (Ui.FocusedControl is { CanInteract: false })
            Ui.FocusedControl = null; // it was disabled while it had the focus
        // Update the joysticks first, so that a skill whose key is pressed in the same frame as a movement key is cast in the new direction.
        for (int i = 0; i < Joysticks.Count; i++)
            Joysticks[i].UpdateFromKeys(Ui.IsTyping);
        foreach (InputQueue.Event e in events)
        {
            try
            {
                Dispatch(e);
            }
            catch (Exception error)
            {
                Log.Exception(error, $"Input {e.Kind}");
            }
        }
        for (int i = 0; i < _pointers.Count; i++)
            UpdatePointer(_pointers[i]);
        if (_selectedObject.Exists())
            _selectedObject.Get<PointerEvents>()?.WhileSelected.Emit();
    }

    public static void Reset()
    {
        _pointers.Clear();
        Buttons.Clear();
        Joysticks.Clear();
        _selectedObject = null;
        Ui.FocusedControl = null;
    }

    private static void Dispatch(in InputQueue.Event e)
    {
        switch (e.Kind)
        {
            case InputQueue.EventKind.PointerMove:
                Move(GetOrAddPointer(e.Id), e.Position);
                break;
            case InputQueue.EventKind.PointerDown:
                Press(GetOrAddPointer(e.Id), e.Position);
                break;
            case InputQueue.EventKind.PointerUp:
                Release(GetOrAddPointer(e.Id), e.Position);
                break;
            case InputQueue.EventKind.Wheel:
                FindInParents(Ui.HitTest(GetOrAddPointer(0).Pointer.Position), static p => p is ScrollArea)?.Get<ScrollArea>()!.ScrollByWheel(e.Position);
                break;
            case InputQueue.EventKind.KeyDown:
                OnKeyDown((Key)e.Id);
                break;
            case InputQueue.EventKind.KeyRepeat:
                (Ui.FocusedControl as TextField)?.OnKeyRepeated((Key)e.Id);
                break;
            case InputQueue.EventKind.KeyUp:
                if (FindPointer(FirstSimulatedPointerId + e.Id) is { } keyPointer)
                    Release(keyPointer, keyPointer.Pointer.Position);
                break;
            case InputQueue.EventKind.Text:
                Ui.FocusedControl?.OnTextInput(e.Text);
                break;
            case InputQueue.EventKind.Focus when e.Id == 0:
                for (int i = _pointers.Count - 1; i >= 0; i--)
                    EndPress(_pointers[i], click: false);
                break;
        }
    }

    private static void OnKeyDown(Key key)
    {
        Control? focused = Ui.FocusedControl is { EnabledInScene: true } control ? control : null;
        if (focused is TextField)
        {
            // Scripts must not react to keys that edit the text or end the input. Buttons must not react to any key.
            if (focused.OnKeyPressed(key))
                Input.ConsumeKeyPress(key);
            return;
        }
        if (focused is not (null or Button) && focused.OnKeyPressed(key))
            return;
        // A focused button reacts to Enter, unless Enter is the key of a button.
        if (!PressButtonForKey(key))
            (focused as Button)?.OnKeyPressed(key);
    }

    private static void Move(PointerState state, Vec2 at)
    {
        state.Pointer.Delta = at - state.Pointer.Position;
        state.Pointer.Position = at;
        UpdateHover(state);
        if (!state.Pointer.IsDown || state.Pointer.Delta == Vec2.Zero)
            return;
        if (state.Dragged.Exists())
            SendPointerEvent(state.Dragged, PointerEventType.Drag, state);
        else if (Vec2.Distance(at, state.PressPosition) > Screen.Height * DragThresholdScreenFraction)
            BeginDrag(state);
    }

    private static void Press(PointerState state, Vec2 at)
    {
        Move(state, at);
        EndPress(state, click: false);
        (state.PressPosition, state.PressTime, state.IsHolding) = (at, Clock.RealTime, false);
        (state.Pointer.IsPressed, state.Pointer.IsDown, state.Pointer.IsReleased) = (true, true, false);
        state.PressTarget = FindInParents(state.Pointer.HoveredObject, static p => p.ReceivesPointerEvents);
        state.Pressed = state.PressTarget is { } target && (Ui.IsReadyForInput(target) || HasEnabledComponent(target, static p => p.AcceptsInputImmediately))
            ? target
            : null;
        if (state.Pointer.Id < FirstSimulatedPointerId)
            Ui.FocusedControl = state.Pressed?.Get<Control>() is { CanInteract: true } control ? control : null;
        for (SceneObject? o = state.Pointer.HoveredObject; o != null; o = o.Parent)
            o.Get<ScrollArea>()?.StopScrolling();
        if (_selectedObject != state.Pressed)
        {
            _selectedObject = state.Pressed;
            _selectedObject?.Get<PointerEvents>()?.Selected.Emit();
        }
        SendPointerEvent(state.Pressed, PointerEventType.Down, state);
        if (FindInParents(state.Pressed, static p => p.DragStartMode > 0) is { } draggable && HasEnabledComponent(draggable, static p => p.DragStartMode > 1))
            state.Dragged = draggable;
    }

    private static void Release(PointerState state, Vec2 at)
    {
        Move(state, at);
        EndPress(state, click: true);
        if (state.Pointer.Id == 0)
            return;
        // Raise the exit event, because a lifted finger no longer hovers over an object.
        ClearHover(state);
        _pointers.Remove(state);
    }

    /// <summary>Starts dragging the pressed object or its nearest draggable ancestor. Dragging an ancestor cancels the click.</summary>
    private static void BeginDrag(PointerState state)
    {
        if (FindInParents(state.Pressed, static p => p.DragStartMode > 0) is not { } dragged)
            return;
        state.Dragged = dragged;
        if (state.Pressed != dragged)
        {
            SendPointerEvent(state.Pressed, PointerEventType.Up, state);
            state.Pressed = null;
        }
        SendPointerEvent(dragged, PointerEventType.DragBegan, state);
    }

    private static void EndPress(PointerState state, bool click)
    {
        if (!state.Pointer.IsDown)
            return;
        (state.Pointer.IsDown, state.Pointer.IsReleased) = (false, true);
        (SceneObject? pressed, SceneObject? dragged) = (state.Pressed, state.Dragged);
        state.Pressed = state.Dragged = null;
        SendPointerEvent(dragged, PointerEventType.DragEnded, state);
        SendPointerEvent(pressed, PointerEventType.Up, state);
        if (click && pressed.Exists() && state.Hovered == pressed)
            SendPointerEvent(pressed, PointerEventType.Click, state);
    }

    /// <summary>Updates the hovered object in case objects have moved, and raises long-press events. Called once per frame.</summary>
    private static void UpdatePointer(PointerState state)
    {
        UpdateHover(state);
        // If the touched object has been destroyed, transfer the touch to a joystick under the finger, so that the player does not have to lift the finger
        // first.
        if (state.Pointer is { IsDown: true, Id: < FirstSimulatedPointerId } && (state.Dragged ?? state.PressTarget) is { IsAlive: false }
            && state.Hovered.Exists()
            && state.Hovered.Get<Joystick>() != null)
            Press(state, state.Pointer.Position);
        state.Pointer.IsPressed = state.Pointer.IsReleased = false;
        state.Pointer.Delta = Vec2.Zero;
        if (!state.Pressed.Exists() || Clock.RealTime - state.PressTime < HoldThresholdSeconds)
            return;
        SendPointerEvent(state.Pressed, state.IsHolding ? PointerEventType.Held : PointerEventType.HoldBegan, state);
        state.IsHolding = true;
    }

    private static void UpdateHover(PointerState state)
    {
        state.Pointer.HoveredObject = Ui.HitTest(state.Pointer.Position);
        Input.SetHoveredObject(state.Pointer.Id, state.Pointer.HoveredObject);
        SceneObject? hovered = FindInParents(state.Pointer.HoveredObject, static p => p.ReceivesPointerEvents);
        if (hovered == state.Hovered)
            return;
        ClearHover(state);
        state.Hovered = hovered;
        SendPointerEvent(hovered, PointerEventType.Enter, state);
    }

    private static void ClearHover(PointerState state)
    {
        SceneObject? previous = state.Hovered;
        state.Hovered = null;
        SendPointerEvent(previous, PointerEventType.Exit, state);
    }

    /// <summary>Presses the button that is assigned to a key. Returns false if there is none, or if it is covered or disabled.</summary>
    private static bool PressButtonForKey(Key key)
    {
        for (int i = 0; i < Buttons.Count; i++)
        {
            Button button = Buttons[i];
            if (button.Key != key || !button.CanInteract)
                continue;
            Vec2 center = button.Box.ScreenRect.Center;
            if (FindInParents(Ui.HitTest(center), static p => p.ReceivesPointerEvents) != button.SceneObject)
                continue;
            Press(GetOrAddPointer(FirstSimulatedPointerId + (int)key), center);
            return true;
        }
        return false;
    }

    private static PointerState GetOrAddPointer(int id)
    {
        if (FindPointer(id) is { } known)
            return known;
        var added = new PointerState { Pointer = { Id = id } };
        _pointers.Add(added);
        return added;
    }

    private static PointerState? FindPointer(int id)
    {
        foreach (PointerState state in _pointers)
        {
            if (state.Pointer.Id == id)
                return state;
        }
        return null;
    }

    /// <summary>Returns the first object with a matching component, searching from the given object up through its ancestors.</summary>
    private static SceneObject? FindInParents(SceneObject? o, Func<UiComponent, bool> predicate)
    {
        for (; o != null; o = o.Parent)
        {
            if (HasEnabledComponent(o, predicate))
                return o;
        }
        return null;
    }

    private static bool HasEnabledComponent(SceneObject o, Func<UiComponent, bool> predicate)
    {
        if (o.Get<LayoutBox>() is not { } box)
            return false;
        foreach (UiComponent component in box.Components)
        {
            if (component.EnabledInScene && predicate(component))
                return true;
        }
        return false;
    }

    private static void SendPointerEvent(SceneObject? o, PointerEventType gesture, PointerState state)
    {
        if (!o.Exists() || o.Get<LayoutBox>() is not { } box)
            return;
        foreach (UiComponent component in new SnapshotEnumerator<UiComponent>(box.Components))
        {
            if (component.EnabledInScene)
                component.OnPointerEvent(gesture, state.Pointer);
        }
    }
}
