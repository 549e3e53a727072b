namespace Frameward.App;

/// <summary>Keeps how long frames take, and prints it when the program ends.</summary>
public sealed class FrameTimes : Component
{
    private readonly List<double> _ms = [];

    /// <summary>The first frames load and compile; they say nothing about those that follow.</summary>
    private const int Warming = 10;

    protected override void EachFrame()
    {
        if (Clock.Frame > Warming)
            _ms.Add(Loop.Cost * 1000);
    }

    protected override void WhenQuitting()
    {
        if (_ms.Count == 0)
            return;
        _ms.Sort();
        Console.WriteLine($"{_ms.Count} frames: median {_ms[_ms.Count / 2]:F1} ms, 95 % within {_ms[_ms.Count * 95 / 100]:F1} ms, longest {_ms[^1]:F1} ms");
    }
}
