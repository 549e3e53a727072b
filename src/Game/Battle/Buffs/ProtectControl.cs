namespace Frameward.Game.Battle.Buffs;

public partial class ProtectControl
{
}

public partial class BaseProtect
{
}
