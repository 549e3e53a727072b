namespace Frameward.Numbers;

/// <summary>
/// An axis-aligned rectangle with fixed-point coordinates. Points on its edges are inside. If all coordinates are 0, the rectangle is invalid.
/// </summary>
public struct FBox
{
    public FVector2 _min;
    public FVector2 _max;

    public void Set(FVector2 min, FVector2 max)
    {
        _min = min;
        _max = max;
    }

    public readonly bool IsValide => _min != FVector2.zero || _max != FVector2.zero;

    /// <summary>
    /// Resets the box to an empty state, so that it can be extended with <see cref="Merge"/>. Only works if all merged coordinates are between -99999 and
    /// 99999.
    /// </summary>
    public void Reset() => Set(new FVector2(99999, 99999), new FVector2(-99999, -99999));

    public readonly bool IsEmpty => _max.x < _min.x || _max.y < _min.y;
    public readonly FVector2 GetCenter() => new((_min.x + _max.x) / 2, (_min.y + _max.y) / 2);
    public readonly FVector2 GetOffest() => GetCenter();
    public readonly FVector2 GetSize() => _max - _min;

    /// <summary>Returns whether the boxes overlap or touch.</summary>
    public readonly bool Intersects(in FBox aabb) =>
        aabb._max.x >= _min.x && _max.x >= aabb._min.x &&
        aabb._max.y >= _min.y && _max.y >= aabb._min.y;

    /// <summary>Computes the overlap of two boxes. If they do not overlap, the result is an empty box.</summary>
    public readonly void GetIntersects(in FBox aabb, out FBox rkOut)
    {
        rkOut._min = FVector2.Max(_min, aabb._min);
        rkOut._max = FVector2.Min(_max, aabb._max);
    }

    public readonly bool ContainPoint(in FVector2 point) =>
        _min.x <= point.x && point.x <= _max.x && _min.y <= point.y && point.y <= _max.y;

    /// <summary>Extends this box to include another one.</summary>
    public void Merge(in FBox box) => Set(FVector2.Min(_min, box._min), FVector2.Max(_max, box._max));

    /// <summary>Sets this box to rkBox, mirrored along x if bNegX is true, then scaled, and then moved by (x, y).</summary>
    public void Offset(in FBox rkBox, FInt x, FInt y, FFactor scale, bool bNegX)
    {
        int left = bNegX ? -rkBox._max.x : rkBox._min.x, right = bNegX ? -rkBox._min.x : rkBox._max.x;
        var place = new FVector2(x.i, y.i);
        Set(place + new FVector2(left, rkBox._min.y) * scale, place + new FVector2(right, rkBox._max.y) * scale);
    }

    public readonly void Print() => NumbersLog.Info?.Invoke($"({_min.x},{_min.y}) ({_max.x},{_max.y})");
}
