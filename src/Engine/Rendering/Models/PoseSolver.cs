using System.Numerics;

namespace Frameward.Engine;

/// <summary>Computes the joint matrices of a model from its animation clip. Also blends from the previous pose and simulates swaying hair and cloth.</summary>
internal sealed class PoseSolver
{
    /// <summary>The angle in degrees by which characters are turned towards the camera, so that their faces are visible.</summary>
    private const float TurnTowardsCameraDegrees = 38;

    /// <summary>The time step in seconds that the constants of the sway simulation are tuned for.</summary>
    private const float SwayReferenceStepSeconds = 1 / 60f;

    private struct SwayState
    {
        public Vector3 Position, Velocity;
        public bool IsInitialized;
    }

    private struct JointTracks
    {
        public AnimationClip.Track? OwnTrack, SharedTrack;
    }

    private readonly Model _model;
    private readonly Matrix4x4[] _jointMatrices;
    private readonly Quaternion[] _rotations, _blendStartRotations;
    private readonly SwayState[] _swayStates;
    private readonly JointTracks[] _tracks;
    private readonly LowestPointFinder? _lowestPointFinder;

    /// <summary>The position of a weapon's tip relative to its grip, or null if the model is not a weapon.</summary>
    private readonly Vector3? _weaponTip;
    private AnimationClip? _clip;
    private int _clipStartCount;
    private float _facing, _floorOffset, _elapsedSeconds, _eyeOpenness;
    private Vector3 _offset, _blendStartOffset;

    public PoseSolver(Model model)
    {
        _model = model;
        _jointMatrices = new Matrix4x4[model.Joints.Count];
        _rotations = new Quaternion[_jointMatrices.Length];
        _blendStartRotations = new Quaternion[_jointMatrices.Length];
        _swayStates = new SwayState[_jointMatrices.Length];
        _tracks = new JointTracks[_jointMatrices.Length];
        Array.Fill(_rotations, Quaternion.Identity);
        _lowestPointFinder = model.IsSideViewCharacter ? new LowestPointFinder(model) : null;
        _weaponTip = model.AttachmentPoints.FirstOrDefault(b => b.Name == "tip")?.Matrix.Translation;
    }

    public ReadOnlySpan<Matrix4x4> JointMatrices => _jointMatrices;

    /// <summary>Advances the pose by the given number of seconds and computes all joint matrices in render space.</summary>
    public void Update(SceneObject o, IClipPlayer? source, float seconds)
    {
        UpdateClip(source);
        float blend = source?.Blend ?? 1;
        float time = _clip?.ToClipTime(source!.Time) ?? 0;
        _elapsedSeconds += seconds;
        // The eyes are open in the first pose, because a portrait shows only this one.
        _eyeOpenness = (_elapsedSeconds > 0 ? GetEyeOpenness(_elapsedSeconds + o.Id * 0.7f) : 1) * (_clip?.FindTrack("eyes")?.Rotation?.Evaluate(time).X ?? 1);
        // An AnimationPlayer applies the root track of an object clip to the object itself, so the pose must not contain it a second time.
        bool movesObject = source is AnimationPlayer && _clip is { UsesJointAngles: false };
        Vector3 move = movesObject ? default : _clip?.FindTrack("")?.Position?.Evaluate(time) ?? default;
        if (_clip is { UsesJointAngles: false })
            move = Vector3.Transform(move, CoordinateSystems.ModelToObjectMatrix);
        bool isGrounded = _lowestPointFinder != null && _clip is not { ControlsVerticalPosition: true };
        if (isGrounded)
            move.Y = MathF.Max(0, move.Y);
        _offset = Vector3.Lerp(_blendStartOffset, move, blend);

        float size = o.WorldScale.Y;
        ComputeJointMatrices(_model.IsSideViewCharacter ? UpdateFacingAndGetRootMatrix(o, size, seconds)
            : GetRootMatrix(o), time, blend, size, o.WorldPosition.Y, seconds);
        ApplyFloorOffset(isGrounded ? _lowestPointFinder : null, o.WorldPosition.Y, size, blend);
    }

    /// <summary>Starts a blend if the clip has changed or restarted.</summary>
    private void UpdateClip(IClipPlayer? source)
    {
        if (source?.Clip != _clip || source != null && source.StartCount != _clipStartCount)
        {
            _rotations.CopyTo(_blendStartRotations, 0);
            _blendStartOffset = _offset;
            _clip = source?.Clip;
            _clipStartCount = source?.StartCount ?? 0;
            for (int i = 0; i < _tracks.Length; i++)
            {
                // A joint such as "legR" is animated by both its own track and the shared track "leg".
                string name = _model.Joints[i].Name;
                _tracks[i].OwnTrack = _clip?.FindTrack(name);
                _tracks[i].SharedTrack = name[^1] is 'R' or 'L' ? _clip?.FindTrack(name.AsSpan(..^1)) : null;
            }
        }
    }

