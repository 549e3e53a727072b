using Frameward.Game.Config.Tables.Skills;

namespace Frameward.Game.Config.Tables.Units;

/// <summary>Limits the damage that a unit can take while it is lying on the ground. When the limit is reached, the unit gets up.</summary>
public sealed class LyingProtect
{
    [Thousandths] public int hpPercent; // damage limit in thousandths of the maximum HP
    [RefersTo(typeof(BuffConfig))] public int buffId; // buff that the unit receives when the limit is reached
    public string? aiKey; // custom AI field that is set to 1 when the limit is reached
}

/// <summary>
/// Ends long combos on an airborne unit. Once the unit has lost <c>hpPercent</c> of its maximum HP in the air, further damage increases its gravity.
/// </summary>
public sealed class UpProtect
{
    [Thousandths] public int hpPercent; // damage limit in thousandths of the maximum HP
    [Thousandths] public int changePercent; // damage per step in thousandths of the maximum HP
    [Thousandths] public int addPercent; // additional gravity per step in thousandths
    public string? aiKey;
}

/// <summary>
/// During hit stun, increases the stagger resistance and dodge of the unit every <c>changeTime</c>, starting after <c>enterTime</c>. Times are in ms.
/// </summary>
public sealed class HardProtect
{
    [Milliseconds] public int enterTime;
    [Milliseconds] public int exitTime;
    [Thousandths] public int hardValue; // increase per step in thousandths
    [Milliseconds] public int changeTime;
    public string? aiKey;
    [RefersTo(typeof(BuffConfig))] public int buffId;
}

/// <summary>
/// Limits the damage that a standing unit takes from a combo. When the limit is reached, the unit falls down and receives the buff <c>buffId</c>.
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
