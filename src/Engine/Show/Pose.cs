using System.Numerics;

namespace Frameward.Engine;

/// <summary>Where the joints of one model are: made from a clip, blended from the pose before, with cloth and hair that trail behind.</summary>
internal sealed class Pose
{
    /// <summary>Figures stand half turned to the viewer, so that faces show.</summary>
    private const float TurnToViewer = 38;

    /// <summary>The constants of trailing cloth hold for steps of this length.</summary>
    private const float SwayStep = 1 / 60f;

    private struct Tip
    {
        public Vector3 At, Speed;
        public bool Placed;
    }

    private struct Tracks
    {
        public Clip.Track? Own, Pair;
    }

    private readonly Model model;
    private readonly Matrix4x4[] joints;
    private readonly Quaternion[] turns, before;
    private readonly Tip[] tips;
    private readonly Tracks[] tracks;
    private readonly Underside? underside;

    /// <summary>The far end of a weapon, from its grip.</summary>
    private readonly Vector3? reach;
    private Clip? clip;
    private int start;
    private float facing, lift, clock, eyes;
    private Vector3 shift, shiftBefore;

    public Pose(Model model)
    {
        this.model = model;
        joints = new Matrix4x4[model.Joints.Count];
        turns = new Quaternion[joints.Length];
        before = new Quaternion[joints.Length];
        tips = new Tip[joints.Length];
        tracks = new Tracks[joints.Length];
        Array.Fill(turns, Quaternion.Identity);
        underside = model.IsSideOn ? new Underside(model) : null;
        reach = model.Binds.FirstOrDefault(b => b.Name == "tip")?.Place.Translation;
    }

    public ReadOnlySpan<Matrix4x4> Joints => joints;

    /// <summary>Moves on by so many seconds and places all joints, in the axes of drawing.</summary>
    public void Update(SceneObject o, IPoser? poser, float seconds)
    {
        float blend = TakeClip(poser);
        float time = clip?.Within(poser!.Time) ?? 0;
        clock += seconds;
        eyes = Blink(clock + o.Id * 0.7f) * (clip?.Find("eyes")?.Turn?.At(time).X ?? 1);
        Vector3 move = clip?.Find("")?.Move?.At(time) ?? default;
        if (clip is { IsForFigures: false })
            move = Vector3.Transform(move, Axes.Swap);
        bool planted = underside != null && clip is not { IsFree: true };
        if (planted)
            move.Y = MathF.Max(0, move.Y);
        shift = Vector3.Lerp(shiftBefore, move, blend);

        float size = o.WorldScale.Y;
        PlaceJoints(model.IsSideOn ? SideOnRoot(o, size, seconds) : OwnRoot(o), time, blend, size, o.WorldAt.Y, seconds);
        PutOnFloor(planted ? underside : null, o.WorldAt.Y, size, blend);
    }

    /// <summary>Notes whether another clip has begun, and answers how far it has taken over.</summary>
    private float TakeClip(IPoser? poser)
    {
        if (poser?.Clip != clip || poser != null && poser.Start != start)
        {
            turns.CopyTo(before, 0);
            shiftBefore = shift;
            clip = poser?.Clip;
            start = poser?.Start ?? 0;
            for (int i = 0; i < tracks.Length; i++)
            {
                // A clip may turn a joint by its full name, or both twins at once by the name without R or L.
                string name = model.Joints[i].Name;
                tracks[i].Own = clip?.Find(name);
                tracks[i].Pair = name[^1] is 'R' or 'L' ? clip?.Find(name.AsSpan(..^1)) : null;
            }
        }
        return poser?.Blend ?? 1;
    }

    private Matrix4x4 OwnRoot(SceneObject o)
    {
        Matrix4x4 root = Matrix4x4.CreateTranslation(shift) * Axes.Swap * Axes.World(o.WorldAt, o.WorldTurn, o.WorldScale) * Axes.Flip;
        return reach is { } point && World.Look.Floor != null ? AboveFloor(root, point) : root;
    }

    /// <summary>A weapon turns in the hand rather than cut into the floor, which lies at height 0.</summary>
    private static Matrix4x4 AboveFloor(in Matrix4x4 root, Vector3 tip)
    {
        const float air = 0.04f;
        Vector3 way = Vector3.Transform(tip, root) - root.Translation;
        float length = way.Length(), lowest = MathF.Min(air - root.M42, 0);
        return way.Y < lowest ? Swing(root, way / length, WithRise(way, lowest) / length) : root;
    }

    /// <summary>The same length in the same direction, but rising so far.</summary>
    private static Vector3 WithRise(Vector3 way, float rise)
    {
        Vector3 flat = new(way.X - 1e-4f, 0, way.Z);
        return Vector3.Normalize(flat) * MathF.Sqrt(MathF.Max(way.LengthSquared() - rise * rise, 0)) + new Vector3(0, rise, 0);
    }

    /// <summary>Turns a place about itself, so that what pointed one way points the other way.</summary>
    private static Matrix4x4 Swing(Matrix4x4 place, Vector3 from, Vector3 to)
    {
        Vector3 axis = Vector3.Cross(from, to), at = place.Translation;
        if (!(axis.LengthSquared() > 1e-10f))
            return place;
        place.Translation = default;
        place *= Matrix4x4.CreateFromAxisAngle(Vector3.Normalize(axis), MathF.Acos(Math.Clamp(Vector3.Dot(from, to), -1, 1)));
        place.Translation = at;
        return place;
    }

