using System.Globalization;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Battle.Scripts;

// Computing as the battle does, so that every machine comes to the same result.
public static partial class PandoraSystem
{
    /// <summary>The first by the second, without the fraction; 0 when either is 0.</summary>
    public static long CalcDivision(long src, long dividend) => DivideOrZero(src, dividend).longValue;

    /// <summary>The first by the second; 0 when either is 0.</summary>
    public static float CalcDivisionF(long src, long dividend) => DivideOrZero(src, dividend).single;

    /// <summary>The product in 64 bits, where Lua's own numbers keep 53.</summary>
    public static long CalcMul(long a, long b) => a * b;

    /// <summary>The distance of two points in space, in position units.</summary>
    public static int GetDistance(int pos1X, int pos1Y, int pos1Z, int pos2X, int pos2Y, int pos2Z) =>
        new FVector3(pos1X, pos1Y, pos1Z).Distance3D(new FVector3(pos2X, pos2Y, pos2Z));

    /// <summary>The distance of two units on the ground, in position units; 0 when one is gone.</summary>
    public static int GetEntityXZDistance(int entity1, int entity2) =>
        GetUnit(entity1) is { } one && GetUnit(entity2) is { } other ? GetGroundDistance(one, other) : 0;

    /// <summary>
    /// Draws from the battle's chance among the first entries of a table of whole weights. Answers the index, counted from 1; 0 when there is nothing
    /// to draw. The last has one chance less than its weight, and the first always one: let weights be large, since {1, 1} never gives the second.
    /// </summary>
    public static int GetRandomWeight(int length, LuaTable luaTable)
    {
        var lua = ApplicationHost.Instance!.GetLua()!;
        List<int> weights = [];
        for (int i = 1; i <= length; i++)
            weights.Add(int.Parse(lua.Format(luaTable[i]), CultureInfo.InvariantCulture));
        return BattleRandom.RandomWeight(weights) + 1;
    }

    /// <summary>The fraction a/b, as the battle computes with it.</summary>
    public static FFactor GetFFactor(long a, long b) => new(a, b);

    /// <summary>The sum: exact with a whole number. That of two fractions keeps the larger denominator and is cut off there: 1/10 and 1/4 give 3/10.</summary>
    public static FFactor FFactorAdd(FFactor a, long b) => a + b;

    /// <summary>The sum: exact with a whole number. That of two fractions keeps the larger denominator and is cut off there: 1/10 and 1/4 give 3/10.</summary>
    public static FFactor FFactorAdd(FFactor a, FFactor b) => a + b;

    /// <summary>The difference, as exact as a sum of <see cref="FFactorAdd(FFactor, FFactor)"/>.</summary>
    public static FFactor FFactorMinus(FFactor a, long b) => a - b;

    /// <summary>The difference, as exact as a sum of <see cref="FFactorAdd(FFactor, FFactor)"/>.</summary>
    public static FFactor FFactorMinus(FFactor a, FFactor b) => a - b;

    /// <summary>
    /// The product: exact with a whole number. That of two fractions keeps the larger denominator and is rounded there: half of 1/10 gives 1/10.
    /// </summary>
    public static FFactor FFactorMutiply(FFactor a, long b) => a * b;

    /// <summary>
    /// The product: exact with a whole number. That of two fractions keeps the larger denominator and is rounded there: half of 1/10 gives 1/10.
    /// </summary>
    public static FFactor FFactorMutiply(FFactor a, FFactor b) => a * b;

    /// <summary>The quotient, as exact as a product of <see cref="FFactorMutiply(FFactor, FFactor)"/>.</summary>
    public static FFactor FFactorDivide(FFactor a, long b) => a / b;

    /// <summary>The quotient, as exact as a product of <see cref="FFactorMutiply(FFactor, FFactor)"/>.</summary>
    public static FFactor FFactorDivide(FFactor a, FFactor b) => a / b;

    private static FFactor DivideOrZero(long a, long b) => a == 0 || b == 0 ? FFactor.zero : new FFactor(a) / new FFactor(b);
}
