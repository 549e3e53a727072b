/*
 * Converts float engine colours to byte colours or vectors and blends byte colours, clamping
 * before each byte cast.
 */
using System.Numerics;

namespace Frameward.Desktop.Rendering;

/// <summary>Helper methods for the graphics library's colours, including conversions from engine colours.</summary>
internal static class ColorHelper
{
    public static Color FromEngineColor(EngineColor color) => new(ToByte(color.R), ToByte(color.G), ToByte(color.B), ToByte(color.A));

    public static Vector3 ToVector3(this EngineColor color) => new(color.R, color.G, color.B);

    public static Vector4 ToVector4(this EngineColor color) => new(color.R, color.G, color.B, color.A);

    /// <summary>
    /// The result is truncated, so half of 255 gives 127. Factors above 1 count as 1 and can't
    /// raise the opacity.
    /// </summary>
    public static Color MultiplyAlpha(this Color color, float alpha) =>
        new(color.R, color.G, color.B, (byte)(Math.Clamp(alpha, 0, 1) * color.A));

    public static Color Lerp(Color a, Color b, float t)
    {
        t = Math.Clamp(t, 0, 1);
        return new Color(
            (byte)(a.R + (b.R - a.R) * t), (byte)(a.G + (b.G - a.G) * t),
            (byte)(a.B + (b.B - a.B) * t), (byte)(a.A + (b.A - a.A) * t));
    }

    /// <summary>
    /// Adding 0.5 rounds to the nearest byte: 0.5 becomes 127.5 + 0.5 = 128.
    /// </summary>
    private static byte ToByte(float value) => (byte)(Math.Clamp(value, 0, 1) * 255 + 0.5f);
}
