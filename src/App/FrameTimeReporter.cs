using Frameward.Game.Battle.Flow;

namespace Frameward.App;

/// <summary>Measures frame times and prints statistics when the program exits.</summary>
public sealed class FrameTimeReporter : Component
{
    /// <summary>The number of initial frames to ignore, because their times are skewed by loading and JIT compilation.</summary>
    private const int WarmupFrameCount = 10;

    private readonly List<double> _allFrameTimesMs = [], _battleFrameTimesMs = [];
    private bool _wasInBattle;

    protected override void OnUpdate()
    {
        if (Clock.FrameNumber <= WarmupFrameCount)
            return;
        // LastFrameBusySeconds and _wasInBattle both refer to the previous frame.
        _allFrameTimesMs.Add(MainLoop.LastFrameBusySeconds * 1000);
        if (_wasInBattle)
            _battleFrameTimesMs.Add(MainLoop.LastFrameBusySeconds * 1000);
        _wasInBattle = BattleMain.Instance.Battle?.GetBattleFlow() is > BATTLE_FLOW_TYPE.None and < BATTLE_FLOW_TYPE.Finish;
    }

    protected override void OnQuit()
    {
        Print(_allFrameTimesMs, "frames");
        Print(_battleFrameTimesMs, "frames during battles");
    }

    private static void Print(List<double> ms, string description)
    {
        if (ms.Count == 0)
            return;
        ms.Sort();
        Console.WriteLine($"{ms.Count} {description}: median {ms[ms.Count / 2]:F1} ms, 95 % within {ms[ms.Count * 95 / 100]:F1} ms, longest {ms[^1]:F1} ms");
    }
}
