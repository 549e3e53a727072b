using Frameward.Game.Battle.Units;

namespace Frameward.Game.Battle.States;

/// <summary>
/// Detects actors that are in a launched state but cannot leave the ground, because gravity is disabled. Without this timer, they would wait forever to land.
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
