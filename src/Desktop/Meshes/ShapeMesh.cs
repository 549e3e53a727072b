/*
 * Generates the triangles of basic shapes on the CPU, without any normals. Create picks a
 * generator by shape kind: balls, lathes and tubes describe rings of points that CreateFromRings
 * joins, boxes are put together from quads, and other kinds copy their given points and faces.
 * MeshBuilder reads the result, merges vertices at equal positions and computes the normals from
 * the winding order, so the generators may repeat vertices but must wind faces outwards.
 */
using System.Numerics;

namespace Frameward.Desktop.Meshes;

/// <summary>The level of detail. Low detail is used for crowds and shadows.</summary>
internal enum DetailLevel { Full, Low }

/// <summary>
/// A triangle mesh of a basic shape. <see cref="VertexPositionsAlongShape"/> contains a value
/// for each vertex, from 0 at one end of the shape to 1 at the other.
/// </summary>
internal sealed class ShapeMesh
{
    /// <summary>
    /// Runs parallel to VertexPositionsAlongShape: both lists must grow together, because a face
    /// corner indexes both.
    /// </summary>
    public readonly List<Vector3> Vertices = [];
    public readonly List<float> VertexPositionsAlongShape = [];
    public readonly List<(int A, int B, int C)> Faces = [];

    /// <summary>
    /// Kinds not listed here are treated as polyhedra, which ignore the detail level.
    /// </summary>
    public static ShapeMesh Create(ModelShape shape, DetailLevel detail) => shape.Kind switch
    {
        ShapeKind.Ball => CreateEllipsoid(shape.Size, shape.Sides, shape.Squareness, detail),
        ShapeKind.Lathe => CreateLathe(shape.Path, shape.Sides, !shape.HasStraightSegments, shape.HasCaps, detail),
        ShapeKind.Tube => CreateTube(shape.Path, shape.Sides, shape.WidthScale, shape.DepthScale, !shape.HasStraightSegments, detail),
        ShapeKind.Box => CreateBox(shape.Size, shape.Bevel, shape.TopScale, detail),
        _ => CreatePolyhedron(shape.Path, shape.Faces),
    };

    /// <summary>Creates an ellipsoid. The higher the boxiness, the closer the shape is to a box.</summary>
    private static ShapeMesh CreateEllipsoid(Vector3 radius, int sides, float boxiness, DetailLevel detail)
    {
        sides = GetSideCountForDetailLevel(sides, detail);
        // Rows include both poles. Twelve sides give 7 rows, 30 degrees of latitude apart, with
        // row 3 on the equator.
        int rows = Math.Max(detail == DetailLevel.Full ? 4 : 3, sides / 2 + 1);
        // An exponent of 1 keeps the ellipsoid. A boxiness of 1 gives 0.2, which pushes sines and
        // cosines towards 1 and so flattens the sides.
        float power = 1 - 0.8f * boxiness;
        // The sign is taken out and put back because a fractional power of a negative number is
        // NaN.
        float ApplyBoxiness(float v) => MathF.Sign(v) * MathF.Pow(MathF.Abs(v), power);
        return CreateFromRings(rows, sides, (row, angle) =>
        {
            float latitude = (row / (float)(rows - 1) - 0.5f) * MathF.PI;
            float latitudeRadius = ApplyBoxiness(MathF.Cos(latitude));
            // The position along the shape uses the plain sine, so it runs from 0 at the top to 1
            // at the bottom whatever the boxiness.
            return (radius * new Vector3(latitudeRadius * ApplyBoxiness(MathF.Cos(angle)), ApplyBoxiness(MathF.Sin(latitude)),
                latitudeRadius * ApplyBoxiness(MathF.Sin(angle))),
                0.5f - MathF.Sin(latitude) / 2);
        });
    }

