namespace Frameward.Game.Shell.Common;

/// <summary>Unused: no editor reads this attribute.</summary>
[AttributeUsage(AttributeTargets.All)]
public class EnumLabelAttribute(string label, params int[] order) : Attribute
{
    public string label = label;
    public int[] order = order;
}
