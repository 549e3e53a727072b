/*
 * Checks how JSON layouts become placed, drawn and clickable UI objects, and how input scripts
 * operate them. A typical test stores a layout in `_files`, loads it by the name before `.ui.json`
 * and instantiates it under `_root`, whose canvas gives the objects their area. It then compares
 * screen rectangles, draws into a recorder, hit-tests a point or runs frames. After a change, a
 * hit test or a frame brings the layout up to date before the result is read. Input scripts are
 * tested through the main loop, and their failures are read from `_log`.
 */
using Frameward.Numbers;

namespace Frameward.Engine.Tests.Ui;

/// <summary>Tests UI layouts loaded from files, in headless mode on a 1280x720 screen.</summary>
public sealed class UiTests : EngineTest
{
    /// <summary>
    /// Filled by the subscription made in the constructor, so a test can demand that nothing, or
    /// exactly one line, was logged.
    /// </summary>
    private readonly List<LogLine> _log = [];
    /// <summary>
    /// Holds layouts under their full file names. Files that a layout names with "use" have to be
    /// stored here too before that layout is loaded.
    /// </summary>
    private readonly MemorySource _files = new();
    private readonly SceneObject _root;

    /// <summary>
    /// xUnit creates a new instance for each test case, so each case has its own log list, files
    /// and root. The source has to be added before a test can load from it.
    /// </summary>
    public UiTests()
    {
        Log.Received += _log.Add;
        Assets.AddSource(_files);
        _root = new SceneObject("UIRoot");
        _root.Add<Canvas>();
    }

    /// <summary>
    /// Rectangles have their origin at the bottom left, with y pointing up: pinned top left at -24
    /// with height 34, y is 720 - 24 - 34 = 662. Fill margins go left, bottom, right, top, and a
    /// null margin leaves the width or height to "size". Scale and turn act about the centre:
    /// 100x50 becomes 200x100, then 100x200. At font 20 these texts take 11 per character and 24
    /// per line. The row is 5 + 30 + 10 + 40 + 5 = 90 wide; the grid needs two rows because 45 + 45
    /// exceeds 100 - 2 * 10.
    /// </summary>
    [Theory]
    [InlineData("""{ "pin": "top left", "at": [24, -24], "size": [380, 34] }""", 24, 662, 380, 34)]
    [InlineData("""{ "pin": "right", "at": [-60, 80], "size": [260, 90] }""", 960, 395, 260, 90)]
    [InlineData("""{ "pin": [0, 0], "own": [0.5, 0.5], "size": [10, 10] }""", -5, -5, 10, 10)]
    [InlineData("""{ "fill": true }""", 0, 0, 1280, 720)]
    [InlineData("""{ "fill": [10, 20, 30, 40] }""", 10, 20, 1240, 660)]
    [InlineData("""{ "fill": [10, 0, null, 0], "size": [100, 5] }""", 10, 0, 100, 720)]
    [InlineData("""{ "size": [100, 50], "turn": 90, "scale": 2 }""", 590, 260, 100, 200)]
    [InlineData("""{ "pin": "top right", "text": "12345", "font": 20 }""", 1225, 696, 55, 24)]
    [InlineData("""{ "pin": "bottom left", "row": 10, "inside": 5, "children": [ { "size": [30, 20] }, { "size": [40, 50] } ] }""", 0, 0, 90, 60)]
    [InlineData("""{ "pin": "bottom left", "size": [110, null], "column": 0, "children": [ { "fill": [0, null, 0, null], "wrap": true, "font": 20, "text": "one two three four" } ] }""", 0, 0, 110, 48)]
    [InlineData("""{ "pin": "bottom left", "size": [100, null], "grid": 0, "inside": 10, "children": [ { "size": [45, 20] }, { "size": [45, 20] } ] }""", 0, 0, 100, 60)]
    public void LayoutSettingsDetermineScreenRect(string layout, float x, float y, float width, float height)
    {
        _files["Place.ui.json"] = layout;
        Rect area = Assets.Load<Prefab>("Place")!.Instantiate(_root).Get<LayoutBox>()!.ScreenRect;
        Assert.Equal(new Rect(x, y, width, height), new Rect(Round(area.X), Round(area.Y), Round(area.Width), Round(area.Height)));

        // Turning and text measurement work with floats, so tiny deviations are rounded away
        // before the exact comparison.
        static float Round(float number) => MathF.Round(number, 2);
    }