    /// <summary>Creates a shape by rotating a profile around the vertical axis. The profile consists of (radius, height) pairs from bottom to top.</summary>
    private static ShapeMesh CreateLathe(Vector4[] profile, int sides, bool isSmooth, bool isClosed, DetailLevel detail)
    {
        List<Vector4> curve = CreateSmoothCurve(profile, isSmooth && detail == DetailLevel.Full ? 2 : 1);
        // A cap is an extra ring of radius 0 at the same height, which makes a flat disc. An end
        // that already has radius 0 needs none.
        if (isClosed && curve[0].X > 0)
            curve.Insert(0, curve[0] with { X = 0 });
        if (isClosed && curve[^1].X > 0)
            curve.Add(curve[^1] with { X = 0 });
        // Relies on the profile running from bottom to top, as the winding in CreateFromRings does
        // too. The minimum span avoids a division by zero for a flat disc.
        float low = curve[0].Y, high = curve[^1].Y, span = MathF.Max(high - low, 1e-4f);
        return CreateFromRings(curve.Count, GetSideCountForDetailLevel(sides, detail), (row, angle) =>
        {
            Vector4 p = curve[row];
            return (new Vector3(p.X * MathF.Cos(angle), p.Y, p.X * MathF.Sin(angle)), (high - p.Y) / span);
        });
    }

    /// <summary>Creates a tube along a path of (x, y, z, radius) points. The ends are rounded if their radius is above 0.</summary>
    private static ShapeMesh CreateTube(Vector4[] path, int sides, float widthScale, float depthScale, bool isSmooth, DetailLevel detail)
    {
        List<Vector4> curve = CreateSmoothCurve(path, !isSmooth ? 1 : detail == DetailLevel.Full ? 3 : 1);
        var rings = new List<Ring>();
        for (int i = 0; i < curve.Count; i++)
        {
            // The direction at a point runs from its previous to its next neighbour, so rings tilt
            // halfway at a bend. At the ends the point itself replaces the missing neighbour.
            Vector3 ahead = GetPosition(curve[Math.Min(i + 1, curve.Count - 1)]), behind = GetPosition(curve[Math.Max(i - 1, 0)]);
            rings.Add(new Ring(GetPosition(curve[i]), NormalizeOrUp(ahead - behind), curve[i].W, i / (float)Math.Max(1, curve.Count - 1)));
        }
        // The start cap comes first and inserts rings, so the index of the last ring must be read
        // again afterwards.
        AddRoundedCap(rings, 0, -1, detail);
        AddRoundedCap(rings, rings.Count - 1, 1, detail);
        return CreateFromRings(rings.Count, GetSideCountForDetailLevel(sides, detail), (row, angle) =>
        {
            Ring ring = rings[row];
            // The cross product needs a hint that is not nearly parallel to the direction, or it
            // would vanish. The order of both products keeps the turning sense that
            // CreateFromRings expects: for a tube going up, across is +X and side is +Z.
            Vector3 hint = MathF.Abs(ring.Direction.Z) > 0.9f ? Vector3.UnitX : Vector3.UnitZ;
            Vector3 across = NormalizeOrUp(Vector3.Cross(ring.Direction, hint)), side = Vector3.Cross(across, ring.Direction);
            return (ring.Center + ring.Radius * (across * (MathF.Cos(angle) * widthScale) + side * (MathF.Sin(angle) * depthScale)), ring.FractionAlongShape);
        });

        static Vector3 GetPosition(Vector4 p) => new(p.X, p.Y, p.Z);
    }

