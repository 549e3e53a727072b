using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Drawing;

/// <summary>
/// A shader for jointed meshes. Meshes go to the card directly, with nothing set between two of them but what
/// differs: the library's own way sets a dozen matrices for each.
/// </summary>
internal sealed unsafe class Pass
{
    private readonly Shader _shader;
    private readonly int _joints, _view;
    private bool _open;

    public Pass(string vertex, string fragment)
    {
        _shader = Raylib.LoadShaderFromMemory(vertex, fragment);
        _joints = Place("joints");
        _view = Place("mvp");
    }

    public int Place(string name) => Raylib.GetShaderLocation(_shader, name);

    public void Set(int place, float value) => Set(place, &value, ShaderUniformDataType.Float);
    public void Set(int place, Vector2 value) => Set(place, &value, ShaderUniformDataType.Vec2);
    public void Set(int place, Vector3 value) => Set(place, &value, ShaderUniformDataType.Vec3);
    public void Set(int place, Vector4 value) => Set(place, &value, ShaderUniformDataType.Vec4);

    /// <summary>Makes this the shader in use; what the library has collected is drawn first.</summary>
    public void Begin(in Matrix4x4 view)
    {
        Rlgl.DrawRenderBatchActive();
        Rlgl.EnableShader(_shader.Id);
        Rlgl.SetUniformMatrix(_view, Matrix4x4.Transpose(view));
        _open = true;
    }

    /// <summary>Draws with three rows for each joint.</summary>
    public void Draw(in Mesh mesh, ReadOnlySpan<Vector4> rows)
    {
        if (!_open)
            throw new InvalidOperationException("A pass has to begin before it draws");
        fixed (Vector4* first = rows)
            Rlgl.SetUniform(_joints, first, (int)ShaderUniformDataType.Vec4, rows.Length);
        Rlgl.EnableVertexArray(mesh.VaoId);
        Rlgl.DrawVertexArrayElements(0, mesh.TriangleCount * 3, null);
    }

    public void End()
    {
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        _open = false;
    }

    private void Set(int place, void* value, ShaderUniformDataType type)
    {
        if (place < 0)
            return;
        if (!_open)
            Rlgl.EnableShader(_shader.Id);
        Rlgl.SetUniform(place, value, (int)type, 1);
    }
}
