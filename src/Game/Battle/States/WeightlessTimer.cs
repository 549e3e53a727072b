using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.States;

/// <summary>
/// The wait of an actor that a throw or a leap should lift, while it has no weight and stays on the ground. Weight that comes back in time lets it fly.
/// </summary>
public struct WeightlessTimer
{
    private const int MaxMs = 3000;

    private int _elapsedMs;

    /// <summary>Counts a step. True when the actor has waited for too long.</summary>
    public bool Update(BattleUnit actor, int delta)
    {
        _elapsedMs = actor.StateController.IgnoreGravity() && !actor.IsAboveBirthY() ? _elapsedMs + delta : 0;
        return _elapsedMs >= MaxMs;
    }
}