    /// <summary>
    /// One opaque image over the whole screen is needed for true. Two opaque colours still qualify,
    /// but an alpha of 0.99 or fe, a gap of 2 at the top, an inactive object or round corners each
    /// let something behind show through.
    /// </summary>
    [Theory]
    [InlineData("""{ "fill": true, "color": ["ink", "plum"] }""", true)]
    [InlineData("""{ "fill": true, "color": "ink", "alpha": 0.99 }""", false)]
    [InlineData("""{ "fill": true, "color": ["ink", "#16132bfe"] }""", false)]
    [InlineData("""{ "fill": [0, 0, 0, 2], "color": "ink" }""", false)]
    [InlineData("""{ "fill": true, "color": "ink", "off": true }""", false)]
    [InlineData("""{ "fill": true, "color": "ink", "round": true }""", false)]
    public void OnlyOpaqueFullScreenImageCoversScreen(string layout, bool coversScreen)
    {
        // With two dollar signs, single braces stay part of the JSON and only double braces insert
        // a value.
        _files["Cover.ui.json"] = $$"""{ "fill": true, "children": [ {{layout}} ] }""";
        Assets.Load<Prefab>("Cover")!.Instantiate(_root);
        Assert.Equal(coversScreen, _root.Get<Canvas>()!.CoversScreen());
    }

    /// <summary>
    /// The lost part of a bar starts from the amount last shown in a frame, not from the amount
    /// last set. The bar starts at x = 0 and is 100 wide, so the rightmost drawn x equals the shown
    /// percentage.
    /// </summary>
    [Fact]
    public void BarShowsOnlyLossOfVisibleAmount()
    {
        _files["Bar.ui.json"] = """{ "pin": "bottom left", "size": [100, 10], "color": "ink", "bar": "left", "lost": "cream", "amount": 0.2 }""";
        var bar = Assets.Load<Prefab>("Bar")!.Instantiate(_root).Get<Image>()!;
        RunFrames(1);
        bar.FillAmount = 1;
        bar.FillAmount = 0.5f;
        // The amount 1 was replaced before a frame showed it, so there is no loss to draw from 100
        // down to 50.
        Assert.Equal(50, MeasureDrawnWidth());
        RunFrames(1);
        bar.FillAmount = 0.1f;
        // The frame above has shown 0.5, so the drop to 0.1 still draws up to 50: 10 for the
        // amount and 40 for the loss.
        Assert.Equal(50, MeasureDrawnWidth());

        float MeasureDrawnWidth()
        {
            // The recorder only keeps a maximum, so each measurement needs a new one.
            var recorder = new WidthRecorder();
            _root.Get<Canvas>()!.Draw(recorder);
            return MathF.Round(recorder.Width);
        }
    }

