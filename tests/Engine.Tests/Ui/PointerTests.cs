using Frameward.Numbers;

namespace Frameward.Engine.Tests.Ui;

/// <summary>Tests UI objects with mouse, touch and key input, which is sent in the same way as by a real window.</summary>
public sealed class PointerTests : EngineTest, IWindow
{
    private readonly MemorySource _files = new();
    private readonly List<string> _heard = [];
    private readonly SceneObject _root;
    private Action<InputQueue> _next = _ => { };
    private int _made;

    public PointerTests()
    {
        Assets.AddSource(_files);
        MainLoop.Attach(this);
        _root = new SceneObject("UIRoot");
        _root.Add<Canvas>();
    }

    void IWindow.ReadInput(InputQueue into)
    {
        _next(into);
        _next = _ => { };
    }

    void IWindow.Draw() { }
    void IWindow.Present() { }
    Bitmap IWindow.CaptureFrame() => new(1, 1, new byte[3]);
    float IWindow.MeasureText(ReadOnlySpan<char> text, float size, Typeface face) => text.Length * size / 2;
    void IWindow.Release(Asset asset) { }
    void IWindow.Close() { }

    [Fact]
    public void ATouchTellsOfPressHoldDragAndClickInOrder()
    {
        PointerEvents touch = Make("""{ "size": [100, 100], "touch": true }""").Get<PointerEvents>()!;
        touch.Enter.Add(_ => _heard.Add("enter"));
        touch.Down.Add(_ => _heard.Add("down"));
        touch.HoldBegan.Add(_ => _heard.Add("hold"));
        touch.DragBegan.Add(_ => _heard.Add("drag"));
        touch.DragEnded.Add(_ => _heard.Add("drop"));
        touch.Up.Add(_ => _heard.Add("up"));
        touch.Click.Add(_ => _heard.Add("click"));
        touch.Exit.Add(_ => _heard.Add("exit"));

        Feed(f => f.PointerDown(1, new(640, 360)));
        Frames(40);
        Feed(f => f.PointerMove(1, new(670, 360)));
        Feed(f => f.PointerUp(1, new(670, 360)));
        Assert.Equal(["enter", "down", "hold", "drag", "drop", "up", "click", "exit"], _heard);

        _heard.Clear();
        Feed(f => f.PointerDown(1, new(640, 360)));
        Feed(f => f.PointerUp(1, new(900, 360)));
        Assert.DoesNotContain("click", _heard);
    }

    [Fact]
    public void DraggingAButtonScrollsItsListAndIsNoClick()
    {
        SceneObject list = Make("""{ "size": [200, 100], "rows": 0, "children": [ { "size": [200, 20], "button": true, "text": "" } ] }""");
        list.Get<ScrollList>()!.Show(1000, (row, i) =>
        {
            _heard.Add($"{i}");
            row.Get<Label>()!.Text = $"{i}";
            row.Get<Button>()!.Click.Clear();
            row.Get<Button>()!.Click.Add(() => _heard.Add($"click {i}"));
        });
        Assert.Equal(["0", "1", "2", "3", "4", "5", "6"], _heard);

        _heard.Clear();
        Feed(f => f.PointerDown(0, new(640, 360)));
        Feed(f => f.PointerMove(0, new(640, 401)));
        Feed(f => f.PointerMove(0, new(640, 402)));
        Feed(f => f.PointerUp(0, new(640, 402)));
        Assert.Equal(["7", "8"], _heard);
        // Only as many rows are created as can be visible at the same time.
        Assert.Equal(7, list.Find("Rows")!.Children.Count);

        list.Get<ScrollList>()!.ScrollTo(500);
        _heard.Clear();
        Feed(f => { f.PointerDown(0, new(640, 405)); f.PointerUp(0, new(640, 405)); });
        Assert.Equal(["click 500"], _heard);
    }

