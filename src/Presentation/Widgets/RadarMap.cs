namespace Frameward.Presentation.Widgets;

/// <summary>Shows several values as a radar chart. The first value points up, and the others follow clockwise. The maximum value is 1.</summary>
public sealed class RadarMap : Component
{
    public void SetValues(float[] values)
    {
        Polygon polygon = SceneObject.GetOrAdd<Polygon>();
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
