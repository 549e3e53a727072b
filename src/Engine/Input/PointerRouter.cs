namespace Frameward.Engine;

/// <summary>Sends pointer and key events to UI objects.</summary>
internal static class PointerRouter
{
    private const float HoldSeconds = 0.5f;

    /// <summary>The distance after which a press becomes a drag, as a fraction of the screen height.</summary>
    private const float DragStart = 0.014f;

    /// <summary>The id of the first simulated pointer for a key that presses a button.</summary>
    private const int FirstKeyId = 1000;

    /// <summary>The state of one pointer.</summary>
    private sealed class PointerState
    {
        public Pointer Pointer;
        public Vec2 Start;
        public double PressTime;

        /// <summary>
        /// The object under the pointer, the pressed object and the dragged object. The dragged object can be a parent of the
        /// pressed one.
        /// </summary>
        public SceneObject? Hovered, Pressed, Dragged;

        /// <summary>The object on which the current press started, even if it did not accept input yet.</summary>
        public SceneObject? ObjectAtPress;
        public bool IsHolding;
    }

    private static readonly List<PointerState> _pointers = [];
    private static SceneObject? _lastPressed;

    public static List<Button> Buttons { get; } = [];
    public static List<Joystick> Joysticks { get; } = [];

    public static void Dispatch(List<InputQueue.Event> events)
    {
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
            UpdateBetweenEvents(_pointers[i]);
        if (_lastPressed.Exists())
            _lastPressed.Get<PointerEvents>()?.SelectedUpdate.Emit();
        for (int i = 0; i < Joysticks.Count; i++)
            Joysticks[i].FollowKeys(Ui.FocusedControl is TextField);
    }

    public static void Reset()
    {
        _pointers.Clear();
        Buttons.Clear();
        Joysticks.Clear();
        _lastPressed = null;
        Ui.FocusedControl = null;
    }

    private static void Dispatch(in InputQueue.Event e)
    {
        switch (e.Kind)
        {
            case InputQueue.Kind.PointerMove:
                Move(Find(e.Id), e.Position);
                break;
            case InputQueue.Kind.PointerDown:
                Press(Find(e.Id), e.Position);
                break;
            case InputQueue.Kind.PointerUp:
                Release(Find(e.Id), e.Position);
                break;
            case InputQueue.Kind.Wheel:
                FindInParents(Ui.HitTest(Find(0).Pointer.Position), static p => p is ScrollArea)?.Get<ScrollArea>()!.ScrollByWheel(e.Position);
                break;
            case InputQueue.Kind.KeyDown:
                if (!(Ui.FocusedControl is { EnabledInScene: true } chosen && chosen.OnKey((Key)e.Id)) && Ui.FocusedControl is not TextField)
                    PressButtons((Key)e.Id);
                break;
            case InputQueue.Kind.KeyUp:
                if (FindExisting(FirstKeyId + e.Id) is { } finger)
                    Release(finger, finger.Pointer.Position);
                break;
            case InputQueue.Kind.Text:
                Ui.FocusedControl?.OnTextInput(e.Text);
                break;
            case InputQueue.Kind.Focus when e.Id == 0:
                for (int i = _pointers.Count - 1; i >= 0; i--)
                    EndPress(_pointers[i], click: false);
                break;
        }
    }

    private static void Move(PointerState hand, Vec2 at)
    {
        hand.Pointer.Delta = at - hand.Pointer.Position;
        hand.Pointer.Position = at;
        Hover(hand);
        if (!hand.Pointer.IsDown || hand.Pointer.Delta == Vec2.Zero)
            return;
        if (hand.Dragged.Exists())
            SendGesture(hand.Dragged, Gesture.Drag, hand);
        else if (Vec2.Distance(at, hand.Start) > Screen.Height * DragStart)
            BeginDrag(hand);
    }

    private static void Press(PointerState hand, Vec2 at)
    {
        Move(hand, at);
        EndPress(hand, click: false);
        (hand.Start, hand.PressTime, hand.IsHolding) = (at, Clock.RealNow, false);
        (hand.Pointer.IsPressed, hand.Pointer.IsDown, hand.Pointer.IsReleased) = (true, true, false);
        hand.ObjectAtPress = FindInParents(hand.Pointer.HoveredObject, static p => p.ReceivesPointers);
        hand.Pressed = hand.ObjectAtPress is { } met && (Ui.IsReadyForInput(met) || Has(met, static p => p.RespondsImmediately)) ? met : null;
        Ui.FocusedControl = hand.Pressed?.Get<Control>();
        if (_lastPressed != hand.Pressed)
        {
            _lastPressed = hand.Pressed;
            _lastPressed?.Get<PointerEvents>()?.Selected.Emit();
        }
        SendGesture(hand.Pressed, Gesture.Down, hand);
        if (FindInParents(hand.Pressed, static p => p.DragMode > 0) is { } eager && Has(eager, static p => p.DragMode > 1))
            hand.Dragged = eager;
    }

    private static void Release(PointerState hand, Vec2 at)
    {
        Move(hand, at);
        EndPress(hand, click: true);
        if (hand.Pointer.Id == 0)
            return;
        // Raise the exit event, because a lifted finger no longer hovers over an object.
        Leave(hand);
        _pointers.Remove(hand);
    }

