namespace Frameward.Engine;

// The transform of an object. World-space values are computed lazily and cached.
public sealed partial class SceneObject
{
    private Vec3 _position, _layoutPosition, _scale = Vec3.One, _worldPosition, _worldScale;
    private Quat _rotation = Quat.Identity, _worldRotation;

    /// <summary>Whether the cached world transform is outdated. If so, the world transforms of all children are outdated as well.</summary>
    private bool _isTransformDirty = true;

    /// <summary>The position relative to the parent.</summary>
    public Vec3 Position
    {
        get => _position;
        set
        {
            _position = value;
            MarkTransformDirty();
        }
    }

    /// <summary>The position computed by the UI layout, to which <see cref="Position"/> is added.</summary>
    internal Vec3 LayoutPosition
    {
        get => _layoutPosition;
        set
        {
            if (_layoutPosition == value)
                return;
            _layoutPosition = value;
            MarkTransformDirty();
        }
    }

    /// <summary>The rotation relative to the parent.</summary>
    public Quat Rotation
    {
        get => _rotation;
        set
        {
            _rotation = value;
            MarkTransformDirty();
        }
    }

    /// <summary>The scale relative to the parent. Negative values mirror the object.</summary>
    public Vec3 Scale
    {
        get => _scale;
        set
        {
            _scale = value;
            MarkTransformDirty();
        }
    }

    /// <summary>The <see cref="Rotation"/> as Euler angles in degrees.</summary>
    public Vec3 EulerAngles
    {
        get => _rotation.EulerAngles;
        set => Rotation = Quat.FromEuler(value);
    }

    public Vec3 WorldPosition
    {
        get
        {
            UpdateWorldTransform();
            return _worldPosition;
        }
        set
        {
            if (Parent == null)
            {
                Position = value - _layoutPosition;
                return;
            }
            Parent.UpdateWorldTransform();
            Position = Divide(Inverse(Parent._worldRotation).Rotate(value - Parent._worldPosition), Parent._worldScale) - _layoutPosition;
        }
    }

    public Quat WorldRotation
    {
        get
        {
            UpdateWorldTransform();
            return _worldRotation;
        }
        set
        {
            if (Parent == null)
            {
                Rotation = value;
                return;
            }
            Parent.UpdateWorldTransform();
            Rotation = MirrorRotation(Inverse(Parent._worldRotation) * value, Parent._worldScale);
        }
    }

    public Vec3 WorldEulerAngles
    {
        get => WorldRotation.EulerAngles;
        set => WorldRotation = Quat.FromEuler(value);
    }

    public Vec3 WorldScale
    {
        get
        {
            UpdateWorldTransform();
            return _worldScale;
        }
    }

    /// <summary>The direction of the object's z axis in world space.</summary>
    public Vec3 Forward => WorldRotation.Rotate(Vec3.Forward);

    /// <summary>The direction of the object's x axis in world space.</summary>
    public Vec3 Right => WorldRotation.Rotate(Vec3.Right);

    /// <summary>The direction of the object's y axis in world space.</summary>
    public Vec3 Up => WorldRotation.Rotate(Vec3.Up);

    /// <summary>Resets position, rotation and scale, so that the object is aligned with its parent.</summary>
    public void ResetTransform()
    {
        _position = Vec3.Zero;
        _rotation = Quat.Identity;
        _scale = Vec3.One;
        MarkTransformDirty();
    }

    private void MarkTransformDirty()
    {
        if (_isTransformDirty)
            return;
        _isTransformDirty = true;
        foreach (SceneObject child in _children)
            child.MarkTransformDirty();
    }

    private void UpdateWorldTransform()
    {
        if (!_isTransformDirty)
            return;
        _isTransformDirty = false;
        if (Parent == null)
        {
            (_worldPosition, _worldRotation, _worldScale) = (_layoutPosition + _position, _rotation, _scale);
            return;
        }
        Parent.UpdateWorldTransform();
        _worldScale = Multiply(Parent._worldScale, _scale);
        _worldRotation = Parent._worldRotation * MirrorRotation(_rotation, Parent._worldScale);
        _worldPosition = Parent._worldPosition + Parent._worldRotation.Rotate(Multiply(Parent._worldScale, _layoutPosition + _position));
    }

    private static Vec3 Multiply(Vec3 a, Vec3 b) => new(a.X * b.X, a.Y * b.Y, a.Z * b.Z);

    private static Vec3 Divide(Vec3 a, Vec3 b) => new(Divide(a.X, b.X), Divide(a.Y, b.Y), Divide(a.Z, b.Z));

    private static float Divide(float a, float b) => b == 0 ? 0 : a / b;

    private static Quat Inverse(Quat q) => new(-q.X, -q.Y, -q.Z, q.W);

    /// <summary>Mirrors a rotation along every axis whose scale is negative.</summary>
    private static Quat MirrorRotation(Quat q, Vec3 scale)
    {
        if (scale.X >= 0 && scale.Y >= 0 && scale.Z >= 0)
            return q;
        float x = MathF.CopySign(1, scale.X), y = MathF.CopySign(1, scale.Y), z = MathF.CopySign(1, scale.Z);
        return new Quat(q.X * y * z, q.Y * x * z, q.Z * x * y, q.W);
    }
}
