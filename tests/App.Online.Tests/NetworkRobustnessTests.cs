using System.Net;
using System.Net.Sockets;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>Sends 100,000 random and corrupted messages to the server and to a client while they run a battle.</summary>
public sealed class NetworkRobustnessTests : IDisposable
{
    private const int Rounds = 1000, MessagesPerRound = 50;

    private static readonly FrameSyncPackage[] _sampleCommands =
    [
        .. ((FrameSyncCmd[])
        [
            new MoveFrame { Degree = 45_000, IsRun = true }, new MoveStopFrame(), new FreeSkillFrame { SkillSlotId = 1, Angle = -45 },
            new ToggleAIFrame { IsToggle = true }, new UseItemFrame { ConfigId = 1, Count = 1 }, new PlayerRebornFrame { TargetUid = 10001 },
            new CheckSumFrame { FrameIndex = 9, CheckSum = "0a" }, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.LuaAddFrame, Args = "a:1|buff:1" },
        ]).Select(command => command.ToPackage(1, 5)),
    ];

    private readonly TestSession _session = new();
    private readonly Random _random = new(1);

    public void Dispose() => _session.Dispose();

    [Fact]
    public void ServerSurvivesRandomMessages()
    {
        ProtocolClient[] callers = [];
        for (int round = 0; round < Rounds; round++)
        {
            // Reconnect regularly, because corrupted messages close the connection.
            if (round % 10 == 0)
            {
                Array.ForEach(callers, caller => caller.Dispose());
                _session.RunTick();
                callers = round % 20 == 0 && _session.Server.Battles.Count < 12 ? ProtocolClient.StartDuoBattle(_session) : [new ProtocolClient(_session)];
            }
            var caller = callers[round % callers.Length];
            byte[][] requests = CreateRequests(caller.LevelInfo.SessionId);
            var connections = Enumerable.Range(0, MessagesPerRound / 2).Select(_ => MessageSocket.Connect(_session.Server.Address)).ToList();
            for (int i = 0; i < MessagesPerRound; i++)
            {
                (i == 0 ? caller.Connection : connections[i / 2]).Send(Corrupt(PickRandom(requests)));
                if (i < 2)
                    caller.SendOverKcp(Corrupt(EnvelopeCodec.ToBytes(CSMsgId.CsFrameSync, new FrameSyncReqNet { Package = PickRandom(_sampleCommands) })));
                else
                    caller.SendDatagram(Corrupt(caller.LastSentDatagram));
            }
            _session.RunTick();
            connections.ForEach(connection => connection.Dispose());
        }
        Array.ForEach(callers, caller => caller.Dispose());
        long later = _session.NowMs + 11_000;
        _session.RunUntil(() => _session.NowMs > later);

        callers = ProtocolClient.StartDuoBattle(_session);
        callers[0].SendCommand(new MoveStopFrame());
        Assert.Contains(Enumerable.Range(0, 10), _ => callers[1].WaitFor<FrameSyncRspNet>(CSMsgId.ScFrameSync).Package.Count == 1);
        Assert.DoesNotContain(_session.ServerLog, line => line.Severity == LogSeverity.Exception);
    }

    [Fact]
    public void ClientSurvivesRandomMessages()
    {
        Client client = _session.ConnectClient(), partner = _session.ConnectClient();
        var receivedMessages = new List<byte[]>();
        client.Network.ServerMessageFilter = message =>
        {
            if (message.Id != (int)CSMsgId.ScEnterLevel)
                receivedMessages.Add(message.ToByteArray());
            return message;
        };
        _session.StartBattle("CausewayDuo", client, partner);
        client.Network.ServerMessageFilter = message => message;
        client.Run(() => GameLog.IsDebugLogEnable = FrameSyncMgr.IsCheckSync = false);
        for (int round = 0; round < Rounds; round++)
        {
            byte[][] messages = [.. receivedMessages, .. CreateServerMessages(client.Get(() => FrameSyncMgr.Instance.ServerFrame),
                isEnding: round > Rounds - 10)];
            for (int i = 0; i < MessagesPerRound; i++)
            {
                client.Network.SendMessageToClient(Corrupt(PickRandom(messages)));
                client.Network.SendDatagramToClient(Corrupt(client.Network.LastDatagramToClient));
            }
            _session.RunTick();
        }
        // Invalid messages may be logged as errors, but must not cause any other errors.
        Assert.All(client.Errors, error => Assert.Matches("^(Handling a |FrameSync: |udp link is null)", error));

        client.Run(() => BattleManager.Instance.Dispose());
        _session.StartBattle("Causeway", client);
        _session.RunSteps(10, client);
    }

    [Fact]
    public void ExcessiveBuffGrantsAreLimitedEquallyOnAllClients()
    {
        Client[] both = [_session.ConnectClient(), _session.ConnectClient()];
        _session.StartBattle("CausewayDuo", both);
        for (int i = 0; i < 8; i++)
            both[0].Run(() => GrantBuffs(string.Join(',', Enumerable.Repeat("buff:1005", 1600))));
        _session.RunSteps(30, both);
        both[1].Run(() => GrantBuffs("buff:1016")); // only the player in the first seat is allowed to grant buffs
        _session.RunSteps(30, both);
        Assert.All(both, client => Assert.Equal(0, client.Get(() => BattleMain.Instance.BattleScene!.GetAllHeros()
            .Sum(hero => hero.BuffController.GetBuffCount(1016)))));
        Assert.All(both, client => Assert.InRange(client.Get(() => BattleMain.Instance.BattleScene!.GetAllHeros().Sum(hero => hero.BuffController.BuffCount)),
            BattleLimits.MaxSharedPlayerBudget / 2, 2 * BattleLimits.MaxSharedPlayerBudget));
        Assert.Null(_session.Battle.Checksums.FirstMismatchedStep);
        Assert.InRange(_session.Battle.Checksums.ComparisonCount, 30, int.MaxValue);

        static void GrantBuffs(string buffArgs) =>
            FrameSyncMgr.Instance.SendFrameCommand(new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.LuaAddFrame, Args = "a:1|" + buffArgs });
    }

    [Fact]
    public void CommandFloodDoesNotDelayOtherPlayers()
    {
        var callers = ProtocolClient.StartDuoBattle(_session);
        var flood = new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.UdpKeepAlive, Args = new string('x', 10_000) };
        var delays = new List<int>();
        for (int turn = 0, sent = 0; turn < 180; turn++)
        {
            for (int i = 0; i < 3; i++)
                callers[0].SendCommand(flood);
            if (turn % 20 == 0)
            {
                callers[1].SendCommand(new MoveStopFrame());
                sent = turn;
            }
            _session.RunTick();
            while (callers[0].Receive() != null)
            { }
            while (callers[1].Receive() is { } message)
                if (message.Id == (int)CSMsgId.ScFrameSync && FrameSyncRspNet.Parser.ParseFrom(message.Body).Package.Any(one => one.SeatPos == 1))
                    delays.Add(turn - sent);
        }
        Assert.Equal(9, delays.Count);
        Assert.InRange(delays.Max(), 0, 12);
    }

    [Fact]
    public void UnsolicitedReconnectResponsesAreIgnored()
    {
        Client client = _session.ConnectClient(), partner = _session.ConnectClient();
        _session.StartBattle("CausewayDuo", client, partner);
        var (session, before) = (client.Get(() => ClientPlayer.BattleTcpSessionId), client.Get(() => FrameSyncMgr.Instance.ServerFrame));
        for (int i = 1; i <= 200; i++)
            client.Network.SendMessageToClient(EnvelopeCodec.ToBytes(CSMsgId.ScReconnectBattle,
                new ReconnectBattleRspNet { RetCode = i % 2, SessionId = 7, MaxFrameId = (uint)(before + 30_000 * i) }));
        _session.RunSteps(10, client, partner);
        Assert.Equal(session, client.Get(() => ClientPlayer.BattleTcpSessionId));
        Assert.InRange(client.Get(() => FrameSyncMgr.Instance.ServerFrame), before, before + 200);
        Assert.Empty(client.Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // a valid player who never sends the rest of the message
    public void IncompleteKcpMessagesUseLittleServerMemory(bool isPlayer)
    {
        long uid = isPlayer ? ProtocolClient.StartDuoBattle(_session)[0].LevelInfo.KcpInfo.KcpUid : 4711;
        using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        socket.Connect(IPEndPoint.Parse(_session.Server.UdpAddress));
        byte[] datagram = new byte[60_000];
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (uint conv = 1; conv <= 24; conv++)
        {
            for (uint number = 0; number < 20; number++)
            {
                int length = number == 0 ? sizeof(long) : datagram.Length - KcpHeader.Size;
                new KcpHeader(conv, KcpCommand.Data, 100, 128, 0, number, 0, length).Write(datagram);
                BitConverter.TryWriteBytes(datagram.AsSpan(KcpHeader.Size), uid);
                socket.Send(datagram.AsSpan(0, KcpHeader.Size + length));
                _session.RunTick();
            }
        }
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 2_000_000);
    }

    private static byte[][] CreateRequests(long sessionId) =>
    [
        EnvelopeCodec.ToBytes(CSMsgId.CsHeartBeat, new Int64Net { Value = 1L << 40 }),
        EnvelopeCodec.ToBytes(CSMsgId.CsEnterBattle, new EnterBattleReqNet { LevelId = 1001, MatchToken = "Causeway:Blade" }),
        EnvelopeCodec.ToBytes(CSMsgId.CsEnterLevel, new EnterLevelReqNet { BattleUid = 1, Token = 5 }),
        EnvelopeCodec.ToBytes(CSMsgId.CsLoadingLevel, new LoadingLevelReqNet { Progress = 50 }),
        EnvelopeCodec.ToBytes(CSMsgId.CsEndLoading, new EndLoadingReqNet()),
        EnvelopeCodec.ToBytes(CSMsgId.CsKillMonster, new KillMonsterReqNet { Uid = 9, IsRequire = true }),
        EnvelopeCodec.ToBytes(CSMsgId.CsUseItemInBattle, new UseItemInBattleReqNet { ConfigId = 1, Count = 1 }),
        EnvelopeCodec.ToBytes(CSMsgId.CsReconnectBattle, new ReconnectBattleReqNet { SessionId = sessionId, FrameId = 1 }),
        EnvelopeCodec.ToBytes(CSMsgId.CsFeedbackBattle, new FeedbackBattleReqNet { RecordFrames = { new FrameSyncRspNet { Id = 1 } } }),
        EnvelopeCodec.ToBytes(CSMsgId.CsFinishBattle, new FinishBattleReqNet { FinishType = FinishType.Win, DeathEntityList = { 1, 2 } }),
    ];

    private byte[][] CreateServerMessages(uint lastFrame, bool isEnding) =>
    [
        EnvelopeCodec.ToBytes(CSMsgId.ScFrameSync, new FrameSyncRspNet { Id = lastFrame + 1,
            Package = { PickRandom(_sampleCommands), PickRandom(_sampleCommands) } }),
        EnvelopeCodec.ToBytes(CSMsgId.ScReconnectBattle, new ReconnectBattleRspNet { RetCode = _random.Next(20), MaxFrameId = lastFrame + 2 }),
        EnvelopeCodec.ToBytes(CSMsgId.ScUseItemInBattle, new UseItemInBattleRspNet { ConfigId = 1, Count = 1 }),
        EnvelopeCodec.ToBytes(CSMsgId.ScKillMonster, new KillMonsterRspNet { Uid = 9, IsRequire = true }),
        EnvelopeCodec.ToBytes(CSMsgId.ScObEnter, new OBEnterRspNet { TcpAddr = "127.0.0.1:0" }),
        EnvelopeCodec.ToBytes(isEnding ? CSMsgId.ScFinishBattle : CSMsgId.ScKickBattle, new FinishBattleRspNet { LevelId = 1001, FinishType = FinishType.Win }),
    ];

    private T PickRandom<T>(T[] choices) => choices[_random.Next(choices.Length)];

    private byte[] Corrupt(byte[] original)
    {
        int corruptionType = _random.Next(5);
        byte[] bytes = corruptionType == 0 || original.Length == 0 ? new byte[_random.Next(1, 80)] : [.. original];
        if (bytes.Length != original.Length || corruptionType == 0)
            _random.NextBytes(bytes);
        for (int changes = corruptionType - 1; changes > 0; changes--)
            bytes[_random.Next(bytes.Length)] ^= (byte)(1 << _random.Next(8));
        return corruptionType == 1 ? bytes[.._random.Next(bytes.Length)] : bytes;
    }
}
