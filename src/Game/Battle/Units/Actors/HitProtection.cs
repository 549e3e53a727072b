namespace Frameward.Game.Battle.Units;

/// <summary>
/// Sets of protection rules. Pvp applies to heroes in PvP battles, and Pve to monsters in all other battles. Other actors have no protection.
/// </summary>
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

// In this file, ratios are in thousandths, HP ratios are relative to max HP, and times are in ms. aiKey is the name of an AI agent field that is set to 1 when
// the protection triggers.

/// <summary>Protection for a knocked-down actor. After losing hpPercent of its max HP, it gets a buff and stands up.</summary>
public sealed record LyingProtectData(int hpPercent, int buffId, string? aiKey);

/// <summary>
/// Protection against juggling. Once an airborne actor has lost hpPercent of its HP, each further loss of changePercent increases its gravity by addPercent.
/// </summary>
public sealed record UpProtectData(int hpPercent, int changePercent, int addPercent, string? aiKey);

/// <summary>
/// Protection against long hit stuns. Once a hit stun has lasted for enterTime, the actor's stagger resistance and dodge rate increase by hardValue every
/// changeTime. The protection ends after exitTime without hit stun.
/// </summary>
public sealed record HardProtectData(int enterTime, int exitTime, int changeTime, int hardValue, string? aiKey);

/// <summary>
/// Protection for a standing actor. After losing hpPercent of its HP in one combo, it gets a buff and breaks out of the combo. aiKey is unused.
/// </summary>
public sealed record StandProtectData(int hpPercent, int buffId, string? aiKey);

/// <summary>Reduces the damage that an actor takes while its HP is above hpPercent of its maximum HP.</summary>
public sealed record HpProtectData(int hpPercent, int damageReduction);
