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

    private readonly Model _model;
    private readonly Matrix4x4[] _joints;
    private readonly Quaternion[] _turns, _before;
    private readonly Tip[] _tips;
    private readonly Tracks[] _tracks;
    private readonly Underside? _underside;

    /// <summary>The far end of a weapon, from its grip.</summary>
    private readonly Vector3? _reach;
    private Clip? _clip;
    private int _start;
    private float _facing, _lift, _clock, _eyes;
    private Vector3 _shift, _shiftBefore;

    public Pose(Model model)
    {
        _model = model;
        _joints = new Matrix4x4[model.Joints.Count];
        _turns = new Quaternion[_joints.Length];
        _before = new Quaternion[_joints.Length];
        _tips = new Tip[_joints.Length];
        _tracks = new Tracks[_joints.Length];
        Array.Fill(_turns, Quaternion.Identity);
        _underside = model.IsSideOn ? new Underside(model) : null;
        _reach = model.Binds.FirstOrDefault(b => b.Name == "tip")?.Place.Translation;
    }

    public ReadOnlySpan<Matrix4x4> Joints => _joints;

    /// <summary>Moves on by so many seconds and places all joints, in the axes of drawing.</summary>
    public void Update(SceneObject o, IPoser? poser, float seconds)
    {
        float blend = TakeClip(poser);
        float time = _clip?.Within(poser!.Time) ?? 0;
        _clock += seconds;
        _eyes = Blink(_clock + o.Id * 0.7f) * (_clip?.Find("eyes")?.Turn?.At(time).X ?? 1);
        Vector3 move = _clip?.Find("")?.Move?.At(time) ?? default;
        if (_clip is { IsForFigures: false })
            move = Vector3.Transform(move, Axes.Swap);
        bool planted = _underside != null && _clip is not { IsFree: true };
        if (planted)
            move.Y = MathF.Max(0, move.Y);
        _shift = Vector3.Lerp(_shiftBefore, move, blend);

        float size = o.WorldScale.Y;
        PlaceJoints(_model.IsSideOn ? SideOnRoot(o, size, seconds) : OwnRoot(o), time, blend, size, o.WorldAt.Y, seconds);
        PutOnFloor(planted ? _underside : null, o.WorldAt.Y, size, blend);
    }

    /// <summary>Notes whether another clip has begun, and answers how far it has taken over.</summary>
    private float TakeClip(IPoser? poser)
    {
        if (poser?.Clip != _clip || poser != null && poser.Start != _start)
        {
            _turns.CopyTo(_before, 0);
            _shiftBefore = _shift;
            _clip = poser?.Clip;
            _start = poser?.Start ?? 0;
            for (int i = 0; i < _tracks.Length; i++)
            {
                // A clip may turn a joint by its full name, or both twins at once by the name without R or L.
                string name = _model.Joints[i].Name;
                _tracks[i].Own = _clip?.Find(name);
                _tracks[i].Pair = name[^1] is 'R' or 'L' ? _clip?.Find(name.AsSpan(..^1)) : null;
            }
        }
        return poser?.Blend ?? 1;
    }

    private Matrix4x4 OwnRoot(SceneObject o)
    {
        Matrix4x4 root = Matrix4x4.CreateTranslation(_shift) * Axes.Swap * Axes.World(o.WorldAt, o.WorldTurn, o.WorldScale) * Axes.Flip;
        return _reach is { } point && World.Look.Floor != null ? AboveFloor(root, point) : root;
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
        float ahead = o.Ahead.X, side = MathF.Abs(ahead) < 0.01f ? MathF.CopySign(1, _facing) : MathF.Sign(ahead);
        _facing = _facing == 0 ? side : Math.Clamp(_facing + MathF.Sign(side - _facing) * seconds * 12, -1, 1);
        float yaw = -90 + (90 - TurnToViewer) * MathF.Abs(_facing);
        return Matrix4x4.CreateTranslation(_shift) * Matrix4x4.CreateScale(size) * Matrix4x4.CreateRotationY(yaw * MathF.PI / 180)
            * Matrix4x4.CreateScale(_facing < 0 ? -1 : 1, 1, 1) * Matrix4x4.CreateTranslation(Axes.ToDrawing(o.WorldAt));
    }

    private void PlaceJoints(in Matrix4x4 root, float time, float blend, float size, float floor, float seconds)
    {
        for (int i = 0; i < _joints.Length; i++)
        {
            ModelJoint joint = _model.Joints[i];
            Quaternion aim = Aim(i, joint, time);
            _turns[i] = blend < 1 ? Quaternion.Slerp(_before[i], aim, blend) : aim;
            Matrix4x4 place = Matrix4x4.CreateFromQuaternion(_turns[i]);
            place.Translation = joint.At;
            if (_clip is { IsForFigures: false } && _tracks[i].Own is { } track)
            {
                if (track.Scale != null)
                    place = Matrix4x4.CreateScale(Vector3.Abs(Vector3.Transform(track.Scale.At(time), Axes.Swap))) * place;
                if (track.Move != null)
                    place.Translation += Vector3.Transform(track.Move.At(time), Axes.Swap);
            }
            if (joint.Blinks)
                place = Matrix4x4.CreateScale(1, MathF.Max(_eyes, 0.1f), 1) * place;
            _joints[i] = place * (joint.Parent < 0 ? root : _joints[joint.Parent]);
            if (joint.Sway > 0)
                Trail(i, joint, size, floor - _lift, seconds);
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
        Vector3 angles = (_tracks[index].Pair?.Turn?.At(time) ?? default) + (_tracks[index].Own?.Turn?.At(time) ?? default);
        if (_clip is not { IsForFigures: false })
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
        ref Tip tip = ref _tips[index];
        Vector3 origin = _joints[index].Translation, rest = Vector3.Transform(joint.Tail, _joints[index]);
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
            float gust = MathF.Sin(_clock * 5 - index * 0.9f);
            Vector3 pull = new Vector3(2.4f * gust - 2, 8 * gust - 6, 0) * (SwayStep * SwayStep * steps * steps * size);
            tip.At += tip.Speed * (MathF.Pow(0.86f, steps) * steps) + pull + (rest - tip.At) * (1 - MathF.Pow(1 - joint.Sway, steps));
            tip.At.Y = MathF.Max(tip.At.Y, floor + 0.05f * size);
        }
        Vector3 now = Vector3.Normalize(tip.At - origin), aim = Vector3.Normalize(Vector3.Transform(joint.Tail, _joints[index]) - origin);
        tip.At = origin + now * (length * size);
        if (steps > 0)
            tip.Speed = (tip.At - was) / steps;
        _joints[index] = Swing(_joints[index], aim, now);
    }

    /// <summary>Whatever is lowest touches the floor; what the clip lifts stays above it.</summary>
    private void PutOnFloor(Underside? underside, float floor, float size, float blend)
    {
        float aim = underside != null ? floor + _shift.Y * size - underside.Lowest(_joints) : 0;
        _lift += (aim - _lift) * blend;
        if (_lift == 0)
            return;
        for (int i = 0; i < _joints.Length; i++)
            _joints[i].M42 += _lift;
    }
}
