/*
 * Plays the part of the window so that tests can feed input into the real main loop. CreateLayout
 * writes a piece of JSON as an asset, instantiates it below the canvas and lets it age;
 * RunFrameWithInput then stores a callback and runs one frame, in which the loop calls ReadInput
 * and the callback fills the queue. Handlers append to a shared list of events, whose content and
 * order are compared. Layouts without a pin or offset are centred at (640, 360), and Y grows
 * upwards, which explains the coordinates used throughout.
 */
using Frameward.Numbers;

namespace Frameward.Engine.Tests.Ui;

/// <summary>Tests how UI objects respond to simulated mouse, touch and key input.</summary>
public sealed class PointerTests : EngineTest, IWindow
{
    private readonly MemorySource _files = new();
    private readonly List<string> _events = [];
    private readonly SceneObject _root;
    /// <summary>
    /// Input for the coming frame; it does nothing unless a test sets it.
    /// </summary>
    private Action<InputQueue> _nextInput = _ => { };
    private int _createdCount;

    public PointerTests()
    {
        // The source is still empty here; CreateLayout adds its files later.
        Assets.AddSource(_files);
        MainLoop.Attach(this);
        _root = new SceneObject("UIRoot");
        _root.Add<Canvas>();
    }

    void IWindow.ReadInput(InputQueue into)
    {
        _nextInput(into);
        // Reset after use, so that input is delivered once and the following frames are quiet.
        _nextInput = _ => { };
    }

    void IWindow.Draw() { }
    void IWindow.Present() { }
    Bitmap IWindow.CaptureFrame() => new(1, 1, new byte[3]);
    /// <summary>
    /// Each character is half the font size wide, which makes text widths predictable: 41
    /// characters at size 20 measure 410.
    /// </summary>
    float IWindow.MeasureText(ReadOnlySpan<char> text, float size, Typeface face) => text.Length * size / 2;
    void IWindow.Release(Asset asset) { }
    void IWindow.Close() { }

    [Fact]
    public void PointerEventsAreRaisedInOrder()
    {
        PointerEvents touch = CreateLayout("""{ "size": [100, 100], "touch": true }""").Get<PointerEvents>()!;
        touch.Enter.Add(_ => _events.Add("enter"));
        touch.Down.Add(_ => _events.Add("down"));
        touch.HoldBegan.Add(_ => _events.Add("hold"));
        touch.DragBegan.Add(_ => _events.Add("drag"));
        touch.DragEnded.Add(_ => _events.Add("drop"));
        touch.Up.Add(_ => _events.Add("up"));
        touch.Click.Add(_ => _events.Add("click"));
        touch.Exit.Add(_ => _events.Add("exit"));

        RunFrameWithInput(f => f.AddPointerDownEvent(1, new(640, 360)));
        // Keeps the pointer still long enough for the hold to begin before the drag.
        RunFrames(40);
        // The box reaches from 590 to 690, so the pointer is dragged by 30 but stays inside. That
        // is why the release still counts as a click.
        RunFrameWithInput(f => f.AddPointerMoveEvent(1, new(670, 360)));
        RunFrameWithInput(f => f.AddPointerUpEvent(1, new(670, 360)));
        Assert.Equal(["enter", "down", "hold", "drag", "drop", "up", "click", "exit"], _events);

        _events.Clear();
        RunFrameWithInput(f => f.AddPointerDownEvent(1, new(640, 360)));
        // Released outside the box, so the press must not end in a click.
        RunFrameWithInput(f => f.AddPointerUpEvent(1, new(900, 360)));
        Assert.DoesNotContain("click", _events);
    }

