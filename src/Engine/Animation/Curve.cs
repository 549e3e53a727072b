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
    private readonly Vector3[] _values, _tangents;
    private readonly Interpolation _interpolation;
    private readonly float _loopLength;

    /// <summary>Creates a curve. <paramref name="loopLength"/> is the length of a looping clip in seconds, or 0 for other clips.</summary>
    public Curve(IReadOnlyList<(float Time, Vector3 Value)> keys, Interpolation interpolation, float loopLength = 0)
    {
        if (keys[^1].Time < keys[0].Time + loopLength)
            keys = [.. keys, (keys[0].Time + loopLength, keys[0].Value)];
        _times = [.. keys.Select(k => k.Time)];
        _values = [.. keys.Select(k => k.Value)];
        _tangents = new Vector3[_times.Length];
        (_interpolation, _loopLength) = (interpolation, loopLength);
        if (interpolation != Interpolation.Smooth)
            return;
        for (int i = 0; i < _tangents.Length; i++)
            _tangents[i] = ComputeTangent(i);
    }

    public Vector3 Evaluate(float time)
    {
        if (time < _times[0])
            time += _loopLength;
        int next = 0;
        while (next < _times.Length && _times[next] <= time)
            next++;
        if (next == 0)
            return _values[0];
        if (next == _times.Length || _interpolation == Interpolation.Constant)
            return _values[next - 1];
        float span = _times[next] - _times[next - 1], t = (time - _times[next - 1]) / span;
        if (_interpolation == Interpolation.Linear)
            return Vector3.Lerp(_values[next - 1], _values[next], t);
        float t2 = t * t, t3 = t2 * t;
        return (2 * t3 - 3 * t2 + 1) * _values[next - 1] + (t3 - 2 * t2 + t) * span * _tangents[next - 1]
            + (3 * t2 - 2 * t3) * _values[next] + (t3 - t2) * span * _tangents[next];
    }

    private Vector3 ComputeTangent(int i)
    {
        int previous = i - 1, following = i + 1;
        float wrap = 0;
        if (previous < 0 || following == _times.Length)
        {
            if (_loopLength <= 0 || _times.Length < 3)
                return default;
            (previous, following, wrap) = (_times.Length - 2, 1, _loopLength);
        }
        float span = _times[following] - _times[previous] + wrap;
        Vector3 a = _values[previous], b = _values[i], c = _values[following];
        return new Vector3(GetDifferenceIfMonotonic(a.X, b.X, c.X), GetDifferenceIfMonotonic(a.Y, b.Y, c.Y), GetDifferenceIfMonotonic(a.Z, b.Z, c.Z)) / span;

        static float GetDifferenceIfMonotonic(float a, float b, float c) => (b - a) * (c - b) > 0 ? c - a : 0;
    }
}
