namespace Frameward.Game.Battle.Attributes;

public partial class PropertyFieldLink
{
}
