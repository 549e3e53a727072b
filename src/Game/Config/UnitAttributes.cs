namespace Frameward.Game.Config;

/// <summary>
/// What a number counts. The packer names one that could only be meant in another unit, and the page of names tells the unit of a field. 0 is always
/// right, and -1, which stands for none.
/// </summary>
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Parameter | AttributeTargets.ReturnValue)]
public abstract class UnitAttribute(double least, double most, string hint) : Attribute
{
    /// <summary>Nobody means less, whatever the sign.</summary>
    public double Least { get; init; } = least;

    /// <summary>Nor more.</summary>
    public double Most { get; init; } = most;

    /// <summary>The unit, in a sentence.</summary>
    public string Hint { get; } = hint;

    /// <summary>What is wrong with a number, or null.</summary>
    public string? Fault(double value) => value is 0 or -1 || Math.Abs(value) >= Least && Math.Abs(value) <= Most ? null
        : string.Create(System.Globalization.CultureInfo.InvariantCulture, $"{value:0.######} is too {(Math.Abs(value) < Least ? "small" : "large")}: {Hint}");
}

/// <summary>A time. A step of the battle has 32 ms.</summary>
public sealed class MillisecondsAttribute() : UnitAttribute(32, int.MaxValue, "times here are in ms, 1000 for a second");

public sealed class SecondsAttribute() : UnitAttribute(0, 10_000, "times here are in seconds");

/// <summary>A factor or a chance as a whole number, or what else is told in thousandths.</summary>
public sealed class ThousandthsAttribute() : UnitAttribute(10, int.MaxValue, "it is in thousandths, 1000 for 1");

public sealed class PercentAttribute() : UnitAttribute(2, int.MaxValue, "it is in per cent, 100 for all");

/// <summary>A factor or a chance with its fraction.</summary>
public sealed class ShareAttribute() : UnitAttribute(0, 4, "it is a share, 0.05 for 5 %");

public sealed class FactorAttribute() : UnitAttribute(0, 50, "it is a factor, 1 for no change");

public sealed class MetresAttribute() : UnitAttribute(0, 1000, "it is in metres");

/// <summary>A length as whole-number tables and behaviour trees have it, which is the raw form of the battle's fractions.</summary>
public sealed class RawMetresAttribute() : UnitAttribute(500, int.MaxValue, "lengths here are in ten-thousandths, 10000 for a metre");

/// <summary>The radius of a unit creator's circle: whoever draws a place in it divides by a thousand.</summary>
public sealed class FineMetresAttribute() : UnitAttribute(500_000, int.MaxValue, "this radius is in ten-millionths, 10000000 for a metre");

/// <summary>How much of an attribute is added: of the one that <c>mainType</c> and <c>subType</c> beside it name, in the way that <c>numType</c> says.</summary>
[AttributeUsage(AttributeTargets.Field)]
public sealed class AttributeAmountAttribute : Attribute;
