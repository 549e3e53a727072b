using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>What a client pays for hostile commands and answers. bench/hostile runs it, since it takes minutes and its figures need a quiet machine.</summary>
public sealed class HostileTests : IDisposable
{
    private const int MostFramesOfBattle = 3000;

    private readonly Party _party = new();

    public void Dispose() => _party.Dispose();

    [Fact(Explicit = true)]
    public void CommandsAndAnswersCostAClientLittle()
    {
        int count = int.Parse(Environment.GetEnvironmentVariable("HOSTILE_COUNT") ?? "2000");
        Client client = _party.Join(), partner = _party.Join();
        var hostile = new Hostile(1);
        HostileTally? tally = null;
        int commands = 0, answers = 0;
        while (commands < count || answers < count)
        {
            _party.Start("CausewayDuo", client, partner);
            client.Do(() => GameLog.IsDebugLogEnable = FrameSyncMgr.IsCheckSync = false);
            partner.Do(() => BattleManager.Instance.ClearBattle());
            // From here on its frames come from the test alone.
            client.Wire.RefusesDatagrams = true;
            tally ??= new HostileTally("client");
            for (int turn = 0; turn < MostFramesOfBattle && (commands < count || answers < count); turn++)
            {
                uint last = client.Ask(() => FrameSyncMgr.Instance.ServerFrame);
                var frame = hostile.Frame(last + 1, hostile.Command);
                commands += frame.Package.Count;
                client.Wire.SendFrameToClient(Envelope.ToBytes(CSMsgId.ScFrameSync, frame));
                for (int i = 0; i < 20; i++, answers++)
                    client.Wire.SendFrameToClient(hostile.Answer(last));
                // Commands wait a few steps in the client's buffer, so one that costs much may have come before.
                tally.Add(HostileTally.MsOf(_party.Turn),
                    () => $"turn {turn}, with {frame.Package.Count} new commands, the longest {frame.Package.MaxBy(command => command.Body.Length)}");
            }
            tally.Weigh();
            client.Wire.RefusesDatagrams = false;
            client.Do(() => BattleManager.Instance.ClearBattle());
        }
        tally!.Print($"{commands} commands and {answers} answers");
    }
}
