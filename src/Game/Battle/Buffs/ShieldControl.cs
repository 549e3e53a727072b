/*
 * Reports zero shield HP and returns damage unchanged from ApplyReduce, so nothing is absorbed;
 * updating, clearing and disposing have no effect.
 */
namespace Frameward.Game.Battle.Buffs;

public partial class ShieldControl
{
    public ShieldControl(BattleActor actor)
    {
    }

    public long AllShieldHP => 0;

    /// <summary>The damage that the actor's shields let through.</summary>
    public long ApplyReduce(long value) => value;

    public void UpdateLogic(int delta)
    {
    }

    public void ClearAllShield()
    {
    }

    public void Dispose()
    {
    }
}

public partial class BaseShield
{
}
