/*
 * Draws skinned meshes through rlgl directly, with one vertex array and one block of joint rows
 * per mesh. Callers look up uniform locations once, then call Begin, Draw for each mesh, and End.
 * Begin uploads the view-projection matrix that all draws up to End share. The Set overloads work
 * both inside and outside that sequence.
 */
using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Rendering;

/// <summary>Draws skinned meshes with a custom shader. This is faster than raylib's DrawMesh, which sets a dozen matrices for each mesh.</summary>
internal sealed unsafe class SkinnedMeshShader
{
    private readonly Shader _shader;
    private readonly int _jointsLocation, _viewProjectionLocation;
    /// <summary>
    /// True between Begin and End, while this shader is expected to stay bound.
    /// </summary>
    private bool _isActive;

    public SkinnedMeshShader(string vertex, string fragment)
    {
        _shader = Raylib.LoadShaderFromMemory(vertex, fragment);
        _jointsLocation = GetUniformLocation("joints");
        _viewProjectionLocation = GetUniformLocation("mvp");
    }

    public int GetUniformLocation(string name) => Raylib.GetShaderLocation(_shader, name);

    public void Set(int location, float value) => Set(location, &value, ShaderUniformDataType.Float);
    public void Set(int location, Vector2 value) => Set(location, &value, ShaderUniformDataType.Vec2);
    public void Set(int location, Vector3 value) => Set(location, &value, ShaderUniformDataType.Vec3);
    public void Set(int location, Vector4 value) => Set(location, &value, ShaderUniformDataType.Vec4);

    /// <summary>Flushes the pending batch and activates the shader.</summary>
    public void Begin(in Matrix4x4 viewProjection)
    {
        // The flush must come first, because drawing the batch binds a shader of its own.
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableShader(_shader.Id);
        // System.Numerics matrices are laid out for row vectors and raylib's for column vectors,
        // hence the transposition.
        Rlgl.SetUniformMatrix(_viewProjectionLocation, Matrix4x4.Transpose(viewProjection));
        _isActive = true;
    }

    /// <summary>Draws a mesh. The joint transforms are 3×4 matrices, stored as three rows each.</summary>
    public void Draw(in Mesh mesh, ReadOnlySpan<Vector4> rows)
    {
        if (!_isActive)
            throw new InvalidOperationException("Call Begin before Draw.");
        // The count is in vectors, not joints, so 20 joints pass 60 rows.
        fixed (Vector4* first = rows)
            Rlgl.SetUniform(_jointsLocation, first, (int)ShaderUniformDataType.Vec4, rows.Length);
        Rlgl.EnableVertexArray(mesh.VaoId);
        // The null pointer selects the index buffer stored in the vertex array, so the mesh must
        // be indexed and already uploaded.
        Rlgl.DrawVertexArrayElements(0, mesh.TriangleCount * 3, null);
    }

    public void End()
    {
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        _isActive = false;
    }

    private void Set(int location, void* value, ShaderUniformDataType type)
    {
        // A location is -1 if the shader has no such uniform, and the value is then ignored.
        if (location < 0)
            return;
        // Uniforms are written to the bound shader, so it must be bound first when Begin has not
        // done so.
        if (!_isActive)
            Rlgl.EnableShader(_shader.Id);
        Rlgl.SetUniform(location, value, (int)type, 1);
    }
}
