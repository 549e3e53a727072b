/*
 * Runs the same seeded commands twice and compares the checksum of every step, then checks that
 * the snapshot text ignores the current culture. RunAndGetChecksums builds a new room each time
 * and issues the commands before the step they belong to.
 */
using System.Globalization;

namespace Frameward.Game.Tests.Battle;

public class DeterminismTests
{
    [Fact]
    public void SameCommandsProduceSameChecksums()
    {
        var first = RunAndGetChecksums(20);
        Assert.Equal(first, RunAndGetChecksums(20));
        // The last step is compared because two seeds may still agree early on.
        Assert.NotEqual(first[^1], RunAndGetChecksums(21)[^1]);
    }

    [Fact]
    public void SnapshotDoesNotDependOnCulture()
    {
        var room = new TestRoom();
        // Negative speed and position put minus signs into the snapshot.
        room.CreateMonster(5, 2).SetSpeedX(new FFactor(-2000));
        room.CreateHero().SetPosition(new FVector3(-1f, 0, 0), true);
        string expected = room.Scene.TakeSnapshotAsText(1);
        var (originalCulture, other) = (CultureInfo.CurrentCulture, (CultureInfo)CultureInfo.InvariantCulture.Clone());
        other.NumberFormat.NegativeSign = "\u2212";
        CultureInfo.CurrentCulture = other;
        string text = room.Scene.TakeSnapshotAsText(1);
        // Restored before the assertion so that a failure does not leave the changed culture
        // behind.
        CultureInfo.CurrentCulture = originalCulture;
        Assert.Equal(expected, text);
    }

    private static List<string> RunAndGetChecksums(int seed)
    {
        var room = new TestRoom();
        var units = Enumerable.Range(0, RandomMovementCommands.UnitCount).Select(i => room.CreateMonster(2 + i * 3, i % 2 == 0 ? 3 : 7)).ToArray();
        var starts = Array.ConvertAll(units, unit => unit.GetPosition());
        var commands = new RandomMovementCommands(seed);
        var checksums = new List<string>(RandomMovementCommands.StepCount);
        for (int step = 0; step < RandomMovementCommands.StepCount; step++)
        {
            commands.ExecuteCommands(step, units);
            room.RunSteps(1);
            checksums.Add(room.Scene.GenChecksumDetails((uint)step, false));
        }
        // Units that stand still would make equal checksums meaningless.
        Assert.All(units, (unit, i) => Assert.NotEqual(starts[i], unit.GetPosition()));
        return checksums;
    }
}
