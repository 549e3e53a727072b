/*
 * Checks the integer boxes used for overlap tests, and the bit mask FMask. Expected values are
 * exact, so they also fix the rounding and the treatment of edges. The three-dimensional FBox3 and
 * the flat FBox must agree on how an offset moves, scales and mirrors them.
 */
using Frameward.Numbers;

namespace Frameward.Numbers.Tests;

public class BoxTests
{
    private static FBox3 Box(int minX, int maxX, int minZ = 0, int maxZ = 0)
    {
        var box = new FBox3();
        box.Set(new FVector3(minX, 0, minZ), new FVector3(maxX, 10, maxZ));
        return box;
    }

    [Fact]
    public void TouchingBoxesOverlap()
    {
        Assert.True(Box(0, 10).Intersects(Box(10, 20)));
        Assert.False(Box(0, 10).Intersects(Box(11, 20)));
        Box(0, 10).GetIntersects(Box(10, 20), out FBox3 common);
        // The common part runs from x = 10 to 10. It has no width but still counts as an overlap,
        // unlike a box after Reset.
        Assert.Equal(0, common.GetSize().x);
        Assert.False(common.IsEmpty);
    }

    [Fact]
    public void BoxFromCenterRoundsHalvesAwayFromZero()
    {
        // Half of 3 is 1.5, which becomes 2. The negative size is not reordered, so the minimum of
        // z ends up above its maximum.
        var box = new FBox3(FVector3.zero, new FVector3(3, 4, -3));
        Assert.Equal(new FVector3(-2, -2, 2), box._min);
        Assert.Equal(new FVector3(2, 2, -2), box._max);
    }

    /// <summary>
    /// Scaling comes before the shift: 300 * 1.501 = 450.3 gives 1450. Mirroring swaps the ends:
    /// 1000 - 300 = 700 becomes the minimum. A denominator of 0 acts as a factor of 0.
    /// </summary>
    [Theory]
    [InlineData(1, 1, false, 1100, 1300)]
    [InlineData(1, 1, true, 700, 900)]
    [InlineData(1501, 1000, false, 1150, 1450)]
    [InlineData(1, 0, false, 1000, 1000)]
    public void OffsetMovesScalesAndMirrorsBox(int nom, int den, bool mirrored, int min, int max)
    {
        var box = new FBox3();
        box.Offset(Box(100, 300), 1000, 0, 0, new FFactor(nom, den), mirrored);
        Assert.Equal((min, max), (box._min.x, box._max.x));
        var flat = new FBox();
        flat.Offset(new FBox { _min = new FVector2(100, 0), _max = new FVector2(300, 0) }, 1000, 0, new FFactor(nom, den), mirrored);
        Assert.Equal((min, max), (flat._min.x, flat._max.x));
    }

    /// <summary>
    /// The factor 1.5 adds 500 in front only, while 1.2 adds 200, half on each side: -100 to 1600.
    /// </summary>
    [Theory]
    [InlineData(false, -100, 1600)]
    [InlineData(true, -1600, 100)]
    public void ScaledBoxExtendsFartherInFacingDirection(bool mirrored, int min, int max)
    {
        var box = new FBox3();
        box.OffsetWithAttrScale(
            Box(0, 1000, -500, 500), 0, 0, 0, new FFactor(15, 10), new FFactor(12, 10), new FFactor(10, 10), mirrored);
        Assert.Equal((min, max), (box._min.x, box._max.x));
        Assert.Equal((-500, 500), (box._min.z, box._max.z));
    }

    [Fact]
    public void MergingIntoEmptyBoxCopiesOtherBox()
    {
        var box = new FBox3();
        Assert.False(box.IsValid);
        box.Reset();
        Assert.True(box.IsEmpty);
        // If Reset left a box at the origin, merging would stretch it from 0 to 5.
        box.Merge(Box(5, 5));
        Assert.Equal(Box(5, 5), box);
    }

    [Fact]
    public void ClearMaskRemovesMaskData()
    {
        var mask = new FMask(0b0001);
        mask.SetMask(0b0100, "jump");
        // One common bit is enough: 0b0010 is not set.
        Assert.True(mask.HasMask(0b0110));
        Assert.Equal("jump", mask.GetMaskData());
        mask.ClearMask(0b0100);
        Assert.False(mask.HasMask(0b0110));
        Assert.Null(mask.GetMaskData());
        Assert.Equal(1, mask.GetAllMasks());
    }
}
