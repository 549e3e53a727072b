/*
 * Checks that successive ids grow by one, so -1 leads to 1 and int.MaxValue wraps round.
 */
namespace Frameward.Game.Tests.Battle.Flow;

public class IdCounterTests
{
    [Theory]
    [InlineData(int.MinValue, -2147483647)]
    [InlineData(-1, 1)]
    [InlineData(int.MaxValue, int.MinValue)]
    public void IdCounterSkipsZero(int counter, int next)
    {
        BattleHelper.GenerateGameHash(ref counter);
        Assert.Equal(next, counter);
    }
}