    /// <summary>Creates a box with bevelled edges. The taper scales the top face.</summary>
    private static ShapeMesh CreateBox(Vector3 size, float bevel, float taper, DetailLevel detail)
    {
        var mesh = new ShapeMesh();
        Vector3 half = size / 2;
        // Limits the bevel to 90% of the smallest half size, so the flat faces never vanish: a box
        // 0.2 high gets at most 0.09.
        bevel = MathF.Min(bevel, MathF.Min(half.X, MathF.Min(half.Y, half.Z)) * 0.9f);
        if (detail == DetailLevel.Low)
            bevel = 0;
        ReadOnlySpan<int> signs = [-1, 1];
        // Each pass adds three of the six faces. With a bevel, the inner loops add the 12 edge
        // strips and the 8 corner triangles that fill the gaps between them.
        foreach (int a in signs)
        {
            AddQuad(AddCorner(a, -1, -1, 0), AddCorner(a, 1, -1, 0), AddCorner(a, 1, 1, 0), AddCorner(a, -1, 1, 0));
            AddQuad(AddCorner(-1, a, -1, 1), AddCorner(1, a, -1, 1), AddCorner(1, a, 1, 1), AddCorner(-1, a, 1, 1));
            AddQuad(AddCorner(-1, -1, a, 2), AddCorner(1, -1, a, 2), AddCorner(1, 1, a, 2), AddCorner(-1, 1, a, 2));
            if (bevel <= 0)
                continue;
            foreach (int b in signs)
            {
                AddQuad(AddCorner(a, b, -1, 0), AddCorner(a, b, 1, 0), AddCorner(a, b, 1, 1), AddCorner(a, b, -1, 1));
                AddQuad(AddCorner(a, -1, b, 0), AddCorner(a, 1, b, 0), AddCorner(a, 1, b, 2), AddCorner(a, -1, b, 2));
                AddQuad(AddCorner(-1, a, b, 1), AddCorner(1, a, b, 1), AddCorner(1, a, b, 2), AddCorner(-1, a, b, 2));
                foreach (int c in signs)
                    mesh.AddOutwardFace(AddCorner(a, b, c, 0), AddCorner(a, b, c, 1), AddCorner(a, b, c, 2));
            }
        }
        return mesh;

        // A bevelled corner consists of three points, one on each adjoining face. x, y and z are
        // signs that select the corner, and axis (0, 1 or 2) selects the face.
        int AddCorner(int x, int y, int z, int axis)
        {
            Vector3 inner = new(x * (half.X - bevel), y * (half.Y - bevel), z * (half.Z - bevel));
            inner += bevel * (axis == 0 ? new Vector3(x, 0, 0) : axis == 1 ? new Vector3(0, y, 0) : new Vector3(0, 0, z));
            // up runs from -0.5 at the bottom to 0.5 at the top, so the width scale goes from 1 to
            // the taper. A taper of 0.5 gives 0.75 at half height.
            float up = size.Y > 0 ? inner.Y / size.Y : 0, narrow = 1 + (taper - 1) * (up + 0.5f);
            mesh.Vertices.Add(inner * new Vector3(narrow, 1, narrow));
            mesh.VertexPositionsAlongShape.Add(0.5f - up);
            return mesh.Vertices.Count - 1;
        }

        void AddQuad(int a, int b, int c, int d)
        {
            mesh.AddOutwardFace(a, b, c);
            mesh.AddOutwardFace(a, c, d);
        }
    }

    /// <summary>Creates a mesh from the given vertices and triangles.</summary>
    private static ShapeMesh CreatePolyhedron(Vector4[] points, (int A, int B, int C)[] faces)
    {
        var mesh = new ShapeMesh();
        float high = points.Max(p => p.Y), span = MathF.Max(high - points.Min(p => p.Y), 1e-4f);
        foreach (Vector4 p in points)
        {
            mesh.Vertices.Add(new Vector3(p.X, p.Y, p.Z));
            mesh.VertexPositionsAlongShape.Add((high - p.Y) / span);
        }
        // The faces keep their given winding, so the model data must already list them facing
        // outwards.
        mesh.Faces.AddRange(faces);
        return mesh;
    }

    private readonly record struct Ring(Vector3 Center, Vector3 Direction, float Radius, float FractionAlongShape);

