using System.Numerics;

namespace Frameward.Engine;

/// <summary>How a curve interpolates between its keys.</summary>
internal enum Interpolation
{
    /// <summary>Passes smoothly through all keys, with a slope of 0 at minima and maxima.</summary>
    Smooth,
    /// <summary>Starts and stops smoothly at each key.</summary>
    Eased,
    Linear,
    /// <summary>Keeps the value until the next key.</summary>
    Constant,
}

/// <summary>Interpolates a value between keys. Key times are in seconds and in ascending order.</summary>
internal sealed class Curve
{
    private readonly float[] _times;
    private readonly Vector3[] _values, _slopes;
    private readonly Interpolation _style;
    private readonly float _loop;

    /// <summary>
    /// Creates a curve. If <paramref name="loop"/> is above 0, the curve repeats after this time
    /// in seconds and continues smoothly from the last key to the first.
    /// </summary>
    public Curve(IReadOnlyList<(float Time, Vector3 Value)> keys, Interpolation style, float loop = 0)
    {
        if (keys[^1].Time < keys[0].Time + loop)
            keys = [.. keys, (keys[0].Time + loop, keys[0].Value)];
        _times = [.. keys.Select(k => k.Time)];
        _values = [.. keys.Select(k => k.Value)];
        _slopes = new Vector3[_times.Length];
        (_style, _loop) = (style, loop);
        if (style != Interpolation.Smooth)
            return;
        for (int i = 0; i < _slopes.Length; i++)
            _slopes[i] = Slope(i);
    }

    public Vector3 Evaluate(float time)
    {
        if (time < _times[0])
            time += _loop;
        int next = 0;
        while (next < _times.Length && _times[next] <= time)
            next++;
        if (next == 0)
            return _values[0];
        if (next == _times.Length || _style == Interpolation.Constant)
            return _values[next - 1];
        float span = _times[next] - _times[next - 1], t = (time - _times[next - 1]) / span;
        if (_style == Interpolation.Linear)
            return Vector3.Lerp(_values[next - 1], _values[next], t);
        float t2 = t * t, t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * _values[next - 1] + (t3 - 2 * t2 + t) * span * _slopes[next - 1]
            + (3 * t2 - 2 * t3) * _values[next] + (t3 - t2) * span * _slopes[next];
    }

    private Vector3 Slope(int i)
    {
        int before = i - 1, after = i + 1;
        float wrap = 0;
        if (before < 0 || after == _times.Length)
        {
            if (_loop <= 0 || _times.Length < 3)
                return default;
            (before, after, wrap) = (_times.Length - 2, 1, _loop);
        }
        float span = _times[after] - _times[before] + wrap;
        Vector3 a = _values[before], b = _values[i], c = _values[after];
        return new Vector3(Pass(a.X, b.X, c.X), Pass(a.Y, b.Y, c.Y), Pass(a.Z, b.Z, c.Z)) / span;

        static float Pass(float a, float b, float c) => (b - a) * (c - b) > 0 ? c - a : 0;
    }
}
