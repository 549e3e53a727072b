using System.Numerics;

namespace Frameward.Engine;

/// <summary>How a curve gets from one key to the next.</summary>
internal enum CurveStyle
{
    /// <summary>It passes smoothly through the keys and rests at extremes.</summary>
    Through,
    /// <summary>It starts and stops softly at each key.</summary>
    Eased,
    Even,
    /// <summary>It stays as it is until the next key.</summary>
    Stepped,
}

/// <summary>A value that changes over time. Times are in seconds, in rising order.</summary>
internal sealed class Curve
{
    private readonly float[] times;
    private readonly Vector3[] values, slopes;
    private readonly CurveStyle style;
    private readonly float loop;

    /// <summary>With a length of <paramref name="loop"/> it leads from the last key back to the first one, and runs on smoothly through both.</summary>
    public Curve(IReadOnlyList<(float Time, Vector3 Value)> keys, CurveStyle style, float loop = 0)
    {
        if (keys[^1].Time < keys[0].Time + loop)
            keys = [.. keys, (keys[0].Time + loop, keys[0].Value)];
        times = [.. keys.Select(k => k.Time)];
        values = [.. keys.Select(k => k.Value)];
        slopes = new Vector3[times.Length];
        (this.style, this.loop) = (style, loop);
        if (style != CurveStyle.Through)
            return;
        for (int i = 0; i < slopes.Length; i++)
            slopes[i] = Slope(i);
    }

    public Vector3 At(float time)
    {
        if (time < times[0])
            time += loop;
        int next = 0;
        while (next < times.Length && times[next] <= time)
            next++;
        if (next == 0)
            return values[0];
        if (next == times.Length || style == CurveStyle.Stepped)
            return values[next - 1];
        float span = times[next] - times[next - 1], t = (time - times[next - 1]) / span;
        if (style == CurveStyle.Even)
            return Vector3.Lerp(values[next - 1], values[next], t);
        float t2 = t * t, t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * values[next - 1] + (t3 - 2 * t2 + t) * span * slopes[next - 1]
            + (3 * t2 - 2 * t3) * values[next] + (t3 - t2) * span * slopes[next];
    }

    private Vector3 Slope(int i)
    {
        int before = i - 1, after = i + 1;
        float wrap = 0;
        if (before < 0 || after == times.Length)
        {
            if (loop <= 0 || times.Length < 3)
                return default;
            (before, after, wrap) = (times.Length - 2, 1, loop);
        }
        float span = times[after] - times[before] + wrap;
        Vector3 a = values[before], b = values[i], c = values[after];
        return new Vector3(Pass(a.X, b.X, c.X), Pass(a.Y, b.Y, c.Y), Pass(a.Z, b.Z, c.Z)) / span;

        static float Pass(float a, float b, float c) => (b - a) * (c - b) > 0 ? c - a : 0;
    }
}
