using Raylib_cs;

namespace Frameward.Desktop.Rendering;

/// <summary>Sets shader uniforms by name, for values that change once per frame. Use <see cref="MeshShader"/> for frequent changes.</summary>
internal static class ShaderExtensions
{
    public static void SetUniform<T>(this Shader shader, string name, T value, ShaderUniformDataType type) where T : unmanaged =>
        Raylib.SetShaderValue(shader, Raylib.GetShaderLocation(shader, name), value, type);
}
