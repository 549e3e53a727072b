using System.Globalization;

namespace Frameward.Game.Tests.Battle;

public class DeterminismTests
{
    [Fact]
    public void EqualCommandsGiveEqualChecksumsInEveryStep()
    {
        var first = Run(20);
        Assert.Equal(first, Run(20));
        Assert.NotEqual(first[^1], Run(21)[^1]);
    }

    [Fact]
    public void TheChecksumIsTheSameWhereMinusIsWrittenOtherwise()
    {
        var room = new TestRoom();
        room.Monster(5, 2).SetSpeedX(new FFactor(-2000));
        room.Hero().SetPosition(new FVector3(-1f, 0, 0), true);
        string usual = room.Scene.GetSnapshotText(1);
        var (before, other) = (CultureInfo.CurrentCulture, (CultureInfo)CultureInfo.InvariantCulture.Clone());
        other.NumberFormat.NegativeSign = "\u2212";
        CultureInfo.CurrentCulture = other;
        string text = room.Scene.GetSnapshotText(1);
        CultureInfo.CurrentCulture = before;
        Assert.Equal(usual, text);
    }

    private static List<string> Run(int seed)
    {
        var room = new TestRoom();
        var units = Enumerable.Range(0, CommandList.Units).Select(i => room.Monster(2 + i * 3, i % 2 == 0 ? 3 : 7)).ToArray();
        var starts = Array.ConvertAll(units, unit => unit.GetPosition());
        var commands = new CommandList(seed);
        var checksums = new List<string>(CommandList.Steps);
        for (int step = 0; step < CommandList.Steps; step++)
        {
            commands.Give(step, units);
            room.Steps(1);
            checksums.Add(room.Scene.GenChecksumDetails((uint)step, false));
        }
        Assert.All(units, (unit, i) => Assert.NotEqual(starts[i], unit.GetPosition()));
        return checksums;
    }
}