    [Fact]
    public void DraggingButtonScrollsListWithoutClick()
    {
        SceneObject list = CreateLayout("""{ "size": [200, 100], "rows": 0, "children": [ { "size": [200, 20], "button": true, "text": "" } ] }""");
        // The callback runs again whenever a row object is reused for another index. The old click
        // handler has to be cleared, or a reused row would also report its earlier index.
        list.Get<ScrollList>()!.Show(1000, (row, i) =>
        {
            _events.Add($"{i}");
            row.Get<Label>()!.Text = $"{i}";
            row.Get<Button>()!.Click.Clear();
            row.Get<Button>()!.Click.Add(() => _events.Add($"click {i}"));
        });
        // Five rows of 20 fill the height of 100, and two more are kept ready for scrolling.
        Assert.Equal(["0", "1", "2", "3", "4", "5", "6"], _events);

        _events.Clear();
        RunFrameWithInput(f => f.AddPointerDownEvent(0, new(640, 360)));
        RunFrameWithInput(f => f.AddPointerMoveEvent(0, new(640, 401)));
        RunFrameWithInput(f => f.AddPointerMoveEvent(0, new(640, 402)));
        RunFrameWithInput(f => f.AddPointerUpEvent(0, new(640, 402)));
        // The pointer moved up by 42, a little more than two rows, so the two rows that left at
        // the top are filled again as 7 and 8. There is no click, although the press began on a
        // button.
        Assert.Equal(["7", "8"], _events);
        // Only the rows that can be visible at the same time are created.
        Assert.Equal(7, list.Find("Rows")!.Children.Count);

        // Scrolling fills rows again, so the events are cleared only after it.
        list.Get<ScrollList>()!.ScrollTo(500);
        _events.Clear();
        // The list reaches from 310 to 410, so 405 lies in the top row, which is now 500.
        RunFrameWithInput(f => { f.AddPointerDownEvent(0, new(640, 405)); f.AddPointerUpEvent(0, new(640, 405)); });
        Assert.Equal(["click 500"], _events);
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(30, false)]
    public void ListRollsOnOnlyIfReleasedWhileMoving(int framesHeldStill, bool rolls)
    {
        SceneObject list = CreateLayout("""{ "size": [200, 100], "rows": 0, "children": [ { "size": [200, 20], "text": "" } ] }""");
        list.Get<ScrollList>()!.Show(1000, (_, _) => { });
        RunFrameWithInput(f => f.AddPointerDownEvent(0, new(640, 340)));
        RunFrameWithInput(f => f.AddPointerMoveEvent(0, new(640, 370)));
        RunFrameWithInput(f => f.AddPointerMoveEvent(0, new(640, 390)));
        // With 0 frames the pointer is released in motion; after 30 still frames its speed must be
        // forgotten.
        RunFrames(framesHeldStill);
        float offset = list.Get<ScrollArea>()!.Offset.Y;
        RunFrameWithInput(f => f.AddPointerUpEvent(0, new(640, 390)));
        RunFrames(5);
        Assert.Equal(rolls, list.Get<ScrollArea>()!.Offset.Y > offset);

        // Showing the list anew returns it to the start and must also end the rolling, or the
        // offset would leave 0 again during the next frames.
        list.Get<ScrollList>()!.Show(1000, (_, _) => { });
        RunFrames(5);
        Assert.Equal(0, list.Get<ScrollArea>()!.Offset.Y);
    }

    [Fact]
    public void PressOnRowStopsList()
    {
        SceneObject list = CreateLayout("""{ "size": [200, 100], "rows": 0, "children": [ { "size": [200, 20], "button": true } ] }""");
        list.Get<ScrollList>()!.Show(1000, (_, _) => { });
        RunFrameWithInput(f => f.AddPointerDownEvent(0, new(640, 320)));
        RunFrameWithInput(f => f.AddPointerMoveEvent(0, new(640, 360)));
        RunFrameWithInput(f => f.AddPointerMoveEvent(0, new(640, 400)));
        // Released right after a quick move, so the list is rolling when the next press arrives.
        RunFrameWithInput(f => f.AddPointerUpEvent(0, new(640, 400)));
        RunFrameWithInput(f => f.AddPointerDownEvent(0, new(640, 360)));
        // Read after the frame of the press, which is the one that has to stop the list; the
        // pointer stays down while the offset is compared.
        float offset = list.Get<ScrollArea>()!.Offset.Y;
        RunFrames(5);
        Assert.Equal(offset, list.Get<ScrollArea>()!.Offset.Y);
    }

