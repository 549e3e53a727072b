namespace Frameward.Game.Config;

/// <summary>The base class for attributes that declare the unit of a number. The generated reference for content files shows this unit.</summary>
[AttributeUsage(AttributeTargets.Field)]
public abstract class MeasurementUnitAttribute(string hint) : Attribute
{
    /// <summary>The text for the generated reference documentation, without a trailing full stop.</summary>
    public string Description { get; } = hint;
}

public sealed class MillisecondsAttribute() : MeasurementUnitAttribute("in milliseconds");

public sealed class SecondsAttribute() : MeasurementUnitAttribute("in seconds");

/// <summary>Marks a factor or probability that is stored in thousandths, as an integer.</summary>
public sealed class ThousandthsAttribute() : MeasurementUnitAttribute("in thousandths: 1000 = 1");

public sealed class PercentAttribute() : MeasurementUnitAttribute("in percent");

/// <summary>Marks a factor or probability that is stored as a decimal fraction.</summary>
public sealed class FractionAttribute() : MeasurementUnitAttribute("as a fraction: 0.05 = 5 %");

public sealed class FactorAttribute() : MeasurementUnitAttribute("as a factor: 1 = no change");

public sealed class MetresAttribute() : MeasurementUnitAttribute("in metres");

/// <summary>Marks a fixed-point length that is stored as an integer in the tables.</summary>
public sealed class TenThousandthsOfAMetreAttribute() : MeasurementUnitAttribute("in ten-thousandths of a metre: 10000 = 1 m");

/// <summary>Marks the spawn radius of a spawner, which is stored with a finer resolution than other lengths.</summary>
public sealed class TenMillionthsOfAMetreAttribute() : MeasurementUnitAttribute("in ten-millionths of a metre: 10000000 = 1 m");
