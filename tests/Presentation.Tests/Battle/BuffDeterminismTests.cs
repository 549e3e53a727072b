/*
 * Adds randomly chosen sample buffs between heroes and monsters as the arena steps, inside a
 * scenario that must give the same results under BattleDeterminismAssert.
 */
namespace Frameward.Presentation.Tests.Battle;

public class BuffDeterminismTests
{
    [Fact]
    public void SampleBuffsAreDeterministic() => BattleDeterminismAssert.AssertSameResults(new ArenaSetup { Heroes = ["Blade", "Blade"] }, arena =>
    {
        int[] ids = [.. Enumerable.Range(1001, 1000).Where(DataManager.GetContainer<BuffsConfig>().IsContainsBuffId)];
        BattleActor[] actors = [arena.GetHero(0), arena.GetHero(1), arena.CreateMonster(1001, 6), arena.CreateMonster(1006, 7), arena.CreateMonster(1101, 8)];
        var random = new Random(7);
        var addedBuffIds = new HashSet<int>();
        for (int step = 0; step < 1200; step++)
        {
            // The id is drawn on every step but the actors only on every third, because &&
            // short-circuits, so moving a draw changes the whole seeded sequence.
            int id = ids[random.Next(ids.Length)];
            if (step % 3 == 0 && BuffControl.TryAddBuff(id, 0, 0, actors[random.Next(actors.Length)], actors[random.Next(actors.Length)], false, []) != 0)
                addedBuffIds.Add(id);
            arena.RunSteps();
        }
        Assert.InRange(addedBuffIds.Count, ids.Length * 3 / 4, ids.Length);
        Assert.Empty(arena.Errors);
    });
}
