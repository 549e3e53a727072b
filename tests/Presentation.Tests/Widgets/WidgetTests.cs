using Frameward.Presentation.Widgets;

namespace Frameward.Presentation.Tests.Widgets;

/// <summary>Each widget stands in the middle of a screen of 1280 by 720, in a box of 200 by 100.</summary>
public class WidgetTests
{
    private static readonly Vec2 _middle = new(640, 360);

    private readonly SceneObject _root = new("Root"), _widget;
    private readonly List<string> _heard = [];
    private readonly Hand _hand = new();

    public WidgetTests()
    {
        _root.Add<UIRoot>();
        _widget = new SceneObject("Widget", _root);
        _widget.Add<LayoutBox>().Size = new Vec2(200, 100);
        MainLoop.Attach(_hand);
        Frames(20); // what has only just come takes no press
    }

    [Fact]
    public void TheListenerTellsOfAPressFromBeginningToEndUntilItsViewIsCleared()
    {
        var listener = EventTriggerListener.Get(_widget);
        (listener.onDown, listener.onBeginLongPress, listener.onUp, listener.onClick) = (Say("down"), Say("long"), Say("up"), Say("click"));
        listener.onEndDrag = (_, _) => _heard.Add("dragged");
        _hand.Do(feed => feed.PointerDown(0, _middle));
        Frames(40);
        _hand.Do(feed => feed.PointerUp(0, _middle));
        Drag(new Vec2(300, 0));
        GameUtil.DestroyUIObj(_widget, isDestroy: false);
        Drag(new Vec2(300, 0));
        Assert.Equal("down long up click down dragged up", Heard());

        VoidDelegate Say(string word) => _ => _heard.Add(word);
    }

    [Fact]
    public void AListReusesItsItemsAndAClickNamesTheEntryThatIsThereNow()
    {
        var list = List<UICircularScrollView>();
        var items = new HashSet<SceneObject>();
        list.Init(1000, (item, _) => items.Add(item));
        list.onCellClick = (_, index) => _heard.Add($"{index}");
        _widget.Get<ScrollList>()!.ScrollTo(499);
        ClickRow(1);
        Assert.Equal("501", Heard());
        Assert.InRange(items.Count, 4, 6);
    }

    [Fact]
    public void AClickOnItsHeadOpensAndClosesAGroup()
    {
        List<ExpandCircularScrollView>().Init([2, 1], (item, group, index) => item.GetOrAdd<Label>().Text = $"{group}.{index}");
        Assert.Equal("1.0 2.0", Rows());
        ClickRow(1);
        ClickRow(0);
        Assert.Equal("1.0 1.1 1.2 2.0 2.1", Rows());
        ClickRow(0);
        Assert.Equal("1.0 2.0 2.1", Rows());
    }

    [Fact]
    public void DetailsStandBelowTheirEntry()
    {
        var list = List<ExpandTipsCircularScrollView>();
        list.Init(3, (item, index) => item.GetOrAdd<Label>().Text = item.Find("Tips")!.Active ? $"({index})" : $"{index}");
        list.ShowTips(2);
        Assert.Equal("1 2 (2) 3", Rows());
        list.ShowTips(2);
        Assert.Equal("1 2 3", Rows());
    }

    [Fact]
    public void PagesComeToRestWhole()
    {
        var list = List<FlipPageCircularScrollView>();
        list.Init(12, null);
        list.onPageChange = page => _heard.Add($"{page}");
        Drag(new Vec2(0, 70));
        Frames(60);
        Assert.Equal(100, _widget.Get<ScrollArea>()!.Offset.Y, 0.01);
        list.SetPage(9);
        Assert.Equal("2 3", Heard());
    }

    [Fact]
    public void BeforeTheFirstSlideComesTheLast()
    {
        SceneObject[] slides = [new("A", _widget), new("B", _widget), new("C", _widget)];
        _widget.Add<ScrollRectLoop>().OnSlideChange = slide => _heard.Add($"{slide}");
        Drag(new Vec2(80, 0));
        Frames(30);
        Assert.Equal("3", Heard());
        Assert.Equal([100, -100, 0], slides.Select(slide => MathF.Round(slide.Position.X)));
    }

    [Fact]
    public void TheGuideFilterLetsOnlyTheOfferedObjectBeTouched()
    {
        _widget.Add<PointerEvents>();
        _root.Add<GameGraphicRaycaster>().IsGuideFilter = true;
        Assert.Null(Ui.HitTest(_middle));
        InputManager.Instance.SetGuideFilterObj(_widget);
        Assert.Same(_widget, Ui.HitTest(_middle));
    }

    [Fact]
    public void ANumberCountsToItsExactEndWhileTheGameIsPaused()
    {
        Clock.TimeScale = 0;
        _widget.Add<JumpingNumberTextComponent>().Change(0, 9_000_000_001, 0.5f);
        Frames(10);
        Assert.DoesNotContain(_widget.Get<Label>()!.Text, new[] { "0", "9,000,000,001" });
        Frames(30);
        Assert.Equal("9,000,000,001", _widget.Get<Label>()!.Text);
    }

    private static void Frames(int count)
    {
        for (int i = 0; i < count; i++)
            MainLoop.RunFrame(1.0 / 60);
    }

    /// <summary>Four rows are in sight.</summary>
    private T List<T>() where T : UICircularScrollView
    {
        var pattern = new SceneObject("Item", _widget);
        pattern.Add<LayoutBox>().Size = new Vec2(200, 25);
        _ = new SceneObject("Tips", pattern);
        return _widget.Add<T>();
    }

    private string Heard() => string.Join(' ', _heard);

    private string Rows() =>
        string.Join(' ', _widget.Find("Rows")!.Children.Where(row => row.Active).OrderBy(row => row.Name).Select(row => row.Get<Label>()!.Text));

    private void ClickRow(int row)
    {
        var place = new Vec2(640, 398 - 25 * row);
        _hand.Do(feed => feed.PointerDown(0, place));
        _hand.Do(feed => feed.PointerUp(0, place));
    }

    private void Drag(Vec2 way)
    {
        _hand.Do(feed => feed.PointerDown(0, _middle));
        _hand.Do(feed => feed.PointerMove(0, _middle + way));
        _hand.Do(feed => feed.PointerUp(0, _middle + way));
    }

    /// <summary>A window that draws nothing, and in which one thing happens in a frame.</summary>
    private sealed class Hand : IWindow
    {
        private Action<InputQueue>? _next;

        public void Do(Action<InputQueue> action)
        {
            _next = action;
            Frames(1);
        }

        public void ReadInput(InputQueue feed)
        {
            _next?.Invoke(feed);
            _next = null;
        }

        public void Draw() { }
        public Bitmap CaptureFrame() => throw new NotSupportedException();
        public void Present() { }
        public float MeasureText(ReadOnlySpan<char> text, float size, Typeface face) => text.Length * size / 2;
        public void Release(Asset asset) { }
        public void Close() { }
    }
}
