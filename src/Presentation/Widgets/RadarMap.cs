namespace Frameward.Presentation.Widgets;

/// <summary>Shows several values as one polygon: the first points up, the others follow clockwise, and 1 reaches the edge of its box.</summary>
public sealed class RadarMap : Component
{
    public void SetValues(float[] values)
    {
        Polygon polygon = Object.GetOrAdd<Polygon>();
        Vec2 size = polygon.Box.Size;
        var points = new Vec2[values.Length];
        for (int i = 0; i < points.Length; i++)
        {
            var (sin, cos) = Angles.SinCos(360f * i / points.Length);
            points[i] = new Vec2(sin * size.X, cos * size.Y) * (Math.Clamp(values[i], 0, 1) / 2);
        }
        polygon.Points = points;
    }
}
