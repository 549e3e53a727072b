/*
 * Throws random sample buffs at two heroes and three monsters while the arena steps, inside a
 * scenario that BattleComparer.AssertAgrees checks for agreement.
 */
namespace Frameward.Presentation.Tests.Battle;

public class BuffAgreementTests
{
    [Fact]
    public void AHailOfAllTheSampleBuffsAgreesInAllPairings() => BattleComparer.AssertAgrees(new ArenaSetup { Heroes = ["Blade", "Blade"] }, arena =>
    {
        int[] ids = [.. Enumerable.Range(1001, 1000).Where(DataManager.GetContainer<BuffsConfig>().IsContainsBuffId)];
        BattleActor[] actors = [arena.HeroAt(0), arena.HeroAt(1), arena.Monster(1001, 6), arena.Monster(1006, 7), arena.Monster(1101, 8)];
        var choice = new Random(7);
        var held = new HashSet<int>();
        for (int step = 0; step < 1200; step++)
        {
            int id = ids[choice.Next(ids.Length)];
            if (step % 3 == 0 && BuffControl.TryAddBuff(id, 0, 0, actors[choice.Next(actors.Length)], actors[choice.Next(actors.Length)], false, []) != 0)
                held.Add(id);
            arena.Steps();
        }
        // Keeps the test from passing idly: the 400 attempts must have added at least three
        // quarters of the distinct ids.
        Assert.InRange(held.Count, ids.Length * 3 / 4, ids.Length);
        Assert.Empty(arena.Errors);
    });
}