    /// <summary>
    /// Swaps two corners if the normal points towards the origin. This lets the box code list
    /// corners in either direction around a face, but it works only for convex shapes around the
    /// origin.
    /// </summary>
    private void AddOutwardFace(int a, int b, int c)
    {
        Vector3 pa = Vertices[a], pb = Vertices[b], pc = Vertices[c];
        bool outward = Vector3.Dot(Vector3.Cross(pb - pa, pc - pa), pa + pb + pc) > 0;
        Faces.Add(outward ? (a, b, c) : (a, c, b));
    }

    /// <summary>
    /// Low detail halves the sides but never goes below 4: 12 becomes 6, and 7 becomes 4. Counts up
    /// to 4 stay as they are.
    /// </summary>
    private static int GetSideCountForDetailLevel(int sides, DetailLevel detail) => detail == DetailLevel.Full || sides <= 4 ? sides : Math.Max(4, sides / 2);

    private static void AddRoundedCap(List<Ring> rings, int end, int direction, DetailLevel detail)
    {
        // The copy stays valid while rings are inserted. Its fraction is passed on, so the cap
        // keeps the colour and joint position of its end.
        Ring last = rings[end];
        if (last.Radius < 0.002f)
            return;
        // Angles on a quarter circle, from the rim to the tip. For a radius of 0.1, 0.9 gives a
        // ring of radius 0.062 moved out by 0.078, and the right angle closes the cap at 0.1.
        ReadOnlySpan<float> angles = detail == DetailLevel.Full ? [0.9f, MathF.PI / 2] : [MathF.PI / 2];
        foreach (float angle in angles)
        {
            Vector3 center = last.Center + last.Direction * (direction * last.Radius * MathF.Sin(angle));
            // Each new ring goes outside the previous one, which keeps the list ordered from start
            // to end.
            rings.Insert(direction > 0 ? rings.Count : 0, last with { Center = center, Radius = last.Radius * MathF.Cos(angle) });
        }
    }

    private static ShapeMesh CreateFromRings(int rows, int sides, Func<int, float, (Vector3, float)> point)
    {
        var mesh = new ShapeMesh();
        for (int row = 0; row < rows; row++)
            for (int side = 0; side < sides; side++)
            {
                var (at, blend) = point(row, side * MathF.Tau / sides);
                mesh.Vertices.Add(at);
                mesh.VertexPositionsAlongShape.Add(blend);
            }
        for (int row = 0; row + 1 < rows; row++)
            for (int side = 0; side < sides; side++)
            {
                // The modulo joins the last side to the first. With 6 sides, row 1 and side 5 give
                // a = 11 and b = 6. The winding faces outwards if the rows go up and the angle
                // turns from +X to +Z.
                int next = (side + 1) % sides, a = row * sides + side, b = row * sides + next;
                mesh.Faces.Add((a, a + sides, b));
                mesh.Faces.Add((a + sides, b + sides, b));
            }
        return mesh;
    }

    /// <summary>Returns a smooth curve through the given points, with the given number of steps per segment.</summary>
    private static List<Vector4> CreateSmoothCurve(Vector4[] points, int steps)
    {
        var curve = new List<Vector4>();
        // Two points define only a straight line, so extra steps would add rings without changing
        // the shape.
        if (points.Length == 2)
            steps = 1;
        for (int i = 0; i + 1 < points.Length; i++)
        {
            // The first and last points stand in for their missing neighbours.
            Vector4 a = points[Math.Max(i - 1, 0)], b = points[i], c = points[i + 1], d = points[Math.Min(i + 2, points.Length - 1)];
            for (int s = 0; s < steps; s++)
            {
                float t = s / (float)steps;
                curve.Add(Spline.CatmullRom(a, b, c, d, t));
            }
        }
        // t stays below 1, so the final point is added here. Four points with 3 steps give 3 * 3 +
        // 1 = 10 points.
        curve.Add(points[^1]);
        return curve;
    }

    /// <summary>
    /// Coinciding path points give a zero vector, which would normalise to NaN.
    /// </summary>
    private static Vector3 NormalizeOrUp(Vector3 v) => v.LengthSquared() > 1e-12f ? Vector3.Normalize(v) : Vector3.UnitY;
}
