/*
 * Collects transformed shapes into shared vertex and index lists and turns them into one raylib
 * mesh. Each call of Add joins corners by position, derives smooth or creased normals from the
 * neighbouring faces, and appends only the distinct vertices. Call Add once per shape and then
 * Build, which copies the lists into the mesh's own memory and uploads it, so it needs an open
 * window. Shapes never share vertices with each other, because the lookup tables live only during
 * one Add.
 */
using System.Numerics;
using Frameward.Desktop.Rendering;
using Raylib_cs;

namespace Frameward.Desktop.Meshes;

/// <summary>The gradient colours and the glow of a shape. A negative glow makes it look like polished metal.</summary>
internal readonly record struct SurfaceMaterial(Color Color, Color EndColor, float GlowOrMetalness = 0);

/// <summary>Combines shapes into one mesh. The second UV set stores the joint index and the glow, and the tangent stores the outline direction.</summary>
internal sealed class MeshBuilder(DetailLevel detail)
{
    /// <summary>
    /// Two faces are shaded smoothly across their edge if the dot product of their normals exceeds
    /// this: 0.62 is an angle of about 52 degrees. Dot products of unit vectors stay near -1 or
    /// above, so -2 smooths all edges at low detail.
    /// </summary>
    private readonly float _creaseCosineThreshold = detail == DetailLevel.Full ? 0.62f : -2;

    /// <summary>The limit of 16-bit indices.</summary>
    private const int MaxVertices = ushort.MaxValue;

    private readonly record struct Vertex(Vector3 Position, Vector3 Normal, Vector3 OutlineDirection, Color Color, Vector2 JointAndGlow);

    /// <summary>
    /// WeightedNormal is the raw cross product. Its length is twice the triangle's area, so large
    /// faces pull an averaged normal more than small ones.
    /// </summary>
    private readonly record struct Face(int A, int B, int C, Vector3 Normal, Vector3 WeightedNormal);

    private readonly List<Vertex> _vertices = [];
    private readonly List<ushort> _indices = [];

