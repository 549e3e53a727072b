using System.Runtime.CompilerServices;

namespace Frameward.Numbers;

/// <summary>Deterministic fixed-point arithmetic: conversion from floats, rounded division, integer square roots and small helpers.</summary>
public static partial class FMath
{
    public const long kFactorDen = 10000;
    public const long kIntDen = 10000;
    public const float fIntDen = 10000f;
    public const float fInvIntDen = 0.0001f;
    public const long kFloatBit = 100;

    private const long IntermediateRoundingScale = 10000;

    /// <summary>Converts x to a fixed-point number: multiplies it by validBit and rounds the product to an integer.</summary>
    /// <exception cref="OverflowException">x is NaN, infinite or extremely large.</exception>
    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    public static long Float2LongWithFixed(double x, long validBit, long floatBit, MidpointRounding rounding)
    {
        // Round x * validBit to the nearest multiple of 1 / floatBit first. This removes floating-point errors, so that the code below treats 2.4999999 as 2.5.
        double steps = (double)(validBit * floatBit) * x;
        double whole = rounding == MidpointRounding.ToEven ? Math.Round(steps) : Math.Round(steps, rounding);
        double size = Math.Abs(whole);
        if (!(size < 9e18))
            return DivideLargeValue(whole, floatBit);

        // Divide by floatBit and round to the nearest integer, with halves rounded away from zero.
        ulong guard = (ulong)floatBit;
        long q = (long)(((ulong)(long)size + guard - guard / 2) / guard);
        return whole < 0 ? -q : q;
    }

    private static long DivideLargeValue(double whole, long floatBit)
    {
        double size = Math.Abs(whole);
        if (!(size < 7.9e28))
            throw new OverflowException("The value is NaN or too large for a fixed-point number.");
        UInt128 q = ((UInt128)size + (UInt128)(floatBit - floatBit / 2)) / (UInt128)floatBit;
        long result = q > (UInt128)long.MaxValue ? long.MaxValue : (long)q;
        return whole < 0 ? -result : result;
    }

    public static int Float2IntWithFixed(double x, long validBit, long floatBit, MidpointRounding rounding) =>
        (int)Float2LongWithFixed(x, validBit, floatBit, rounding);

    /// <summary>Returns d × f, rounded to an integer. The product is computed in single precision.</summary>
    public static int Float2Int(float f, int d) => (int)Float2Long(f, d);

    /// <summary>Returns d × f, rounded to an integer. The product is computed in single precision.</summary>
    public static long Float2Long(float f, int d) => RoundToInteger((float)d * f);

    /// <summary>Returns d × f, rounded to an integer.</summary>
    public static long Float2Long(double f, long d) => RoundToInteger((double)d * f);

    public static int Float2Int(float f) => (int)RoundToInteger(f);

    public static int Double2Int(double d) => (int)RoundToInteger(d);

    [MethodImpl(MethodImplOptions.AggressiveInlining)]
    private static long RoundToInteger(double x) =>
        Float2LongWithFixed(x, GlobalConst.FLOAT_CONVERSION_SCALE, IntermediateRoundingScale, MidpointRounding.ToEven);

    public static int DoubleFloor2Int(double v) => (int)Math.Floor(v);

    /// <summary>Returns a / b, rounded half away from zero, or 0 if b is 0.</summary>
    public static long Divide(long a, long b)
    {
        if (b == 0)
            return 0;
        if (b == -1)
            return -a; // dividing the smallest integer by -1 throws an exception
        long half = b / 2;
        return ((a ^ b) >= 0 ? a + half : a - half) / b;
    }

    /// <summary>Returns a / b, rounded half away from zero, or 0 if b is 0.</summary>
    public static int Divide(int a, int b)
    {
        if (b == 0)
            return 0;
        if (b == -1)
            return -a;
        int half = b / 2;
        return ((a ^ b) >= 0 ? a + half : a - half) / b;
    }

    /// <summary>Returns a / b truncated towards zero, or 0 if b is 0. long.MinValue / -1 wraps around instead of throwing an exception.</summary>
    internal static long DivideOrZero(long a, long b) => b switch
    {
        0 => 0,
        -1 => -a,
        _ => a / b,
    };

    /// <summary>Returns the product of two fixed-point values.</summary>
    public static FInt Mutiple(FInt a, FInt b) => new((int)((long)a.i * b.i / 10000));

    /// <summary>Returns a / b truncated to an integer, as a fixed-point value.</summary>
    public static FInt Divide(FInt a, FInt b) => new((int)DivideOrZero(a.i, b.i) * 10000);

    /// <summary>Interpolates from src to dest by the fraction nom / den.</summary>
    public static int Lerp(int src, int dest, int nom, int den) => Divide((dest - src) * nom + src * den, den);

    /// <summary>Interpolates from src to dest by the fraction nom / den.</summary>
    public static long Lerp(long src, long dest, long nom, long den) => Divide((dest - src) * nom + src * den, den);

    public static long Clamp(long a, long min, long max) => a < min ? min : a > max ? max : a;

    public static long Max(long a, long b) => a > b ? a : b;
    public static int Max(int a, int b) => a > b ? a : b;
    public static long Min(long a, long b) => b < a ? b : a;
    public static int Min(int a, int b) => b < a ? b : a;

    /// <summary>Returns the larger of two values, or b if they are equal. Both values are rounded to four decimal places before the comparison.</summary>
    public static FFactor Max(FFactor a, FFactor b) => a.single <= b.single ? b : a;

    /// <summary>
    /// Returns the smaller of two values, or <paramref name="a"/> if they are equal. Both values are rounded to four decimal places before the comparison.
    /// </summary>
    public static FFactor Min(FFactor a, FFactor b) => b.single < a.single ? b : a;

    public static FFactor Abs(FFactor a) => new(a.nom < 0 ? -a.nom : a.nom, a.den < 0 ? -a.den : a.den);

    /// <summary>Returns the square root of a, rounded down, or 0 if a is below 1. If a is 2^62 or more, the result overflows.</summary>
    public static int Sqrt(long a) => (int)SqrtLong(a);

    /// <summary>Returns the square root of a, rounded down, or 0 if a is below 1.</summary>
    public static long SqrtLong(long a) => a < 1 ? 0 : (long)Sqrt64((ulong)a);

    public static uint Sqrt32(uint a) => (uint)Math.Sqrt(a); // exact for all 32-bit integers

    public static ulong Sqrt64(ulong a)
    {
        // The floating-point root can be off by one, so correct it with integer arithmetic.
        ulong root = Math.Min((ulong)Math.Sqrt(a), uint.MaxValue);
        if (root * root > a)
            return root - 1;
        if (root < uint.MaxValue && (root + 1) * (root + 1) <= a)
            return root + 1;
        return root;
    }

    /// <summary>Returns the smallest power of two that is greater than or equal to x. x must be positive.</summary>
    public static int CeilPowerOfTwo(int x)
    {
        x--;
        x |= x >> 1;
        x |= x >> 2;
        x |= x >> 4;
        x |= x >> 8;
        x |= x >> 16;
        return x + 1;
    }

    /// <summary>Returns whether x is a power of two. Also returns true for 0.</summary>
    public static bool IsPowerOfTwo(int x) => (x & (x - 1)) == 0;
}
