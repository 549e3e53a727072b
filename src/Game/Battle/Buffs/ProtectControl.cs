namespace Frameward.Game.Battle.Buffs;

public partial class ProtectControl
{
    public ProtectControl(BattleActor actor)
    {
    }

    /// <summary>The damage that the actor's damage caps let through.</summary>
    public long ApplyReduce(long value) => value;
}

public partial class BaseProtect
{
}
