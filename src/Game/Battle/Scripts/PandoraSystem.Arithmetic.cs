using System.Globalization;
using LuaTable = Lua.LuaTable;

namespace Frameward.Game.Battle.Scripts;

// Deterministic calculations that give the same result on every machine.
public static partial class PandoraSystem
{
    /// <summary>Divides src by dividend and truncates the result, or returns 0 if dividend is 0. Despite its name, dividend is the divisor.</summary>
    public static long CalcDivision(long src, long dividend) => dividend switch
    {
        0 => 0,
        -1 => unchecked(-src), // long.MinValue / -1 would throw an exception
        _ => src / dividend,
    };

    /// <summary>Returns src divided by dividend, rounded to three decimals, or 0 if dividend is 0. Despite its name, dividend is the divisor.</summary>
    public static float CalcDivisionF(long src, long dividend) => DivideOrZero(src, dividend).single;

    /// <summary>Multiplies two integers with 64-bit precision. Lua numbers only have 53 bits of integer precision.</summary>
    public static long CalcMul(long a, long b) => a * b;

    /// <summary>Returns the 3D distance between two points in ten-thousandths of a metre.</summary>
    public static int GetDistance(int pos1X, int pos1Y, int pos1Z, int pos2X, int pos2Y, int pos2Z) =>
        new FVector3(pos1X, pos1Y, pos1Z).Distance3D(new FVector3(pos2X, pos2Y, pos2Z));

    /// <summary>Returns the horizontal distance between two units in ten-thousandths of a metre, or 0 if a unit does not exist.</summary>
    public static int GetEntityXZDistance(int entity1, int entity2) =>
        GetUnit(entity1) is { } one && GetUnit(entity2) is { } other ? GetHorizontalDistance(one, other) : 0;

    /// <summary>Picks a random 1-based index, using the given weights. Returns 0 if there are no weights, or if all of them are 0.</summary>
    /// <param name="length">The number of weights to use, from the start of the table.</param>
    /// <param name="luaTable">The weights as integers.</param>
    public static int GetRandomWeight(int length, LuaTable luaTable)
    {
        var lua = ApplicationHost.Instance!.GetLua()!;
        List<int> weights = [];
        for (int i = 1; i <= length; i++)
            weights.Add(int.Parse(lua.Format(luaTable[i]), CultureInfo.InvariantCulture));
        return BattleRandom.RandomWeight(weights) + 1;
    }

    /// <summary>Creates the fraction a/b.</summary>
    public static FFactor GetFFactor(long a, long b) => new(a, b);

    /// <summary>Adds an integer to a fraction. The result is exact.</summary>
    public static FFactor FFactorAdd(FFactor a, long b) => a + b;

    /// <summary>Adds two fractions. The sum has the larger of the two denominators and is rounded towards 0: 1/10 + 1/4 = 3/10.</summary>
    public static FFactor FFactorAdd(FFactor a, FFactor b) => a + b;

    /// <summary>Subtracts an integer from a fraction. The result is exact.</summary>
    public static FFactor FFactorMinus(FFactor a, long b) => a - b;

    /// <summary>Subtracts two fractions, with the same rounding as <see cref="FFactorAdd(FFactor, FFactor)"/>.</summary>
    public static FFactor FFactorMinus(FFactor a, FFactor b) => a - b;

    /// <summary>Multiplies a fraction by an integer. The result is exact.</summary>
    public static FFactor FFactorMutiply(FFactor a, long b) => a * b;

    /// <summary>Multiplies two fractions. The result has the larger of the two denominators and a rounded numerator: 1/2 * 1/10 = 1/10, not 1/20.</summary>
    public static FFactor FFactorMutiply(FFactor a, FFactor b) => a * b;

    /// <summary>Divides a fraction by an integer, which must not be 0. The result is exact.</summary>
    public static FFactor FFactorDivide(FFactor a, long b) => a / b;

    /// <summary>Divides two fractions, with the same rounding as <see cref="FFactorMutiply(FFactor, FFactor)"/>. Returns 0 if b is 0.</summary>
    public static FFactor FFactorDivide(FFactor a, FFactor b) => a / b;

    private static FFactor DivideOrZero(long a, long b) => a == 0 || b == 0 ? FFactor.zero : new FFactor(a) / new FFactor(b);
}
