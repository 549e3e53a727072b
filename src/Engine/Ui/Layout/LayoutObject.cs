namespace Frameward.Engine;

/// <summary>An object that a layout names, and the layout that it is made from, if any.</summary>
/// <param name="Within">The layout that an object above it is made from, which may have one of its name to change.</param>
public sealed record LayoutObject(string Parent, string Name, string Use, int Depth, string Within, string Place)
{
    public bool IsTop => Depth == 0;
    public bool IsBelowTop => Depth == 1;
}
