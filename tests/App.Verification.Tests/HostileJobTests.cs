using Frameward.App.Tests.Online;
using Frameward.LocalServer;
using Netprotocol;

namespace Frameward.App.Tests.Verification;

/// <summary>What the verification server pays for hostile records. For bench/hostile: it takes minutes, and its figures need a quiet machine.</summary>
public sealed class HostileJobTests
{
    private const double LongMs = 50;
    private const int MostRepeats = 3;

    private static readonly string[] SetUps = ["Causeway", "Undercroft", "Duel", "Endless"];

    private double _longest;
    private uint _longestStep;

    [Fact(Explicit = true)]
    public void RecordsCostAVerifierLittle()
    {
        int count = int.Parse(Environment.GetEnvironmentVariable("HOSTILE_COUNT") ?? "200");
        int seed = int.Parse(Environment.GetEnvironmentVariable("HOSTILE_SEED") ?? "1");
        var sound = SetUps.Select(name => new BattleVerifyReqNet
        {
            RecordInfo = new BattleRecordInfo { BattleInfo = BattleBuilder.Build(BattleSetup.Read(name, SampleFiles.Read), 1) },
        }).ToArray();
        var hostile = new Hostile(seed);
        using var verifier = new Verifier(new { logEnable = false }) { Frame = Measure };
        verifier.Verify(sound[0]);
        var tally = new HostileTally("verifier");
        var answers = new Dictionary<int, int>();
        for (int number = 0; number < count; number++)
        {
            var job = hostile.Job(sound[number % sound.Length]);
            int code = 0;
            double longest = double.MaxValue;
            // A busy machine makes a frame long now and then, a record does so each time.
            for (int play = 0; play <= MostRepeats && longest > LongMs; play++)
            {
                _longest = 0;
                code = verifier.Verify(job).RetCode;
                longest = Math.Min(longest, _longest);
            }
            tally.Add(longest, () => $"record {number}, after step {_longestStep}");
            answers[code] = answers.GetValueOrDefault(code) + 1;
            if (number % 100 == 0)
                tally.Weigh();
            verifier.Lines.Clear();
        }
        tally.Weigh();
        tally.Print($"{count} records, answered with {string.Join(", ", answers.Select(one => $"{one.Key}: {one.Value}"))}");
    }

    // A frame in which a battle is built or cleared away is loading.
    private bool Measure(double seconds)
    {
        var battle = BattleMain.Instance.Battle;
        if (battle?.IsBattleStart() != true)
            return MainLoop.RunFrame(seconds);
        bool goesOn = false;
        uint step = FrameSyncMgr.Instance.GetCurRunFrame;
        double ms = HostileTally.MsOf(() => goesOn = MainLoop.RunFrame(seconds));
        if (ms > _longest && BattleMain.Instance.Battle == battle)
            (_longest, _longestStep) = (ms, step);
        return goesOn;
    }
}
