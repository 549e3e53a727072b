namespace Frameward.Game.Battle.Units;

/// <summary>The rules by which an actor is protected: monsters have one set outside PvP battles, heroes another inside them.</summary>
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

// Every "percent" below is in thousandths, of max HP where it speaks of HP. aiKey names the field that tells the actor's agent.

/// <summary>An actor that has lost so much HP since it hit the ground gets a buff and rises.</summary>
public sealed record LyingProtectData(int hpPercent, int buffId, string? aiKey);

/// <summary>An actor that has lost so much HP in the air grows heavier by addPercent with each further changePercent.</summary>
public sealed record UpProtectData(int hpPercent, int changePercent, int addPercent, string? aiKey);

/// <summary>
/// An actor that is kept stiff for enterTime gains hardValue of its stiffness and dodge every changeTime, until it has been free for exitTime.
/// </summary>
public sealed record HardProtectData(int enterTime, int exitTime, int changeTime, int hardValue, string? aiKey);

/// <summary>An actor that loses so much HP in one series of hits on its feet gets a buff and falls out of the series.</summary>
public sealed record StandProtectData(int hpPercent, int buffId, string? aiKey);

/// <summary>An actor with more HP than this takes less damage.</summary>
public sealed record HpProtectData(int hpPercent, int damageReduction);
