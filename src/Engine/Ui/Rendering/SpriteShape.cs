using System.Numerics;

namespace Frameward.Engine;

/// <summary>A shape in a vector sprite. Positions are in canvas units from the top left corner, with y down.</summary>
internal abstract class SpriteShape
{
    /// <summary>The colour at the top of the shape, or at the centre of a disc.</summary>
    public Vector4 StartColor { get; set; }

    /// <summary>The colour at the bottom of the shape, or at the edge of a disc.</summary>
    public Vector4 EndColor { get; set; }

    /// <summary>The outline width, or 0 to fill the shape.</summary>
    public float LineWidth { get; set; }

    /// <summary>The width of the soft edge.</summary>
    public float EdgeSoftness { get; set; }

    /// <summary>Returns the signed distance from a point to the edge, which is negative inside the shape.</summary>
    protected abstract float GetSignedDistance(Vector2 p);

    /// <summary>Returns the position of a point in the gradient, from 0 (start colour) to 1 (end colour).</summary>
    protected abstract float GetGradientPosition(Vector2 p);

    public Vector4 GetColor(Vector2 p, float pixel)
    {
        float distance = GetSignedDistance(p);
        if (LineWidth > 0)
            distance = MathF.Abs(distance + LineWidth / 2) - LineWidth / 2;
        float coverage = EdgeSoftness > 0 ? Math.Clamp(-distance / EdgeSoftness, 0, 1) : Math.Clamp(0.5f - distance / pixel, 0, 1);
        if (EdgeSoftness > 0)
            coverage *= coverage * (3 - 2 * coverage);
        Vector4 color = StartColor == EndColor ? StartColor : Vector4.Lerp(StartColor, EndColor, Math.Clamp(GetGradientPosition(p), 0, 1));
        return color with { W = color.W * coverage };
    }

    public sealed class Box(Vector2 low, Vector2 size, float radius) : SpriteShape
    {
        protected override float GetSignedDistance(Vector2 p)
        {
            Vector2 d = Vector2.Abs(p - low - size / 2) - size / 2 + new Vector2(radius);
            return Vector2.Max(d, Vector2.Zero).Length() + MathF.Min(MathF.Max(d.X, d.Y), 0) - radius;
        }

        protected override float GetGradientPosition(Vector2 p) => (p.Y - low.Y) / size.Y;
    }

    public sealed class Disc(Vector2 middle, float radius) : SpriteShape
    {
        protected override float GetSignedDistance(Vector2 p) => Vector2.Distance(p, middle) - radius;

        protected override float GetGradientPosition(Vector2 p) => Vector2.Distance(p, middle) / radius;
    }

    /// <summary>A polygon that is filled with the non-zero rule, so that areas where it overlaps itself are also filled.</summary>
    public sealed class Polygon(Vector2[] points) : SpriteShape
    {
        private readonly float _top = points.Min(p => p.Y), _bottom = points.Max(p => p.Y);

        protected override float GetSignedDistance(Vector2 p)
        {
            float nearest = float.MaxValue;
            int windingNumber = 0;
            Vector2 a = points[^1];
            foreach (Vector2 b in points)
            {
                Vector2 edge = b - a, way = p - a;
                float length = edge.LengthSquared();
                nearest = MathF.Min(nearest, (way - edge * (length > 0 ? Math.Clamp(Vector2.Dot(way, edge) / length, 0, 1) : 0)).LengthSquared());
                float side = edge.X * way.Y - edge.Y * way.X;
                if (a.Y <= p.Y && b.Y > p.Y && side > 0)
                    windingNumber++;
                else if (a.Y > p.Y && b.Y <= p.Y && side < 0)
                    windingNumber--;
                a = b;
            }
            return windingNumber == 0 ? MathF.Sqrt(nearest) : -MathF.Sqrt(nearest);
        }

        protected override float GetGradientPosition(Vector2 p) => (p.Y - _top) / MathF.Max(_bottom - _top, 1e-3f);
    }
}

/// <summary>Reads vector sprites and portraits from files.</summary>
internal static class SpriteReader
{
    private const float MaxSize = 4096;

    public static Sprite Read(string path, byte[] data)
    {
        JsonObjectReader file = JsonObjectReader.Parse(path, data);
        float[] size = file.GetFloats("size", 2) ?? throw file.CreateError("size", "is missing");
        if (size[0] is not (> 0 and <= MaxSize) || size[1] is not (> 0 and <= MaxSize))
            throw file.CreateError("size", $"1 to {MaxSize} is allowed");
        var sprite = new Sprite(new(size[0], size[1]), [.. file.GetObjects("shapes").Select(shape => ReadShape(shape, size))])
        {
            BorderWidth = file.GetFloat("border"),
            Portrait = file.GetObject("portrait") is { } portrait ? ReadPortrait(portrait) : null,
        };
        file.WarnAboutUnreadKeys();
        return sprite;
    }

