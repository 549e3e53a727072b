namespace Frameward.Engine;

/// <summary>
/// Draws a polygon, either filled or as an outline. If it is filled, every point of its outline must be visible from the centre of the component.
/// </summary>
[ScriptAccessible]
public sealed class Polygon : UiComponent
{
    /// <summary>The vertices in canvas units, relative to the centre of the object.</summary>
    public Vec2[] Points
    {
        get;
        set => field = value ?? []; // scripts can pass nil
    } = [];

    public Color Color { get; set; } = Color.White;

    /// <inheritdoc cref="Image.BottomColor"/>
    public Color? BottomColor { get; set; }

    /// <summary>The outline width, or 0 to fill the polygon.</summary>
    public float LineWidth { get; set; }

    public override void CopyFrom(Component source)
    {
        var figure = (Polygon)source;
        (Points, Color, BottomColor, LineWidth) = ([.. figure.Points], figure.Color, figure.BottomColor, figure.LineWidth);
    }

    internal override void Draw(ShapeRenderer renderer)
    {
        if (Points.Length is < 3 or > ShapeRenderer.MaxVertices)
            return;
        Vec2 middle = Box.BottomLeft + Box.ActualSize / 2;
        Span<Vec2> corners = stackalloc Vec2[Points.Length];
        for (int i = 0; i < corners.Length; i++)
            corners[i] = middle + Points[i];
        if (LineWidth > 0)
            renderer.DrawOutline(corners, LineWidth, Color, BottomColor ?? Color);
        else
            renderer.DrawPolygon(corners, middle, Color, BottomColor ?? Color);
    }
}
