namespace Frameward.Game.Battle.Attributes;

public partial class PropertyField : IPoolable
{
}

public partial struct PropertyEntry
{
}

public partial struct AttrAttribute
{
}