    private static Portrait ReadPortrait(JsonObjectReader data)
    {
        float height = data.GetFloat("height", 0.8f);
        if (height <= 0)
            throw data.CreateError("height", "a number above 0 is expected");
        var portrait = new Portrait(data.GetAssetPath<Prefab>("model"), data.GetString("joint", "head"), data.GetFloat("rise"), height, data.GetBool("left"));
        data.WarnAboutUnreadKeys();
        return portrait;
    }

    private static SpriteShape ReadShape(JsonObjectReader data, float[] size)
    {
        SpriteShape shape;
        if (data.GetFloats("box", 4) is { } box)
        {
            shape = new SpriteShape.Box(new(box[0], box[1]), new(box[2], box[3]), box.Length > 4 ? box[4] : 0);
            WarnIfOutside("box", [new(box[0], box[1]), new(box[0] + box[2], box[1] + box[3])]);
        }
        else if (data.GetFloats("disc", 3) is { } disc)
        {
            shape = new SpriteShape.Disc(new(disc[0], disc[1]), disc[2]);
            WarnIfOutside("disc", [new(disc[0] - disc[2], disc[1] - disc[2]), new(disc[0] + disc[2], disc[1] + disc[2])]);
        }
        else if (data.GetFloatArrays("poly", 2) is { } poly)
        {
            Vector2[] points = [.. poly.Select(p => new Vector2(p[0], p[1]))];
            shape = new SpriteShape.Polygon(RequirePoints(data, "poly", 3, points));
            WarnIfOutside("poly", points);
        }
        else if (data.GetFloatArrays("stroke", 3) is { } stroke)
        {
            Vector2[] outline = BuildStrokeOutline(RequirePoints(data, "stroke", 2, [.. stroke.Select(p => new Vector3(p[0], p[1], p[2]))]));
            shape = new SpriteShape.Polygon(outline);
            WarnIfOutside("stroke", outline);
        }
        else
            throw data.CreateError("box", "a shape is expected: box, disc, poly or stroke");
        Color[] colors = data.GetColors("color");
        (shape.StartColor, shape.EndColor) = colors.Length > 0 ? (ToVector4(colors[0]), ToVector4(colors[^1])) : (Vector4.One, Vector4.One);
        (shape.LineWidth, shape.EdgeSoftness) = (data.GetFloat("line"), data.GetFloat("soft"));
        data.WarnAboutUnreadKeys();
        return shape;

        void WarnIfOutside(string key, Vector2[] points)
        {
            if (points.All(p => p.X >= size[0]) || points.All(p => p.Y >= size[1]) || points.All(p => p.X <= 0) || points.All(p => p.Y <= 0))
                data.AddWarning(key, $"it is outside of the sprite, which is {size[0]} wide and {size[1]} high");
        }
    }

    private static Vector4 ToVector4(Color tint) => new(tint.R, tint.G, tint.B, tint.A);

    private static T[] RequirePoints<T>(JsonObjectReader data, string key, int minCount, T[] points) =>
        points.Length >= minCount ? points : throw data.CreateError(key, $"at least {minCount} points are expected");

    /// <summary>Returns the outline of a brush stroke. Each point of the path consists of x, y and half the width of the stroke.</summary>
    private static Vector2[] BuildStrokeOutline(Vector3[] path)
    {
        const int steps = 8;
        int count = (path.Length - 1) * steps + 1;
        var outline = new Vector2[count * 2];
        for (int i = 0; i < count; i++)
        {
            int k = Math.Min(i / steps, path.Length - 2);
            float t = i / (float)steps - k;
            Vector3 p = SampleSpline(path, k, t), direction = SampleSpline(path, k, t + 0.01f) - SampleSpline(path, k, t - 0.01f);
            Vector2 side = new Vector2(-direction.Y, direction.X) / MathF.Max(new Vector2(direction.X, direction.Y).Length(), 1e-6f) * MathF.Max(p.Z, 0);
            outline[i] = new Vector2(p.X, p.Y) + side;
            outline[^(i + 1)] = new Vector2(p.X, p.Y) - side;
        }
        return outline;
    }

    /// <summary>Returns the point at parameter t of the Catmull-Rom spline segment from point i to point i + 1.</summary>
    private static Vector3 SampleSpline(Vector3[] p, int i, float t)
    {
        Vector3 a = p[Math.Max(i - 1, 0)], b = p[i], c = p[i + 1], d = p[Math.Min(i + 2, p.Length - 1)];
        return Spline.CatmullRom(a, b, c, d, t);
    }
}
