/*
 * Turns patches of triangles into one indexed mesh with smooth or hard edges. Each call of Add
 * transforms a patch, finds points that share a place, computes normals from the faces around them
 * and appends the result to shared vertex and index lists. Vertices are shared within a patch, but
 * not between patches. Build then copies the lists into a mesh and uploads it, without clearing
 * them.
 */
using System.Numerics;
using Frameward.Desktop.Drawing;
using Raylib_cs;

namespace Frameward.Desktop.Shapes;

/// <summary>What a patch is painted with. Glow 1 shines by itself, glow below 0 is polished metal.</summary>
internal readonly record struct Coat(Color Color, Color Fade, float Glow = 0);

/// <summary>
/// Collects patches into one mesh. Edges sharper than the crease angle stay hard; coarse meshes have no hard edges, because
/// each of those costs corners. The second texture coordinate holds (joint, glow), the tangent the direction in which the outline grows.
/// </summary>
internal sealed class MeshBuilder(Detail detail)
{
    /// <summary>
    /// This is the cosine of the largest angle between faces that are smoothed together, about 52
    /// degrees. The dot product of two unit normals cannot fall below -1, so -2 smooths across all
    /// edges.
    /// </summary>
    private readonly float _crease = detail == Detail.Full ? 0.62f : -2;

    /// <summary>Vertices are numbered in 16 bits.</summary>
    private const int Most = ushort.MaxValue;

    private readonly record struct Vertex(Vector3 At, Vector3 Normal, Vector3 Outline, Color Color, Vector2 Extra);

    /// <summary>
    /// Weighted is the cross product before normalising. Its length is twice the area of the
    /// triangle, so large faces count for more in the summed normals.
    /// </summary>
    private readonly record struct Face(int A, int B, int C, Vector3 Normal, Vector3 Weighted);

    private readonly List<Vertex> _vertices = [];
    private readonly List<ushort> _indices = [];

    /// <summary>Adds a patch; false when the mesh is full. Bends pass its further parts on to other joints.</summary>
    public bool Add(Patch patch, Matrix4x4 place, Coat coat, int joint, IReadOnlyList<ShapeBend> bends)
    {
        // Assumes the worst case, in which no corners share a vertex. Checking before anything is
        // appended means that a rejected patch leaves the builder unchanged.
        if (_vertices.Count + patch.Faces.Count * 3 > Most)
            return false;
        var points = new Vector3[patch.Points.Count];
        var spot = new int[points.Length];
        var spots = new Dictionary<(int, int, int), int>();
        for (int i = 0; i < points.Length; i++)
        {
            Vector3 p = points[i] = Vector3.Transform(patch.Points[i], place);
            // Points that round to the same cell of 1/2000 unit count as one spot, so X values of
            // 0.1 and 0.1001 both give 200. This closes seams where a patch repeats a point.
            var key = ((int)MathF.Round(p.X * 2000), (int)MathF.Round(p.Y * 2000), (int)MathF.Round(p.Z * 2000));
            if (!spots.TryGetValue(key, out spot[i]))
                spots[key] = spot[i] = spots.Count;
        }

        List<Face> faces = Faces(patch, points, place.GetDeterminant() < 0);
        var around = new List<int>[spots.Count];
        for (int i = 0; i < around.Length; i++)
            around[i] = [];
        for (int i = 0; i < faces.Count; i++)
        {
            around[spot[faces[i].A]].Add(i);
            around[spot[faces[i].B]].Add(i);
            around[spot[faces[i].C]].Add(i);
        }

        var known = new Dictionary<(int, int, int, int), ushort>();
        foreach (Face face in faces)
            foreach (int corner in (ReadOnlySpan<int>)[face.A, face.B, face.C])
            {
                Vector3 normal = default, outline = default;
                foreach (int near in around[spot[corner]])
                {
                    // The outline ignores the crease angle, so the vertices on both sides of a
                    // hard edge grow in the same direction and the outline does not tear open.
                    outline += faces[near].Weighted;
                    if (Vector3.Dot(faces[near].Normal, face.Normal) > _crease)
                        normal += faces[near].Weighted;
                }
                // The sum can cancel out where opposite faces meet.
                normal = normal.Length() > 1e-9f ? Vector3.Normalize(normal) : face.Normal;
                // Corners share a vertex if they have the same spot and nearly the same normal. A
                // component of 0.71 is stored as 35.
                var key = (spot[corner], (int)(normal.X * 50), (int)(normal.Y * 50), (int)(normal.Z * 50));
                if (!known.TryGetValue(key, out ushort index))
                {
                    known[key] = index = (ushort)_vertices.Count;
                    outline = outline.Length() > 1e-9f ? Vector3.Normalize(outline) : normal;
                    Color color = Colors.Mix(coat.Color, coat.Fade, patch.Blend[corner]);
                    var (on, shift) = (joint, Vector3.Zero);
                    // The last matching bend wins and its offset replaces the earlier one, so
                    // bends must be sorted by From. With bends from 0.3 and 0.7, a blend of 0.5
                    // uses the first and 0.8 the second.
                    foreach (ShapeBend bend in bends)
                        if (patch.Blend[corner] >= bend.From)
                            (on, shift) = (bend.Joint, bend.Offset);
                    _vertices.Add(new Vertex(points[corner] - shift, normal, outline, color, new Vector2(on, coat.Glow)));
                }
                _indices.Add(index);
            }
        return true;
    }

    public Mesh Build()
    {
        var mesh = new Mesh(_vertices.Count, _indices.Count / 3);
        mesh.AllocVertices();
        mesh.AllocNormals();
        mesh.AllocTangents();
        mesh.AllocColors();
        mesh.AllocTexCoords2();
        mesh.AllocIndices();
        // These spans point into the mesh's own memory, so they need the allocations above and
        // must be filled before the upload.
        Span<Vector3> at = mesh.VerticesAs<Vector3>(), normals = mesh.NormalsAs<Vector3>();
        Span<Vector4> tangents = mesh.TangentsAs<Vector4>();
        Span<Color> colors = mesh.ColorsAs<Color>();
        Span<Vector2> extra = mesh.TexCoords2As<Vector2>();
        for (int i = 0; i < _vertices.Count; i++)
        {
            Vertex v = _vertices[i];
            (at[i], normals[i], tangents[i], colors[i], extra[i]) = (v.At, v.Normal, new Vector4(v.Outline, 0), v.Color, v.Extra);
        }
        _indices.CopyTo(mesh.IndicesAs<ushort>());
        Raylib.UploadMesh(ref mesh, false);
        return mesh;
    }

    /// <summary>
    /// A mirroring transform reverses the winding, so two corners are swapped to keep the normals
    /// facing outwards. Triangles without area are dropped, because they have no direction to
    /// normalise.
    /// </summary>
    private static List<Face> Faces(Patch patch, Vector3[] points, bool mirrored)
    {
        var faces = new List<Face>(patch.Faces.Count);
        foreach (var (a, b, c) in patch.Faces)
        {
            var (second, third) = mirrored ? (c, b) : (b, c);
            Vector3 cross = Vector3.Cross(points[second] - points[a], points[third] - points[a]);
            if (cross.Length() > 1e-9f)
                faces.Add(new Face(a, second, third, Vector3.Normalize(cross), cross));
        }
        return faces;
    }
}
