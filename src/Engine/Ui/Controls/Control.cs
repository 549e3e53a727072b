namespace Frameward.Engine;

/// <summary>The base class of UI elements that the player can operate. Only one control has the keyboard focus.</summary>
[Scripted]
public abstract class Control : UiComponent
{
    /// <summary>Whether the control reacts to input. If not, it is semi-transparent.</summary>
    public bool Interactable { get; set; } = true;

    public Signal FocusGained { get; } = new();
    public Signal FocusLost { get; } = new();

    public void Focus() => Ui.FocusedControl = this;

    /// <summary>Whether the control and all UI groups that contain it are enabled.</summary>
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

    /// <summary>Called when a key is pressed while the control has focus. Returns whether the control has handled the key.</summary>
    internal virtual bool OnKey(Key key) => false;

    internal virtual void OnTextInput(string text) { }
}

[Scripted]
public sealed class Button : Control
{
    private double _pressedAt, _releasedAt = double.NegativeInfinity;
    private bool _pressed;

    public Signal Click { get; } = new();

    /// <summary>The key that presses the button.</summary>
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

    /// <summary>Shrinks the button while it is pressed.</summary>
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

/// <summary>A switch that is on or off. Its child object "On" is active while it is on.</summary>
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

    /// <summary>The group of the toggle. Only one toggle of a group can be on.</summary>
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

    /// <summary>Sets the state without raising <see cref="Changed"/>.</summary>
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
        // Unless AllowNone is set, the active toggle of a group can only be switched off by switching on another one.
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

/// <summary>A group of toggles of which only one can be on.</summary>
[Scripted]
public sealed class ToggleGroup
{
    /// <summary>Whether the player can switch off the active toggle, so that no toggle in the group is on.</summary>
    public bool AllowNone { get; set; }

    internal List<Toggle> Members { get; } = [];
}

/// <summary>
/// A slider for a number between <see cref="Min"/> and <see cref="Max"/>. Its child "Fill" shows the value as a bar. Its child "Knob" is the handle.
/// </summary>
[Scripted]
public sealed class Slider : Control
{
    private float _value;

    public float Min { get; set; }
    public float Max { get; set; } = 1;

    /// <summary>Whether the value is rounded to an integer.</summary>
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

    /// <summary>Sets the value without raising <see cref="Changed"/>.</summary>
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
