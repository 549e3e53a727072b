namespace Frameward.Game.Shell.Common;

/// <summary>Defines how an editor displays an enum member.</summary>
[AttributeUsage(AttributeTargets.All)]
public class EnumLabelAttribute(string label, params int[] order) : Attribute
{
    public string label = label;
    public int[] order = order;
}