    /// <summary>Turning round swings the figure past the viewer and mirrors it there: every pose keeps its good side.</summary>
    private Matrix4x4 SideOnRoot(SceneObject o, float size, float seconds)
    {
        float ahead = o.Ahead.X, side = MathF.Abs(ahead) < 0.01f ? MathF.CopySign(1, facing) : MathF.Sign(ahead);
        facing = facing == 0 ? side : Math.Clamp(facing + MathF.Sign(side - facing) * seconds * 12, -1, 1);
        float yaw = -90 + (90 - TurnToViewer) * MathF.Abs(facing);
        return Matrix4x4.CreateTranslation(shift) * Matrix4x4.CreateScale(size) * Matrix4x4.CreateRotationY(yaw * MathF.PI / 180)
            * Matrix4x4.CreateScale(facing < 0 ? -1 : 1, 1, 1) * Matrix4x4.CreateTranslation(Axes.ToDrawing(o.WorldAt));
    }

    private void PlaceJoints(in Matrix4x4 root, float time, float blend, float size, float floor, float seconds)
    {
        for (int i = 0; i < joints.Length; i++)
        {
            ModelJoint joint = model.Joints[i];
            Quaternion aim = Aim(i, joint, time);
            turns[i] = blend < 1 ? Quaternion.Slerp(before[i], aim, blend) : aim;
            Matrix4x4 place = Matrix4x4.CreateFromQuaternion(turns[i]);
            place.Translation = joint.At;
            if (clip is { IsForFigures: false } && tracks[i].Own is { } track)
            {
                if (track.Scale != null)
                    place = Matrix4x4.CreateScale(Vector3.Abs(Vector3.Transform(track.Scale.At(time), Axes.Swap))) * place;
                if (track.Move != null)
                    place.Translation += Vector3.Transform(track.Move.At(time), Axes.Swap);
            }
            if (joint.Blinks)
                place = Matrix4x4.CreateScale(1, MathF.Max(eyes, 0.1f), 1) * place;
            joints[i] = place * (joint.Parent < 0 ? root : joints[joint.Parent]);
            if (joint.Sway > 0)
                Trail(i, joint, size, floor - lift, seconds);
        }
    }

    /// <summary>1 with open eyes; they close for a moment every few seconds.</summary>
    private static float Blink(float time)
    {
        const float every = 3.4f, closing = 0.07f;
        return MathF.Min(1, MathF.Abs(time % every - closing) / closing);
    }

    private Quaternion Aim(int index, ModelJoint joint, float time)
    {
        Vector3 angles = (tracks[index].Pair?.Turn?.At(time) ?? default) + (tracks[index].Own?.Turn?.At(time) ?? default);
        if (clip is not { IsForFigures: false })
            return Bend((joint.Name[^1] == 'L' ? Mirror(angles) : angles) + joint.Turn);
        Quat turn = Quat.FromEuler(new Vec3(angles.X, angles.Y, angles.Z));
        return ModelReader.Swap(turn) * Bend(joint.Turn);
    }

    /// <summary>A rotation from angles in degrees: bend about z first, then spread (outwards) about x, then twist about y.</summary>
    internal static Quaternion Bend(Vector3 angles)
    {
        angles *= MathF.PI / 180;
        return Quaternion.CreateFromAxisAngle(Vector3.UnitY, angles.Y)
            * Quaternion.CreateFromAxisAngle(Vector3.UnitX, -angles.Z)
            * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angles.X);
    }

    internal static Vector3 Mirror(Vector3 angles) => angles * new Vector3(1, -1, -1);

    /// <summary>Lets the free end of a joint lag, fall and swing back towards its pose.</summary>
    private void Trail(int index, ModelJoint joint, float size, float floor, float seconds)
    {
        ref Tip tip = ref tips[index];
        Vector3 origin = joints[index].Translation, rest = Vector3.Transform(joint.Tail, joints[index]);
        // Whoever bends down does not make it stand up.
        float length = joint.Tail.Length();
        float highest = MathF.Max(joint.Tail.Y, 0.3f * length) * size;
        if (rest.Y - origin.Y > highest)
            rest = origin + WithRise(rest - origin, highest);
        if (!tip.Placed || Vector3.Distance(tip.At, rest) > 2 * size)
            tip = new Tip { At = rest, Placed = true };
        float steps = MathF.Min(seconds / SwayStep, 6);
        Vector3 was = tip.At;
        if (steps > 0)
        {
            float gust = MathF.Sin(clock * 5 - index * 0.9f);
            Vector3 pull = new Vector3(2.4f * gust - 2, 8 * gust - 6, 0) * (SwayStep * SwayStep * steps * steps * size);
            tip.At += tip.Speed * (MathF.Pow(0.86f, steps) * steps) + pull + (rest - tip.At) * (1 - MathF.Pow(1 - joint.Sway, steps));
            tip.At.Y = MathF.Max(tip.At.Y, floor + 0.05f * size);
        }
        Vector3 now = Vector3.Normalize(tip.At - origin), aim = Vector3.Normalize(Vector3.Transform(joint.Tail, joints[index]) - origin);
        tip.At = origin + now * (length * size);
        if (steps > 0)
            tip.Speed = (tip.At - was) / steps;
        joints[index] = Swing(joints[index], aim, now);
    }

    /// <summary>Whatever is lowest touches the floor; what the clip lifts stays above it.</summary>
    private void PutOnFloor(Underside? underside, float floor, float size, float blend)
    {
        float aim = underside != null ? floor + shift.Y * size - underside.Lowest(joints) : 0;
        lift += (aim - lift) * blend;
        if (lift == 0)
            return;
        for (int i = 0; i < joints.Length; i++)
            joints[i].M42 += lift;
    }
}
