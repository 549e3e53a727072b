/*
 * Answers chaos queries for an actor with false, whatever hits or time it receives, because Hit
 * and UpdateLogic store nothing.
 */
namespace Frameward.Game.Battle.Buffs;

public partial class ChaosControl : ActorControl
{
    public ChaosControl(BattleActor actor) : base(actor)
    {
    }

    public bool IsChaos() => false;
    public bool IsChaosPrepare() => false;

    public void Hit(int entityId, int addValue)
    {
    }

    public void UpdateLogic(int delta)
    {
    }

    public enum ChaosState
    {
        Prepare = 0,
        Chaos = 1,
        Cd = 2,
    }
}
