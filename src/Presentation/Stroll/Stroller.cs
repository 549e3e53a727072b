namespace Frameward.Presentation.Stroll;

/// <summary>Lets the player walk a figure over the stage, until the simulation of a battle moves it.</summary>
public sealed class Stroller : Component
{
    const float RunPace = 4.2f, WalkPace = 1.5f;

    /// <summary>How far the stick is pushed before the figure runs.</summary>
    const float RunsFrom = 0.6f;

    static readonly (Key Key, Vec2 Way)[] Arrows =
        [(Key.LeftArrow, new(-1, 0)), (Key.RightArrow, new(1, 0)), (Key.DownArrow, new(0, -1)), (Key.UpArrow, new(0, 1))];

    StageFigure _figure = null!;
    Stick? _stick;

    protected override void BeforeFirstFrame()
    {
        _figure = Object.Get<StageFigure>()!;
        _stick = World.FindAny<Stick>();
    }

    protected override void EachFrame()
    {
        Vec2 push = Push();
        if (push.Length < 0.1f)
        {
            _figure.Show("action_idle", 0.18f);
            _figure.Pace = 1;
            return;
        }
        bool runs = push.Length >= RunsFrom;
        float pace = runs ? RunPace : WalkPace;
        Vec2 step = push.Unit * (pace * Clock.Delta);
        Vec3 to = Object.At + new Vec3(step.X, 0, step.Y * 0.75f);
        Object.At = World.Look.Floor is { } floor
            ? new Vec3(Math.Clamp(to.X, floor.Left + 1, floor.Right - 1), to.Y, Math.Clamp(to.Z, floor.Front + 4, floor.Back - 1.2f)) : to;
        if (MathF.Abs(push.X) > 0.1f) Object.Euler = new Vec3(0, push.X > 0 ? 90 : 270, 0);
        _figure.Show(runs ? "action_run" : "action_walk", 0.12f);
        _figure.Pace = runs ? pace / 3.6f : 1;
    }

    /// <summary>Where the player pushes: x right, y into the depth. The stick has its own keys; the arrows work too, and shift makes all keys walk.</summary>
    Vec2 Push()
    {
        Vec2 push = _stick.Exists() ? _stick.Value : Vec2.Zero;
        foreach (var (key, way) in Arrows)
            if (Input.Held(key)) push += way;
        if (push.Length > 1) push = push.Unit;
        return Input.Held(Key.LeftShift) ? push * 0.5f : push;
    }
}

/// <summary>Keeps a pet at the heel of its master.</summary>
public sealed class Heeler : Component
{
    SceneObject? _master;

    protected override void BeforeFirstFrame() => _master = World.FindAny<Stroller>()?.Object;

    protected override void EachFrame()
    {
        if (!_master.Exists()) return;
        float side = _master.Ahead.X < 0 ? 1.1f : -1.1f;
        Vec3 heel = _master.At + new Vec3(side, 0.95f, 0.5f);
        Object.At = Vec3.Lerp(Object.At, heel, MathF.Min(1, Clock.Delta * 3));
        Object.Euler = _master.Euler;
    }
}