    [Fact]
    public void ArrowKeysMoveJoystickInsteadOfSlider()
    {
        Joystick stick = CreateLayout("""{ "pin": "bottom left", "size": [200, 200], "stick": 50 }""").Get<Joystick>()!;
        stick.AddKeys(Key.UpArrow, Key.LeftArrow, Key.DownArrow, Key.RightArrow);
        Slider slider = CreateLayout("""{ "size": [200, 20], "slider": [0, 20, 5] }""").Get<Slider>()!;
        // A click in the middle sets the slider to 10, half of its range up to 20, and makes it
        // the target for arrow keys.
        RunFrameWithInput(f => { f.AddPointerDownEvent(0, new(640, 360)); f.AddPointerUpEvent(0, new(640, 360)); });
        RunFrameWithInput(f => f.AddKeyDownEvent(Key.RightArrow));
        // The joystick claims the arrow key, so the slider keeps its 10.
        Assert.Equal((new Vec2(1, 0), 10), (stick.Value, slider.Value));
        // The key has to go up first, so that the next event is a new press.
        RunFrameWithInput(f => f.AddKeyUpEvent(Key.RightArrow));
        stick.SceneObject.Active = false;
        RunFrameWithInput(f => f.AddKeyDownEvent(Key.RightArrow));
        // With the joystick inactive the same key reaches the slider and moves it by one.
        Assert.Equal(11, slider.Value);
    }

    [Fact]
    public void DisabledGroupOnlyReceivesReleases()
    {
        SceneObject view = CreateLayout("""
            { "fill": true, "children": [
              { "size": [200, 200], "stick": 50, "keys": "WASD" },
              { "pin": "bottom left", "size": [50, 50], "touch": true } ] }
            """);
        Joystick stick = view.Children[0].Get<Joystick>()!;
        PointerEvents touch = view.Children[1].Get<PointerEvents>()!;
        touch.Down.Add(_ => _events.Add("down"));
        touch.Up.Add(_ => _events.Add("up"));
        touch.Click.Add(_ => _events.Add("click"));
        // Pointer 1 lies 25 right of the joystick's centre, and 25 of 50 gives 0.5. Pointer 2
        // presses the box in the corner.
        RunFrameWithInput(f => { f.AddPointerDownEvent(1, new(665, 360)); f.AddPointerDownEvent(2, new(25, 25)); });
        Assert.Equal(new Vec2(0.5f, 0), stick.Value);

        // From here on the joystick must rest at zero and new presses must be ignored. The release
        // of pointer 2 still arrives as "up", so that the press is closed, but without a click.
        view.GetOrAdd<UiGroup>().Interactable = false;
        RunFrameWithInput(f => { f.AddPointerMoveEvent(1, new(670, 360)); f.AddPointerUpEvent(2, new(25, 25)); });
        RunFrameWithInput(f => { f.AddKeyDownEvent(Key.D); f.AddPointerDownEvent(2, new(25, 25)); });
        RunFrames(1);
        Assert.Equal(Vec2.Zero, stick.Value);
        Assert.Equal(["down", "up"], _events);

        // Pointer 1 moved to 670 while the group was disabled: 30 of 50 gives 0.6. The D key
        // pressed in that time does not take over.
        view.GetOrAdd<UiGroup>().Interactable = true;
        RunFrames(1);
        Assert.Equal(new Vec2(0.6f, 0), stick.Value); // the first pointer still holds the joystick
    }

