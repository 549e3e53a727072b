using System.Globalization;

namespace Frameward.Engine;

/// <summary>A colour with components from 0 to 1.</summary>
[ScriptAccessible]
public record struct Color(float R, float G, float B, float A = 1)
{
    public static Color White => new(1, 1, 1);
    public static Color Transparent => default;

    /// <summary>Creates a colour from a hexadecimal value such as 0xFF8000.</summary>
    public static Color FromRgb(int rgb, float alpha = 1) =>
        new((rgb >> 16 & 255) / 255f, (rgb >> 8 & 255) / 255f, (rgb & 255) / 255f, alpha);

    /// <summary>Parses "#rgb", "#rrggbb", "#rrggbbaa" or the name of a palette colour.</summary>
    public static bool TryParse(string? text, out Color color)
    {
        color = default;
        if (string.IsNullOrEmpty(text))
            return false;
        if (text[0] != '#')
            return Palette.TryGet(text, out color);
        if (!uint.TryParse(text.AsSpan(1), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint value))
            return false;
        switch (text.Length)
        {
            case 4:
                color = new Color((value >> 8) / 15f, (value >> 4 & 15) / 15f, (value & 15) / 15f);
                return true;
            case 7:
                color = FromRgb((int)value);
                return true;
            case 9:
                color = FromRgb((int)(value >> 8), (value & 255) / 255f);
                return true;
            default:
                return false;
        }
    }

    public static Color Lerp(Color a, Color b, float fraction)
    {
        fraction = Math.Clamp(fraction, 0, 1);
        return new(a.R + (b.R - a.R) * fraction, a.G + (b.G - a.G) * fraction, a.B + (b.B - a.B) * fraction, a.A + (b.A - a.A) * fraction);
    }

    /// <summary>Returns the colour with its alpha multiplied by <paramref name="alpha"/>.</summary>
    public readonly Color MultiplyAlpha(float alpha) => this with { A = A * Math.Clamp(alpha, 0, 1) };
}
