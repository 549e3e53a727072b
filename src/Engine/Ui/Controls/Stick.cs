namespace Frameward.Engine;

/// <summary>
/// A joystick on the screen, worked with a finger, the mouse or four keys. Its child "Knob" follows the push, and of its
/// children "Up", "Left", "Down" and "Right" those light up that point the same way.
/// </summary>
[Scripted]
public sealed class Stick : Piece
{
    private static readonly string[] _arrows = ["Up", "Left", "Down", "Right"];
    private static readonly Vec2[] _ways = [new(0, 1), new(-1, 0), new(0, -1), new(1, 0)];

    private readonly List<Key> _keys = []; // in fours, as the ways
    private bool _held, _byKeys;

    /// <summary>A push this far from the middle is a full one.</summary>
    public float Reach { get; set; } = 60;

    /// <summary>The push: x right, y up, at most 1 long.</summary>
    public Vec2 Value { get; private set; }

    /// <summary>Four letters for up, left, down and right, such as "WASD".</summary>
    public string Keys
    {
        get;
        set
        {
            field = value;
            _keys.Clear();
            for (int i = 0; i < _ways.Length; i++)
                _keys.Add(i < value.Length && Engine.Keys.TryParse(value.Substring(i, 1), out Key key) ? key : Key.None);
        }
    } = "";

    public Signal<Vec2> Began { get; } = new();
    public Signal<Vec2> Moved { get; } = new();
    public Signal<Vec2> Ended { get; } = new();

    /// <summary>Four more keys that work it.</summary>
    public void AddKeys(Key up, Key left, Key down, Key right) => _keys.AddRange([up, left, down, right]);

    public override void CopyFrom(Component source) => (Reach, Keys) = (((Stick)source).Reach, ((Stick)source).Keys);

    protected override void WhenEnabled()
    {
        PointerRouter.Sticks.Add(this);
        Show();
    }

    protected override void WhenDisabled()
    {
        PointerRouter.Sticks.Remove(this);
        Release();
    }

    internal override bool Catches => true;

    internal override bool Listens => true;

    internal override bool IsPlayed => true;

    internal override int Drags => 2;

    internal override string Describe() => $"Stick {Value}";

    internal override void Feel(Gesture gesture, in Pointer pointer)
    {
        switch (gesture)
        {
            case Gesture.Down or Gesture.DragBegan or Gesture.Drag:
                _byKeys = false;
                Push(pointer);
                break;
            case Gesture.Up:
                Release();
                break;
        }
    }

    /// <summary>Follows the keys while no pointer holds it. <paramref name="typing"/>: they belong to a text now.</summary>
    internal void FollowKeys(bool typing)
    {
        if (_held && !_byKeys)
            return;
        Vec2 push = Vec2.Zero;
        for (int i = 0; i < _keys.Count && !typing; i++)
        {
            if (Input.Held(_keys[i]))
                push += _ways[i % _ways.Length];
        }
        _byKeys = push != Vec2.Zero;
        if (_byKeys)
            Push(push.Unit);
        else
            Release();
    }

    private void Push(in Pointer pointer)
    {
        Vec2 push = (Box.Locate().In(pointer.At) - Box.Low - Box.Extent / 2) / MathF.Max(Reach, 1);
        Push(push.Length > 1 ? push.Unit : push);
    }

    private void Push(Vec2 value)
    {
        bool first = !_held;
        if (!first && value == Value)
            return;
        (_held, Value) = (true, value);
        Show();
        (first ? Began : Moved).Fire(value);
    }

    private void Release()
    {
        if (!_held)
            return;
        (_held, _byKeys, Value) = (false, false, Vec2.Zero);
        Show();
        Ended.Fire(Value);
    }

    private void Show()
    {
        if (Object.Find("Knob") is { } knob)
            knob.At = new(Value.X * Reach, Value.Y * Reach, 0);
        for (int i = 0; i < _arrows.Length; i++)
        {
            if (Object.Find(_arrows[i]) is { } arrow)
                arrow.GetOrAdd<Group>().Alpha = Vec2.Dot(Value, _ways[i]) > 0.5f ? 1 : 0.45f;
        }
    }
}
