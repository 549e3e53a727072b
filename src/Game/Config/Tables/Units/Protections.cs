using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Config.Tables.Units;

/// <summary>After a knockdown, the unit can take a limited amount of damage before it gets up.</summary>
public sealed class LyingProtect
{
    [Thousandths] public int hpPercent; // damage limit in thousandths of the maximum HP
    [RefersTo(typeof(BuffConfig))] public int buffId; // buff that the unit receives when the limit is reached
    public string? aiKey; // custom AI field that is set to 1 when the limit is reached
}

/// <summary>In the air, the unit can take a limited amount of damage. Further damage increases its gravity in steps.</summary>
public sealed class UpProtect
{
    [Thousandths] public int hpPercent; // damage limit in thousandths of the maximum HP
    [Thousandths] public int changePercent; // damage per step in thousandths of the maximum HP
    [Thousandths] public int addPercent; // additional gravity per step in thousandths
    public string? aiKey;
}

/// <summary>During hit stun, the unit's stiffness and dodge attributes increase every <c>changeTime</c> after <c>enterTime</c>. Times are in ms.</summary>
public sealed class HardProtect
{
    [Milliseconds] public int enterTime;
    [Milliseconds] public int exitTime;
    [Thousandths] public int hardValue; // increase per step in thousandths
    [Milliseconds] public int changeTime;
    public string? aiKey;
    [RefersTo(typeof(BuffConfig))] public int buffId;
}

/// <summary>On the ground, the unit can take a limited amount of damage from one chain of hits before it falls down.</summary>
public sealed class StandProtect
{
    [Thousandths] public int hpPercent; // damage limit in thousandths of the maximum HP
    [RefersTo(typeof(BuffConfig))] public int buffId;
    public string? aiKey;
}

/// <summary>Reduces damage while the HP are within a range. Both values are in thousandths.</summary>
public sealed class HpProtect
{
    [Thousandths] public int hpPercent; // lower limit of the range
    [Thousandths] public int damageReduction;
}
