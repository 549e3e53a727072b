/*
 * Checks the battle helpers for vector rotation, rounding, unit sorting and filtering, facing
 * angles, area tests, file names and field writes by name. The calls take plain values, except in
 * the sorting test, which needs a TestRoom to create units with positions. SortList and
 * FilterAttackBoxType change the list they are given, so the steps of that test build on each
 * other.
 */
namespace Frameward.Game.Tests.Battle;

public class BattleHelperTests
{
    private static readonly FFactor QuarterTurn = FFactor.pi / 2;

    [Fact]
    public void VectorsRotateAroundEachAxis()
    {
        Assert.Equal(FVector3.forward, BattleHelper.RotateY(FVector3.right, QuarterTurn));
        Assert.Equal(FVector3.forward, BattleHelper.RotateX(FVector3.up, QuarterTurn));
        Assert.Equal(-FVector3.up, BattleHelper.RotateZ(FVector3.right, QuarterTurn));
    }

    [Theory]
    [InlineData(0.123451, 0.1234f)] // rounded to 0.12345 first
    [InlineData(0.12355, 0.1236f)]
    [InlineData(-0.12345, -0.1234f)]
    [InlineData(1.00005, 1.0001f)]
    [InlineData(2e16, 2e16f)]
    public void NumbersAreRoundedInTwoSteps(double value, float rounded)
    {
        Assert.Equal(rounded, BattleHelper.Round(value, 4));
        // Fifteen digits must throw for each value of the theory, even for 2e16, which has no
        // fraction to round.
        Assert.Throws<ArgumentOutOfRangeException>(() => BattleHelper.Round(value, 15));
    }

    [Fact]
    public void UnitSortAndFilterAreStable()
    {
        var room = new TestRoom();
        BattleUnit near = room.CreateMonster(4, 5), left = room.CreateMonster(2, 5), right = room.CreateMonster(8, 5), above = room.CreateMonster(5, 5);
        above.ForceSetPosition(new FVector3(5f, 8, 5), false);
        List<BattleUnit> units = [left, right, near, above];
        var from = new FVector3(5f, 0, 5);

        // Left and right are both 3 away from the origin point and must keep their order. Above is
        // 0 away on the plane but 8 away in space, so it comes first in both distance sorts.
        BattleHelper.SortList(units, BattleUnitSortType.PlaneDistanceNearToFar, from);
        Assert.Equal([above, near, left, right], units);
        BattleHelper.SortList(units, BattleUnitSortType.DistanceFarToNear, from);
        Assert.Equal([above, left, right, near], units);
        BattleHelper.SortList(units, BattleUnitSortType.HpLowToHigh, from);
        Assert.Equal([above, left, right, near], units);

        BattleHelper.FilterAttackBoxType(units, AttackBoxTargetType.TagList, [right.EntityIndex, near.EntityIndex]);
        Assert.Equal([right, near], units);
        BattleHelper.FilterAttackBoxType(units, AttackBoxTargetType.Hero);
        Assert.Empty(units);
    }

    /// <summary>
    /// Angles that point to neither side, such as 180 or 720, keep the current side. -30 is the
    /// same heading as 330 and therefore gives 270.
    /// </summary>
    [Theory]
    [InlineData(270, 45, 90)]
    [InlineData(90, -30, 270)]
    [InlineData(270, 180, 270)]
    [InlineData(90, 720, 90)]
    public void UnitAngleSnapsToLeftOrRight(float current, float target, float side) => Assert.Equal(side, BattleHelper.ConvertUnitAngle(current, target));

    /// <summary>
    /// At z = 1 the slanted left edge lies at x = 0.5, so x = 1 is inside and x = 0 is outside. The
    /// height of 9 must not matter.
    /// </summary>
    [Theory]
    [InlineData(1, 1, true)]
    [InlineData(4, 0, true)]
    [InlineData(0, 1, false)]
    [InlineData(2, 3, false)]
    public void QuadrilateralContainsItsEdges(float x, float z, bool isInside) =>
        Assert.Equal(isInside, BattleHelper.IsINRect(new Vec3(x, 9, z), new Vec3(0, 0, 0), new Vec3(4, 0, 0), new Vec3(5, 0, 2), new Vec3(1, 0, 2)));

    /// <summary>
    /// A dot at the start belongs to the name, so ".cfg" has no extension to remove.
    /// </summary>
    [Theory]
    [InlineData("a.b.c", "a.b")]
    [InlineData(".cfg", ".cfg")]
    [InlineData(null, null)]
    public void EraseExtensionRemovesOnlyLastExtension(string? name, string? expected) => Assert.Equal(expected, BattleHelper.EraseExtension(name));

    [Fact]
    public void SetValueConvertsNumberToFieldType()
    {
        var shake = new ShakeData { vibrato = 3 };
        // With isAdd the number is added to the current value, 3 + 4 = 7. Without it the number
        // replaces the value after conversion to bool, float or enum.
        Assert.True(Set("vibrato", 4, isAdd: true) && Set("fadeOut", 0) && Set("duration", 2) && Set("op", 1));
        // A failed write is reported by the return value, not by an exception.
        Assert.False(Set("clip", 1) || Set("nothing", 1));
        Assert.Equal((7, false, 2f, ShakeType.SHAKE_CLIP), (shake.vibrato, shake.fadeOut, shake.duration, shake.op));

        bool Set(string field, int value, bool isAdd = false) => BattleHelper.SetValue(typeof(ShakeData), shake, field, value, isAdd);
    }
}