    /// <summary>
    /// The bubble is 80x20 at y = 130 and moves only if it overlaps an active panel; the inactive
    /// full-screen panel is ignored. Below the first panel, y becomes 100 - 20 = 80. Beside it, x
    /// becomes its right edge, 150 + 50 = 200. From 500, the right side of the second panel (720 to
    /// 800) would hit the third at 780, so the bubble goes left to 520 - 80 = 440. From 800, the
    /// left side is taken and x becomes 880.
    /// </summary>
    [Theory]
    [InlineData("below", 100, 100, 80)]
    [InlineData("beside", 100, 200, 130)]
    [InlineData("below", 300, 300, 130)]
    [InlineData("beside", 500, 440, 130)] // another panel is on the right
    [InlineData("beside", 800, 880, 130)] // another panel is on the left
    public void BoxAvoidsVisiblePanels(string way, int at, float x, float y)
    {
        _files["Desk.ui.json"] = $$"""
            { "fill": true, "children": [
              { "panel": true, "off": true, "fill": true },
              { "panel": true, "pin": "bottom left", "at": [150, 100], "size": [50, 100] },
              { "panel": true, "pin": "bottom left", "at": [520, 100], "size": [200, 100] },
              { "panel": true, "pin": "bottom left", "at": [780, 100], "size": [100, 100] },
              { "name": "Bubble", "yields": "{{way}}", "pin": "bottom left", "at": [{{at}}, 130], "size": [80, 20] } ] }
            """;
        Assert.Equal(new Rect(x, y, 80, 20), Assets.Load<Prefab>("Desk")!.Instantiate(_root).Find("Bubble")!.Get<LayoutBox>()!.ScreenRect);
    }

    /// <summary>
    /// Both dialogs may move and start in the same place. The first keeps y = 100 and only the
    /// second goes below it, to 100 - 20 = 80; if both yielded to each other, neither position
    /// would be settled.
    /// </summary>
    [Fact]
    public void NewerOfTwoMovablePanelsYields()
    {
        const string dialog = """{ "yields": "below", "pin": "bottom left", "at": [100, 100], "size": [80, 20], "children": [ { "panel": true, "fill": true } ] }""";
        _files["Desk.ui.json"] = $$"""{ "fill": true, "children": [ {{dialog}}, {{dialog}} ] }""";
        Assert.Equal([100, 80], Assets.Load<Prefab>("Desk")!.Instantiate(_root).Children.Select(child => child.Get<LayoutBox>()!.ScreenRect.Y));
    }

    /// <summary>
    /// Children are matched by name: a named child changes the copied one in place and keeps the
    /// settings it doesn't mention. Unnamed children can't be matched, so "first" and "second" are
    /// appended after the copied "unnamed".
    /// </summary>
    [Fact]
    public void LayoutCanOverrideCopiedObjects()
    {
        _files["Round.ui.json"] = """{ "text": "round" }""";
        _files["Panel.ui.json"] = """
            { "fill": 10, "children": [
              { "name": "Heading", "text": "old", "color": "gold" },
              { "name": "Switch", "toggle": true },
              { "name": "Slider", "slider": [0, 9, 5], "whole": true },
              { "name": "Icon", "text": "icon" },
              { "name": "Shape", "figure": [[0, 0], [5, 5], [0, 5]] },
              { "name": "Field", "round": true, "color": "ink", "field": "" },
              { "text": "unnamed" } ] }
            """;
        // "fill": false has to cancel the copied fill of 10, otherwise the size of 100x50 would
        // have no effect.
        _files["Copy.ui.json"] = """
            { "use": "Panel", "fill": false, "size": [100, 50], "children": [
              { "name": "Heading", "color": "ink", "wrap": true, "indent": 3 },
              { "name": "Switch", "group": "speed" },
              { "name": "Slider", "slider": [0, 5, 2] },
              { "name": "Icon", "use": "Round" },
              { "name": "Shape", "line": 2 },
              { "name": "Field", "color": "gold", "field": "name" },
              { "text": "first" }, { "text": "second" } ] }
            """;
        SceneObject copy = Assets.Load<Prefab>("Copy")!.Instantiate(_root);
        Assert.Equal(["Heading", "Switch", "Slider", "Icon", "Shape", "Field", "", "", ""], copy.Children.Select(child => child.Name));
        // Objects without a label yield null, which OfType drops. The empty string belongs to the
        // text field.
        Assert.Equal(["old", "round", "", "unnamed", "first", "second"], copy.Children.Select(child => child.Get<Label>()?.Text).OfType<string>());
        Label heading = copy.Find("Heading")!.Get<Label>()!;
        // The colour of an object with text goes to its label, so overriding it must not add an
        // image to the heading.
        Assert.Equal((Palette.Ink, true, 3f, null), (heading.Color, heading.Wrap, heading.HorizontalPadding, heading.SceneObject.Get<Image>()));
        Toggle toggle = copy.Find("Switch")!.Get<Toggle>()!;
        Assert.Equal((true, true), (toggle.IsOn, toggle.Group != null));
        // "whole" comes from the copied slider and the maximum of 5 from the override.
        Assert.Equal((true, 5f), (copy.Find("Slider")!.Get<Slider>()!.IntegersOnly, copy.Find("Slider")!.Get<Slider>()!.Max));
        Assert.Equal(2, copy.Find("Shape")!.Get<Polygon>()!.LineWidth);
        // The field has a round image, so here the overriding colour goes to the image and the
        // text stays white.
        Assert.Equal((Palette.Gold, Color.White), (copy.Find("Field")!.Get<Image>()!.Color, copy.Find("Field")!.Get<Label>()!.Color));
        Assert.Equal(new Vec2(100, 50), copy.Get<LayoutBox>()!.ScreenRect.Size);
        Assert.Empty(_log);
    }

