namespace Frameward.Game.Tests.Battle;

/// <summary>Generates random movement commands for six units. Each run needs a new instance, because executed commands are removed.</summary>
public sealed class RandomMovementCommands
{
    public const int StepCount = 10_000, UnitCount = 6;

    private readonly record struct Command(int Step, int Unit, int Kind, int Value);

    private readonly Queue<Command> _commands = new();

    public RandomMovementCommands(int seed)
    {
        var random = new Random(seed);
        for (int step = 0; step < StepCount; step += random.Next(1, 9))
            _commands.Enqueue(new Command(step, random.Next(UnitCount), random.Next(6), random.Next(-180, 181)));
    }

    /// <summary>Executes the commands for the given step. Heroes are moved by the same frame commands that player input creates.</summary>
    public void ExecuteCommands(int step, IReadOnlyList<BattleActor> units)
    {
        while (_commands.TryPeek(out var command) && command.Step == step)
            Execute(units[_commands.Dequeue().Unit], command);
    }

    private static void FireCommand(BattleHero hero, FrameSyncCmd command)
    {
        command.SetSeat(hero.GetSeat());
        command.FireCommand();
    }

    private static void Execute(BattleActor unit, Command command)
    {
        switch (command.Kind)
        {
            case 0 when unit is BattleHero hero:
                FireCommand(hero, new MoveStopFrame());
                break;
            case > 2 when unit is BattleHero hero:
                FireCommand(hero, new MoveFrame { Degree = command.Value * 1000, IsRun = command.Kind < 5 });
                break;
            case 0:
                unit.StopMove();
                break;
            case 1:
                unit.SetSpeedY(new FFactor(4000 + command.Value * 10));
                break;
            case 2:
                unit.SetSpeedY(new FFactor(3000));
                unit.SetSpeedX(new FFactor(command.Value * 20));
                break;
            default:
                unit.Move(new FFactor(command.Value * 1000, 1000), command.Kind < 5, false);
                break;
        }
    }
}
