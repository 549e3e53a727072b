using Raylib_cs;

namespace Frameward.Desktop.Rendering;

/// <summary>Sets shader uniforms by name. The name lookup is slow, so cache the uniform location for values that change several times per frame.</summary>
internal static class ShaderExtensions
{
    public static void SetUniform<T>(this Shader shader, string name, T value, ShaderUniformDataType type) where T : unmanaged =>
        Raylib.SetShaderValue(shader, Raylib.GetShaderLocation(shader, name), value, type);
}
