namespace Frameward.Game.Battle.Buffs;

public partial class ShieldControl
{
}

public partial class BaseShield
{
}
