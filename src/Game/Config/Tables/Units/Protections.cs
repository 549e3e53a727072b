using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Config.Tables.Units;

/// <summary>After a knock-down: damage allowance, then the unit gets up.</summary>
public sealed class LyingProtect
{
    [Thousandths] public int hpPercent; // thousandths of max HP
    [RefersTo(typeof(BuffConfig))] public int buffId; // added to the unit when the allowance is used up
    public string? aiKey; // behaviour-tree field set to 1 then
}

/// <summary>In the air: damage allowance, then every further step of damage adds gravity.</summary>
public sealed class UpProtect
{
    [Thousandths] public int hpPercent; // thousandths of max HP
    [Thousandths] public int changePercent; // thousandths of max HP for each step
    [Thousandths] public int addPercent; // thousandths of gravity for each step
    public string? aiKey;
}

/// <summary>Under hurt stiffness: after <c>enterTime</c> stiffness and dodge rate grow every <c>changeTime</c>. Times in ms.</summary>
public sealed class HardProtect
{
    [Milliseconds] public int enterTime;
    [Milliseconds] public int exitTime;
    [Thousandths] public int hardValue; // thousandths added each time
    [Milliseconds] public int changeTime;
    public string? aiKey;
    [RefersTo(typeof(BuffConfig))] public int buffId;
}

/// <summary>On the ground: damage allowance of one chain of hits, then the unit falls.</summary>
public sealed class StandProtect
{
    [Thousandths] public int hpPercent; // thousandths of max HP
    [RefersTo(typeof(BuffConfig))] public int buffId;
    public string? aiKey;
}

/// <summary>A band of HP in which part of the damage is taken off. Both values in thousandths.</summary>
public sealed class HpProtect
{
    [Thousandths] public int hpPercent; // the band begins above this
    [Thousandths] public int damageReduction;
}