    [Fact]
    public void JoystickFollowsPointerAndKeys()
    {
        Joystick stick = CreateLayout("""{ "size": [200, 200], "stick": 50, "keys": "WASD", "children": [ { "name": "Knob", "size": [10, 10] } ] }""")
            .Get<Joystick>()!;
        stick.Began.Add(v => _events.Add($"began {v}"));
        stick.Ended.Add(_ => _events.Add("ended"));
        // 25 above the centre is half of the reach of 50, hence the (0, 0.5) reported at the
        // start.
        RunFrameWithInput(f => f.AddPointerDownEvent(1, new(640, 385)));
        RunFrameWithInput(f => f.AddPointerMoveEvent(1, new(900, 360)));
        // The pointer is 260 away, but the value is limited to a length of 1.
        Assert.Equal(new Vec2(1, 0), stick.Value);
        // The knob stops at the reach of 50: its centre is at 690, so its box of 10 starts at 685.
        Assert.Equal(new Rect(685, 355, 10, 10), stick.SceneObject.Find("Knob")!.Get<LayoutBox>()!.ScreenRect);
        RunFrameWithInput(f => f.AddPointerUpEvent(1, new(900, 360)));
        RunFrameWithInput(f => f.AddKeyDownEvent(Key.S));
        // When the window loses focus the held key must be let go, so the joystick ends without a
        // key-up event.
        RunFrameWithInput(f => f.AddFocusEvent(false));
        Assert.Equal(["began (0, 0.5)", "ended", "began (0, -1)", "ended"], _events);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)] // the view appeared immediately before the touch
    public void HeldPointerMovesJoystickAfterOverlayCloses(bool isVisibleLongEnough)
    {
        Joystick stick = CreateLayout("""{ "size": [200, 200], "stick": 50 }""").Get<Joystick>()!;
        // Covers the whole screen above the joystick, so it takes the press first.
        SceneObject view = CreateLayout("""{ "fill": true, "touch": true }""", isVisibleLongEnough);
        RunFrameWithInput(f => f.AddPointerDownEvent(1, new(665, 360)));
        Assert.Equal(Vec2.Zero, stick.Value);
        // The pointer stays down while the view goes away; the joystick below must then pick it
        // up, at 25 of 50.
        view.Destroy();
        RunFrames(2);
        Assert.Equal(new Vec2(0.5f, 0), stick.Value);
        RunFrameWithInput(f => f.AddPointerUpEvent(1, new(665, 360)));
        Assert.Equal(Vec2.Zero, stick.Value);
    }

    [Fact]
    public void JoystickIgnoresUnrelatedInput()
    {
        Joystick stick = CreateLayout("""{ "size": [200, 200], "stick": 50 }""").Get<Joystick>()!;
        // The button lies on the joystick, around a point that would give it 0.5.
        SceneObject view = CreateLayout("""{ "at": [25, 0], "size": [50, 50], "button": true, "key": "J" }""");
        // The button is pressed by a key, so when it disappears there is no pointer that the
        // joystick could take over.
        RunFrameWithInput(f => f.AddKeyDownEvent(Key.J));
        view.Destroy();
        RunFrames(2);
        Assert.Equal(Vec2.Zero, stick.Value);
        // Pressed outside the joystick, which ends at 740. Moving onto it afterwards must not grab
        // it.
        RunFrameWithInput(f => f.AddPointerDownEvent(1, new(900, 360)));
        RunFrameWithInput(f => f.AddPointerMoveEvent(1, new(665, 360)));
        Assert.Equal(Vec2.Zero, stick.Value);
    }

    [Fact]
    public void JoystickIsUpdatedBeforeButtonPressedInSameFrame()
    {
        Joystick stick = CreateLayout("""{ "size": [200, 200], "stick": 50, "keys": "WASD" }""").Get<Joystick>()!;
        PointerEvents dodge = CreateLayout("""{ "size": [50, 50], "button": true, "touch": true, "key": "K" }""").Get<PointerEvents>()!;
        dodge.Down.Add(_ => _events.Add($"dodge {stick.Value}"));
        RunFrameWithInput(f =>
        {
            // K is queued before A on purpose: the handler must still see the joystick's value for
            // this frame, whatever the order of the events.
            f.AddKeyDownEvent(Key.K);
            f.AddKeyDownEvent(Key.A);
        });
        Assert.Equal(["dodge (-1, 0)"], _events);
    }

    [Theory]
    [InlineData(Key.J)]
    [InlineData(Key.None)] // the focused button was clicked
    public void EnterPressesItsButtonAlthoughAnotherButtonWasPressedBefore(Key previousKey)
    {
        CreateLayout("""{ "at": [100, 0], "size": [50, 50], "button": true, "key": "J" }""");
        // Return is this button's own key, yet it could also act on the button used last. Exactly
        // one "attack" shows that the key reaches the right button, and only once.
        PointerEvents attack = CreateLayout("""{ "size": [50, 50], "button": true, "touch": true, "key": "Return" }""").Get<PointerEvents>()!;
        attack.Down.Add(_ => _events.Add("attack"));
        if (previousKey == Key.None)
            RunFrameWithInput(f => f.AddPointerDownEvent(0, new(740, 360)));
        else
            RunFrameWithInput(f => f.AddKeyDownEvent(previousKey));
        RunFrameWithInput(f => f.AddKeyDownEvent(Key.Return));
        Assert.Equal(["attack"], _events);
    }

    [Fact]
    public void HeldKeysRepeatOnlyInTextField()
    {
        TextField field = CreateLayout("""{ "size": [100, 20], "field": "" }""").Get<TextField>()!;
        CreateLayout("""{ "at": [200, 0], "size": [50, 50], "button": true, "key": "Backspace" }""").Get<Button>()!.Click.Add(() => _events.Add("click"));
        field.Submitted.Add(_events.Add);
        field.Text = "30100";
        // Nothing has focus, so a repeat must neither change the text nor press the button bound
        // to Backspace.
        RunFrameWithInput(f => f.AddKeyRepeatEvent(Key.Backspace));
        Assert.Equal("30100", field.Text);

        field.Focus();
        // One press and two repeats remove three characters: "30100" becomes "30".
        RunFrameWithInput(f => { f.AddKeyDownEvent(Key.Backspace); f.AddKeyRepeatEvent(Key.Backspace); f.AddKeyRepeatEvent(Key.Backspace); });
        // The field has used the key, so scripts must not see it as pressed.
        Assert.False(Input.IsKeyPressed(Key.Backspace));
        RunFrameWithInput(f => { f.AddKeyUpEvent(Key.Backspace); f.AddKeyDownEvent(Key.Return); f.AddKeyRepeatEvent(Key.Return); });
        // The text is submitted once, although Return also repeats, and the Backspace button was
        // not clicked during typing.
        Assert.Equal(["30"], _events);
    }

    [Fact]
    public void EscapeOnlyEndsInputOfText()
    {
        TextField field = CreateLayout("""{ "size": [100, 20], "field": "" }""").Get<TextField>()!;
        field.Focus();
        RunFrameWithInput(f => f.AddKeyDownEvent(Key.Escape));
        // The first Escape is used up by leaving the field, so a script that closes a menu on
        // Escape does not react as well.
        Assert.Equal((false, false), (Engine.Ui.IsTyping, Input.IsKeyPressed(Key.Escape)));
        RunFrameWithInput(f => { f.AddKeyUpEvent(Key.Escape); f.AddKeyDownEvent(Key.Escape); });
        // With no field active the next press is visible to scripts.
        Assert.True(Input.IsKeyPressed(Key.Escape));
    }

    [Theory]
    [InlineData(Key.Tab, false, true)]
    [InlineData(Key.UpArrow, false, true)]
    [InlineData(Key.PageDown, false, true)]
    [InlineData(Key.Return, false, true)]
    [InlineData(Key.Return, true, false)]
    [InlineData(Key.LeftArrow, false, false)]
    [InlineData(Key.Backspace, false, false)]
    [InlineData(Key.A, false, false)]
    [InlineData(Key.Keypad1, false, false)]
    public void TextFieldHidesOnlyKeysThatItUses(Key key, bool isSubmitHandled, bool isVisibleToScripts)
    {
        TextField field = CreateLayout("""{ "size": [100, 20], "field": "" }""").Get<TextField>()!;
        if (isSubmitHandled)
            field.Submitted.Add(_events.Add);
        field.Focus();
        RunFrameWithInput(f => f.AddKeyDownEvent(key));
        Assert.Equal(isVisibleToScripts, Input.IsKeyPressed(key));
    }

    [Fact]
    public void DisabledTextFieldHasNoFocus()
    {
        Joystick stick = CreateLayout("""{ "pin": "left", "size": [200, 200], "stick": 50, "keys": "WASD" }""").Get<Joystick>()!;
        TextField field = CreateLayout("""{ "size": [100, 20], "field": "", "usable": false }""").Get<TextField>()!;
        RunFrameWithInput(f => f.AddPointerDownEvent(0, new(640, 360)));
        // A press on a field that is not usable must not start typing.
        Assert.False(Engine.Ui.IsTyping);

        field.Interactable = true;
        // The pointer is still down from before, so it is released first to make a new press.
        RunFrameWithInput(f => { f.AddPointerUpEvent(0, new(640, 360)); f.AddPointerDownEvent(0, new(640, 360)); });
        Assert.True(Engine.Ui.IsTyping);
        // Disabling the field must end typing at once, so that D drives the joystick instead of
        // being held back.
        field.Interactable = false;
        RunFrameWithInput(f => f.AddKeyDownEvent(Key.D));
        Assert.Equal((false, new Vec2(1, 0)), (Engine.Ui.IsTyping, stick.Value));
    }

    [Fact]
    public void CaretStaysVisibleInLongText()
    {
        TextField field = CreateLayout("""{ "size": [100, 20], "font": 20, "field": "" }""").Get<TextField>()!;
        field.Text = "a text that is much longer than its field";
        field.Focus();
        // The text is 410 wide in a field of 100, so only one end fits. Home must align it to the
        // start (0) and End to its end (1) to keep the caret in view.
        foreach ((Key key, float alignment) in new[] { (Key.Home, 0f), (Key.End, 1f) })
        {
            RunFrameWithInput(f => f.AddKeyDownEvent(key));
            Engine.Ui.HitTest(default); // updates the layout
            Assert.Equal(alignment, field.SceneObject.Get<Label>()!.Alignment.X);
        }
    }

    [Fact]
    public void HitTestRespectsOrderShapeAndPointerFilter()
    {
        SceneObject both = CreateLayout("""
            { "fill": true, "children": [
              { "name": "Back", "size": [100, 100], "button": true },
              { "name": "Front", "size": [100, 100], "button": true, "round": true } ] }
            """);
        Canvas canvas = _root.Get<Canvas>()!;
        var hits = new List<SceneObject>();
        canvas.HitTestAll(new(640, 360), hits);
        // The later sibling lies on top and comes first.
        Assert.Equal(["Front", "Back"], hits.Select(h => h.Name));
        // A corner of the square, about 64 from the centre, is outside the round button with its
        // radius of 50. The list still held two entries, so the call also has to replace its
        // content.
        canvas.HitTestAll(new(595, 315), hits);
        Assert.Equal(["Back"], hits.Select(h => h.Name));
        // Objects refused by the filter let the pointer through to what lies below, so the hit is
        // Back although Front is on top.
        canvas.PointerFilter = o => o.Name == "Back";
        Assert.Equal(both.Find("Back"), Engine.Ui.HitTest(new(640, 360)));
    }

    [Fact]
    public void NewViewIgnoresClicksButReceivesPointerDown()
    {
        CreateLayout("""{ "size": [100, 100], "button": true }""", isVisibleLongEnough: false).Get<Button>()!.Click.Add(() => _events.Add("click"));
        // The view has just appeared, so a click that was probably meant for what was there before
        // is dropped.
        RunFrameWithInput(Click);
        _nextInput = Click;
        MainLoop.RunFrame(0.5); // events can be as old as the previous frame
        Assert.Empty(_events);
        // Half a second has now passed, so the same click counts.
        RunFrameWithInput(Click);
        // The new view covers the button and gets the press at once, as only clicks are held back.
        // The button below therefore adds no second "click".
        CreateLayout("""{ "size": [100, 100], "touch": true }""", isVisibleLongEnough: false).Get<PointerEvents>()!.Down.Add(_ => _events.Add("played"));
        RunFrameWithInput(Click);
        Assert.Equal(["click", "played"], _events);

        static void Click(InputQueue feed)
        {
            feed.AddPointerDownEvent(1, new(640, 360));
            feed.AddPointerUpEvent(1, new(640, 360));
        }
    }

    /// <summary>
    /// Later layouts lie above earlier ones. The 20 frames take a view past the time in which it
    /// ignores clicks; pass false to test that time itself.
    /// </summary>
    private SceneObject CreateLayout(string layout, bool isVisibleLongEnough = true)
    {
        string name = $"Made{++_createdCount}"; // use a new name each time, because each layout file is only read once
        _files[$"{name}.ui.json"] = layout;
        SceneObject created = Assets.Load<Prefab>(name)!.Instantiate(_root);
        if (isVisibleLongEnough)
            RunFrames(20);
        return created;
    }

    /// <summary>
    /// The callback does not run here but during the frame, when the loop asks the window for
    /// input.
    /// </summary>
    private void RunFrameWithInput(Action<InputQueue> input)
    {
        _nextInput = input;
        RunFrames(1);
    }
}
