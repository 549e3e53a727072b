using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.States;

/// <summary>
/// Detects actors that are in an airborne state but do not leave the ground. This can happen while gravity is disabled, because the vertical speed is then
/// ignored.
/// </summary>
public struct StuckOnGroundTimer
{
    private const int TimeoutMs = 3000;

    private int _elapsedMs;

    /// <summary>Advances the timer by one logic step. Returns whether the time limit has been reached.</summary>
    public bool Update(BattleUnit actor, int delta)
    {
        _elapsedMs = actor.StateController.IgnoreGravity() && !actor.IsAboveBirthY() ? _elapsedMs + delta : 0;
        return _elapsedMs >= TimeoutMs;
    }
}
