/*
 * Keeps the tweens in one list that AnimationSystem steps once per frame through Advance. The
 * factory methods go through Add and mostly pass two callbacks that share a captured variable: one
 * reads the start value when the tween starts, after any delay or preceding tween, and the other
 * writes the interpolated value on each step. Stopping or finishing only flags a tween; Advance
 * removes flagged ones after its loop.
 */
namespace Frameward.Engine;

/// <summary>Creates tweens, which start immediately and stop when their target is destroyed.</summary>
[ScriptAccessible]
public static class Tweens
{
    private static readonly List<Tween> _running = [];

    public static Tween Move(SceneObject o, Vec3 to, float seconds, bool world = false)
    {
        Vec3 from = default;
        return world
            ? Add(o, seconds, () => from = o.WorldPosition, t => o.WorldPosition = Vec3.Lerp(from, to, t))
            : Add(o, seconds, () => from = o.Position, t => o.Position = Vec3.Lerp(from, to, t));
    }

    public static Tween MoveX(SceneObject o, float to, float seconds, bool world = false) =>
        MoveAlongAxis(o, to, seconds, world, v => v.X, (v, x) => new Vec3(x, v.Y, v.Z));

    public static Tween MoveY(SceneObject o, float to, float seconds, bool world = false) =>
        MoveAlongAxis(o, to, seconds, world, v => v.Y, (v, y) => new Vec3(v.X, y, v.Z));

    public static Tween MoveZ(SceneObject o, float to, float seconds, bool world = false) =>
        MoveAlongAxis(o, to, seconds, world, v => v.Z, (v, z) => new Vec3(v.X, v.Y, z));

    public static Tween Scale(SceneObject o, Vec3 to, float seconds)
    {
        Vec3 from = default;
        return Add(o, seconds, () => from = o.Scale, t => o.Scale = Vec3.Lerp(from, to, t));
    }

    /// <summary>Rotates an object by the given Euler angles in degrees, relative to its rotation at the start.</summary>
    public static Tween Rotate(SceneObject o, Vec3 euler, float seconds)
    {
        Vec3 from = default;
        // The angles are added, not blended towards a target, so full turns work: from 90 degrees
        // with 360 given, half progress sets 270.
        return Add(o, seconds, () => from = o.EulerAngles, t => o.EulerAngles = from + euler * t);
    }

    /// <summary>
    /// Moves an object along a smooth curve from its current position through all points. With linear easing, each segment takes the same time.
    /// </summary>
    public static Tween MoveAlong(SceneObject o, IReadOnlyList<Vec3> points, float seconds)
    {
        // Slot 0 is left for the position at the start. With no points, the path has only that
        // slot and the object stays in place.
        var path = new Vec3[points.Count + 1];
        for (int i = 0; i < points.Count; i++)
            path[i + 1] = points[i];
        return Add(o, seconds, () => path[0] = o.Position, t => o.Position = SampleSpline(path, t * (path.Length - 1)));
    }

    /// <summary>
    /// The start value is fixed at the call. Without a target, no destroyed object ends the tween
    /// and Stop(object) does not find it.
    /// </summary>
    public static Tween Value(float from, float to, float seconds, Action<float> apply, object? target = null) =>
        Add(target, seconds, null, t => apply(from + (to - from) * t));

    /// <summary>Fades a UI group to the given opacity (0 to 1).</summary>
    public static Tween Fade(UiGroup group, float to, float seconds)
    {
        float from = 0;
        return Add(group, seconds, () => from = group.Alpha, t => group.Alpha = from + (to - from) * t);
    }

    /// <summary>Fades the volume of an audio source.</summary>
    public static Tween Fade(AudioSource source, float to, float seconds)
    {
        float from = 0;
        return Add(source, seconds, () => from = source.Volume, t => source.Volume = from + (to - from) * t);
    }

    /// <summary>
    /// Stops all tweens of a target at their current values without calling their completion callbacks. Returns the number of stopped tweens.
    /// </summary>
    public static int Stop(object target)
    {
        int stopped = 0;
        foreach (Tween tween in _running)
        {
            // Targets match by reference: a Fade tween belongs to its UiGroup or AudioSource, so
            // passing the scene object does not stop it.
            if (tween.IsFinished || !ReferenceEquals(tween.Target, target))
                continue;
            // This also stops the tweens chained after it, whatever their target.
            tween.Stop();
            stopped++;
        }
        return stopped;
    }

    internal static void Advance()
    {
        // Callbacks may create tweens, which adds to the list during this loop.
        foreach (Tween tween in new SnapshotEnumerator<Tween>(_running))
        {
            try
            {
                tween.Advance(tween.UsesRealTime ? Clock.RealDeltaTime : Clock.DeltaTime);
            }
            catch (Exception e)
            {
                // Flags the failed tween for removal, so that it does not fail again each frame
                // while the others go on.
                tween.Stop();
                Log.Exception(e, "A tween failed");
            }
        }
        _running.RemoveAll(static t => t.IsFinished);
    }

    internal static void Reset() => _running.Clear();

    internal static Tween Add(object? target, float seconds, Action? onStart, Action<float> apply)
    {
        var tween = new Tween(target, seconds, onStart, apply);
        _running.Add(tween);
        return tween;
    }

    /// <summary>
    /// Each step rereads the position and replaces one axis, so tweens on different axes of an
    /// object can run together.
    /// </summary>
    private static Tween MoveAlongAxis(SceneObject o, float to, float seconds, bool world, Func<Vec3, float> getAxis, Func<Vec3, float, Vec3> setAxis)
    {
        float from = 0;
        return world
            ? Add(o, seconds, () => from = getAxis(o.WorldPosition), t => o.WorldPosition = setAxis(o.WorldPosition, from + (to - from) * t))
            : Add(o, seconds, () => from = getAxis(o.Position), t => o.Position = setAxis(o.Position, from + (to - from) * t));
    }

    private static Vec3 SampleSpline(Vec3[] path, float position)
    {
        // At the end of a path of 4, position 3 gives segment 2 with fraction 1, exactly the last
        // point. The inner Max keeps the range valid for a path of one point.
        int i = Math.Clamp((int)position, 0, Math.Max(path.Length - 2, 0));
        // Beyond either end of the path, the end point itself serves as the missing neighbour.
        Vec3 a = path[Math.Max(i - 1, 0)], b = path[i], c = path[Math.Min(i + 1, path.Length - 1)], d = path[Math.Min(i + 2, path.Length - 1)];
        return CoordinateSystems.ToWorldSpace(Spline.CatmullRom(CoordinateSystems.ToRenderSpace(a), CoordinateSystems.ToRenderSpace(b),
            CoordinateSystems.ToRenderSpace(c), CoordinateSystems.ToRenderSpace(d), position - i));
    }
}
