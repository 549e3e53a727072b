using System.Globalization;
using System.Text;
using Lua;

namespace Frameward.Game.Shell.LuaHost;

/// <summary>
/// Implements "string.format" with the same output as in C. The LuaCSharp version formats some numbers differently, and rejects fractions for "%d".
/// </summary>
internal static class LuaFormat
{
    /// <summary>Formats a number like "%.14g" in C.</summary>
    public static string FormatNumber(double value) =>
        double.IsInteger(value) && Math.Abs(value) < 1e14 ? ((long)value).ToString(CultureInfo.InvariantCulture)
            : (value < 0 ? "-" : "") + FormatFloat(Math.Abs(value), 'g', 14);

    public static string Format(LuaRuntime lua, ReadOnlySpan<LuaValue> args)
    {
        var rest = lua.Format(args[0]).AsSpan();
        var result = new StringBuilder();
        for (int next = 1, start; (start = rest.IndexOf('%')) >= 0;)
        {
            result.Append(rest[..start]);
            rest = rest[(start + 1)..];
            var flags = ReadLeadingChars(ref rest, "-+ #0");
            int width = ParseWidthOrPrecision(ReadLeadingChars(ref rest, "0123456789"));
            int precision = ReadLeadingChars(ref rest, ".").IsEmpty ? -1 : ParseWidthOrPrecision(ReadLeadingChars(ref rest, "0123456789"));
            if (rest.IsEmpty)
                throw new FormatException("invalid option to 'format'");
            char kind = rest[0];
            rest = rest[1..];
            if (kind != '%' && next == args.Length)
                throw new FormatException($"bad argument #{next + 1} to 'format' (no value)");

            var (prefix, body) = kind == '%' ? ("", "%") : FormatArgument(lua, args[next++], kind, flags, precision);
            int padding = Math.Max(0, width - prefix.Length - body.Length);
            if (flags.Contains('-'))
                result.Append(prefix).Append(body).Append(' ', padding);
            else if (flags.Contains('0') && kind != 's')
                result.Append(prefix).Append('0', padding).Append(body);
            else
                result.Append(' ', padding).Append(prefix).Append(body);
        }
        return result.Append(rest).ToString();
    }

    private static (string Prefix, string Body) FormatArgument(LuaRuntime lua, LuaValue value, char kind, ReadOnlySpan<char> flags, int precision)
    {
        if (kind is 's' or 'q')
        {
            string text = lua.Format(value);
            return ("", kind == 'q' ? Quote(text) : text[..(precision < 0 ? text.Length : Math.Min(precision, text.Length))]);
        }
        if (!LuaInt64.TryRead(value, out var whole, out double number))
            throw new FormatException($"bad argument to 'format' (number expected, got {value.TypeToString()})");
        string GetSign(bool negative, ReadOnlySpan<char> given) => negative ? "-" : given.Contains('+') ? "+" : given.Contains(' ') ? " " : "";
        string PadDigits(string digits) => digits.PadLeft(Math.Max(0, precision), '0');
        return kind switch
        {
            'c' => ("", ((char)(byte)whole).ToString()),
            'd' or 'i' => (GetSign(whole < 0, flags), PadDigits(Int128.Abs(whole).ToString(CultureInfo.InvariantCulture))),
            'u' => ("", PadDigits(((ulong)whole).ToString())),
            'o' => ("", PadDigits(System.Convert.ToString((long)whole, 8))),
            'x' or 'X' => (flags.Contains('#') ? $"0{kind}" : "", PadDigits(((ulong)whole).ToString($"{kind}"))),
            'e' or 'f' or 'g' => (GetSign(number < 0, flags), FormatFloat(Math.Abs(number), kind, precision)),
            'E' or 'G' => (GetSign(number < 0, flags), FormatFloat(Math.Abs(number), char.ToLower(kind), precision).ToUpper()),
            _ => throw new FormatException($"invalid option '%{kind}' to 'format'"),
        };
    }

    private static string FormatFloat(double magnitude, char kind, int precision)
    {
        if (!double.IsFinite(magnitude))
            return double.IsNaN(magnitude) ? "nan" : "inf";
        if (precision < 0)
            precision = 6;
        if (kind == 'f')
            return magnitude.ToString($"F{precision}", CultureInfo.InvariantCulture);
        if (kind == 'g')
            precision = Math.Max(precision, 1) - 1;
        string[] parts = magnitude.ToString($"E{precision}", CultureInfo.InvariantCulture).Split('E');
        int exponent = int.Parse(parts[1], CultureInfo.InvariantCulture);
        if (kind == 'g' && exponent >= -4 && exponent <= precision)
            return TrimTrailingZeros(magnitude.ToString($"F{precision - exponent}", CultureInfo.InvariantCulture));
        return $"{(kind == 'g' ? TrimTrailingZeros(parts[0]) : parts[0])}e{(exponent < 0 ? '-' : '+')}{Math.Abs(exponent):00}";

        static string TrimTrailingZeros(string digits) => digits.Contains('.') ? digits.TrimEnd('0').TrimEnd('.') : digits;
    }

    private static string Quote(string text) =>
        $"\"{text.Replace("\\", "\\\\").Replace("\"", "\\\"").Replace("\n", "\\\n").Replace("\r", "\\r").Replace("\0", "\\000")}\"";

    private static int ParseWidthOrPrecision(ReadOnlySpan<char> digits) =>
        digits.Length > 2 ? throw new FormatException("invalid format (width or precision too long)") : digits.IsEmpty ? 0 : int.Parse(digits);

    private static ReadOnlySpan<char> ReadLeadingChars(scoped ref ReadOnlySpan<char> text, string allowed)
    {
        var taken = text[..(text.IndexOfAnyExcept(allowed) is >= 0 and var end ? end : text.Length)];
        text = text[taken.Length..];
        return taken;
    }
}
