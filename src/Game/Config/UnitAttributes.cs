namespace Frameward.Game.Config;

/// <summary>Defines the unit of measurement of a number. The generated reference for content files displays it.</summary>
[AttributeUsage(AttributeTargets.Field)]
public abstract class MeasurementUnitAttribute(string hint) : Attribute
{
    /// <summary>The unit as a sentence without the full stop.</summary>
    public string Hint { get; } = hint;
}

public sealed class MillisecondsAttribute() : MeasurementUnitAttribute("times here are in ms, 1000 for a second");

public sealed class SecondsAttribute() : MeasurementUnitAttribute("times here are in seconds");

/// <summary>A factor or probability that is stored as an integer.</summary>
public sealed class ThousandthsAttribute() : MeasurementUnitAttribute("it is in thousandths, 1000 for 1");

public sealed class PercentAttribute() : MeasurementUnitAttribute("it is in per cent, 100 for all");

/// <summary>A factor or probability that is stored as a decimal number.</summary>
public sealed class FractionAttribute() : MeasurementUnitAttribute("it is a share, 0.05 for 5 %");

public sealed class FactorAttribute() : MeasurementUnitAttribute("it is a factor, 1 for no change");

public sealed class MetresAttribute() : MeasurementUnitAttribute("it is in metres");

/// <summary>A length in fixed point, as stored in tables with integer values.</summary>
public sealed class TenThousandthMetresAttribute() : MeasurementUnitAttribute("lengths here are in ten-thousandths, 10000 for a metre");

/// <summary>The circle radius of a unit spawner. The battle divides it by 1000 when it chooses a position.</summary>
public sealed class TenMillionthMetresAttribute() : MeasurementUnitAttribute("this radius is in ten-millionths, 10000000 for a metre");
