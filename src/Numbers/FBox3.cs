namespace Frameward.Numbers;

/// <summary>
/// An axis-aligned box with fixed-point coordinates, used for hit detection. Points on its faces are inside. If all coordinates are 0, the box is invalid.
/// </summary>
public struct FBox3
{
    public FVector3 _min;
    public FVector3 _max;

    public FBox3(FBox box, int minZ, int maxZ)
    {
        _min = new FVector3(box._min.x, box._min.y, minZ);
        _max = new FVector3(box._max.x, box._max.y, maxZ);
    }

    public FBox3(FVector3 center, FVector3 size)
    {
        FVector3 half = size / 2f;
        _min = center - half;
        _max = center + half;
    }

    public void Set(FVector3 min, FVector3 max)
    {
        _min = min;
        _max = max;
    }

    public void Copy(in FBox3 box) => this = box;
    public void SetInvalid() => this = default;
    public readonly bool IsValid => _min != FVector3.zero || _max != FVector3.zero;

    /// <summary>Makes the box empty, so that it can be extended with <see cref="Merge"/>. Only works for coordinates from -99999 to 99999.</summary>
    public void Reset() => Set(new FVector3(99999, 99999, 99999), new FVector3(-99999, -99999, -99999));

    public readonly bool IsEmpty => _max.x < _min.x || _max.y < _min.y || _max.z < _min.z;
    public readonly FVector3 GetCenter() => new((_min.x + _max.x) / 2, (_min.y + _max.y) / 2, (_min.z + _max.z) / 2);
    public readonly FVector3 GetSize() => _max - _min;

    /// <summary>Returns whether the boxes overlap or touch.</summary>
    public readonly bool Intersects(in FBox3 aabb) =>
        aabb._max.x >= _min.x && _max.x >= aabb._min.x &&
        aabb._max.y >= _min.y && _max.y >= aabb._min.y &&
        aabb._max.z >= _min.z && _max.z >= aabb._min.z;

    /// <summary>Computes the overlap of two boxes. If they do not overlap, the result is an empty box.</summary>
    public readonly void GetIntersects(in FBox3 aabb, out FBox3 rkOut)
    {
        rkOut._min = ComponentMax(_min, aabb._min);
        rkOut._max = ComponentMin(_max, aabb._max);
    }

    public readonly bool ContainPoint(in FVector3 point) =>
        _min.x <= point.x && point.x <= _max.x &&
        _min.y <= point.y && point.y <= _max.y &&
        _min.z <= point.z && point.z <= _max.z;

    /// <summary>Extends this box to include another one.</summary>
    public void Merge(in FBox3 box) => Set(ComponentMin(_min, box._min), ComponentMax(_max, box._max));

    /// <summary>Sets this box to rkBox, mirrored along x if bNegX is true, then scaled, and then moved by (x, y, z).</summary>
    public void Offset(in FBox3 rkBox, FInt x, FInt y, FInt z, FFactor scale, bool bNegX)
    {
        int left = bNegX ? -rkBox._max.x : rkBox._min.x, right = bNegX ? -rkBox._min.x : rkBox._max.x;
        var place = new FVector3(x.i, y.i, z.i);
        FVector3 min = new(left, rkBox._min.y, rkBox._min.z), max = new(right, rkBox._max.y, rkBox._max.z);

        // For speed, skip the scaling in the common case where the scale is 1.
        if (scale.nom != scale.den || scale.IsZero)
            (min, max) = (min * scale, max * scale);
        Set(place + min, place + max);
    }

    /// <summary>Sets this box to a scaled copy of rkBox, offset by (x, y, z).</summary>
    /// <param name="faceDisScale">Scales the size along x by moving only the front face (the side that the owner faces).</param>
    /// <param name="forwardScale">Scales the size along x around the centre of the box.</param>
    /// <param name="sideScale">Scales the size along z around the centre of the box.</param>
    /// <param name="bNegX">Whether the owner faces -x, which mirrors the box.</param>
    public void OffsetWithAttrScale(
        in FBox3 rkBox, int x, int y, int z, FFactor faceDisScale, FFactor forwardScale, FFactor sideScale, bool bNegX)
    {
        int width = rkBox._max.x - rkBox._min.x, depth = rkBox._max.z - rkBox._min.z;
        int forward = GetLengthIncrease(forwardScale, width / 2);
        int face = GetLengthIncrease(faceDisScale, width);
        int side = GetLengthIncrease(sideScale, depth / 2);

        int left = bNegX ? x - rkBox._max.x - forward - face : x + rkBox._min.x - forward;
        int right = bNegX ? x - rkBox._min.x + forward : x + rkBox._max.x + forward + face;
        _min = new FVector3(left, y + rkBox._min.y, z + rkBox._min.z - side);
        _max = new FVector3(right, y + rkBox._max.y, z + rkBox._max.z + side);
    }

    private static int GetLengthIncrease(FFactor scale, int length)
    {
        if (scale.nom == scale.den)
            return 0; // almost always the case, and much faster than subtracting fractions
        return length * (scale - FFactor.one);
    }

    public readonly void Print() =>
        NumbersLog.Info?.Invoke($"({_min.x},{_min.y},{_min.z}) ({_max.x},{_max.y},{_max.z})");

    public static int MAX(int f1, int f2) => FMath.Max(f1, f2);
    public static int MIN(int f1, int f2) => FMath.Min(f1, f2);

    private static FVector3 ComponentMin(FVector3 a, FVector3 b) => new(MIN(a.x, b.x), MIN(a.y, b.y), MIN(a.z, b.z));
    private static FVector3 ComponentMax(FVector3 a, FVector3 b) => new(MAX(a.x, b.x), MAX(a.y, b.y), MAX(a.z, b.z));
}