    /// <summary>
    /// The alignment is 0 for left, 0.5 for centre and 1 for right. It has to come out the same
    /// whether it is set beside "field" or on top of a layout copied with "use".
    /// </summary>
    [Theory]
    [InlineData(""" "field": "name" """, 0)]
    [InlineData(""" "field": "name", "align": "right" """, 1)]
    [InlineData(""" "use": "Field", "align": "center" """, 0.5f)]
    [InlineData(""" "field": "the name of your hero", "align": "right" """, 0)] // does not fit, so its start is shown
    public void TextFieldAlignsTextThatFits(string field, float alignment)
    {
        _files["Field.ui.json"] = """{ "size": [100, 20], "field": "name" }""";
        _files["Form.ui.json"] = $$"""{ "fill": true, "children": [ { "size": [100, 20], {{field}} } ] }""";
        SceneObject original = Assets.Load<Prefab>("Form")!.Instantiate(_root).Children[0];
        // The clone is checked as well, because it must keep the configured alignment, not just
        // the one currently in effect.
        foreach (SceneObject o in new[] { original, original.Clone(_root) })
        {
            Engine.Ui.HitTest(Vec2.Zero); // updates the layout
            Assert.Equal(alignment, o.Get<Label>()!.Alignment.X);
        }
    }

    /// <summary>
    /// The "slider" list holds minimum, maximum and value. A new range keeps the value if it still
    /// fits and otherwise moves it to the nearest end; the knob's anchor follows as a fraction,
    /// here 50 / 200 = 0.25.
    /// </summary>
    [Fact]
    public void SliderAdaptsToNewRange()
    {
        _files["Volume.ui.json"] = """{ "slider": [0, 100, 50], "children": [ { "name": "Knob" } ] }""";
        Slider slider = Assets.Load<Prefab>("Volume")!.Instantiate(_root).Get<Slider>()!;
        slider.Max = 200;
        Assert.Equal((50, 0.25f), (slider.Value, slider.SceneObject.Find("Knob")!.Get<LayoutBox>()!.Anchor.X));
        slider.Min = 60;
        Assert.Equal(60, slider.Value);
        (slider.Min, slider.Max) = (300, 400);
        // The tuple assigns Min before Max, so for a moment the minimum of 300 is above the old
        // maximum of 200. The slider has to accept this and end up with a value inside the final
        // range.
        Assert.Equal(300, slider.Value);
    }