    /// <summary>Adds a shape to the mesh and attaches it to a joint. Returns false if the mesh would have too many vertices.</summary>
    public bool Add(ShapeMesh shapeMesh, Matrix4x4 transform, SurfaceMaterial material, int joint, IReadOnlyList<TubeSection> bends)
    {
        // Assumes the worst case of three new vertices per face, before anything is changed. A
        // refused shape therefore leaves the builder as it was, and the cast to ushort below
        // cannot overflow.
        if (_vertices.Count + shapeMesh.Faces.Count * 3 > MaxVertices)
            return false;
        var points = new Vector3[shapeMesh.Vertices.Count];
        var positionIndices = new int[points.Length];
        var indicesByPosition = new Dictionary<(int, int, int), int>();
        for (int i = 0; i < points.Length; i++)
        {
            Vector3 p = points[i] = Vector3.Transform(shapeMesh.Vertices[i], transform);
            // Snaps positions to a grid of 1/2000 unit, so corners that differ only by rounding
            // count as one point: 0.1 and 0.1002 both give 200. This finds neighbouring faces
            // across seams where the shape has duplicate vertices.
            var key = ((int)MathF.Round(p.X * 2000), (int)MathF.Round(p.Y * 2000), (int)MathF.Round(p.Z * 2000));
            if (!indicesByPosition.TryGetValue(key, out positionIndices[i]))
                indicesByPosition[key] = positionIndices[i] = indicesByPosition.Count;
        }

        // A negative determinant means that the transform mirrors the shape, which would turn its
        // triangles inside out.
        List<Face> faces = BuildFaces(shapeMesh, points, transform.GetDeterminant() < 0);
        var facesByPosition = new List<int>[indicesByPosition.Count];
        for (int i = 0; i < facesByPosition.Length; i++)
            facesByPosition[i] = [];
        for (int i = 0; i < faces.Count; i++)
        {
            facesByPosition[positionIndices[faces[i].A]].Add(i);
            facesByPosition[positionIndices[faces[i].B]].Add(i);
            facesByPosition[positionIndices[faces[i].C]].Add(i);
        }

        var indicesByVertex = new Dictionary<(int, int, int, int), ushort>();
        foreach (Face face in faces)
            foreach (int corner in (ReadOnlySpan<int>)[face.A, face.B, face.C])
            {
                // The normal takes only neighbours within the crease angle, while the outline
                // takes all of them. At a hard edge the normals split, but the outline direction
                // stays the same on both sides, so an outline has no gap there.
                Vector3 normal = default, outline = default;
                foreach (int neighbor in facesByPosition[positionIndices[corner]])
                {
                    outline += faces[neighbor].WeightedNormal;
                    if (Vector3.Dot(faces[neighbor].Normal, face.Normal) > _creaseCosineThreshold)
                        normal += faces[neighbor].WeightedNormal;
                }
                // The sum can cancel out when opposite faces meet, and normalising it would give
                // NaN.
                normal = normal.Length() > 1e-9f ? Vector3.Normalize(normal) : face.Normal;
                // Corners share a vertex if position and roughly rounded normal match. The first
                // corner to arrive sets the colour, joint and outline for the others.
                var key = (positionIndices[corner], (int)(normal.X * 50), (int)(normal.Y * 50), (int)(normal.Z * 50));
                if (!indicesByVertex.TryGetValue(key, out ushort index))
                {
                    indicesByVertex[key] = index = (ushort)_vertices.Count;
                    outline = outline.Length() > 1e-9f ? Vector3.Normalize(outline) : normal;
                    Color color = ColorHelper.Lerp(material.Color, material.EndColor, shapeMesh.VertexPositionsAlongShape[corner]);
                    var (boneJoint, offset) = (joint, Vector3.Zero);
                    foreach (TubeSection bend in bends)
                        if (shapeMesh.VertexPositionsAlongShape[corner] >= bend.StartFraction)
                            (boneJoint, offset) = (bend.Joint, bend.Offset);
                    _vertices.Add(new Vertex(points[corner] - offset, normal, outline, color, new Vector2(boneJoint, material.GlowOrMetalness)));
                }
                _indices.Add(index);
            }
        return true;
    }

    public Mesh Build()
    {
        var mesh = new Mesh(_vertices.Count, _indices.Count / 3);
        // The buffers must be allocated before the spans below are taken, since those point
        // straight into them.
        mesh.AllocVertices();
        mesh.AllocNormals();
        mesh.AllocTangents();
        mesh.AllocColors();
        mesh.AllocTexCoords2();
        mesh.AllocIndices();
        Span<Vector3> positions = mesh.VerticesAs<Vector3>(), normals = mesh.NormalsAs<Vector3>();
        Span<Vector4> tangents = mesh.TangentsAs<Vector4>();
        Span<Color> colors = mesh.ColorsAs<Color>();
        Span<Vector2> jointAndGlow = mesh.TexCoords2As<Vector2>();
        for (int i = 0; i < _vertices.Count; i++)
        {
            Vertex v = _vertices[i];
            (positions[i], normals[i], tangents[i], colors[i], jointAndGlow[i]) =
                (v.Position, v.Normal, new Vector4(v.OutlineDirection, 0), v.Color, v.JointAndGlow);
        }
        _indices.CopyTo(mesh.IndicesAs<ushort>());
        // False requests a static buffer, for data that does not change after the upload.
        Raylib.UploadMesh(ref mesh, false);
        return mesh;
    }

    private static List<Face> BuildFaces(ShapeMesh shapeMesh, Vector3[] points, bool isMirrored)
    {
        var faces = new List<Face>(shapeMesh.Faces.Count);
        foreach (var (a, b, c) in shapeMesh.Faces)
        {
            var (second, third) = isMirrored ? (c, b) : (b, c);
            Vector3 cross = Vector3.Cross(points[second] - points[a], points[third] - points[a]);
            // Triangles without area have no normal and are dropped. They arise where a ring
            // shrinks to a point, as at the pole of a ball.
            if (cross.Length() > 1e-9f)
                faces.Add(new Face(a, second, third, Vector3.Normalize(cross), cross));
        }
        return faces;
    }
}
