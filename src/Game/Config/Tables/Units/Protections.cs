using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Config.Tables.Units;

/// <summary>Makes a knocked-down unit get up once it has taken a certain amount of damage.</summary>
public sealed class LyingProtect
{
    [Thousandths] public int hpPercent; // damage limit in thousandths of the maximum HP
    [RefersTo(typeof(BuffConfig))] public int buffId; // buff that the unit receives when the limit is reached
    public string? aiKey; // custom AI field that is set to 1 when the limit is reached
}

/// <summary>Increases the gravity of an airborne unit after it has taken too much damage. This ends long combos in the air.</summary>
public sealed class UpProtect
{
    [Thousandths] public int hpPercent; // damage limit in thousandths of the maximum HP
    [Thousandths] public int changePercent; // damage per step in thousandths of the maximum HP
    [Thousandths] public int addPercent; // additional gravity per step in thousandths
    public string? aiKey;
}

/// <summary>
/// Protects a unit from long hit stun. Once the unit has been in hit stun for <c>enterTime</c>, its stagger resistance and dodge increase every
/// <c>changeTime</c>.
/// </summary>
public sealed class HardProtect
{
    [Milliseconds] public int enterTime;
    [Milliseconds] public int exitTime;
    [Thousandths] public int hardValue; // increase per step in thousandths
    [Milliseconds] public int changeTime;
    public string? aiKey;
    [RefersTo(typeof(BuffConfig))] public int buffId; // has no effect
}

/// <summary>
/// Protects a standing unit from long combos. Once a combo has dealt too much damage, the unit falls down and receives the buff <c>buffId</c>.
/// </summary>
public sealed class StandProtect
{
    [Thousandths] public int hpPercent; // damage limit in thousandths of the maximum HP
    [RefersTo(typeof(BuffConfig))] public int buffId;
    public string? aiKey;
}

/// <summary>Reduces damage while the HP is above <c>hpPercent</c>. If several entries match, the first one applies.</summary>
public sealed class HpProtect
{
    [Thousandths] public int hpPercent; // lower limit of the range
    [Thousandths] public int damageReduction;
}