    /// <summary>
    /// Starts dragging the nearest draggable object. If it is a parent of the pressed object, the press is cancelled and does not cause a click.
    /// </summary>
    private static void BeginDrag(PointerState hand)
    {
        if (FindInParents(hand.Pressed, static p => p.DragMode > 0) is not { } dragged)
            return;
        hand.Dragged = dragged;
        if (hand.Pressed != dragged)
        {
            SendGesture(hand.Pressed, Gesture.Up, hand);
            hand.Pressed = null;
        }
        SendGesture(dragged, Gesture.DragBegan, hand);
    }

    private static void EndPress(PointerState hand, bool click)
    {
        if (!hand.Pointer.IsDown)
            return;
        (hand.Pointer.IsDown, hand.Pointer.IsReleased) = (false, true);
        (SceneObject? pressed, SceneObject? dragged) = (hand.Pressed, hand.Dragged);
        hand.Pressed = hand.Dragged = null;
        SendGesture(dragged, Gesture.DragEnded, hand);
        SendGesture(pressed, Gesture.Up, hand);
        if (click && pressed.Exists() && hand.Hovered == pressed)
            SendGesture(pressed, Gesture.Click, hand);
    }

    /// <summary>Updates the hovered object, because objects may have moved, and raises the events for long presses. Called once per frame.</summary>
    private static void UpdateBetweenEvents(PointerState hand)
    {
        Hover(hand);
        // If the pressed view has been closed and there is a joystick behind it, treat this as a press
        // on the joystick. The player then does not have to lift the finger.
        if (hand.Pointer is { IsDown: true, Id: < FirstKeyId } && (hand.Dragged ?? hand.ObjectAtPress) is { IsAlive: false } && hand.Hovered.Exists()
            && hand.Hovered.Get<Joystick>() != null)
            Press(hand, hand.Pointer.Position);
        hand.Pointer.IsPressed = hand.Pointer.IsReleased = false;
        hand.Pointer.Delta = Vec2.Zero;
        if (!hand.Pressed.Exists() || Clock.RealNow - hand.PressTime < HoldSeconds)
            return;
        SendGesture(hand.Pressed, hand.IsHolding ? Gesture.Held : Gesture.HoldBegan, hand);
        hand.IsHolding = true;
    }

    private static void Hover(PointerState hand)
    {
        hand.Pointer.HoveredObject = Ui.HitTest(hand.Pointer.Position);
        Input.SetHoveredObject(hand.Pointer.Id, hand.Pointer.HoveredObject);
        SceneObject? over = FindInParents(hand.Pointer.HoveredObject, static p => p.ReceivesPointers);
        if (over == hand.Hovered)
            return;
        Leave(hand);
        hand.Hovered = over;
        SendGesture(over, Gesture.Enter, hand);
    }

    private static void Leave(PointerState hand)
    {
        SceneObject? left = hand.Hovered;
        hand.Hovered = null;
        SendGesture(left, Gesture.Exit, hand);
    }

    /// <summary>Presses the button that is assigned to a key by simulating a pointer at its centre. Covered and disabled buttons do not react.</summary>
    private static void PressButtons(Key key)
    {
        for (int i = 0; i < Buttons.Count; i++)
        {
            Button button = Buttons[i];
            if (button.Key != key || !button.CanInteract)
                continue;
            Vec2 middle = button.Box.ScreenRect.Center;
            if (FindInParents(Ui.HitTest(middle), static p => p.ReceivesPointers) != button.Object)
                continue;
            Press(Find(FirstKeyId + (int)key), middle);
            return;
        }
    }

    private static PointerState Find(int id)
    {
        if (FindExisting(id) is { } known)
            return known;
        var added = new PointerState { Pointer = { Id = id } };
        _pointers.Add(added);
        return added;
    }

    private static PointerState? FindExisting(int id)
    {
        foreach (PointerState hand in _pointers)
        {
            if (hand.Pointer.Id == id)
                return hand;
        }
        return null;
    }

    /// <summary>Returns the nearest object with a matching component, starting with the object itself and continuing with its parents.</summary>
    private static SceneObject? FindInParents(SceneObject? o, Func<UiComponent, bool> wanted)
    {
        for (; o != null; o = o.Parent)
        {
            if (Has(o, wanted))
                return o;
        }
        return null;
    }

    private static bool Has(SceneObject o, Func<UiComponent, bool> wanted)
    {
        if (o.Get<LayoutBox>() is not { } box)
            return false;
        foreach (UiComponent piece in box.Components)
        {
            if (piece.EnabledInScene && wanted(piece))
                return true;
        }
        return false;
    }

    private static void SendGesture(SceneObject? o, Gesture gesture, PointerState hand)
    {
        if (!o.Exists() || o.Get<LayoutBox>() is not { } box)
            return;
        foreach (UiComponent piece in new SnapshotEnumerator<UiComponent>(box.Components))
        {
            if (piece.EnabledInScene)
                piece.OnGesture(gesture, hand.Pointer);
        }
    }
}
