using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>Measures how much time a client needs to process hostile messages. Takes several minutes, so only bench/hostile runs it.</summary>
public sealed class MaliciousMessageBenchmark : IDisposable
{
    private const int MaxTicksPerBattle = 3000;

    private readonly TestSession _session = new();

    public void Dispose() => _session.Dispose();

    [Fact(Explicit = true)]
    public void MeasureFrameTimeWithMaliciousMessages()
    {
        int count = int.Parse(Environment.GetEnvironmentVariable("HOSTILE_COUNT") ?? "2000");
        Client client = _session.ConnectClient(), partner = _session.ConnectClient();
        var hostile = new MaliciousMessageGenerator(1);
        PerformanceReport? report = null;
        int commands = 0, responses = 0;
        while (commands < count || responses < count)
        {
            _session.StartBattle("CausewayDuo", client, partner);
            client.Run(() => GameLog.IsDebugLogEnable = FrameSyncMgr.IsCheckSync = false);
            partner.Run(() => BattleManager.Instance.ClearBattle());
            // Block the frames from the server, because the test sends its own.
            client.Network.RefuseDatagrams = true;
            report ??= new PerformanceReport("client");
            for (int tick = 0; tick < MaxTicksPerBattle && (commands < count || responses < count); tick++)
            {
                uint last = client.Get(() => FrameSyncMgr.Instance.ServerFrame);
                var frame = hostile.CreateFrame(last + 1, hostile.CreateCommand);
                commands += frame.Package.Count;
                client.Network.SendMessageToClient(EnvelopeCodec.ToBytes(CSMsgId.ScFrameSync, frame));
                for (int i = 0; i < 20; i++, responses++)
                    client.Network.SendMessageToClient(hostile.CreateServerMessage(last));
                // Commands take effect a few steps after they arrive, so the reported command may not be the cause of a slow frame.
                report.Add(PerformanceReport.MeasureCpuMs(_session.RunTick),
                    () => $"turn {tick}, with {frame.Package.Count} new commands, the longest {frame.Package.MaxBy(command => command.Body.Length)}");
            }
            report.RecordMemoryGrowth();
            client.Network.RefuseDatagrams = false;
            client.Run(() => BattleManager.Instance.ClearBattle());
        }
        report!.Print($"{commands} commands and {responses} answers");

        // Check that the client still works. Otherwise, the measurements would be meaningless.
        _session.StartBattle("Causeway", client);
        _session.RunSteps(10, client);
    }
}
