/*
 * Places an object's active children that have a LayoutBox one after another, with spacing and
 * padding. The component registers itself as its box's Stack while it exists. MeasureContent and
 * Arrange share one pass over the children, LayOutChildren, so measuring and placing follow the
 * same wrapping rule.
 */
namespace Frameward.Engine;

[ScriptAccessible]
public enum StackMode { Row, Column, Grid }

/// <summary>Arranges the active children of the object in a row, a column or a grid.</summary>
[ScriptAccessible]
public sealed class StackLayout : UiComponent
{
    public StackMode Mode { get; set; }
    public float Spacing { get; set; }

    /// <summary>The space between the edges of the box and the children.</summary>
    public Insets Padding { get; set; }

    protected override void OnCreate()
    {
        base.OnCreate();
        Box.Stack = this;
    }

    protected override void OnDestroy()
    {
        base.OnDestroy();
        // Another stack may have registered itself since; its registration must survive.
        if (Box.Stack == this)
            Box.Stack = null;
    }

    public override void CopyFrom(Component source)
    {
        var stack = (StackLayout)source;
        (Mode, Spacing, Padding) = (stack.Mode, stack.Spacing, stack.Padding);
    }

    internal override Vec2 MeasureContent(float width)
    {
        Vec2 padding = TotalPadding;
        // The height can be 0 because only placement reads it.
        return LayOutChildren(Vec2.Zero, new(width - padding.X, 0), apply: false) + padding;
    }

    internal void Arrange(Vec2 origin, Vec2 available)
    {
        Vec2 inner = available - TotalPadding;
        LayOutChildren(new(origin.X + (Padding.Left ?? 0), origin.Y + (Padding.Bottom ?? 0)), inner, apply: true);
    }

    private Vec2 TotalPadding => new((Padding.Left ?? 0) + (Padding.Right ?? 0), (Padding.Bottom ?? 0) + (Padding.Top ?? 0));

    /// <summary>Returns the total size of the children. Also positions them if <paramref name="apply"/> is true.</summary>
    private Vec2 LayOutChildren(Vec2 origin, Vec2 available, bool apply)
    {
        float x = 0, y = 0, lineHeight = 0, widest = 0;
        IReadOnlyList<SceneObject> children = SceneObject.Children;
        for (int i = 0; i < children.Count; i++)
        {
            if (!children[i].Active || children[i].Get<LayoutBox>() is not { } box)
                continue;
            Vec2 size = box.GetDesiredSizeWithin(available.X);
            // The x > 0 test keeps a child wider than the line from leaving an empty line above
            // it. With width 100, spacing 10 and children 45 wide, the second ends at 100 and
            // fits; the third would start at 110 and wraps.
            if (Mode == StackMode.Grid && x > 0 && x + size.X > available.X + 0.01f)
                (x, y, lineHeight) = (0, y + lineHeight + Spacing, 0);
            if (apply)
            {
                // Must run first: it sets the coordinate that a row or column keeps below.
                box.ArrangeWithin(origin, available);
                Vec2 pivot = box.Pivot, arranged = box.PivotPosition;
                // y counts down from the top, but coordinates go up, hence the subtraction and 1 -
                // pivot.Y.
                box.PivotPosition = new(
                    Mode == StackMode.Column ? arranged.X : origin.X + x + pivot.X * box.ActualSize.X + box.Offset.X,
                    Mode == StackMode.Row ? arranged.Y : origin.Y + available.Y - y - (1 - pivot.Y) * box.ActualSize.Y + box.Offset.Y);
            }
            widest = MathF.Max(widest, x + size.X);
            lineHeight = MathF.Max(lineHeight, size.Y);
            if (Mode == StackMode.Column)
                (y, lineHeight) = (y + size.Y + Spacing, 0);
            else
                x += size.X + Spacing;
        }
        // A column's y includes one spacing after the last child; Max covers having no children.
        return new(widest, Mode == StackMode.Column ? MathF.Max(0, y - Spacing) : y + lineHeight);
    }
}
