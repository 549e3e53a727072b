namespace Frameward.Game.Battle.Buffs;

public partial class AngryControl : ActorControl
{
    public AngryControl(BattleActor actor) : base(actor)
    {
    }

    public void UpdateLogic(int delta)
    {
    }

    public enum AngryState
    {
        NONE = 0,
        RECOVER = 1,
        STARTCAST = 2,
        CASTING = 3,
    }
}
