namespace Frameward.Game.Battle.Buffs;

public partial class ChaosControl : ActorControl
{
    public enum ChaosState
    {
        Prepare = 0,
        Chaos = 1,
        Cd = 2,
    }
}
