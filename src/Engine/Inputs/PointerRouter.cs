namespace Frameward.Engine;

/// <summary>Brings what pointers and keys do to the interface objects that they mean.</summary>
internal static class PointerRouter
{
    private const float HoldSeconds = 0.5f;

    /// <summary>A press that moves farther than this share of the screen's height is a drag.</summary>
    private const float DragStart = 0.014f;

    /// <summary>Keys press buttons like a finger of their own.</summary>
    private const int FirstKeyId = 1000;

    /// <summary>What one pointer is doing.</summary>
    private sealed class Hand
    {
        public Pointer Pointer;
        public Vec2 Start;
        public double Since;

        /// <summary>Under the pointer; pressed; and dragged, which may be an area around the pressed object.</summary>
        public SceneObject? Over, Pressed, Dragged;

        /// <summary>What the pointer came down on, even if that was too new to be pressed.</summary>
        public SceneObject? Met;
        public bool Holding;
    }

    private static readonly List<Hand> _hands = [];
    private static SceneObject? _lastPressed;

    public static List<Button> Buttons { get; } = [];
    public static List<Stick> Sticks { get; } = [];

    public static void React(List<InputFeed.Event> events)
    {
        foreach (InputFeed.Event e in events)
        {
            try
            {
                React(e);
            }
            catch (Exception error)
            {
                Log.Exception(error, $"Input {e.Kind}");
            }
        }
        for (int i = 0; i < _hands.Count; i++)
            Rest(_hands[i]);
        if (_lastPressed.Exists())
            _lastPressed.Get<Touch>()?.ChosenFrame.Fire();
        for (int i = 0; i < Sticks.Count; i++)
            Sticks[i].FollowKeys(Ui.Chosen is Field);
    }

    public static void Reset()
    {
        _hands.Clear();
        Buttons.Clear();
        Sticks.Clear();
        _lastPressed = null;
        Ui.Chosen = null;
    }

    private static void React(in InputFeed.Event e)
    {
        switch (e.Kind)
        {
            case InputFeed.Kind.PointerMove:
                Move(Find(e.Number), e.At);
                break;
            case InputFeed.Kind.PointerDown:
                Press(Find(e.Number), e.At);
                break;
            case InputFeed.Kind.PointerUp:
                Release(Find(e.Number), e.At);
                break;
            case InputFeed.Kind.Wheel:
                Around(Ui.Touched(Find(0).Pointer.At), static p => p is ScrollArea)?.Get<ScrollArea>()!.Turn(e.At);
                break;
            case InputFeed.Kind.KeyDown:
                if (!(Ui.Chosen is { Running: true } chosen && chosen.WhenKey((Key)e.Number)) && Ui.Chosen is not Field)
                    PressButtons((Key)e.Number);
                break;
            case InputFeed.Kind.KeyUp:
                if (Known(FirstKeyId + e.Number) is { } finger)
                    Release(finger, finger.Pointer.At);
                break;
            case InputFeed.Kind.Text:
                Ui.Chosen?.WhenTyped(e.Text);
                break;
            case InputFeed.Kind.Focus when e.Number == 0:
                for (int i = _hands.Count - 1; i >= 0; i--)
                    LetGo(_hands[i], click: false);
                break;
        }
    }

    private static void Move(Hand hand, Vec2 at)
    {
        hand.Pointer.Moved = at - hand.Pointer.At;
        hand.Pointer.At = at;
        Hover(hand);
        if (!hand.Pointer.Held || hand.Pointer.Moved == Vec2.Zero)
            return;
        if (hand.Dragged.Exists())
            Tell(hand.Dragged, Gesture.Drag, hand);
        else if (Vec2.Distance(at, hand.Start) > Screen.Height * DragStart)
            BeginDrag(hand);
    }

    private static void Press(Hand hand, Vec2 at)
    {
        Move(hand, at);
        LetGo(hand, click: false);
        (hand.Start, hand.Since, hand.Holding) = (at, Clock.RealNow, false);
        (hand.Pointer.Began, hand.Pointer.Held, hand.Pointer.Ended) = (true, true, false);
        hand.Met = Around(hand.Pointer.Over, static p => p.Listens);
        hand.Pressed = hand.Met is { } met && (Ui.IsSeen(met) || Has(met, static p => p.IsPlayed)) ? met : null;
        Ui.Chosen = hand.Pressed?.Get<Control>();
        if (_lastPressed != hand.Pressed)
        {
            _lastPressed = hand.Pressed;
            _lastPressed?.Get<Touch>()?.Chosen.Fire();
        }
        Tell(hand.Pressed, Gesture.Down, hand);
        if (Around(hand.Pressed, static p => p.Drags > 0) is { } eager && Has(eager, static p => p.Drags > 1))
            hand.Dragged = eager;
    }