    /// <summary>
    /// Null is assigned to both lists, yet reading them back must give empty lists, so that code
    /// using them needs no null check.
    /// </summary>
    [Fact]
    public void ScriptsCanClearListsWithNil()
    {
        SceneObject o = new("Nil", _root);
        (o.Add<Dropdown>().Options, o.Add<Polygon>().Points) = (null!, null!);
        Assert.Equal((0, 0), (o.Get<Dropdown>()!.Options.Count, o.Get<Polygon>()!.Points.Length));
    }

    /// <summary>
    /// 24 is the height of one line at size 20. If the escaped size tag took effect, the line would
    /// be taller; the genuine bold tags around it must not disturb the escaping either.
    /// </summary>
    [Fact]
    public void EscapedTagsAreNotApplied()
    {
        Label label = new SceneObject("Name", _root).Add<Label>();
        (label.Size, label.Text) = (20, "<b>" + Label.EscapeTags("<size=99>A</size></b>") + "</b>");
        Assert.Equal(24, label.PreferredSize.Y);
    }

    /// <summary>
    /// The menu spans y from 420 to 720. A is at 720 - 20 - 40 = 660; the inactive object takes
    /// neither space nor spacing, so B is at 660 - 10 - 30 = 620. B's width is 200 - 2 * 20 = 160,
    /// and Dot is placed inside B at 20 + 160 - 10 = 170.
    /// </summary>
    [Fact]
    public void StackArrangesActiveChildrenAndNestedBoxes()
    {
        _files["Menu.ui.json"] = """
            { "pin": "top left", "size": [200, 300], "column": 10, "inside": 20, "children": [
              { "name": "A", "size": [50, 40], "pin": "left" },
              { "name": "Off", "size": [50, 40], "off": true },
              { "name": "B", "size": [null, 30], "fill": [0, null, 0, null], "children": [ { "name": "Dot", "pin": "right", "size": [10, 10] } ] } ] }
            """;
        SceneObject menu = Assets.Load<Prefab>("Menu")!.Instantiate(_root);
        Assert.Equal(new Rect(20, 660, 50, 40), menu.Find("A")!.Get<LayoutBox>()!.ScreenRect);
        Assert.Equal(new Rect(20, 620, 160, 30), menu.Find("B")!.Get<LayoutBox>()!.ScreenRect);
        Assert.Equal(new Rect(170, 630, 10, 10), menu.Find("B/Dot")!.Get<LayoutBox>()!.ScreenRect);
        // World positions are relative to the centre of the canvas.
        Assert.Equal(new Vec3(180 - 640, 635 - 360, 0), menu.Find("B/Dot")!.WorldPosition);
    }

    /// <summary>
    /// Whatever the content's own pin or fill, its top edge has to meet the top of the 50 high view
    /// at offset 0, which puts its bottom at 50 - 200 = -150.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("""  "pin": "top left",  """)]
    [InlineData("""  "pin": "bottom right",  """)]
    [InlineData("""  "fill": [0, null, 0, 0],  """)]
    public void ScrollAreaShowsContentFromTopToBottom(string placement)
    {
        _files["Text.ui.json"] = $$"""
            { "pin": "bottom left", "size": [100, 50], "scroll": true, "children": [ { {{placement}} "size": [100, 200] } ] }
            """;
        ScrollArea area = Assets.Load<Prefab>("Text")!.Instantiate(_root).Get<ScrollArea>()!;
        LayoutBox content = area.SceneObject.Children[0].Get<LayoutBox>()!;
        UpdateLayout();
        Assert.Equal(new Rect(0, -150, 100, 200), content.ScreenRect);
        // The offset is limited to the hidden height, 200 - 50 = 150, which brings the content's
        // bottom edge to 0.
        area.Offset = new(0, 1000);
        Assert.Equal(new Rect(0, 0, 100, 200), content.ScreenRect);

        content.Size = new(100, 80); // the script shows a shorter text
        UpdateLayout();
        // Only 80 - 50 = 30 can still be scrolled, so the layout update has to reduce the old
        // offset of 150.
        Assert.Equal((30, new Rect(0, 0, 100, 80)), (area.Offset.Y, content.ScreenRect));

        static void UpdateLayout() => Frameward.Engine.Ui.HitTest(Vec2.Zero);
    }

