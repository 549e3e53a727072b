namespace Frameward.Game.Config;

/// <summary>The unit of a number, for the reference of names in content files.</summary>
[AttributeUsage(AttributeTargets.Field)]
public abstract class MeasurementUnitAttribute(string hint) : Attribute
{
    /// <summary>The unit as a sentence, without its full stop.</summary>
    public string Hint { get; } = hint;
}

public sealed class MillisecondsAttribute() : MeasurementUnitAttribute("times here are in ms, 1000 for a second");

public sealed class SecondsAttribute() : MeasurementUnitAttribute("times here are in seconds");

/// <summary>A factor or a chance as an integer.</summary>
public sealed class ThousandthsAttribute() : MeasurementUnitAttribute("it is in thousandths, 1000 for 1");

public sealed class PercentAttribute() : MeasurementUnitAttribute("it is in per cent, 100 for all");

/// <summary>A factor or a chance as a fraction.</summary>
public sealed class FractionAttribute() : MeasurementUnitAttribute("it is a share, 0.05 for 5 %");

public sealed class FactorAttribute() : MeasurementUnitAttribute("it is a factor, 1 for no change");

public sealed class MetresAttribute() : MeasurementUnitAttribute("it is in metres");

/// <summary>A length in integer tables, which have the raw form of the battle's fractions.</summary>
public sealed class TenThousandthMetresAttribute() : MeasurementUnitAttribute("lengths here are in ten-thousandths, 10000 for a metre");

/// <summary>The radius of the circle of a unit creator. The code that chooses a position in it divides by a thousand.</summary>
public sealed class TenMillionthMetresAttribute() : MeasurementUnitAttribute("this radius is in ten-millionths, 10000000 for a metre");
