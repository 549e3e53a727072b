using Frameward.Numbers;

namespace Frameward.Engine.Tests.Ui;

/// <summary>Fingers, mouse and keys on interface objects, fed as a window feeds them.</summary>
public sealed class PointerTests : EngineTest, IViewer
{
    private readonly MemorySource files = new();
    private readonly List<string> heard = [];
    private readonly SceneObject root;
    private Action<InputFeed> next = _ => { };

    public PointerTests()
    {
        Assets.AddSource(files);
        Loop.Attach(this);
        root = new SceneObject("UIRoot");
        root.Add<Canvas>();
    }

    void IViewer.Read(InputFeed into)
    {
        next(into);
        next = _ => { };
    }

    void IViewer.Draw() { }
    void IViewer.Present() { }
    Pixels IViewer.Grab() => new(1, 1, new byte[3]);
    float IViewer.Measure(ReadOnlySpan<char> text, float size, Face face) => text.Length * size / 2;
    void IViewer.Forget(Asset asset) { }
    void IViewer.Close() { }

    [Fact]
    public void A_touch_tells_of_press_hold_drag_and_click_in_order()
    {
        Touch touch = Make("""{ "size": [100, 100], "touch": true }""").Get<Touch>()!;
        touch.Enter.Add(_ => heard.Add("enter"));
        touch.Down.Add(_ => heard.Add("down"));
        touch.HoldBegan.Add(_ => heard.Add("hold"));
        touch.DragBegan.Add(_ => heard.Add("drag"));
        touch.DragEnded.Add(_ => heard.Add("drop"));
        touch.Up.Add(_ => heard.Add("up"));
        touch.Click.Add(_ => heard.Add("click"));
        touch.Exit.Add(_ => heard.Add("exit"));

        Feed(f => f.PointerDown(1, new(640, 360)));
        Frames(40);
        Feed(f => f.PointerMove(1, new(670, 360)));
        Feed(f => f.PointerUp(1, new(670, 360)));
        Assert.Equal(["enter", "down", "hold", "drag", "drop", "up", "click", "exit"], heard);

        heard.Clear();
        Feed(f => f.PointerDown(1, new(640, 360)));
        Feed(f => f.PointerUp(1, new(900, 360)));
        Assert.DoesNotContain("click", heard);
    }

    [Fact]
    public void Dragging_a_button_scrolls_its_list_and_is_no_click()
    {
        SceneObject list = Make("""{ "size": [200, 100], "rows": 0, "children": [ { "size": [200, 20], "button": true, "text": "" } ] }""");
        list.Get<ScrollList>()!.Show(1000, (row, i) =>
        {
            heard.Add($"{i}");
            row.Get<Label>()!.Text = $"{i}";
            row.Get<Button>()!.Click.Clear();
            row.Get<Button>()!.Click.Add(() => heard.Add($"click {i}"));
        });
        Assert.Equal(["0", "1", "2", "3", "4", "5", "6"], heard);

        heard.Clear();
        Feed(f => f.PointerDown(0, new(640, 360)));
        Feed(f => f.PointerMove(0, new(640, 401)));
        Feed(f => f.PointerMove(0, new(640, 402)));
        Feed(f => f.PointerUp(0, new(640, 402)));
        Assert.Equal(["7", "8"], heard);
        // The pattern, and no more rows than can be in sight.
        Assert.Equal(7, list.Find("Rows")!.Children.Count);

        list.Get<ScrollList>()!.GoTo(500);
        heard.Clear();
        Feed(f => { f.PointerDown(0, new(640, 405)); f.PointerUp(0, new(640, 405)); });
        Assert.Equal(["click 500"], heard);
    }

    [Fact]
    public void A_stick_follows_finger_and_keys()
    {
        Stick stick = Make("""{ "size": [200, 200], "stick": 50, "keys": "WASD", "children": [ { "name": "Knob", "size": [10, 10] } ] }""").Get<Stick>()!;
        stick.Began.Add(v => heard.Add($"began {v}"));
        stick.Ended.Add(_ => heard.Add("ended"));
        Feed(f => f.PointerDown(1, new(640, 385)));
        Feed(f => f.PointerMove(1, new(900, 360)));
        Assert.Equal(new Vec2(1, 0), stick.Value);
        Assert.Equal(new Rect(685, 355, 10, 10), stick.Object.Find("Knob")!.Get<Box>()!.Area);
        Feed(f => f.PointerUp(1, new(900, 360)));
        Feed(f => f.KeyDown(Key.S));
        Feed(f => f.Focus(false));
        Assert.Equal(["began (0, 0.5)", "ended", "began (0, -1)", "ended"], heard);
    }

    [Fact]
    public void Only_what_may_be_touched_lets_pointers_through()
    {
        SceneObject both = Make("""
            { "fill": true, "children": [
              { "name": "Back", "size": [100, 100], "button": true },
              { "name": "Front", "size": [100, 100], "button": true, "round": true } ] }
            """);
        Canvas canvas = root.Get<Canvas>()!;
        var hits = new List<SceneObject>();
        canvas.HitAll(new(640, 360), hits);
        Assert.Equal(["Front", "Back"], hits.Select(h => h.Name));
        canvas.HitAll(new(595, 315), hits);
        Assert.Equal(["Back"], hits.Select(h => h.Name));
        canvas.MayTouch = o => o.Name == "Back";
        Assert.Equal(both.Find("Back"), Engine.Ui.Touched(new(640, 360)));
    }

    private SceneObject Make(string layout)
    {
        files["Made.ui.json"] = layout;
        return Assets.Built<Template>("Made")!.Make(root);
    }

    private void Feed(Action<InputFeed> what)
    {
        next = what;
        Frames(1);
    }
}
