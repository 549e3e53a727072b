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
