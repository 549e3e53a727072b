/*
 * Checks that the game hash counter steps up by one, wraps past int.MaxValue and skips zero.
 */
namespace Frameward.Game.Tests.Battle.Flow;

public class GameHashTests
{
    [Theory]
    [InlineData(int.MinValue, -2147483647)]
    [InlineData(-1, 1)]
    [InlineData(int.MaxValue, int.MinValue)]
    public void HashCounterSkipsZero(int counter, int next)
    {
        BattleHelper.GenerateGameHash(ref counter);
        Assert.Equal(next, counter);
    }
}
