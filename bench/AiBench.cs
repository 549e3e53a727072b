using BenchmarkDotNet.Attributes;

/// <summary>Measures one AI tick of 40 agents around a hero, and a path search through a long room with pillars.</summary>
[ShortRunJob, MemoryDiagnoser(false)]
public class AiBench
{
    private const int Width = 100, Height = 20;

    private readonly int[] _grid = new int[Width * Height];
    private readonly List<int> _steps = [];
    private readonly PathFinder.Point _start = new(0, 10), _end = new(Width - 1, 10);
    private MainAgent[] _agents = [];

    [GlobalSetup]
    public void CreateAgents()
    {
        for (int x = 10; x < Width - 5; x += 15)
            for (int y = 7; y < 13; y++)
                _grid[x + Width * y] = 1;
        var arena = new Arena();
        GameLog.IsDebugLogEnable = false;
        var monsters = Enumerable.Range(0, 40).Select(i => arena.CreateMonster(1001 + i % 5, 9 + i % 8, i / 8 - 2, isAiEnabled: true)).ToList();
        arena.RunSteps(30);
        _agents = [.. monsters.Select(monster => monster.Agent!)];
    }

    /// <summary>Updates agents that never reach their target, so that they keep searching for targets, skills and paths.</summary>
    [Benchmark]
    public void UpdateFortyAgents()
    {
        foreach (var agent in _agents)
            agent.UpdateLogic(Arena.StepMs);
    }

    [Benchmark]
    public bool FindPath() => PathFinder.PathHelper._astar.Do(_grid, Width, Height, _start, _end, _steps);
}
