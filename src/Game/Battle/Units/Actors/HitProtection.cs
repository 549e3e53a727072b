namespace Frameward.Game.Battle.Units;

/// <summary>Protection rules. Monsters use Pve outside of PvP battles, heroes use Pvp in PvP battles.</summary>
public enum ProtectType
{
    None = 0,
    Pve = 1,
    Pvp = 2,
}

public enum HardProtectPhase
{
    None = 0,
    Enter = 1,
    Protect = 2,
    Exit = 3,
}

// All percentages below are in thousandths. HP percentages refer to max HP. aiKey is the name of a field that is set on the AI agent.

/// <summary>An actor that loses this fraction of its HP after hitting the ground gets a buff and stands up.</summary>
public sealed record LyingProtectData(int hpPercent, int buffId, string? aiKey);

/// <summary>
/// An actor that loses this fraction of its HP in the air becomes heavier. Every further loss of changePercent increases its gravity by addPercent.
/// </summary>
public sealed record UpProtectData(int hpPercent, int changePercent, int addPercent, string? aiKey);

/// <summary>
/// After a hit stun of enterTime, the stiffness and dodge rate of an actor increase by hardValue in every changeTime. This ends when the actor has been free
/// for exitTime.
/// </summary>
public sealed record HardProtectData(int enterTime, int exitTime, int changeTime, int hardValue, string? aiKey);

/// <summary>An actor that loses this fraction of its HP in one combo while standing gets a buff and escapes from the combo.</summary>
public sealed record StandProtectData(int hpPercent, int buffId, string? aiKey);

/// <summary>An actor with more than this fraction of its HP takes less damage.</summary>
public sealed record HpProtectData(int hpPercent, int damageReduction);
