/*
 * Passes its actor to ActorControl; ClearMarks is empty and changes nothing.
 */
namespace Frameward.Game.Battle.Buffs;

public partial class MarkControl : ActorControl
{
    public MarkControl(BattleActor actor) : base(actor)
    {
    }

    public void ClearMarks()
    {
    }
}

public partial class MarkData
{
}
