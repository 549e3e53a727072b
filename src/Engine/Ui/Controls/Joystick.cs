namespace Frameward.Engine;

/// <summary>A virtual joystick. Its child "Knob" shows the position, and its children "Up", "Left", "Down" and "Right" show the direction.</summary>
[ScriptAccessible]
public sealed class Joystick : UiComponent
{
    private static readonly string[] _arrowNames = ["Up", "Left", "Down", "Right"];
    private static readonly Vec2[] _directions = [new(0, 1), new(-1, 0), new(0, -1), new(1, 0)];

    private readonly List<Key> _keys = []; // groups of four keys, in the order of _directions
    private Pointer? _heldPointer; // also updated while a UI group blocks interaction
    private bool _isActive, _isMovedByKeys;

    /// <summary>The maximum distance of the knob from the centre, in canvas units.</summary>
    public float Radius { get; set; } = 60;

    /// <summary>The current direction, with x right and y up. Its length is the deflection, from 0 to 1.</summary>
    public Vec2 Value { get; private set; }

    /// <summary>The keys for up, left, down and right, such as "WASD".</summary>
    public string Keys
    {
        get;
        set
        {
            field = value;
            _keys.Clear();
            for (int i = 0; i < _directions.Length; i++)
                _keys.Add(i < value.Length && Engine.Keys.TryParse(value.Substring(i, 1), out Key key) ? key : Key.None);
        }
    } = "";

    public Signal<Vec2> Began { get; } = new();
    public Signal<Vec2> Moved { get; } = new();
    public Signal<Vec2> Ended { get; } = new();

    /// <summary>Adds four more keys that move the joystick.</summary>
    public void AddKeys(Key up, Key left, Key down, Key right) => _keys.AddRange([up, left, down, right]);

    public override void CopyFrom(Component source) => (Radius, Keys) = (((Joystick)source).Radius, ((Joystick)source).Keys);

    protected override void OnEnable()
    {
        InputRouter.Joysticks.Add(this);
        UpdateVisuals();
    }

    protected override void OnDisable()
    {
        InputRouter.Joysticks.Remove(this);
        _heldPointer = null;
        Release();
    }

    internal override bool IsHitTarget => true;

    internal override bool ReceivesPointerEvents => true;

    internal override bool AcceptsInputImmediately => true;

    internal override int DragStartMode => 2;

    internal override string Describe() => $"Stick {Value}";

    internal override void OnPointerEvent(PointerEventType gesture, in Pointer pointer)
    {
        switch (gesture)
        {
            case PointerEventType.Down or PointerEventType.DragBegan or PointerEventType.Drag:
                _heldPointer = pointer;
                if (UiGroup.AllowsInteraction(SceneObject))
                    SetValue(pointer);
                break;
            case PointerEventType.Up:
                _heldPointer = null;
                Release();
                break;
        }
    }

    /// <summary>Returns whether the given key currently moves the joystick.</summary>
    internal bool UsesKey(Key key) => _keys.Contains(key) && UiGroup.AllowsInteraction(SceneObject);

    /// <summary>
    /// Updates the joystick from its keys, unless a pointer is holding it. The keys are ignored while the player is typing text. Releases the joystick while a UI
    /// group blocks interaction. If a pointer still holds the joystick afterwards, it takes effect again.
    /// </summary>
    internal void UpdateFromKeys(bool isTyping)
    {
        if (!UiGroup.AllowsInteraction(SceneObject))
        {
            Release();
            return;
        }
        if (_heldPointer is { } pointer && !_isActive)
            SetValue(pointer);
        if (_isActive && !_isMovedByKeys)
            return;
        Vec2 push = Vec2.Zero;
        for (int i = 0; i < _keys.Count && !isTyping; i++)
        {
            if (Input.IsKeyDown(_keys[i]))
                push += _directions[i % _directions.Length];
        }
        _isMovedByKeys = push != Vec2.Zero;
        if (_isMovedByKeys)
            SetValue(push.Normalized);
        else
            Release();
    }

    private void SetValue(in Pointer pointer)
    {
        _isMovedByKeys = false;
        Vec2 push = (Box.UpdateLayout().ParentToLocal(pointer.Position) - Box.BottomLeft - Box.ActualSize / 2) / MathF.Max(Radius, 1);
        SetValue(push.Length > 1 ? push.Normalized : push);
    }

    private void SetValue(Vec2 value)
    {
        bool isFirst = !_isActive;
        if (!isFirst && value == Value)
            return;
        (_isActive, Value) = (true, value);
        UpdateVisuals();
        (isFirst ? Began : Moved).Emit(value);
    }

    private void Release()
    {
        if (!_isActive)
            return;
        (_isActive, _isMovedByKeys, Value) = (false, false, Vec2.Zero);
        UpdateVisuals();
        Ended.Emit(Value);
    }

    private void UpdateVisuals()
    {
        if (SceneObject.Find("Knob") is { } knob)
            knob.Position = new(Value.X * Radius, Value.Y * Radius, 0);
        for (int i = 0; i < _arrowNames.Length; i++)
        {
            if (SceneObject.Find(_arrowNames[i]) is { } arrow)
                arrow.GetOrAdd<UiGroup>().Alpha = Vec2.Dot(Value, _directions[i]) > 0.5f ? 1 : 0.45f;
        }
    }
}
