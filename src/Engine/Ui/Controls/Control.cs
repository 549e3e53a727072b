namespace Frameward.Engine;

/// <summary>The base class of interactive UI elements that can receive keyboard focus.</summary>
[ScriptAccessible]
public abstract class Control : UiComponent
{
    /// <summary>Whether the control reacts to input. If false, the control is drawn semi-transparent.</summary>
    public bool Interactable { get; set; } = true;

    public Signal FocusGained { get; } = new();
    public Signal FocusLost { get; } = new();

    public void Focus() => Ui.FocusedControl = this;

    /// <summary>Whether the control is enabled, interactable and not blocked by a parent UI group.</summary>
    internal bool CanInteract => EnabledInScene && Interactable && UiGroup.AllowsInteraction(SceneObject);

    internal override bool IsHitTarget => true;

    internal override bool ReceivesPointerEvents => true;

    internal override void ModifyDrawState(ref UiDrawState state)
    {
        if (!Interactable)
            state.Alpha *= 0.5f;
    }

    public override void CopyFrom(Component source) => Interactable = ((Control)source).Interactable;

    protected override void OnDisable()
    {
        if (Ui.FocusedControl == this)
            Ui.FocusedControl = null;
    }

    /// <summary>Called when a key is pressed while the control has focus. Returns whether the control has handled the key.</summary>
    internal virtual bool OnKeyPressed(Key key) => false;

    internal virtual void OnTextInput(string text) { }
}

[ScriptAccessible]
public sealed class Button : Control
{
    private double _pressTime, _releaseTime = double.NegativeInfinity;
    private bool _isPressed;

    public Signal Click { get; } = new();

    /// <summary>The key that presses the button.</summary>
    public Key Key { get; set; }

    public override void CopyFrom(Component source)
    {
        base.CopyFrom(source);
        Key = ((Button)source).Key;
    }

    protected override void OnEnable() => InputRouter.Buttons.Add(this);

    protected override void OnDisable()
    {
        base.OnDisable();
        InputRouter.Buttons.Remove(this);
        _isPressed = false;
    }

    /// <summary>Shrinks the button while it is pressed.</summary>
    internal override void ModifyDrawState(ref UiDrawState state)
    {
        base.ModifyDrawState(ref state);
        const double time = 0.07;
        float depth = (float)Math.Clamp((Clock.RealTime - (_isPressed ? _pressTime : _releaseTime)) / time, 0, 1);
        if (!_isPressed)
            depth = 1 - depth;
        if (depth > 0)
            state.Transform = state.Transform.ScaleAround(Box.BottomLeft + Box.ActualSize / 2, 1 - 0.08f * depth);
    }

    internal override void OnPointerEvent(PointerEventType gesture, in Pointer pointer)
    {
        if (gesture == PointerEventType.Down && CanInteract)
            (_isPressed, _pressTime) = (true, Clock.RealTime);
        if (gesture == PointerEventType.Up && _isPressed)
            (_isPressed, _releaseTime) = (false, Clock.RealTime);
        if (gesture == PointerEventType.Click && CanInteract)
            Click.Emit();
    }

    internal override bool OnKeyPressed(Key key)
    {
        if (key is not (Key.Return or Key.KeypadEnter) || !CanInteract)
            return false;
        Click.Emit();
        return true;
    }
}

/// <summary>An on/off switch. The child object "On" is only active while the switch is on.</summary>
[ScriptAccessible]
public sealed class Toggle : Control
{
    private bool _isOn;
    private ToggleGroup? _group;

    public Signal<bool> Changed { get; } = new();

    public bool IsOn
    {
        get => _isOn;
        set
        {
            if (_isOn != value)
                SetState(value, withoutSignal: false);
        }
    }

    /// <summary>The group that the toggle belongs to. Only one toggle in a group can be on at a time.</summary>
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
    public void SetWithoutSignal(bool on) => SetState(on, withoutSignal: true);

    public override void CopyFrom(Component source)
    {
        base.CopyFrom(source);
        _isOn = ((Toggle)source)._isOn;
        Group = ((Toggle)source)._group;
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        UpdateCheckmark();
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        Group = null;
    }

    internal override string Describe() => _isOn ? "Toggle on" : "Toggle off";

