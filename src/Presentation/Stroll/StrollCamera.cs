namespace Frameward.Presentation.Stroll;

/// <summary>Lets the main camera follow the player's figure along the stage, a little ahead of it. Without one it stays at its own object.</summary>
public sealed class StrollCamera : Component
{
    static readonly Vec3 Away = new(0, 5.2f, -13.8f);

    SceneObject? _followed;
    float _at;

    protected override void BeforeFirstFrame()
    {
        _followed = World.FindAny<Stroller>()?.Object;
        _at = Aim();
    }

    protected override void EachLateFrame()
    {
        _at += (Aim() - _at) * MathF.Min(1, Clock.Delta * 3.2f);
        if (World.MainCamera is { } camera) camera.Object.At = new Vec3(_at, 0, 0) + Away;
    }

    float Aim()
    {
        if (!_followed.Exists()) return Object.At.X;
        float aim = _followed.At.X + (_followed.Ahead.X < 0 ? -1.2f : 1.7f);
        return World.Look.Floor is { } floor ? Math.Clamp(aim, floor.Left + 7, floor.Right - 7) : aim;
    }
}
