namespace Frameward.Engine;

/// <summary>An object that a layout names, and the layout that it is made from, if any.</summary>
public sealed record LayoutObject(string Parent, string Name, string Use, int Depth)
{
    public bool IsTop => Depth == 0;
    public bool IsBelowTop => Depth == 1;
}
