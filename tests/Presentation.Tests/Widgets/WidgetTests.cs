/*
 * Tests the UI widgets through the real main loop, with simulated pointer and wheel input. The
 * constructor builds a root and one widget for each test and attaches a fake window, which hands
 * its input to the loop for a single frame. Tests add a component to the widget, drive it with
 * Drag, ClickRow or RunFrames, and have callbacks write words into a shared list. GetEvents joins
 * these words, so one comparison checks both which events came and in what order.
 */
using Frameward.Presentation.Widgets;

namespace Frameward.Presentation.Tests.Widgets;

/// <summary>Tests UI widgets. Each widget is 200 by 100 units and centred on the screen.</summary>
public class WidgetTests
{
    /// <summary>
    /// Half of a screen of 1280 by 720. The widget therefore covers x from 540 to 740 and y from
    /// 310 to 410.
    /// </summary>
    private static readonly Vec2 _center = new(640, 360);

    private readonly SceneObject _root = new("Root"), _widget;
    private readonly List<string> _events = [];
    private readonly FakeInputWindow _window = new();

    public WidgetTests()
    {
        _root.Add<UIRoot>();
        _widget = new SceneObject("Widget", _root);
        _widget.Add<LayoutBox>().Size = new Vec2(200, 100);
        MainLoop.Attach(_window);
        RunFrames(20); // new UI objects ignore input at first
    }

    [Fact]
    public void EventTriggerListenerReportsInput()
    {
        var listener = EventTriggerListener.Get(_widget);
        (listener.onDown, listener.onBeginLongPress, listener.onUp, listener.onClick) =
            (RecordEvent("down"), RecordEvent("long"), RecordEvent("up"), RecordEvent("click"));
        listener.onEndDrag = (_, _) => _events.Add("dragged");
        _window.RunFrameWithInput(feed => feed.AddPointerDownEvent(0, _center));
        // The pointer is held for two thirds of a second, which is long enough for the long press.
        RunFrames(40);
        _window.RunFrameWithInput(feed => feed.AddPointerUpEvent(0, _center));
        Drag(new Vec2(300, 0));
        // The listener must be silent from here on, although the object is not destroyed. The
        // second drag therefore adds no words to the expected text.
        GameUtil.DestroyUIObj(_widget, isDestroy: false);
        Drag(new Vec2(300, 0));
        // The first four words come from the long press and the next three from the first drag.
        // That drag gives no click, as it is released 300 units away, outside the widget.
        Assert.Equal("down long up click down dragged up", GetEvents());

        VoidDelegate RecordEvent(string word) => _ => _events.Add(word);
    }

    [Fact]
    public void DisabledListenerReportsOnlyEndOfDrag()
    {
        var listener = EventTriggerListener.Get(_widget);
        (listener.onBeginDrag, listener.onEndDrag) = ((_, _) => _events.Add("began"), (_, _) => _events.Add("ended"));
        listener.Enabled = false;
        Drag(new Vec2(300, 0));
        Assert.Empty(_events);
        listener.Enabled = true;
        // The listener switches itself off in the middle of the drag. The end must still be
        // reported, or whoever saw the drag begin would never learn that it is over.
        listener.onDrag = (_, _) => listener.Enabled = false;
        _window.RunFrameWithInput(feed => feed.AddPointerDownEvent(0, _center));
        foreach (int x in new[] { 100, 200 })
            _window.RunFrameWithInput(feed => feed.AddPointerMoveEvent(0, _center + new Vec2(x, 0)));
        _window.RunFrameWithInput(feed => feed.AddPointerUpEvent(0, _center));
        Assert.Equal("began ended", GetEvents());
    }

    [Fact]
    public void ScrollListReusesItems()
    {
        var list = CreateList<UICircularScrollView>();
        var items = new HashSet<SceneObject>();
        list.Init(1000, (item, _) => items.Add(item));
        list.onCellClick = (_, index) => _events.Add($"{index}");
        _widget.Get<ScrollList>()!.ScrollTo(499);
        // Entries count from 1, so skipping 499 of them puts entry 500 in row 0 and entry 501 in
        // row 1.
        ClickRow(1);
        Assert.Equal("501", GetEvents());
        // Four rows of 25 units fill the widget, so at least four items are needed. A limit of six
        // for 1000 entries shows that the items are reused.
        Assert.InRange(items.Count, 4, 6);
    }

