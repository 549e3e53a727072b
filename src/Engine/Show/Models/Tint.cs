/*
 * Colours are plain values, built from packed digits, text or a blend of two others. TryParse
 * leaves text without "#" to Palette and decodes the rest itself, passing six and eight digits on
 * to Of. Channels are not clamped; only Mix's share and Fade's factor are.
 */
using System.Globalization;

namespace Frameward.Engine;

/// <summary>A colour, each share from 0 to 1.</summary>
[Scripted]
public record struct Tint(float R, float G, float B, float A = 1)
{
    public static Tint White => new(1, 1, 1);
    public static Tint Clear => default;

    /// <summary>A colour from its usual six hexadecimal digits.</summary>
    public static Tint Of(int rgb, float alpha = 1) =>
        new((rgb >> 16 & 255) / 255f, (rgb >> 8 & 255) / 255f, (rgb & 255) / 255f, alpha);

    /// <summary>Reads "#rgb", "#rrggbb", "#rrggbbaa" or a name of the palette.</summary>
    public static bool TryParse(string? text, out Tint tint)
    {
        tint = default;
        if (string.IsNullOrEmpty(text))
            return false;
        if (text[0] != '#')
            return Palette.TryGet(text, out tint);
        // Fails on "#" alone, signs and spaces, since only hexadecimal digits are allowed.
        if (!uint.TryParse(text.AsSpan(1), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out uint value))
            return false;
        // The length counts the "#", so 4 means three digits.
        switch (text.Length)
        {
            case 4:
                // A digit over 15 equals that digit doubled over 255: "#f80" gives 1, 8/15 =
                // 136/255, 0.
                tint = new Tint((value >> 8) / 15f, (value >> 4 & 15) / 15f, (value & 15) / 15f);
                return true;
            case 7:
                tint = Of((int)value);
                return true;
            case 9:
                // Alpha is the lowest byte: "#ff800080" leaves ff8000 and 128/255.
                tint = Of((int)(value >> 8), (value & 255) / 255f);
                return true;
            default:
                return false;
        }
    }

    public static Tint Mix(Tint a, Tint b, float share)
    {
        share = Math.Clamp(share, 0, 1);
        return new(a.R + (b.R - a.R) * share, a.G + (b.G - a.G) * share, a.B + (b.B - a.B) * share, a.A + (b.A - a.A) * share);
    }

    /// <summary>The same colour with its opacity multiplied.</summary>
    public readonly Tint Fade(float alpha) => this with { A = A * Math.Clamp(alpha, 0, 1) };
}
