namespace Frameward.Engine;

/// <summary>Something that the player operates. One control at a time is chosen and gets the keyboard.</summary>
[Scripted]
public abstract class Control : Piece
{
    /// <summary>Off, it is shown faint and does not react.</summary>
    public bool Usable { get; set; } = true;

    public Signal Chosen { get; } = new();
    public Signal Unchosen { get; } = new();

    public void Focus() => Ui.Chosen = this;

    /// <summary>It is usable, and so is all around it.</summary>
    internal bool Reacts => Running && Usable && Group.LetsUse(Object);

    internal override bool Catches => true;

    internal override bool Listens => true;

    internal override void Adjust(ref Appearance appearance)
    {
        if (!Usable)
            appearance.Alpha *= 0.5f;
    }

    public override void CopyFrom(Component source) => Usable = ((Control)source).Usable;

    protected override void WhenDisabled()
    {
        if (Ui.Chosen == this)
            Ui.Chosen = null;
    }

    /// <summary>Keys that were pressed while it is chosen; true when it used them.</summary>
    internal virtual bool WhenKey(Key key) => false;

    internal virtual void WhenTyped(string text) { }
}

[Scripted]
public sealed class Button : Control
{
    private double _pressedAt, _releasedAt = double.NegativeInfinity;
    private bool _pressed;

    public Signal Click { get; } = new();

    /// <summary>Presses it from the keyboard.</summary>
    public Key Key { get; set; }

    public override void CopyFrom(Component source)
    {
        base.CopyFrom(source);
        Key = ((Button)source).Key;
    }

    protected override void WhenEnabled() => PointerRouter.Buttons.Add(this);

    protected override void WhenDisabled()
    {
        base.WhenDisabled();
        PointerRouter.Buttons.Remove(this);
        _pressed = false;
    }

    /// <summary>It gives way under the finger and comes back.</summary>
    internal override void Adjust(ref Appearance appearance)
    {
        base.Adjust(ref appearance);
        const double time = 0.07;
        float depth = (float)Math.Clamp((Clock.RealNow - (_pressed ? _pressedAt : _releasedAt)) / time, 0, 1);
        if (!_pressed)
            depth = 1 - depth;
        if (depth > 0)
            appearance.Plane = appearance.Plane.Zoom(Box.Low + Box.Extent / 2, 1 - 0.08f * depth);
    }

    internal override void Feel(Gesture gesture, in Pointer pointer)
    {
        if (gesture == Gesture.Down && Reacts)
            (_pressed, _pressedAt) = (true, Clock.RealNow);
        if (gesture == Gesture.Up && _pressed)
            (_pressed, _releasedAt) = (false, Clock.RealNow);
        if (gesture == Gesture.Click && Reacts)
            Click.Fire();
    }

    internal override bool WhenKey(Key key)
    {
        if (key is not (Key.Return or Key.KeypadEnter) || !Reacts)
            return false;
        Click.Fire();
        return true;
    }
}

/// <summary>A switch. Its child "On" can be seen while it is on.</summary>
[Scripted]
public sealed class Toggle : Control
{
    private bool _on;
    private ToggleGroup? _group;

    public Signal<bool> Changed { get; } = new();

    public bool On
    {
        get => _on;
        set
        {
            if (_on != value)
                Switch(value, quietly: false);
        }
    }

    /// <summary>Of the toggles of a group only one is on.</summary>
    public ToggleGroup? Group
    {
        get => _group;
        set
        {
            _group?.Members.Remove(this);
            _group = value;
            _group?.Members.Add(this);
        }
    }

    /// <summary>Switches without telling anybody.</summary>
    public void SetQuietly(bool on) => Switch(on, quietly: true);

    public override void CopyFrom(Component source)
    {
        base.CopyFrom(source);
        _on = ((Toggle)source)._on;
        Group = ((Toggle)source)._group;
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        ShowMark();
    }

    protected override void WhenDestroyed()
    {
        base.WhenDestroyed();
        Group = null;
    }

    internal override string Describe() => _on ? "Toggle on" : "Toggle off";

    internal override void Feel(Gesture gesture, in Pointer pointer)
    {
        // The one that is on in a group goes off only when another takes its place.
        if (gesture == Gesture.Click && Reacts && !(_on && _group is { MayBeEmpty: false }))
            On = !_on;
    }

    private void Switch(bool on, bool quietly)
    {
        _on = on;
        ShowMark();
        for (int i = 0; on && i < _group?.Members.Count; i++)
        {
            if (_group.Members[i] is { _on: true } other && other != this)
                other.Switch(false, quietly);
        }
        if (!quietly)
            Changed.Fire(on);
    }

    private void ShowMark()
    {
        if (Object.Find("On") is { } mark)
            mark.Active = _on;
    }
}

/// <summary>Toggles of which only one is on.</summary>
[Scripted]
public sealed class ToggleGroup
{
    /// <summary>The one that is on may be switched off.</summary>
    public bool MayBeEmpty { get; set; }

    internal List<Toggle> Members { get; } = [];
}

/// <summary>A number between two ends. Its child "Fill" is filled up to it, its child "Knob" stands there.</summary>
[Scripted]
public sealed class Slider : Control
{
    private float _value;

    public float Min { get; set; }
    public float Max { get; set; } = 1;

    /// <summary>Only whole numbers.</summary>
    public bool Whole { get; set; }

    public Signal<float> Changed { get; } = new();

    public float Value
    {
        get => _value;
        set
        {
            float before = _value;
            SetQuietly(value);
            if (_value != before)
                Changed.Fire(_value);
        }
    }

    /// <summary>Moves it without telling anybody.</summary>
    public void SetQuietly(float value)
    {
        _value = Math.Clamp(Whole ? MathF.Round(value) : value, Min, MathF.Max(Min, Max));
        ShowValue();
    }

    public override void CopyFrom(Component source)
    {
        base.CopyFrom(source);
        var slider = (Slider)source;
        (Min, Max, Whole, _value) = (slider.Min, slider.Max, slider.Whole, slider._value);
    }

    protected override void WhenCreated()
    {
        base.WhenCreated();
        ShowValue();
    }

    internal override int Drags => 2;

    internal override string Describe() => FormattableString.Invariant($"Slider {_value:0.###}");

    internal override void Feel(Gesture gesture, in Pointer pointer)
    {
        if (gesture is Gesture.Down or Gesture.DragBegan or Gesture.Drag)
            MoveTo(pointer);
    }

    internal override bool WhenKey(Key key)
    {
        if (key is not (Key.LeftArrow or Key.RightArrow) || !Reacts)
            return false;
        float step = Whole ? 1 : (Max - Min) / 20;
        Value += key == Key.LeftArrow ? -step : step;
        return true;
    }

    private void MoveTo(in Pointer pointer)
    {
        if (!Reacts || Box.Extent.X <= 0)
            return;
        float share = (Box.Locate().In(pointer.At).X - Box.Low.X) / Box.Extent.X;
        Value = Min + Math.Clamp(share, 0, 1) * (Max - Min);
    }

    private void ShowValue()
    {
        float share = Max > Min ? (_value - Min) / (Max - Min) : 0;
        if (Object.Find("Fill")?.Get<Picture>() is { } fill)
            fill.Amount = share;
        if (Object.Find("Knob")?.Get<Box>() is { } knob)
            knob.Pin = new(share, 0.5f);
    }
}
