namespace Frameward.Engine;

/// <summary>A filled polygon around the middle of its box, from which each corner must be visible: diamonds, arrows, the map of a hero's strengths.</summary>
[Scripted]
public sealed class Figure : Piece
{
    /// <summary>In interface units from the middle of the box.</summary>
    public Vec2[] Points { get; set; } = [];

    public Tint Color { get; set; } = Tint.White;

    /// <inheritdoc cref="Picture.Low"/>
    public Tint? Low { get; set; }

    /// <summary>Above 0 only a line of this width along its edge is drawn.</summary>
    public float Line { get; set; }

    public override void CopyFrom(Component source)
    {
        var figure = (Figure)source;
        (Points, Color, Low, Line) = ([.. figure.Points], figure.Color, figure.Low, figure.Line);
    }

    internal override void Paint(Brush brush)
    {
        if (Points.Length is < 3 or > Brush.MostCorners)
            return;
        Vec2 middle = Box.Low + Box.Extent / 2;
        Span<Vec2> places = stackalloc Vec2[Points.Length];
        for (int i = 0; i < places.Length; i++)
            places[i] = middle + Points[i];
        if (Line > 0)
            brush.Line(places, Line, Color, Low ?? Color);
        else
            brush.Fill(places, middle, Color, Low ?? Color);
    }
}
