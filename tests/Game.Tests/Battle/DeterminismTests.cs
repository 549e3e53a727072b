using Frameward.Game.Battle.Units;
using Frameward.Numbers;

namespace Frameward.Game.Tests.Battle;

public class DeterminismTests
{
    private const int Steps = 10_000;

    private readonly record struct Command(int Step, int Unit, int Kind, int Value);

    [Fact]
    public void EqualCommandsGiveEqualChecksumsInEveryStep()
    {
        var commands = Commands(new Random(20));
        var first = Run(commands);
        Assert.Equal(first, Run(commands));
    }

    private static List<Command> Commands(Random random)
    {
        var commands = new List<Command>();
        for (int step = 0; step < Steps; step += random.Next(1, 9))
            commands.Add(new Command(step, random.Next(6), random.Next(6), random.Next(-180, 181)));
        return commands;
    }

    private static List<string> Run(List<Command> commands)
    {
        var room = new TestRoom();
        var units = Enumerable.Range(0, 6).Select(i => room.Monster(2 + i * 3, i % 2 == 0 ? 3 : 7)).ToArray();
        var starts = Array.ConvertAll(units, unit => unit.GetPosition());
        var checksums = new List<string>(Steps);
        int next = 0;
        for (int step = 0; step < Steps; step++)
        {
            for (; next < commands.Count && commands[next].Step == step; next++) Obey(units[commands[next].Unit], commands[next]);
            room.Steps(1);
            checksums.Add(room.Scene.GenChecksumDetails((uint)step, false));
        }
        Assert.All(units, (unit, i) => Assert.NotEqual(starts[i], unit.GetPosition()));
        return checksums;
    }

    private static void Obey(BattleActor unit, Command command)
    {
        switch (command.Kind)
        {
            case 0: unit.StopMove(); break;
            case 1: unit.SetSpeedY(new FFactor(4000 + command.Value * 10)); break;
            case 2: unit.SetSpeedY(new FFactor(3000)); unit.SetSpeedX(new FFactor(command.Value * 20)); break;
            default: unit.Move(new FFactor(command.Value * 1000, 1000), command.Kind < 5, false); break;
        }
    }
}
