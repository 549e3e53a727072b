/*
 * Fixes the exact results of the trigonometric functions that use lookup tables, including their
 * deviation from the true values. Angles are fractions in radians, with 10000 as the denominator
 * of each result. The last test computes the rounded values with the math library, to show that
 * they do not depend on tiny differences between machines.
 */
using Frameward.Numbers;

namespace Frameward.Numbers.Tests;

public class TrigonometryTests
{
    /// <summary>
    /// The angle is snapped to one of 4096 steps per turn. 0.5236 is step 341.33, so step 341 is
    /// used and the sine is 0.4996 instead of 0.5. A zero denominator counts as angle 0.
    /// </summary>
    [Theory]
    [InlineData(0, 1, 0, 10000)]
    [InlineData(31416, 10000, 0, -10000)]
    [InlineData(15708, 10000, 10000, 0)]
    [InlineData(62832, 10000, 0, 10000)]
    [InlineData(5236, 10000, 4996, 8663)]
    [InlineData(-5236, 10000, -4996, 8663)]
    [InlineData(-5236000, 10000000, -4996, 8663)]
    [InlineData(5, 0, 0, 10000)]
    public void SinCosReturnsLookupTableValues(long nom, long den, int sin, int cos)
    {
        FMath.sincos(out FFactor s, out FFactor c, new FFactor(nom, den));
        Assert.Equal($"{sin}:10000 {cos}:10000", $"{s} {c}");
        Assert.Equal((s, c), (FMath.sin(nom, den), FMath.cos(nom, den)));
    }

    /// <summary>
    /// Inputs above 1 are clamped, so 3 gives 0. A zero denominator counts as 0, which gives a
    /// quarter turn.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 0)]
    [InlineData(-1, 1, 31416)]
    [InlineData(0, 1, 15708)]
    [InlineData(1, 2, 10472)]
    [InlineData(-5000, 10000, 20944)]
    [InlineData(3, 1, 0)]
    [InlineData(1, 0, 15708)]
    public void AcosReturnsLookupTableValues(long nom, long den, int angle) => Assert.Equal($"{angle}:10000", FMath.acos(nom, den).ToString());

    /// <summary>
    /// 3/4 gives 6422 rather than 6435, which is the arctangent of 95/127: the ratio is snapped to
    /// a grid of 128 values. int.MinValue is included because it has no positive counterpart in
    /// int.
    /// </summary>
    [Theory]
    [InlineData(0, 0, 0)]
    [InlineData(0, 1, 0)]
    [InlineData(1, 0, 15708)]
    [InlineData(1, 1, 7854)]
    [InlineData(0, -1, 31416)]
    [InlineData(-1, 0, -15708)]
    [InlineData(-1, -1, -23562)]
    [InlineData(1, -1, 23562)]
    [InlineData(3, 4, 6422)]
    [InlineData(1, 2, 4668)]
    [InlineData(0, int.MinValue, 31416)]
    public void Atan2ReturnsLookupTableValues(int y, int x, int angle) => Assert.Equal($"{angle}:10000", FMath.atan2(y, x).ToString());

    /// <summary>
    /// The results of math functions can differ slightly between machines. The rounded table values are identical on all machines only if no result is close to
    /// a rounding boundary.
    /// </summary>
    [Fact]
    public void TableEntriesAreNotNearRoundingBoundary()
    {
        for (int i = 0; i < 4096; i++)
        {
            Check(Math.Sin(2 * Math.PI * i / 4096));
            Check(Math.Cos(2 * Math.PI * i / 4096));
        }
        for (int i = -512; i <= 512; i++)
            Check(Math.Acos(i / 512.0));
        for (int y = 0; y < 128; y++)
            for (int x = 0; x < 128; x++)
                Check(Math.Atan2(y, x));

        static void Check(double value)
        {
            double steps = value * 10000;
            // The inner difference is the distance to the nearest integer, at most 0.5. An entry
            // fails when that distance is almost exactly 0.5, as for 4995.5.
            Assert.True(Math.Abs(Math.Abs(steps - Math.Round(steps)) - 0.5) > 1e-7, $"{steps}");
        }
    }
}
