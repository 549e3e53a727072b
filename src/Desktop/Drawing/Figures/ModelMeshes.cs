/*
 * Turns a model's shapes into meshes on the card at the first Get, in full and coarse detail, and
 * hands out the same Body until Forget unloads it. Make also measures the model at rest, for a
 * ball around it.
 */
using System.Numerics;
using Frameward.Desktop.Shapes;
using Raylib_cs;

namespace Frameward.Desktop.Drawing.Figures;

/// <summary>A model as the card keeps it: one mesh, or more when it has too many corners for one, in both details.</summary>
internal sealed record Body(Mesh[] Full, Mesh[] Coarse, Vector3 Middle, float Reach);

/// <summary>Makes each model into meshes when it first appears, and keeps them.</summary>
internal sealed class ModelMeshes
{
    private readonly Dictionary<Model, Body> _bodies = [];

    public Body Get(Model model) => _bodies.TryGetValue(model, out Body? found) ? found : _bodies[model] = Make(model);

    /// <summary>
    /// A Body fetched earlier must not be drawn after this, as its meshes are unloaded; the next
    /// Get makes new ones.
    /// </summary>
    public void Forget(Model model)
    {
        if (!_bodies.Remove(model, out Body? gone))
            return;
        foreach (Mesh mesh in gone.Full.Concat(gone.Coarse))
            Raylib.UnloadMesh(mesh);
    }

    private static Body Make(Model model)
    {
        // Only the full detail is measured; both share its middle and reach.
        Mesh[] full = Make(model, Detail.Full, out Vector3 low, out Vector3 high), coarse = Make(model, Detail.Coarse, out _, out _);
        return new Body(full, coarse, (low + high) / 2, Vector3.Distance(low, high) / 2);
    }

    private static Mesh[] Make(Model model, Detail detail, out Vector3 low, out Vector3 high)
    {
        (low, high) = (new Vector3(float.MaxValue), new Vector3(float.MinValue));
        Matrix4x4[] rest = Rest(model);
        var meshes = new List<Mesh>();
        var builder = new MeshBuilder(detail);
        foreach (ModelShape shape in model.Shapes)
        {
            Patch patch = Patch.Of(shape, detail);
            foreach (Vector3 point in patch.Points)
            {
                // The joint's rest place serves only the measuring; the builder gets the shape's
                // own matrix and the joint's number.
                Vector3 at = Vector3.Transform(point, shape.Matrix * rest[shape.Joint]);
                (low, high) = (Vector3.Min(low, at), Vector3.Max(high, at));
            }
            var coat = new Coat(Colors.From(shape.Color), Colors.From(shape.EndColor), shape.Glow);
            if (builder.Add(patch, shape.Matrix, coat, shape.Joint, shape.Bends))
                continue;
            // A refusal means the mesh is full: it is closed, and the shape tried again in an
            // empty one.
            meshes.Add(builder.Build());
            builder = new MeshBuilder(detail);
            if (!builder.Add(patch, shape.Matrix, coat, shape.Joint, shape.Bends))
                Log.Warn($"{model.Path}: a shape has too many corners; it is left out.");
        }
        meshes.Add(builder.Build());
        return [.. meshes];
    }

    /// <summary>Where the joints are when nothing moves them.</summary>
    private static Matrix4x4[] Rest(Model model)
    {
        var rest = new Matrix4x4[model.Joints.Count];
        // Parents must stand before their children in the list, as their place is read here
        // already summed: a joint 0.5 above a parent at 1 rests at 1.5.
        for (int i = 0; i < rest.Length; i++)
            rest[i] = Matrix4x4.CreateTranslation(model.Joints[i].Position) * (model.Joints[i].Parent < 0 ? Matrix4x4.Identity : rest[model.Joints[i].Parent]);
        return rest;
    }
}
