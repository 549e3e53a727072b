namespace Frameward.Game.Shell.Common;

/// <summary>How an editor shows an enumeration member.</summary>
[AttributeUsage(AttributeTargets.All)]
public class EnumLabelAttribute(string label, params int[] order) : Attribute
{
    public string label = label;
    public int[] order = order;
}
