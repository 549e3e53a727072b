using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.States;

/// <summary>The wait of an actor that a throw or a leap should lift, while it has no weight and stays on the ground. Weight that comes back in time lets it fly.</summary>
public struct WeightlessWait
{
    private const int LongestMs = 3000;

    private int _ms;

    /// <summary>Counts a step. True when the actor has waited for too long.</summary>
    public bool IsOver(BattleUnit actor, int delta)
    {
        _ms = actor.StateController.IgnoreGravity() && !actor.IsAboveBirthY() ? _ms + delta : 0;
        return _ms >= LongestMs;
    }
}
