namespace Frameward.Numbers;

// Vector functions: division with rounding, local-to-world conversion, and segment and polygon geometry.
public static partial class FMath
{
    public static FVector2 Divide(FVector2 a, long b) => new((int)Divide(a.x, b), (int)Divide(a.y, b));
    public static FVector3 Divide(FVector3 a, long b) => new((int)Divide(a.x, b), (int)Divide(a.y, b), (int)Divide(a.z, b));
    public static FVector3 Divide(FVector3 a, int b) => new(Divide(a.x, b), Divide(a.y, b), Divide(a.z, b));

    /// <summary>Returns a × m / b, rounded.</summary>
    public static FVector2 Divide(FVector2 a, long m, long b) => new((int)Divide(m * a.x, b), (int)Divide(m * a.y, b));

    /// <summary>Returns a × m / b, rounded.</summary>
    public static FVector3 Divide(FVector3 a, long m, long b) =>
        new((int)Divide(m * a.x, b), (int)Divide(m * a.y, b), (int)Divide(m * a.z, b));

    /// <summary>Converts a point from local to world coordinates. trans is the local origin. The local axes must have a length of 1000.</summary>
    public static FVector3 Transform(FVector3 point, FVector3 axis_x, FVector3 axis_y, FVector3 axis_z, FVector3 trans) =>
        trans + Divide(axis_x * point.x + axis_y * point.y + axis_z * point.z, 1000);

    /// <summary>
    /// Scales a point by scale.x / 1000 and converts it from local to world coordinates. trans is the origin of the local coordinate system. The local axes
    /// must have a length of 1000.
    /// </summary>
    public static FVector3 Transform(
        FVector3 point, FVector3 axis_x, FVector3 axis_y, FVector3 axis_z, FVector3 trans, FVector3 scale)
    {
        long px = scale.x * point.x, py = scale.x * point.y, pz = scale.x * point.z;
        return trans + new FVector3(
            (int)Divide(px * axis_x.x + py * axis_y.x + pz * axis_z.x, 1000000),
            (int)Divide(px * axis_x.y + py * axis_y.y + pz * axis_z.y, 1000000),
            (int)Divide(px * axis_x.z + py * axis_y.z + pz * axis_z.z, 1000000));
    }

    /// <summary>Converts a local point in thousandths of a unit to world coordinates in ten-thousandths of a unit.</summary>
    /// <param name="forward">The direction of the local z axis. Must have a length of 10000.</param>
    /// <param name="trans">The world position of the local origin.</param>
    public static FVector3 Transform(FVector3 point, FVector3 forward, FVector3 trans) =>
        Transform(point, FVector3.Cross(FVector3.up, forward), FVector3.up, forward, trans);

    /// <summary>Multiplies a local point by scale.x / 100 and converts it to world coordinates.</summary>
    /// <param name="forward">The direction of the local z axis. Must have a length of 10000.</param>
    /// <param name="trans">The world position of the local origin.</param>
    public static FVector3 Transform(FVector3 point, FVector3 forward, FVector3 trans, FVector3 scale) =>
        Transform(point, FVector3.Cross(FVector3.up, forward), FVector3.up, forward, trans, scale);

    /// <summary>Computes the coefficients of the line a·x + b·y + c = 0 that contains a segment.</summary>
    public static void SegvecToLinegen(in FVector2 segSrc, in FVector2 segVec, out long a, out long b, out long c)
    {
        a = segVec.y;
        b = -segVec.x;
        c = segVec.x * segSrc.y - segVec.y * segSrc.x;
    }

    /// <summary>Returns whether a point is between the endpoints of a segment. The point must be on the line through both endpoints.</summary>
    public static bool IsPointOnSegment(in FVector2 segSrc, in FVector2 segVec, long x, long y)
    {
        long dx = x - segSrc.x, dy = y - segSrc.y;
        return segVec.x * dx + segVec.y * dy >= 0 && segVec.sqrMagnitudeLong >= dx * dx + dy * dy;
    }

    /// <summary>
    /// Computes the point at which the lines through two segments intersect. Returns whether this point is on both segments, including their endpoints. All
    /// coordinates must be between -32767 and 32767.
    /// </summary>
    public static bool IntersectSegment(
        in FVector2 seg1Src, in FVector2 seg1Vec, in FVector2 seg2Src, in FVector2 seg2Vec, out FVector2 interPoint)
    {
        long det = FVector2.DetLong(seg1Vec, seg2Vec);
        if (det == 0)
        {
            interPoint = FVector2.zero;
            return false;
        }
        long offset1 = seg1Vec.x * seg1Src.y - seg1Vec.y * seg1Src.x;
        long offset2 = seg2Vec.x * seg2Src.y - seg2Vec.y * seg2Src.x;
        long x = Divide(seg2Vec.x * offset1 - seg1Vec.x * offset2, det);
        long y = Divide(seg2Vec.y * offset1 - seg1Vec.y * offset2, det);
        interPoint = new FVector2((int)x, (int)y);
        return IsPointOnSegment(seg1Src, seg1Vec, x, y) && IsPointOnSegment(seg2Src, seg2Vec, x, y);
    }

    /// <summary>Returns whether a point is inside a polygon. Points on the left and lower edges count as inside.</summary>
    public static bool PointInPolygon(in FVector2 pnt, FVector2[]? plg)
    {
        if (plg == null || plg.Length < 3)
            return false;
        bool inside = false;
        FVector2 previous = plg[^1];
        foreach (FVector2 corner in plg)
        {
            if (corner.y <= pnt.y != previous.y <= pnt.y)
            {
                int rise = previous.y - corner.y;
                int side = (previous.x - corner.x) * (pnt.y - corner.y) - (pnt.x - corner.x) * rise;
                if (rise > 0 ? side > 0 : side < 0)
                    inside = !inside;
            }
            previous = corner;
        }
        return inside;
    }

    /// <summary>
    /// Returns whether a moving point hits an edge of a polygon. nearPoint is the first point of impact. projectVec is the remaining movement, projected onto
    /// the edge that was hit.
    /// </summary>
    public static bool SegIntersectPlg(
        in FVector2 segSrc, in FVector2 segVec, FVector2[]? plg, out FVector2 nearPoint, out FVector2 projectVec)
    {
        nearPoint = projectVec = FVector2.zero;
        if (plg == null || plg.Length < 2)
            return false;

        long nearest = -1;
        FVector2 edge = default;
        for (int i = 0; i < plg.Length; i++)
        {
            FVector2 side = plg[(i + 1) % plg.Length] - plg[i];
            if (!IntersectSegment(segSrc, segVec, plg[i], side, out FVector2 point))
                continue;
            long distance = (point - segSrc).sqrMagnitudeLong;
            if (nearest >= 0 && distance >= nearest)
                continue;
            nearest = distance;
            nearPoint = point;
            edge = side;
        }
        if (nearest < 0)
            return false;

        int along = FVector2.Dot(segSrc + segVec - nearPoint, edge);
        if (along < 0)
        {
            along = -along;
            edge = -edge;
        }
        projectVec = Divide(edge, along, edge.sqrMagnitudeLong);
        return true;
    }
}
