namespace Frameward.Engine;

// Where an object is. World values are computed when somebody asks and kept until something above moves:
// without a viewer nobody asks, and moving costs nothing.
public sealed partial class SceneObject
{
    private Vec3 _at, _rest, _scale = Vec3.One, _worldAt, _worldScale;
    private Quat _turn = Quat.Identity, _worldTurn;

    /// <summary>The world values are out of date. Then those of everything below are too.</summary>
    private bool _moved = true;

    /// <summary>Its place relative to its parent.</summary>
    public Vec3 At
    {
        get => _at;
        set
        {
            _at = value;
            MarkMoved();
        }
    }

    /// <summary>Where the layout of an interface has put it; <see cref="At"/> counts from there.</summary>
    internal Vec3 Rest
    {
        get => _rest;
        set
        {
            if (_rest == value)
                return;
            _rest = value;
            MarkMoved();
        }
    }

    /// <summary>Its rotation relative to its parent.</summary>
    public Quat Turn
    {
        get => _turn;
        set
        {
            _turn = value;
            MarkMoved();
        }
    }

    /// <summary>Its size relative to its parent. A negative number mirrors.</summary>
    public Vec3 Scale
    {
        get => _scale;
        set
        {
            _scale = value;
            MarkMoved();
        }
    }

    /// <summary><see cref="Turn"/> as angles in degrees.</summary>
    public Vec3 Euler
    {
        get => _turn.Euler;
        set => Turn = Quat.FromEuler(value);
    }

    public Vec3 WorldAt
    {
        get
        {
            Locate();
            return _worldAt;
        }
        set
        {
            if (Parent == null)
            {
                At = value - _rest;
                return;
            }
            Parent.Locate();
            At = Divide(Inverse(Parent._worldTurn).Turn(value - Parent._worldAt), Parent._worldScale) - _rest;
        }
    }

    public Quat WorldTurn
    {
        get
        {
            Locate();
            return _worldTurn;
        }
        set
        {
            if (Parent == null)
            {
                Turn = value;
                return;
            }
            Parent.Locate();
            Turn = Mirror(Inverse(Parent._worldTurn) * value, Parent._worldScale);
        }
    }

    public Vec3 WorldEuler
    {
        get => WorldTurn.Euler;
        set => WorldTurn = Quat.FromEuler(value);
    }

    public Vec3 WorldScale
    {
        get
        {
            Locate();
            return _worldScale;
        }
    }

    /// <summary>Its own z axis in the world.</summary>
    public Vec3 Ahead => WorldTurn.Turn(Vec3.Ahead);

    /// <summary>Its own x axis in the world.</summary>
    public Vec3 Right => WorldTurn.Turn(Vec3.Right);

    /// <summary>Its own y axis in the world.</summary>
    public Vec3 Up => WorldTurn.Turn(Vec3.Up);

    /// <summary>To the place of its parent: no distance, no rotation, its size.</summary>
    public void ResetPlace()
    {
        _at = Vec3.Zero;
        _turn = Quat.Identity;
        _scale = Vec3.One;
        MarkMoved();
    }

    private void MarkMoved()
    {
        if (_moved)
            return;
        _moved = true;
        foreach (SceneObject child in _children)
            child.MarkMoved();
    }

    private void Locate()
    {
        if (!_moved)
            return;
        _moved = false;
        if (Parent == null)
        {
            (_worldAt, _worldTurn, _worldScale) = (_rest + _at, _turn, _scale);
            return;
        }
        Parent.Locate();
        _worldScale = Multiply(Parent._worldScale, _scale);
        _worldTurn = Parent._worldTurn * Mirror(_turn, Parent._worldScale);
        _worldAt = Parent._worldAt + Parent._worldTurn.Turn(Multiply(Parent._worldScale, _rest + _at));
    }

    private static Vec3 Multiply(Vec3 a, Vec3 b) => new(a.X * b.X, a.Y * b.Y, a.Z * b.Z);

    private static Vec3 Divide(Vec3 a, Vec3 b) => new(Divide(a.X, b.X), Divide(a.Y, b.Y), Divide(a.Z, b.Z));

    private static float Divide(float a, float b) => b == 0 ? 0 : a / b;

    private static Quat Inverse(Quat q) => new(-q.X, -q.Y, -q.Z, q.W);

    /// <summary>A rotation as it looks inside something mirrored: a left turn becomes a right turn.</summary>
    private static Quat Mirror(Quat q, Vec3 scale)
    {
        if (scale.X >= 0 && scale.Y >= 0 && scale.Z >= 0)
            return q;
        float x = MathF.CopySign(1, scale.X), y = MathF.CopySign(1, scale.Y), z = MathF.CopySign(1, scale.Z);
        return new Quat(q.X * y * z, q.Y * x * z, q.Z * x * y, q.W);
    }
}
