/*
 * Turns the shapes of a model into GPU meshes at two levels of detail and measures a bounding
 * sphere in the rest pose. Get and Unload pass through to the resource cache, which is given
 * BuildMeshes and UnloadMeshes as its callbacks. BuildMeshes fills one MeshBuilder with shapes and
 * moves on to a new one when a shape is refused, so a level of detail can span several meshes.
 */
using System.Numerics;
using Frameward.Desktop.Meshes;
using Raylib_cs;

namespace Frameward.Desktop.Rendering.Models;

/// <summary>The GPU meshes of a model at both levels of detail. Large models consist of several meshes.</summary>
internal sealed record ModelMeshSet(Mesh[] FullDetail, Mesh[] LowDetail, Vector3 Center, float Radius);

/// <summary>Creates the meshes of a model on first use and caches them.</summary>
internal sealed class ModelMeshCache
{
    private readonly AssetResourceCache<Model, ModelMeshSet> _meshSets = new(BuildMeshes, UnloadMeshes);

    public ModelMeshSet Get(Model model) => _meshSets.Get(model);
    public void Unload(Model model) => _meshSets.Unload(model);

    private static void UnloadMeshes(ModelMeshSet meshSet)
    {
        foreach (Mesh mesh in meshSet.FullDetail.Concat(meshSet.LowDetail))
            Raylib.UnloadMesh(mesh);
    }

    private static ModelMeshSet BuildMeshes(Model model)
    {
        // The bounds come from the full-detail vertices. The sphere surrounds their box: corners
        // (-1, 0, -1) and (1, 2, 1) give centre (0, 1, 0) and radius 1.73.
        Mesh[] full = BuildMeshes(model, DetailLevel.Full, out Vector3 low, out Vector3 high), lowDetail = BuildMeshes(model, DetailLevel.Low, out _, out _);
        return new ModelMeshSet(full, lowDetail, (low + high) / 2, Vector3.Distance(low, high) / 2);
    }

    private static Mesh[] BuildMeshes(Model model, DetailLevel detail, out Vector3 low, out Vector3 high)
    {
        (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        Matrix4x4[] restPose = GetRestPose(model);
        var meshes = new List<Mesh>();
        var builder = new MeshBuilder(detail);
        foreach (ModelShape shape in model.Shapes)
        {
            ShapeMesh shapeMesh = ShapeMesh.Create(shape, detail);
            foreach (Vector3 point in shapeMesh.Vertices)
            {
                // The shape matrix applies first, then the joint. This position serves the bounds
                // alone, as the builder receives the untransformed mesh.
                Vector3 position = Vector3.Transform(point, shape.Matrix * restPose[shape.Joint]);
                (low, high) = (Vector3.Min(low, position), Vector3.Max(high, position));
            }
            var material = new SurfaceMaterial(ColorHelper.FromEngineColor(shape.Color), ColorHelper.FromEngineColor(shape.EndColor), shape.GlowOrMetalness);
            // A refused shape is retried in an empty builder and is dropped when that refuses it
            // too.
            if (builder.Add(shapeMesh, shape.Matrix, material, shape.Joint, shape.AdditionalTubeSections))
                continue;
            meshes.Add(builder.Build());
            builder = new MeshBuilder(detail);
            if (!builder.Add(shapeMesh, shape.Matrix, material, shape.Joint, shape.AdditionalTubeSections))
                Log.Warn($"{model.Path}: skipped a shape that has too many vertices.");
        }
        meshes.Add(builder.Build());
        return [.. meshes];
    }

    /// <summary>Returns the model's joint transforms, ignoring joint rotations.</summary>
    private static Matrix4x4[] GetRestPose(Model model)
    {
        var restPose = new Matrix4x4[model.Joints.Count];
        // A parent must precede its children in Joints, because its finished transform is read
        // here.
        for (int i = 0; i < restPose.Length; i++)
            restPose[i] = Matrix4x4.CreateTranslation(model.Joints[i].Position) * (model.Joints[i].Parent < 0 ? Matrix4x4.Identity
                : restPose[model.Joints[i].Parent]);
        return restPose;
    }
}
