namespace Frameward.Game.Battle.Units;

/// <summary>The rule sets for hit protection. Pvp applies to heroes in PvP battles, and Pve applies to monsters in all other battles.</summary>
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

// In this file, ratios are in thousandths and times are in ms. aiKey is the name of an AI agent field. The field is set to 1 when the protection is triggered.

/// <summary>
/// Protects a knocked-down actor from long combos. Once the actor has lost hpPercent of its max HP since landing, it gets a buff and stands up.
/// </summary>
public sealed record LyingProtectData(int hpPercent, int buffId, string? aiKey);

/// <summary>
/// Protection against juggling. Once an airborne actor has lost hpPercent of its max HP, each further loss of changePercent increases its gravity by
/// addPercent.
/// </summary>
public sealed record UpProtectData(int hpPercent, int changePercent, int addPercent, string? aiKey);

/// <summary>
/// Protects actors from long hit stuns. Once an actor has been in hit stun for enterTime, its stagger resistance and dodge rate grow by hardValue thousandths
/// every changeTime. Both values return to normal once the hit stun has been over for exitTime.
/// </summary>
public sealed record HardProtectData(int enterTime, int exitTime, int changeTime, int hardValue, string? aiKey);

/// <summary>
/// Protection for standing heroes in PvP battles. A hero that loses hpPercent of its max HP in one combo receives a buff and breaks out of the combo. aiKey is
/// unused.
/// </summary>
public sealed record StandProtectData(int hpPercent, int buffId, string? aiKey);

/// <summary>
/// Reduces the damage that a hero takes in PvP battles while its HP is above hpPercent. The reduction is only updated when the hero loses HP, not when the hero
/// is healed.
/// </summary>
public sealed record HpProtectData(int hpPercent, int damageReduction);