    /// <summary>
    /// "Group" is given no layout box, so the search for controls must continue through it. The
    /// button then lies around the screen's centre, (640, 360).
    /// </summary>
    [Fact]
    public void ControlBelowPlainObjectCanBeClicked()
    {
        SceneObject button = new("Button", new SceneObject("Group", _root));
        button.Add<Button>();
        button.GetOrAdd<LayoutBox>().Size = new(100, 50);
        Assert.Same(button, Frameward.Engine.Ui.HitTest(new(640, 360)));
    }

    /// <summary>
    /// The original has already created three rows when it is cloned. The clone has to build its
    /// rows anew, as it would otherwise show old rows or write into those of the original.
    /// </summary>
    [Fact]
    public void ClonedScrollListHasOwnRows()
    {
        _files["List.ui.json"] = """{ "size": [200, 100], "rows": true, "children": [ { "size": [200, 20], "text": "" } ] }""";
        SceneObject list = Assets.Load<Prefab>("List")!.Instantiate(_root);
        list.Get<ScrollList>()!.Show(3, (row, i) => row.Get<Label>()!.Text = $"old {i}");
        SceneObject copy = list.Clone(_root);
        copy.Get<ScrollList>()!.Show(1, (row, i) => row.Get<Label>()!.Text = $"new {i}");
        Assert.Equal("List, ScrollList, ScrollArea\n  Rows\n    Row0, Label \"new 0\"\n", Engine.Ui.Describe(copy));
    }

    /// <summary>
    /// Turning on the second toggle turns off the first one of the group. That side effect has to
    /// be silent too, so the listener is on the first toggle, not on the one being set.
    /// </summary>
    [Fact]
    public void SetWithoutSignalRaisesNoSignalsInToggleGroup()
    {
        _files["Two.ui.json"] = """{ "children": [ { "toggle": true, "group": "g" }, { "toggle": false, "group": "g" } ] }""";
        Toggle[] two = [.. Assets.Load<Prefab>("Two")!.Instantiate(_root).Children.Select(c => c.Get<Toggle>()!)];
        int signalCount = 0;
        two[0].Changed.Add(_ => signalCount++);
        two[1].SetWithoutSignal(true);
        Assert.Equal((false, 0), (two[0].IsOn, signalCount));
    }

    /// <summary>
    /// No frame runs before the hit test, so the text must be laid out on demand. The box starts at
    /// x = 585; "read " takes 5 * 11 = 55, so the link starts at 640: 660 is inside and 620 is not.
    /// </summary>
    [Fact]
    public void TextLinkIsFoundBeforeFirstDraw()
    {
        _files["Text.ui.json"] = """{ "size": [110, 20], "font": 20, "text": "read <link=terms>terms</link>" }""";
        SceneObject text = Assets.Load<Prefab>("Text")!.Instantiate(_root);
        Assert.Same(text, Engine.Ui.HitTest(new(660, 360)));
        Assert.Equal(("terms", null), (text.Get<Label>()!.GetLinkAt(new(660, 360)), text.Get<Label>()!.GetLinkAt(new(620, 360))));
    }

    /// <summary>
    /// "one twofold" needs 11 * 11 = 121, more than the width of 110. If the word broke where its
    /// style changes, "two" would stay on the first line, from x = 629 to 662, and the first point
    /// at 640 would hit the link.
    /// </summary>
    [Fact]
    public void WordWithSeveralStylesIsNotSplitByWrapping()
    {
        _files["Text.ui.json"] = """{ "size": [110, 48], "font": 20, "wrap": true, "text": "one <link=a>two</link>fold three" }""";
        Label text = Assets.Load<Prefab>("Text")!.Instantiate(_root).Get<Label>()!;
        // The word "twofold" wraps as a whole, so the link in it is at the start of the second line.
        Assert.Equal((null, "a"), (text.GetLinkAt(new(640, 384)), text.GetLinkAt(new(590, 360))));
    }

