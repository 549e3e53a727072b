using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.States;

/// <summary>
/// Measures how long an actor that should take off has been waiting on the ground without gravity. If gravity returns in time, the actor takes off.
/// </summary>
public struct WeightlessTimer
{
    private const int MaxMs = 3000;

    private int _elapsedMs;

    /// <summary>Advances the timer by one logic step. Returns true if the actor has waited too long.</summary>
    public bool Update(BattleUnit actor, int delta)
    {
        _elapsedMs = actor.StateController.IgnoreGravity() && !actor.IsAboveBirthY() ? _elapsedMs + delta : 0;
        return _elapsedMs >= MaxMs;
    }
}
