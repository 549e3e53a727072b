/*
 * Keeps an index into a list of strings and pairs it with a popup that is built on each opening
 * and destroyed on closing. A click toggles the popup; a row click or the up and down arrows go
 * through SelectedIndex, which raises Changed. The label text is refreshed in the layout pass, not
 * when the index changes. The popup hangs under the canvas, not under this object, so Close has to
 * manage its lifetime.
 */
namespace Frameward.Engine;

/// <summary>A dropdown list of strings. The selected string is shown in the <see cref="Label"/> on the same object.</summary>
[ScriptAccessible]
public sealed class Dropdown : Control
{
    private const int MaxVisibleOptions = 8;

    private SceneObject? _popup;
    private int _index;

    public List<string> Options
    {
        get;
        set => field = value ?? []; // scripts can pass nil
    } = [];

    public Signal<int> Changed { get; } = new();

    /// <summary>Raised when the list has opened.</summary>
    public Signal Opened { get; } = new();

    public int SelectedIndex
    {
        get => _index;
        set
        {
            if (_index == value)
                return;
            // The index is stored before the signal, so handlers already read the new value. It is
            // not checked against Options.
            SetWithoutSignal(value);
            Changed.Emit(value);
        }
    }

    /// <summary>Selects an option without raising <see cref="Changed"/>.</summary>
    public void SetWithoutSignal(int index) => _index = index;

    public override void CopyFrom(Component source)
    {
        base.CopyFrom(source);
        // The list is copied, so later edits to one dropdown's options do not reach the other.
        var other = (Dropdown)source;
        (Options, _index) = ([.. other.Options], other._index);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        Label.HorizontalPadding = MathF.Max(Label.HorizontalPadding, Label.Size / 2);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        // The popup is a child of the canvas and would stay open without this.
        Close();
    }

    private Label Label => SceneObject.GetOrAdd<Label>();

    internal override string Describe() => $"Choice {_index} of {Options.Count}";

    internal override void ModifyDrawState(ref UiDrawState state)
    {
        base.ModifyDrawState(ref state);
        // An index outside the list, such as -1 for no selection, shows an empty text.
        Label.Text = _index >= 0 && _index < Options.Count ? Options[_index] : "";
    }

    internal override void OnPointerEvent(PointerEventType gesture, in Pointer pointer)
    {
        if (gesture != PointerEventType.Click || !CanInteract)
            return;
        if (_popup.Exists())
            Close();
        else
            Open();
    }

    internal override bool OnKeyPressed(Key key)
    {
        if (key is not (Key.UpArrow or Key.DownArrow) || !CanInteract || Options.Count == 0)
            return false;
        // At either end the clamp keeps the index, so no signal is raised, yet the key counts as
        // handled. From -1, Down selects 0.
        SelectedIndex = Math.Clamp(_index + (key == Key.UpArrow ? -1 : 1), 0, Options.Count - 1);
        return true;
    }

    /// <summary>Opens the list in front of the other objects on the canvas. A press outside the list closes it.</summary>
    private void Open()
    {
        if (Canvas.FindInParents(SceneObject) is not { } canvas || Options.Count == 0)
            return;
        Rect area = Box.ScreenRect;
        float factor = canvas.ScaleFactor, height = area.Height / factor;
        int rows = Math.Min(Options.Count, MaxVisibleOptions);
        // Screen pixels are divided by the scale factor to get canvas units, with Y pointing up. A
        // dropdown at Y 100 with five rows of 40 gives 100 - 200 = -100, which is raised to 0
        // below, so the list stays above the bottom edge.
        float popupBottom = area.Y / factor - rows * height;

        _popup = new SceneObject($"{SceneObject.Name}List", canvas.SceneObject);
        _popup.GetOrAdd<LayoutBox>().Insets = new Insets(0);
        _popup.Add<PointerEvents>().Down.Add(_ => Close());

        var panel = new SceneObject("Options", _popup);
        LayoutBox panelBox = panel.Add<LayoutBox>();
        (panelBox.Anchor, panelBox.Size) = (Vec2.Zero, new(area.Width / factor, rows * height));
        panelBox.Offset = new(area.X / factor, MathF.Max(popupBottom, 0));
        panel.Add<Image>().Color = Palette.Ink;

        var optionTemplate = new SceneObject("Option", panel);
        optionTemplate.Add<LayoutBox>().Size = new(area.Width / factor, height);
        optionTemplate.Add<Label>().CopyFrom(Label);
        optionTemplate.Add<Button>();
        panel.Add<ScrollList>().Show(Options.Count, (row, i) =>
        {
            row.Get<Label>()!.Text = Options[i];
            row.Get<Label>()!.Color = i == _index ? Palette.Gold : Label.Color;
            Signal click = row.Get<Button>()!.Click;
            // Drops any earlier handler, so a row that is filled again does not also select its
            // old index.
            click.Clear();
            click.Add(() =>
            {
                Close();
                SelectedIndex = i;
            });
        });
        Opened.Emit();
    }

    private void Close()
    {
        if (_popup.Exists())
            _popup.Destroy();
        _popup = null;
    }
}