    /// <summary>
    /// Plays a whole session through real frames. The panel lies later in the layout and is
    /// touchable, so once open it blocks the key of BtnHit: the second tap of J must not add
    /// another "hit".
    /// </summary>
    [Fact]
    public void InputScriptOperatesControls()
    {
        _files["Menu.ui.json"] = """
            { "fill": true, "children": [
              { "name": "BtnOpen", "pin": "left", "at": [50, 0], "size": [100, 40], "button": true, "text": "Open" },
              { "name": "BtnHit", "pin": "bottom right", "size": [90, 90], "key": "J", "round": true },
              { "name": "Panel", "off": true, "fill": [300, 0, 0, 0], "color": "night", "touchable": true, "children": [
                { "name": "Name", "at": [0, 200], "size": [200, 30], "field": "Your name" },
                { "name": "Loud", "at": [0, 150], "size": [200, 20], "slider": [0, 10, 2], "whole": true },
                { "name": "Easy", "at": [0, 100], "size": [30, 30], "toggle": true, "group": "level" },
                { "name": "Hard", "at": [0, 50], "size": [30, 30], "toggle": false, "group": "level" },
                { "name": "Place", "size": [200, 30], "choice": ["Yard", "Gate", "Hall"] } ] } ] }
            """;
        SceneObject menu = Assets.Load<Prefab>("Menu")!.Instantiate(_root);
        var events = new List<string>();
        menu.Find("BtnOpen")!.Get<Button>()!.Click.Add(() => menu.Find("Panel")!.Active = true);
        menu.Find("BtnHit")!.Get<Button>()!.Click.Add(() => events.Add("hit"));
        menu.Find("Panel/Name")!.Get<TextField>()!.Submitted.Add(text => events.Add(text));
        menu.Find("Panel/Loud")!.Get<Slider>()!.Changed.Add(value => events.Add($"loud {value}"));
        menu.Find("Panel/Easy")!.Get<Toggle>()!.Changed.Add(on => events.Add($"easy {on}"));
        menu.Find("Panel/Place")!.Get<Dropdown>()!.Changed.Add(index => events.Add($"place {index}"));

        // A plain number is a frame, + counts from the previous step, and "until" waits for an
        // object to appear. The panel is centred at x = 790, so the slider runs from 690 to 890
        // and the click at 850 gives (850 - 690) / 200 * 10 = 8. "Jan" less one character is
        // submitted as "Ja". The third place has index 2.
        Input.Script = InputScript.Parse("menu.keys", """
            20  tap J
            +2  press Menu/BtnOpen
            until Menu/Panel/Name
            +1  tap J                      # the panel covers the button now
            +1  press Menu/Panel/Name
            +1  type Jan
            +1  tap Backspace
            +1  tap Return
            +1  click 850 510              # on the slider
            +1  press Menu/Panel/Hard
            +1  press Menu/Panel/Place
            +1  press PlaceList/Options/Rows/Row2
            +1  quit
            """);
        // RunFrame returns false once the script quits; the limit of 60 frames keeps a stuck
        // script from running forever.
        for (int i = 0; i < 60 && MainLoop.RunFrame(1.0 / 60); i++)
        { }

        Assert.Empty(_log);
        Assert.Equal(["hit", "Ja", "loud 8", "easy False", "place 2"], events);
    }