    private Matrix4x4 GetRootMatrix(SceneObject o)
    {
        Matrix4x4 root = Matrix4x4.CreateTranslation(_offset) * CoordinateSystems.ModelToObjectMatrix * CoordinateSystems.CreateTransformMatrix(o.WorldPosition,
            o.WorldRotation, o.WorldScale) * CoordinateSystems.FlipZ;
        return _weaponTip is { } point && World.Environment.Floor != null ? KeepTipAboveFloor(root, point) : root;
    }

    /// <summary>Rotates a weapon around its grip if its tip would be below the floor (y = 0).</summary>
    private static Matrix4x4 KeepTipAboveFloor(in Matrix4x4 root, Vector3 tip)
    {
        const float clearance = 0.04f;
        Vector3 way = Vector3.Transform(tip, root) - root.Translation;
        float length = way.Length(), lowest = MathF.Min(clearance - root.M42, 0);
        return way.Y < lowest ? RotateFromTo(root, way / length, SetHeight(way, lowest) / length) : root;
    }

    /// <summary>Changes the vertical component of a vector without changing its length or horizontal direction.</summary>
    private static Vector3 SetHeight(Vector3 way, float height)
    {
        Vector3 flat = new(way.X - 1e-4f, 0, way.Z);
        return Vector3.Normalize(flat) * MathF.Sqrt(MathF.Max(way.LengthSquared() - height * height, 0)) + new Vector3(0, height, 0);
    }

    /// <summary>Rotates a transform without moving it, so that the direction <paramref name="from"/> points along <paramref name="to"/>.</summary>
    private static Matrix4x4 RotateFromTo(Matrix4x4 place, Vector3 from, Vector3 to)
    {
        Vector3 axis = Vector3.Cross(from, to), at = place.Translation;
        if (!(axis.LengthSquared() > 1e-10f))
            return place;
        place.Translation = default;
        place *= Matrix4x4.CreateFromAxisAngle(Vector3.Normalize(axis), MathF.Acos(Math.Clamp(Vector3.Dot(from, to), -1, 1)));
        place.Translation = at;
        return place;
    }

    /// <summary>
    /// Returns the root matrix of a side-view character. When the character turns around, it first turns towards the camera and is then mirrored, so that its
    /// front stays visible.
    /// </summary>
    private Matrix4x4 UpdateFacingAndGetRootMatrix(SceneObject o, float size, float seconds)
    {
        float ahead = o.Forward.X, side = MathF.Abs(ahead) < 0.01f ? MathF.CopySign(1, _facing) : MathF.Sign(ahead);
        _facing = _facing == 0 ? side : Math.Clamp(_facing + MathF.Sign(side - _facing) * seconds * 12, -1, 1);
        float yaw = -90 + (90 - TurnTowardsCameraDegrees) * MathF.Abs(_facing);
        return Matrix4x4.CreateTranslation(_offset) * Matrix4x4.CreateScale(size) * Matrix4x4.CreateRotationY(yaw * MathF.PI / 180)
            * Matrix4x4.CreateScale(_facing < 0 ? -1 : 1, 1, 1) * Matrix4x4.CreateTranslation(CoordinateSystems.ToRenderSpace(o.WorldPosition));
    }

    private void ComputeJointMatrices(in Matrix4x4 root, float time, float blend, float size, float floor, float seconds)
    {
        for (int i = 0; i < _jointMatrices.Length; i++)
        {
            ModelJoint joint = _model.Joints[i];
            Quaternion target = GetJointRotation(i, joint, time);
            _rotations[i] = blend < 1 ? Quaternion.Slerp(_blendStartRotations[i], target, blend) : target;
            Matrix4x4 place = Matrix4x4.CreateFromQuaternion(_rotations[i]);
            place.Translation = joint.Position;
            if (_clip is { UsesJointAngles: false } && _tracks[i].OwnTrack is { } track)
            {
                if (track.Scale != null)
                    place = Matrix4x4.CreateScale(Vector3.Abs(Vector3.Transform(track.Scale.Evaluate(time), CoordinateSystems.ModelToObjectMatrix))) * place;
                if (track.Position != null)
                    place.Translation += Vector3.Transform(track.Position.Evaluate(time), CoordinateSystems.ModelToObjectMatrix);
            }
            if (joint.Blinks)
                place = Matrix4x4.CreateScale(1, MathF.Max(_eyeOpenness, 0.1f), 1) * place;
            _jointMatrices[i] = place * (joint.Parent < 0 ? root : _jointMatrices[joint.Parent]);
            if (joint.Sway > 0)
                SimulateSway(i, joint, size, floor - _floorOffset, seconds);
        }
    }

