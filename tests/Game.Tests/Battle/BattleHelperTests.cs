namespace Frameward.Game.Tests.Battle;

public class BattleHelperTests
{
    private static readonly FFactor QuarterTurn = FFactor.pi / 2;

    [Fact]
    public void TheTurnAboutZRunsTheOtherWay()
    {
        Assert.Equal(FVector3.forward, BattleHelper.RotateY(FVector3.right, QuarterTurn));
        Assert.Equal(FVector3.forward, BattleHelper.RotateX(FVector3.up, QuarterTurn));
        Assert.Equal(-FVector3.up, BattleHelper.RotateZ(FVector3.right, QuarterTurn));
    }

    [Theory]
    [InlineData(0.123451, 0.1234f)] // by way of 0.12345
    [InlineData(0.12355, 0.1236f)]
    [InlineData(-0.12345, -0.1234f)]
    [InlineData(1.00005, 1.0001f)]
    [InlineData(2e16, 2e16f)]
    public void RoundingGoesByWayOfOneMoreDecimal(double value, float rounded)
    {
        Assert.Equal(rounded, BattleHelper.Round(value, 4));
        Assert.Throws<ArgumentOutOfRangeException>(() => BattleHelper.Round(value, 15));
    }

    [Fact]
    public void UnitsAtOneDistanceKeepTheirOrder()
    {
        var room = new TestRoom();
        BattleUnit near = room.Monster(4, 5), left = room.Monster(2, 5), right = room.Monster(8, 5), above = room.Monster(5, 5);
        above.ForceSetPosition(new FVector3(5f, 8, 5), false);
        List<BattleUnit> units = [left, right, near, above];
        var from = new FVector3(5f, 0, 5);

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
}