    private static void Release(Hand hand, Vec2 at)
    {
        Move(hand, at);
        LetGo(hand, click: true);
        if (hand.Pointer.Id == 0)
            return;
        // A lifted finger is nowhere.
        Leave(hand);
        _hands.Remove(hand);
    }

    /// <summary>The innermost thing that can be dragged takes the pointer; if that lies around the pressed one, this is no click any more.</summary>
    private static void BeginDrag(Hand hand)
    {
        if (Around(hand.Pressed, static p => p.Drags > 0) is not { } dragged)
            return;
        hand.Dragged = dragged;
        if (hand.Pressed != dragged)
        {
            Tell(hand.Pressed, Gesture.Up, hand);
            hand.Pressed = null;
        }
        Tell(dragged, Gesture.DragBegan, hand);
    }

    private static void LetGo(Hand hand, bool click)
    {
        if (!hand.Pointer.Held)
            return;
        (hand.Pointer.Held, hand.Pointer.Ended) = (false, true);
        (SceneObject? pressed, SceneObject? dragged) = (hand.Pressed, hand.Dragged);
        hand.Pressed = hand.Dragged = null;
        Tell(dragged, Gesture.DragEnded, hand);
        Tell(pressed, Gesture.Up, hand);
        if (click && pressed.Exists() && hand.Over == pressed)
            Tell(pressed, Gesture.Click, hand);
    }

    /// <summary>Between events: things may have moved under a pointer that rests, and a long press goes on.</summary>
    private static void Rest(Hand hand)
    {
        Hover(hand);
        // A thumb that came down on a view which has closed since still wants to steer. A key does not, nor who only passes over the stick.
        if (hand.Pointer is { Held: true, Id: < FirstKeyId } && (hand.Dragged ?? hand.Met) is { Alive: false } && hand.Over.Exists() && hand.Over.Get<Stick>() != null)
            Press(hand, hand.Pointer.At);
        hand.Pointer.Began = hand.Pointer.Ended = false;
        hand.Pointer.Moved = Vec2.Zero;
        if (!hand.Pressed.Exists() || Clock.RealNow - hand.Since < HoldSeconds)
            return;
        Tell(hand.Pressed, hand.Holding ? Gesture.Held : Gesture.HoldBegan, hand);
        hand.Holding = true;
    }

    private static void Hover(Hand hand)
    {
        hand.Pointer.Over = Ui.Touched(hand.Pointer.At);
        Input.SetOver(hand.Pointer.Id, hand.Pointer.Over);
        SceneObject? over = Around(hand.Pointer.Over, static p => p.Listens);
        if (over == hand.Over)
            return;
        Leave(hand);
        hand.Over = over;
        Tell(over, Gesture.Enter, hand);
    }

    private static void Leave(Hand hand)
    {
        SceneObject? left = hand.Over;
        hand.Over = null;
        Tell(left, Gesture.Exit, hand);
    }

    /// <summary>A key is a finger in the middle of its button: what is covered or locked cannot be pressed by keyboard either.</summary>
    private static void PressButtons(Key key)
    {
        for (int i = 0; i < Buttons.Count; i++)
        {
            Button button = Buttons[i];
            if (button.Key != key || !button.Reacts)
                continue;
            Vec2 middle = button.Box.Area.Middle;
            if (Around(Ui.Touched(middle), static p => p.Listens) != button.Object)
                continue;
            Press(Find(FirstKeyId + (int)key), middle);
            return;
        }
    }

    private static Hand Find(int id)
    {
        if (Known(id) is { } known)
            return known;
        var added = new Hand { Pointer = { Id = id } };
        _hands.Add(added);
        return added;
    }

    private static Hand? Known(int id)
    {
        foreach (Hand hand in _hands)
        {
            if (hand.Pointer.Id == id)
                return hand;
        }
        return null;
    }

    /// <summary>The object itself or the nearest one around it that has such a piece.</summary>
    private static SceneObject? Around(SceneObject? o, Func<Piece, bool> wanted)
    {
        for (; o != null; o = o.Parent)
        {
            if (Has(o, wanted))
                return o;
        }
        return null;
    }

    private static bool Has(SceneObject o, Func<Piece, bool> wanted)
    {
        if (o.Get<Box>() is not { } box)
            return false;
        foreach (Piece piece in box.Pieces)
        {
            if (piece.Running && wanted(piece))
                return true;
        }
        return false;
    }

    private static void Tell(SceneObject? o, Gesture gesture, Hand hand)
    {
        if (!o.Exists() || o.Get<Box>() is not { } box)
            return;
        foreach (Piece piece in new Walk<Piece>(box.Pieces))
        {
            if (piece.Running)
                piece.Feel(gesture, hand.Pointer);
        }
    }
}