    /// <summary>Returns how far the eyes are open, from 0 (closed) to 1 (fully open). The eyes blink every few seconds.</summary>
    private static float GetEyeOpenness(float time)
    {
        const float intervalSeconds = 3.4f, closingSeconds = 0.07f;
        return MathF.Min(1, MathF.Abs(time % intervalSeconds - closingSeconds) / closingSeconds);
    }

    private Quaternion GetJointRotation(int index, ModelJoint joint, float time)
    {
        Vector3 angles = (_tracks[index].SharedTrack?.Rotation?.Evaluate(time) ?? default) + (_tracks[index].OwnTrack?.Rotation?.Evaluate(time) ?? default);
        if (_clip is not { UsesJointAngles: false })
            return CreateRotationFromJointAngles((joint.Name[^1] == 'L' ? MirrorJointAngles(angles) : angles) + joint.Rotation);
        Quat turn = Quat.FromEuler(new Vec3(angles.X, angles.Y, angles.Z));
        return ModelReader.SwapXZ(turn) * CreateRotationFromJointAngles(joint.Rotation);
    }

    /// <summary>Creates a rotation from joint angles in degrees. The angles are applied in the order bend (x), spread (z), twist (y).</summary>
    internal static Quaternion CreateRotationFromJointAngles(Vector3 angles)
    {
        angles *= MathF.PI / 180;
        return Quaternion.CreateFromAxisAngle(Vector3.UnitY, angles.Y)
            * Quaternion.CreateFromAxisAngle(Vector3.UnitX, -angles.Z)
            * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, angles.X);
    }

    internal static Vector3 MirrorJointAngles(Vector3 angles) => angles * new Vector3(1, -1, -1);

    /// <summary>Simulates gravity and wind for a hair or cloth joint.</summary>
    private void SimulateSway(int index, ModelJoint joint, float size, float floor, float seconds)
    {
        ref SwayState tip = ref _swayStates[index];
        Vector3 origin = _jointMatrices[index].Translation, rest = Vector3.Transform(joint.Tail, _jointMatrices[index]);
        // Prevent hair and cloth from pointing upwards when the character bends down.
        float length = joint.Tail.Length();
        float highest = MathF.Max(joint.Tail.Y, 0.3f * length) * size;
        if (rest.Y - origin.Y > highest)
            rest = origin + SetHeight(rest - origin, highest);
        if (!tip.IsInitialized || Vector3.Distance(tip.Position, rest) > 2 * size)
            tip = new SwayState { Position = rest, IsInitialized = true };
        float steps = MathF.Min(seconds / SwayReferenceStepSeconds, 6);
        Vector3 previousPosition = tip.Position;
        if (steps > 0)
        {
            float gust = MathF.Sin(_elapsedSeconds * 5 - index * 0.9f);
            Vector3 pull = new Vector3(2.4f * gust - 2, 8 * gust - 6, 0) * (SwayReferenceStepSeconds * SwayReferenceStepSeconds * steps * steps * size);
            tip.Position += tip.Velocity * (MathF.Pow(0.86f, steps) * steps) + pull + (rest - tip.Position) * (1 - MathF.Pow(1 - joint.Sway, steps));
            tip.Position.Y = MathF.Max(tip.Position.Y, floor + 0.05f * size);
        }
        Vector3 now = Vector3.Normalize(tip.Position - origin), target = Vector3.Normalize(Vector3.Transform(joint.Tail, _jointMatrices[index]) - origin);
        tip.Position = origin + now * (length * size);
        if (steps > 0)
            tip.Velocity = (tip.Position - previousPosition) / steps;
        _jointMatrices[index] = RotateFromTo(_jointMatrices[index], target, now);
    }

    /// <summary>Moves the model vertically so that its lowest point is at floor height plus the clip's vertical offset.</summary>
    private void ApplyFloorOffset(LowestPointFinder? lowestPointFinder, float floor, float size, float blend)
    {
        float target = lowestPointFinder != null ? floor + _offset.Y * size - lowestPointFinder.GetLowestHeight(_jointMatrices) : 0;
        _floorOffset += (target - _floorOffset) * blend;
        if (_floorOffset == 0)
            return;
        for (int i = 0; i < _jointMatrices.Length; i++)
            _jointMatrices[i].M42 += _floorOffset;
    }
}
