using Frameward.App.Tests.Online;
using Frameward.LocalServer;
using Netprotocol;

namespace Frameward.App.Tests.Verification;

/// <summary>What the verification server pays for hostile records. For bench/hostile: it takes minutes, and its figures need a quiet machine.</summary>
public sealed class HostileJobTests
{
    private static readonly string[] SetUps = ["Causeway", "Undercroft", "Duel", "Endless"];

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
        var tally = new HostileTally("verifier");
        using var verifier = new Verifier(new { logEnable = false }) { Frame = seconds => Measure(tally, seconds) };
        verifier.Verify(sound[0]);
        tally.Begin();
        var answers = new Dictionary<int, int>();
        for (int number = 0; number < count; number++)
        {
            int code = verifier.Verify(hostile.Job(sound[number % sound.Length])).RetCode;
            answers[code] = answers.GetValueOrDefault(code) + 1;
            if (number % 100 == 0)
                tally.End();
            verifier.Lines.Clear();
        }
        tally.End();
        tally.Print($"{count} records, answered with {string.Join(", ", answers.Select(one => $"{one.Key}: {one.Value}"))},");
    }

    // A frame in which a battle is built or cleared away is loading.
    private static bool Measure(HostileTally tally, double seconds)
    {
        bool goesOn = false;
        uint step = BattleMain.Instance.Battle?.IsBattleStart() == true ? FrameSyncMgr.Instance.GetCurRunFrame : 0;
        if (step == 0)
            return Loop.Frame(seconds);
        tally.Measure(() => goesOn = Loop.Frame(seconds), () => $"after step {step}");
        return goesOn;
    }
}
