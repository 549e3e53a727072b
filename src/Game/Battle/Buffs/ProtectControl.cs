namespace Frameward.Game.Battle.Buffs;

public partial class ProtectControl
{
    public ProtectControl(BattleActor actor)
    {
    }
}

public partial class BaseProtect
{
}