    [Fact]
    public void AStickFollowsFingerAndKeys()
    {
        Joystick stick = Make("""{ "size": [200, 200], "stick": 50, "keys": "WASD", "children": [ { "name": "Knob", "size": [10, 10] } ] }""").Get<Joystick>()!;
        stick.Began.Add(v => _heard.Add($"began {v}"));
        stick.Ended.Add(_ => _heard.Add("ended"));
        Feed(f => f.PointerDown(1, new(640, 385)));
        Feed(f => f.PointerMove(1, new(900, 360)));
        Assert.Equal(new Vec2(1, 0), stick.Value);
        Assert.Equal(new Rect(685, 355, 10, 10), stick.Object.Find("Knob")!.Get<LayoutBox>()!.ScreenRect);
        Feed(f => f.PointerUp(1, new(900, 360)));
        Feed(f => f.KeyDown(Key.S));
        Feed(f => f.Focus(false));
        Assert.Equal(["began (0, 0.5)", "ended", "began (0, -1)", "ended"], _heard);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)] // the view appeared immediately before the touch
    public void AThumbOnAViewSteersOnceThatHasClosed(bool isSeen)
    {
        Joystick stick = Make("""{ "size": [200, 200], "stick": 50 }""").Get<Joystick>()!;
        SceneObject view = Make("""{ "fill": true, "touch": true }""", isSeen);
        Feed(f => f.PointerDown(1, new(665, 360)));
        Assert.Equal(Vec2.Zero, stick.Value);
        view.Destroy();
        Frames(2);
        Assert.Equal(new Vec2(0.5f, 0), stick.Value);
        Feed(f => f.PointerUp(1, new(665, 360)));
        Assert.Equal(Vec2.Zero, stick.Value);
    }

    [Fact]
    public void NeitherAKeyNorAPassingFingerSteers()
    {
        Joystick stick = Make("""{ "size": [200, 200], "stick": 50 }""").Get<Joystick>()!;
        SceneObject view = Make("""{ "at": [25, 0], "size": [50, 50], "button": true, "key": "J" }""");
        Feed(f => f.KeyDown(Key.J));
        view.Destroy();
        Frames(2);
        Assert.Equal(Vec2.Zero, stick.Value);
        Feed(f => f.PointerDown(1, new(900, 360)));
        Feed(f => f.PointerMove(1, new(665, 360)));
        Assert.Equal(Vec2.Zero, stick.Value);
    }

    [Fact]
    public void OnlyWhatMayBeTouchedLetsPointersThrough()
    {
        SceneObject both = Make("""
            { "fill": true, "children": [
              { "name": "Back", "size": [100, 100], "button": true },
              { "name": "Front", "size": [100, 100], "button": true, "round": true } ] }
            """);
        Canvas canvas = _root.Get<Canvas>()!;
        var hits = new List<SceneObject>();
        canvas.HitTestAll(new(640, 360), hits);
        Assert.Equal(["Front", "Back"], hits.Select(h => h.Name));
        canvas.HitTestAll(new(595, 315), hits);
        Assert.Equal(["Back"], hits.Select(h => h.Name));
        canvas.PointerFilter = o => o.Name == "Back";
        Assert.Equal(both.Find("Back"), Engine.Ui.HitTest(new(640, 360)));
    }

    [Fact]
    public void AViewThatNobodyCanHaveSeenIsPlayedButNotClicked()
    {
        Make("""{ "size": [100, 100], "button": true }""", isSeen: false).Get<Button>()!.Click.Add(() => _heard.Add("click"));
        Feed(Click);
        _next = Click;
        MainLoop.RunFrame(0.5); // events can be as old as the previous frame
        Assert.Empty(_heard);
        Feed(Click);
        Make("""{ "size": [100, 100], "touch": true }""", isSeen: false).Get<PointerEvents>()!.Down.Add(_ => _heard.Add("played"));
        Feed(Click);
        Assert.Equal(["click", "played"], _heard);

        static void Click(InputQueue feed)
        {
            feed.PointerDown(1, new(640, 360));
            feed.PointerUp(1, new(640, 360));
        }
    }

    private SceneObject Make(string layout, bool isSeen = true)
    {
        string name = $"Made{++_made}"; // use a new name each time, because each layout file is only read once
        _files[$"{name}.ui.json"] = layout;
        SceneObject made = Assets.Load<Prefab>(name)!.Instantiate(_root);
        if (isSeen)
            Frames(20);
        return made;
    }

    private void Feed(Action<InputQueue> what)
    {
        _next = what;
        Frames(1);
    }
}
