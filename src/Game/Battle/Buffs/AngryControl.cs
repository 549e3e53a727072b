namespace Frameward.Game.Battle.Buffs;

public partial class AngryControl : ActorControl
{
    public enum AngryState
    {
        NONE = 0,
        RECOVER = 1,
        STARTCAST = 2,
        CASTING = 3,
    }
}
