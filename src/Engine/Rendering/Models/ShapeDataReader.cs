using System.Numerics;

namespace Frameward.Engine;

/// <summary>
/// Reads and validates shape data for all model formats. Rejects values above certain limits, so that a typo in a file cannot exhaust memory.
/// </summary>
internal static class ShapeDataReader
{
    private const int MaxSides = 64, MaxPoints = 256;

    /// <summary>Reads the profile of a lathe ([radius, height] for each point) or the path of a tube ([x, y, z, radius] for each point).</summary>
    public static Vector4[] ReadPathPoints(JsonObjectReader data, ShapeKind kind, string key)
    {
        if (kind is not (ShapeKind.Lathe or ShapeKind.Tube))
            return [];
        float[][] rows = data.GetFloatArrays(key, kind == ShapeKind.Lathe ? 2 : 4) ?? [];
        if (rows.Length is < 2 or > MaxPoints)
            throw data.CreateError(key, $"2 to {MaxPoints} points are expected");
        return [.. rows.Select(r => kind == ShapeKind.Lathe ? new Vector4(r[0], r[1], 0, 0) : new Vector4(r[0], r[1], r[2], r[3]))];
    }

    public static ModelShape ValidateSideCount(JsonObjectReader data, ModelShape shape) =>
        shape.Sides is >= 3 and <= MaxSides ? shape : throw data.CreateError("sides", $"3 to {MaxSides} sides are expected");
}