    internal override void OnPointerEvent(PointerEventType gesture, in Pointer pointer)
    {
        // If one toggle of the group must always be on, ignore clicks on the active toggle.
        if (gesture == PointerEventType.Click && CanInteract && !(_isOn && _group is { AllowSwitchOff: false }))
            IsOn = !_isOn;
    }

    private void SetState(bool on, bool withoutSignal)
    {
        _isOn = on;
        UpdateCheckmark();
        for (int i = 0; on && i < _group?.Members.Count; i++)
        {
            if (_group.Members[i] is { _isOn: true } other && other != this)
                other.SetState(false, withoutSignal);
        }
        if (!withoutSignal)
            Changed.Emit(on);
    }

    private void UpdateCheckmark()
    {
        if (SceneObject.Find("On") is { } checkmark)
            checkmark.Active = _isOn;
    }
}

/// <summary>A group of toggles of which at most one can be on.</summary>
[ScriptAccessible]
public sealed class ToggleGroup
{
    /// <summary>Whether the player can switch off the active toggle, so that no toggle in the group is on.</summary>
    public bool AllowSwitchOff { get; set; }

    internal List<Toggle> Members { get; } = [];
}

/// <summary>
/// A slider for a number between <see cref="Min"/> and <see cref="Max"/>. Its child "Fill" shows the value as a bar. Its child "Knob" is the handle.
/// </summary>
[ScriptAccessible]
public sealed class Slider : Control
{
    private float _value, _min, _max = 1;

    public float Min
    {
        get => _min;
        set
        {
            _min = value;
            UpdateVisuals();
        }
    }

    public float Max
    {
        get => _max;
        set
        {
            _max = value;
            UpdateVisuals();
        }
    }

    /// <summary>Whether the value is rounded to an integer.</summary>
    public bool IntegersOnly { get; set; }

    public Signal<float> Changed { get; } = new();

    public float Value
    {
        get => Limit(_value); // not in the setters of Min and Max, because both may be about to change
        set
        {
            float previousValue = Value;
            SetWithoutSignal(value);
            if (_value != previousValue)
                Changed.Emit(_value);
        }
    }

    /// <summary>Sets the value without raising <see cref="Changed"/>.</summary>
    public void SetWithoutSignal(float value)
    {
        _value = Limit(IntegersOnly ? MathF.Round(value) : value);
        UpdateVisuals();
    }

    public override void CopyFrom(Component source)
    {
        base.CopyFrom(source);
        var slider = (Slider)source;
        (_min, _max, IntegersOnly, _value) = (slider._min, slider._max, slider.IntegersOnly, slider._value);
    }

    protected override void OnCreate()
    {
        base.OnCreate();
        UpdateVisuals();
    }

    internal override int DragStartMode => 2;

    internal override string Describe() => FormattableString.Invariant($"Slider {Value:0.###}");

    internal override void OnPointerEvent(PointerEventType gesture, in Pointer pointer)
    {
        if (gesture is PointerEventType.Down or PointerEventType.DragBegan or PointerEventType.Drag)
            SetValueFromPointer(pointer);
    }

    /// <summary>Changes the value with the arrow keys, unless these keys move a joystick.</summary>
    internal override bool OnKeyPressed(Key key)
    {
        if (key is not (Key.LeftArrow or Key.RightArrow) || !CanInteract || InputRouter.Joysticks.Exists(stick => stick.UsesKey(key)))
            return false;
        float step = IntegersOnly ? 1 : (Max - Min) / 20;
        Value += key == Key.LeftArrow ? -step : step;
        return true;
    }

    private void SetValueFromPointer(in Pointer pointer)
    {
        if (!CanInteract || Box.ActualSize.X <= 0)
            return;
        float fraction = (Box.UpdateLayout().ParentToLocal(pointer.Position).X - Box.BottomLeft.X) / Box.ActualSize.X;
        Value = Min + Math.Clamp(fraction, 0, 1) * (Max - Min);
    }

    private float Limit(float value) => Math.Clamp(value, Min, MathF.Max(Min, Max));

    private void UpdateVisuals()
    {
        float fraction = Max > Min ? (Value - Min) / (Max - Min) : 0;
        if (SceneObject.Find("Fill")?.Get<Image>() is { } fill)
            fill.FillAmount = fraction;
        if (SceneObject.Find("Knob")?.Get<LayoutBox>() is { } knob)
            knob.Anchor = new(fraction, 0.5f);
    }
}
