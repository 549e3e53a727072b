namespace Frameward.Game.Shell.Common;

public partial class EnumLabelAttribute : Attribute
{
}
