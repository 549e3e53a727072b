/*
 * Turns engine colours, whose channels are shares from 0 to 1, into the library's bytes or into
 * vectors, and fades and mixes the byte colours.
 */
using System.Numerics;

namespace Frameward.Desktop.Drawing;

/// <summary>Sums with colours as the drawing library keeps them, and the way there from the engine's.</summary>
internal static class Colors
{
    public static Color From(EngineColor tint) => new(Share(tint.R), Share(tint.G), Share(tint.B), Share(tint.A));

    public static Vector3 ToVector(this EngineColor tint) => new(tint.R, tint.G, tint.B);

    public static Vector4 ToVector4(this EngineColor tint) => new(tint.R, tint.G, tint.B, tint.A);

    /// <summary>
    /// Scales the alpha that is there, so fades multiply.
    /// </summary>
    public static Color Fade(this Color color, float alpha) =>
        new(color.R, color.G, color.B, (byte)(Math.Clamp(alpha, 0, 1) * color.A));

    public static Color Mix(Color a, Color b, float t)
    {
        t = Math.Clamp(t, 0, 1);
        return new Color(
            (byte)(a.R + (b.R - a.R) * t), (byte)(a.G + (b.G - a.G) * t),
            (byte)(a.B + (b.B - a.B) * t), (byte)(a.A + (b.A - a.A) * t));
    }

    /// <summary>
    /// Adding a half rounds where the cast alone would cut: 0.5 gives 128, and 1 still gives 255.
    /// </summary>
    private static byte Share(float share) => (byte)(Math.Clamp(share, 0, 1) * 255 + 0.5f);
}