    /// <summary>
    /// Comment lines count in the reported line numbers. The run has 4000 frames: a wait from the
    /// start reaches its own limit of 3600 first, while a wait from frame 3900 has only about 100
    /// left and is cut off by the end of the run.
    /// </summary>
    [Theory]
    [InlineData("+1 press Menu/Gone", "line 1: there is no active UI object \"Menu/Gone\"")]
    [InlineData("# wait\n+1 press Menu/Below", "line 2: \"Menu/Below\" is covered by \"Above\"")]
    [InlineData("until Menu/Gone", "line 1: \"Menu/Gone\" did not appear within 3600 frames")]
    [InlineData("3900 tap J\nuntil Menu/Gone", "line 2: \"Menu/Gone\" did not appear before the end")]
    public void FailedInputScriptQuitsWithFailureExitCode(string script, string reason)
    {
        _files["Menu.ui.json"] = """
            { "fill": true, "children": [ { "name": "Below", "size": [9, 9], "button": true },
              { "name": "Above", "fill": true, "color": "ink", "touchable": true } ] }
            """;
        Assets.Load<Prefab>("Menu")!.Instantiate(_root);
        Input.Script = InputScript.Parse("menu.keys", script);
        Assert.Equal(InputScript.FailureExitCode, MainLoop.Run(FrameTiming.FixedStep(60, 4000)));
        Assert.Equal($"menu.keys, {reason}", Assert.Single(_log).Text);
    }

    /// <summary>
    /// The button's key is Return, so the tap clicks it. The screenshot step between "until" and
    /// the tap must neither swallow this click nor cause a second one.
    /// </summary>
    [Fact]
    public void ScreenshotDoesNotEndWaitForNewView()
    {
        _files["Menu.ui.json"] = """{ "fill": true, "children": [ { "name": "BtnResume", "size": [90, 90], "key": "Return", "button": true } ] }""";
        int clickCount = 0;
        Assets.Load<Prefab>("Menu")!.Instantiate(_root).Find("BtnResume")!.Get<Button>()!.Click.Add(() => clickCount++);
        Input.Script = InputScript.Parse("menu.keys", "until Menu/BtnResume\n+1 shot menu.png\n+1 tap Return\n+1 quit");
        MainLoop.Run(FrameTiming.FixedStep(60, 100));
        Assert.Equal(1, clickCount);
    }

    /// <summary>
    /// Without a window, a screenshot is only worth a log line: the script goes on to its quit step
    /// and the exit code stays 0.
    /// </summary>
    [Fact]
    public void InputScriptSkipsScreenshotsWithoutWindow()
    {
        Input.Script = InputScript.Parse("menu.keys", "1 shot black.png\n+1 quit");
        Assert.Equal(0, MainLoop.Run(FrameTiming.FixedStep(60, 9)));
        Assert.Equal("menu.keys, line 1: the screenshot black.png is skipped, because there is no window", Assert.Single(_log).Text);
        Assert.False(File.Exists("black.png"));
    }

    [Theory]
    [InlineData("+1 tap Nokey")]
    [InlineData("soon tap J")]
    [InlineData("+1 click 5")]
    [InlineData("+1 jump")]
    public void InvalidInputScriptReportsLine(string line) =>
        Assert.Contains("menu.keys, line 2", Assert.Throws<InvalidDataException>(() => InputScript.Parse("menu.keys", "+1 quit\n" + line)).Message);

    /// <summary>
    /// Stands in for the screen and keeps the largest x of the drawn triangles. This equals a width
    /// only for shapes that start at x = 0. Text and clip areas are ignored, so clipped parts would
    /// count as well.
    /// </summary>
    private sealed class WidthRecorder : IUiRenderer
    {
        public float Width { get; private set; }

        public void DrawTriangles(Sprite? sprite, ReadOnlySpan<UiVertex> vertices)
        {
            foreach (var vertex in vertices)
                Width = MathF.Max(Width, vertex.Position.X);
        }

        public void DrawText(in TextDrawCall drawCall) { }
        public void SetClipArea(Rect? area) { }
    }
}
