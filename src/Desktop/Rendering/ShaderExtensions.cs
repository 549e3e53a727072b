using Raylib_cs;

namespace Frameward.Desktop.Rendering;

/// <summary>Sets the values of a shader by name, for those that are set once a frame. A <see cref="MeshShader"/> serves what is drawn often.</summary>
internal static class ShaderExtensions
{
    public static void SetUniform<T>(this Shader shader, string name, T value, ShaderUniformDataType type) where T : unmanaged =>
        Raylib.SetShaderValue(shader, Raylib.GetShaderLocation(shader, name), value, type);
}