    [Fact]
    public void ClickOnGroupHeaderTogglesGroup()
    {
        CreateList<ExpandCircularScrollView>().Init([2, 1], (item, group, index) => item.GetOrAdd<Label>().Text = $"{group}.{index}");
        Assert.Equal("1.0 2.0", GetVisibleRowTexts());
        // Index 0 is the header of a group. The second group is opened first, because opening the
        // first one would move the header 2.0 from row 1 to row 3.
        ClickRow(1);
        ClickRow(0);
        Assert.Equal("1.0 1.1 1.2 2.0 2.1", GetVisibleRowTexts());
        ClickRow(0);
        Assert.Equal("1.0 2.0 2.1", GetVisibleRowTexts());
    }

    [Fact]
    public void DetailRowIsShownBelowEntry()
    {
        var list = CreateList<ExpandTipsCircularScrollView>();
        // The list calls this for the detail row too, where the child "Tips" is active. The
        // brackets tell that row from the entry itself.
        list.Init(3, (item, index) => item.GetOrAdd<Label>().Text = item.Find("Tips")!.Active ? $"({index})" : $"{index}");
        list.ShowTips(2);
        Assert.Equal("1 2 (2) 3", GetVisibleRowTexts());
        // A second call with the same entry hides the detail row again.
        list.ShowTips(2);
        Assert.Equal("1 2 3", GetVisibleRowTexts());
    }

    [Fact]
    public void ScrollViewSnapsToWholePages()
    {
        var list = CreateList<FlipPageCircularScrollView>();
        list.Init(12, null);
        list.onPageChange = page => _events.Add($"{page}");
        // A page is four rows of 25 units, so 100 units. The drag covers only 70, and the rest of
        // the way to 100 must come from the snapping.
        Drag(new Vec2(0, 70));
        RunFrames(60);
        Assert.Equal(100, _widget.Get<ScrollArea>()!.Offset.Y, 0.01);
        // Twelve entries make three pages, so page 9 ends up as page 3. The event is checked
        // without running a frame, so it must be raised during the call.
        list.SetPage(9);
        Assert.Equal("2 3", GetEvents());

        list.Init(5, null);
        Drag(new Vec2(0, 70)); // the last page contains only one entry
        RunFrames(60);
        // Five entries are 125 units high and 100 are visible, so the list can scroll by only 25,
        // even on page 2. Only one more event is expected, so Init itself must not report a page.
        Assert.Equal(("2 3 2", 25f), (GetEvents(), list.SceneObject.Get<ScrollArea>()!.Offset.Y));
    }

    [Fact]
    public void MouseWheelTurnsOnePage()
    {
        var list = CreateList<FlipPageCircularScrollView>();
        list.Init(12, null);
        list.onPageChange = page => _events.Add($"{page}");
        foreach (int notches in new[] { -1, 1 })
        {
            // Five notches in consecutive frames must count as one turn, as they would otherwise
            // run on to page 3.
            for (int i = 0; i < 5; i++)
            {
                _window.RunFrameWithInput(feed =>
                {
                    // The wheel event carries no position, so the pointer is first put over the
                    // widget.
                    feed.AddPointerMoveEvent(0, _center);
                    feed.AddWheelEvent(new Vec2(0, notches));
                });
            }
            RunFrames(30);
            Assert.Equal(notches < 0 ? 100 : 0, _widget.Get<ScrollArea>()!.Offset.Y, 0.01);
        }
        Assert.Equal("2 1", GetEvents());
    }

    [Fact]
    public void DragInterruptsPageTurn()
    {
        var list = CreateList<FlipPageCircularScrollView>();
        list.Init(12, null);
        Drag(new Vec2(0, 70));
        // This drag starts right after the first one, while the list is still moving to page 2. It
        // must build on that movement and reach page 3.
        Drag(new Vec2(0, 90));
        RunFrames(30);
        Assert.Equal(3, list.Page);
    }

    [Fact]
    public void CarouselWrapsAround()
    {
        SceneObject[] slides = [new("A", _widget), new("B", _widget), new("C", _widget)];
        _widget.Add<ScrollRectLoop>().OnSlideChange = slide => _events.Add($"{slide}");
        Drag(new Vec2(80, 0));
        RunFrames(30);
        Assert.Equal("3", GetEvents());
        // Dragging to the right from the first slide brings in the last one. C is now in the
        // middle, A has moved to its right, and B has wrapped around to its left.
        Assert.Equal([100, -100, 0], slides.Select(slide => MathF.Round(slide.Position.X)));
    }

