namespace Frameward.Engine;

/// <summary>Something that the player operates. One control at a time is chosen and gets the keyboard.</summary>
[Scripted]
public abstract class Control : UiComponent
{
    /// <summary>Off, it is shown faint and does not react.</summary>
    public bool Interactable { get; set; } = true;

    public Signal FocusGained { get; } = new();
    public Signal FocusLost { get; } = new();

    public void Focus() => Ui.FocusedControl = this;

    /// <summary>It is usable, and so is all around it.</summary>
    internal bool CanInteract => EnabledInScene && Interactable && UiGroup.AllowsInteraction(Object);

    internal override bool IsHitTarget => true;

    internal override bool ReceivesPointers => true;

    internal override void ModifyAppearance(ref Appearance appearance)
    {
        if (!Interactable)
            appearance.Alpha *= 0.5f;
    }

    public override void CopyFrom(Component source) => Interactable = ((Control)source).Interactable;

    protected override void OnDisable()
    {
        if (Ui.FocusedControl == this)
            Ui.FocusedControl = null;
    }

    /// <summary>Keys that were pressed while it is chosen; true when it used them.</summary>
    internal virtual bool OnKey(Key key) => false;

    internal virtual void OnTextInput(string text) { }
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

    protected override void OnEnable() => PointerRouter.Buttons.Add(this);

    protected override void OnDisable()
    {
        base.OnDisable();
        PointerRouter.Buttons.Remove(this);
        _pressed = false;
    }

    /// <summary>It gives way under the finger and comes back.</summary>
    internal override void ModifyAppearance(ref Appearance appearance)
    {
        base.ModifyAppearance(ref appearance);
        const double time = 0.07;
        float depth = (float)Math.Clamp((Clock.RealNow - (_pressed ? _pressedAt : _releasedAt)) / time, 0, 1);
        if (!_pressed)
            depth = 1 - depth;
        if (depth > 0)
            appearance.Transform = appearance.Transform.Zoom(Box.BottomLeft + Box.ActualSize / 2, 1 - 0.08f * depth);
    }

    internal override void OnGesture(Gesture gesture, in Pointer pointer)
    {
        if (gesture == Gesture.Down && CanInteract)
            (_pressed, _pressedAt) = (true, Clock.RealNow);
        if (gesture == Gesture.Up && _pressed)
            (_pressed, _releasedAt) = (false, Clock.RealNow);
        if (gesture == Gesture.Click && CanInteract)
            Click.Emit();
    }

    internal override bool OnKey(Key key)
    {
        if (key is not (Key.Return or Key.KeypadEnter) || !CanInteract)
            return false;
        Click.Emit();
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

    public bool IsOn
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
    public void SetWithoutSignal(bool on) => Switch(on, quietly: true);

    public override void CopyFrom(Component source)
    {
        base.CopyFrom(source);
        _on = ((Toggle)source)._on;
        Group = ((Toggle)source)._group;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        UpdateMark();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Group = null;
    }

    internal override string Describe() => _on ? "Toggle on" : "Toggle off";

    internal override void OnGesture(Gesture gesture, in Pointer pointer)
    {
        // The one that is on in a group goes off only when another takes its place.
        if (gesture == Gesture.Click && CanInteract && !(_on && _group is { AllowNone: false }))
            IsOn = !_on;
    }

    private void Switch(bool on, bool quietly)
    {
        _on = on;
        UpdateMark();
        for (int i = 0; on && i < _group?.Members.Count; i++)
        {
            if (_group.Members[i] is { _on: true } other && other != this)
                other.Switch(false, quietly);
        }
        if (!quietly)
            Changed.Emit(on);
    }

    private void UpdateMark()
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
    public bool AllowNone { get; set; }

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
    public bool IntegersOnly { get; set; }

    public Signal<float> Changed { get; } = new();

    public float Value
    {
        get => _value;
        set
        {
            float before = _value;
            SetWithoutSignal(value);
            if (_value != before)
                Changed.Emit(_value);
        }
    }

    /// <summary>Moves it without telling anybody.</summary>
    public void SetWithoutSignal(float value)
    {
        _value = Math.Clamp(IntegersOnly ? MathF.Round(value) : value, Min, MathF.Max(Min, Max));
        ShowValue();
    }

    public override void CopyFrom(Component source)
    {
        base.CopyFrom(source);
        var slider = (Slider)source;
        (Min, Max, IntegersOnly, _value) = (slider.Min, slider.Max, slider.IntegersOnly, slider._value);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        ShowValue();
    }

    internal override int DragMode => 2;

    internal override string Describe() => FormattableString.Invariant($"Slider {_value:0.###}");

    internal override void OnGesture(Gesture gesture, in Pointer pointer)
    {
        if (gesture is Gesture.Down or Gesture.DragBegan or Gesture.Drag)
            MoveTo(pointer);
    }

    internal override bool OnKey(Key key)
    {
        if (key is not (Key.LeftArrow or Key.RightArrow) || !CanInteract)
            return false;
        float step = IntegersOnly ? 1 : (Max - Min) / 20;
        Value += key == Key.LeftArrow ? -step : step;
        return true;
    }

    private void MoveTo(in Pointer pointer)
    {
        if (!CanInteract || Box.ActualSize.X <= 0)
            return;
        float share = (Box.UpdateLayout().FromParent(pointer.Position).X - Box.BottomLeft.X) / Box.ActualSize.X;
        Value = Min + Math.Clamp(share, 0, 1) * (Max - Min);
    }

    private void ShowValue()
    {
        float share = Max > Min ? (_value - Min) / (Max - Min) : 0;
        if (Object.Find("Fill")?.Get<Image>() is { } fill)
            fill.FillAmount = share;
        if (Object.Find("Knob")?.Get<LayoutBox>() is { } knob)
            knob.Anchor = new(share, 0.5f);
    }
}
