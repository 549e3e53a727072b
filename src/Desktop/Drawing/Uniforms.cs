using Raylib_cs;

namespace Frameward.Desktop.Drawing;

/// <summary>Sets the values of a shader by name, for those that are set once a frame. A <see cref="Pass"/> serves what is drawn often.</summary>
internal static class Uniforms
{
    public static void Set<T>(this Shader shader, string name, T value, ShaderUniformDataType type) where T : unmanaged =>
        Raylib.SetShaderValue(shader, Raylib.GetShaderLocation(shader, name), value, type);
}