    [Fact]
    public void TutorialFilterAllowsClicksOnlyOnTarget()
    {
        _widget.Add<PointerEvents>();
        _root.Add<GameGraphicRaycaster>().IsGuideFilter = true;
        // While the filter is on and no target is set, even the widget under the pointer is not
        // hit.
        Assert.Null(Ui.HitTest(_center));
        InputManager.Instance.SetGuideFilterObj(_widget);
        Assert.Same(_widget, Ui.HitTest(_center));
    }

    [Fact]
    public void CountingLabelReachesExactValueWhilePaused()
    {
        Clock.TimeScale = 0;
        // The end value is too large for an int, and a float would round it, so the label has to
        // count with a wider type. The change takes 30 frames: after 10 the label must show a
        // value in between, and after 40 the exact end.
        _widget.Add<JumpingNumberTextComponent>().Change(0, 9_000_000_001, 0.5f);
        RunFrames(10);
        Assert.DoesNotContain(_widget.Get<Label>()!.Text, new[] { "0", "9,000,000,001" });
        RunFrames(30);
        Assert.Equal("9,000,000,001", _widget.Get<Label>()!.Text);
    }

    private static void RunFrames(int count)
    {
        for (int i = 0; i < count; i++)
            MainLoop.RunFrame(1.0 / 60);
    }

    /// <summary>Creates a list in which four rows are visible.</summary>
    private T CreateList<T>() where T : UICircularScrollView
    {
        var template = new SceneObject("Item", _widget);
        template.Add<LayoutBox>().Size = new Vec2(200, 25);
        // DetailRowIsShownBelowEntry looks up this child by its name.
        _ = new SceneObject("Tips", template);
        return _widget.Add<T>();
    }

    private string GetEvents() => string.Join(' ', _events);

    /// <summary>
    /// Rows are sorted by object name, as their order among the children may differ. Each active
    /// row needs a Label, so the list's callback must have set one.
    /// </summary>
    private string GetVisibleRowTexts() =>
        string.Join(' ', _widget.Find("Rows")!.Children.Where(row => row.Active).OrderBy(row => row.Name).Select(row => row.Get<Label>()!.Text));

    private void ClickRow(int row)
    {
        // Y grows upwards. Row 0 covers 385 to 410, so 398 is near its middle, and each further
        // row lies 25 units lower.
        var place = new Vec2(640, 398 - 25 * row);
        _window.RunFrameWithInput(feed => feed.AddPointerDownEvent(0, place));
        _window.RunFrameWithInput(feed => feed.AddPointerUpEvent(0, place));
    }

    /// <summary>
    /// Press, move and release each get their own frame, and the whole distance is covered in a
    /// single move.
    /// </summary>
    private void Drag(Vec2 distance)
    {
        _window.RunFrameWithInput(feed => feed.AddPointerDownEvent(0, _center));
        _window.RunFrameWithInput(feed => feed.AddPointerMoveEvent(0, _center + distance));
        _window.RunFrameWithInput(feed => feed.AddPointerUpEvent(0, _center + distance));
    }

    /// <summary>A window that draws nothing. Tests use it to run single frames with the given input.</summary>
    private sealed class FakeInputWindow : IWindow
    {
        private Action<InputQueue>? _nextInput;

        /// <summary>
        /// The window must be attached to the main loop, because the input is only passed on when
        /// the loop calls ReadInput.
        /// </summary>
        public void RunFrameWithInput(Action<InputQueue> action)
        {
            _nextInput = action;
            RunFrames(1);
        }

        public void ReadInput(InputQueue feed)
        {
            _nextInput?.Invoke(feed);
            // Without this, later calls of RunFrames would repeat the same input in each frame.
            _nextInput = null;
        }

        public void Draw() { }
        public Bitmap CaptureFrame() => throw new NotSupportedException();
        public void Present() { }
        public float MeasureText(ReadOnlySpan<char> text, float size, Typeface face) => text.Length * size / 2;
        public void Release(Asset asset) { }
        public void Close() { }
    }
}
