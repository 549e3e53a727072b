using System.Net;
using System.Net.Sockets;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>Random bytes and damaged messages, 100,000 for each side, over real sockets and into running battles.</summary>
public sealed class FuzzTests : IDisposable
{
    private const int Rounds = 1000, EachRound = 50;

    private static readonly FrameSyncPackage[] _commands =
    [
        .. ((FrameSyncCmd[])
        [
            new MoveFrame { Degree = 45_000, IsRun = true }, new MoveStopFrame(), new FreeSkillFrame { SkillSlotId = 1, Angle = -45 },
            new ToggleAIFrame { IsToggle = true }, new UseItemFrame { ConfigId = 1, Count = 1 }, new PlayerRebornFrame { TargetUid = 10001 },
            new CheckSumFrame { FrameIndex = 9, CheckSum = "0a" }, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.LuaAddFrame, Args = "a:1|buff:1" },
        ]).Select(command => command.ToPackage(1, 5)),
    ];

    private readonly Party _party = new();
    private readonly Random _dice = new(1);

    public void Dispose() => _party.Dispose();

    [Fact]
    public void TheServerOutlivesThemAndServesOn()
    {
        Caller[] duo = [];
        for (int round = 0; round < Rounds; round++)
        {
            // Damage soon closes a link, so they keep coming back; now and then with a new battle.
            if (round % 10 == 0)
            {
                Array.ForEach(duo, caller => caller.Dispose());
                _party.Turn();
                duo = round % 20 == 0 && _party.Server.Battles.Count < 12 ? Caller.StartDuo(_party) : [new Caller(_party)];
            }
            var caller = duo[round % duo.Length];
            byte[][] requests = Requests(caller.Level.SessionId);
            var strangers = Enumerable.Range(0, EachRound / 2).Select(_ => FrameSocket.To(_party.Server.Address)).ToList();
            for (int i = 0; i < EachRound; i++)
            {
                (i == 0 ? caller.Link : strangers[i / 2]).Send(Damage(Any(requests)));
                if (i < 2)
                    caller.SendOverKcp(Damage(Envelope.ToBytes(CSMsgId.CsFrameSync, new FrameSyncReqNet { Package = Any(_commands) })));
                else
                    caller.SendDatagram(Damage(caller.LastDatagram));
            }
            _party.Turn();
            strangers.ForEach(stranger => stranger.Dispose());
        }
        Array.ForEach(duo, caller => caller.Dispose());
        long later = _party.NowMs + 11_000;
        _party.Until(() => _party.NowMs > later);

        duo = Caller.StartDuo(_party);
        duo[0].Command(new MoveStopFrame());
        Assert.Contains(Enumerable.Range(0, 10), _ => duo[1].Await<FrameSyncRspNet>(CSMsgId.ScFrameSync).Package.Count == 1);
        Assert.DoesNotContain(_party.ServerLog, line => line.Kind == LogKind.Exception);
    }

    [Fact]
    public void AClientOutlivesThemAndPlaysAgain()
    {
        Client client = _party.Join(), partner = _party.Join();
        var heard = new List<byte[]>();
        client.Wire.Tamper = message =>
        {
            if (message.Id != (int)CSMsgId.ScEnterLevel)
                heard.Add(message.ToByteArray());
            return message;
        };
        _party.Start("CausewayDuo", client, partner);
        client.Wire.Tamper = message => message;
        client.Do(() => GameLog.IsDebugLogEnable = FrameSyncMgr.IsCheckSync = false);
        for (int round = 0; round < Rounds; round++)
        {
            byte[][] answers = [.. heard, .. Answers(client.Ask(() => FrameSyncMgr.Instance.ServerFrame), isEnding: round > Rounds - 10)];
            for (int i = 0; i < EachRound; i++)
            {
                client.Wire.SendFrameToClient(Damage(Any(answers)));
                client.Wire.SendDatagramToClient(Damage(client.Wire.LastDatagram));
            }
            _party.Turn();
        }
        // What a handler or a command throws costs only that message. Nothing may get further.
        Assert.All(client.Errors, error => Assert.Matches("^(Handling a |FrameSync: |udp link is null)", error));

        client.Do(() => BattleManager.Instance.Dispose());
        _party.Start("Causeway", client);
        _party.Steps(10, client);
    }

    [Fact]
    public void GiftsWithoutEndAreCutShortAlikeForAll()
    {
        Client[] both = [_party.Join(), _party.Join()];
        _party.Start("CausewayDuo", both);
        for (int i = 0; i < 8; i++)
            both[0].Do(() => Give(string.Join(',', Enumerable.Repeat("buff:1005", 1600))));
        _party.Steps(30, both);
        both[1].Do(() => Give("buff:1016")); // only the first seat may
        _party.Steps(30, both);
        Assert.All(both, client => Assert.Equal(0, client.Ask(() => BattleMain.Instance.BattleScene!.GetAllHeros().Sum(hero => hero.BuffController.GetBuffCount(1016)))));
        Assert.All(both, client => Assert.InRange(client.Ask(() => BattleMain.Instance.BattleScene!.GetAllHeros().Sum(hero => hero.BuffController.BuffCount)),
            PeerBounds.MostSupply / 2, 2 * PeerBounds.MostSupply));
        Assert.Null(_party.Battle.Checksums.FirstDifference);
        Assert.InRange(_party.Battle.Checksums.Compared, 30, int.MaxValue);

        static void Give(string gifts) =>
            FrameSyncMgr.Instance.SendFrameCommand(new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.LuaAddFrame, Args = "a:1|" + gifts });
    }

    [Fact]
    public void AFloodOfCommandsHardlyDelaysThoseOfOthers()
    {
        var duo = Caller.StartDuo(_party);
        var flood = new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.UdpKeepAlive, Args = new string('x', 10_000) };
        var delays = new List<int>();
        for (int turn = 0, sent = 0; turn < 180; turn++)
        {
            for (int i = 0; i < 3; i++)
                duo[0].Command(flood);
            if (turn % 20 == 0)
            {
                duo[1].Command(new MoveStopFrame());
                sent = turn;
            }
            _party.Turn();
            while (duo[0].Receive() != null)
            { }
            while (duo[1].Receive() is { } message)
                if (message.Id == (int)CSMsgId.ScFrameSync && FrameSyncRspNet.Parser.ParseFrom(message.Body).Package.Any(one => one.SeatPos == 1))
                    delays.Add(turn - sent);
        }
        Assert.Equal(9, delays.Count);
        Assert.InRange(delays.Max(), 0, 12);
    }

    [Fact]
    public void AnswersToAReconnectThatNobodyAskedForChangeNothing()
    {
        Client client = _party.Join(), partner = _party.Join();
        _party.Start("CausewayDuo", client, partner);
        var (session, before) = (client.Ask(() => ClientPlayer.BattleTcpSessionId), client.Ask(() => FrameSyncMgr.Instance.ServerFrame));
        for (int i = 1; i <= 200; i++)
            client.Wire.SendFrameToClient(Envelope.ToBytes(CSMsgId.ScReconnectBattle,
                new ReconnectBattleRspNet { RetCode = i % 2, SessionId = 7, MaxFrameId = (uint)(before + 30_000 * i) }));
        _party.Steps(10, client, partner);
        Assert.Equal(session, client.Ask(() => ClientPlayer.BattleTcpSessionId));
        Assert.InRange(client.Ask(() => FrameSyncMgr.Instance.ServerFrame), before, before + 200);
        Assert.Empty(client.Errors);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)] // a player who never says the rest
    public void SessionsThatNeverBeginCostTheServerNoMemory(bool isPlayer)
    {
        long uid = isPlayer ? Caller.StartDuo(_party)[0].Level.KcpInfo.KcpUid : 4711;
        using var socket = new Socket(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
        socket.Connect(IPEndPoint.Parse(_party.Server.UdpAddress));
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
                _party.Turn();
            }
        }
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 2_000_000);
    }

    private static byte[][] Requests(long sessionId) =>
    [
        Envelope.ToBytes(CSMsgId.CsHeartBeat, new Int64Net { Value = 1L << 40 }),
        Envelope.ToBytes(CSMsgId.CsEnterBattle, new EnterBattleReqNet { LevelId = 1001, MatchToken = "Causeway:Blade" }),
        Envelope.ToBytes(CSMsgId.CsEnterLevel, new EnterLevelReqNet { BattleUid = 1, Token = 5 }),
        Envelope.ToBytes(CSMsgId.CsLoadingLevel, new LoadingLevelReqNet { Progress = 50 }),
        Envelope.ToBytes(CSMsgId.CsEndLoading, new EndLoadingReqNet()),
        Envelope.ToBytes(CSMsgId.CsKillMonster, new KillMonsterReqNet { Uid = 9, IsRequire = true }),
        Envelope.ToBytes(CSMsgId.CsUseItemInBattle, new UseItemInBattleReqNet { ConfigId = 1, Count = 1 }),
        Envelope.ToBytes(CSMsgId.CsReconnectBattle, new ReconnectBattleReqNet { SessionId = sessionId, FrameId = 1 }),
        Envelope.ToBytes(CSMsgId.CsFeedbackBattle, new FeedbackBattleReqNet { RecordFrames = { new FrameSyncRspNet { Id = 1 } } }),
        Envelope.ToBytes(CSMsgId.CsFinishBattle, new FinishBattleReqNet { FinishType = FinishType.Win, DeathEntityList = { 1, 2 } }),
    ];

    private byte[][] Answers(uint lastFrame, bool isEnding) =>
    [
        Envelope.ToBytes(CSMsgId.ScFrameSync, new FrameSyncRspNet { Id = lastFrame + 1, Package = { Any(_commands), Any(_commands) } }),
        Envelope.ToBytes(CSMsgId.ScReconnectBattle, new ReconnectBattleRspNet { RetCode = _dice.Next(20), MaxFrameId = lastFrame + 2 }),
        Envelope.ToBytes(CSMsgId.ScUseItemInBattle, new UseItemInBattleRspNet { ConfigId = 1, Count = 1 }),
        Envelope.ToBytes(CSMsgId.ScKillMonster, new KillMonsterRspNet { Uid = 9, IsRequire = true }),
        Envelope.ToBytes(CSMsgId.ScObEnter, new OBEnterRspNet { TcpAddr = "127.0.0.1:0" }),
        Envelope.ToBytes(isEnding ? CSMsgId.ScFinishBattle : CSMsgId.ScKickBattle, new FinishBattleRspNet { LevelId = 1001, FinishType = FinishType.Win }),
    ];

    private T Any<T>(T[] choices) => choices[_dice.Next(choices.Length)];

    private byte[] Damage(byte[] sound)
    {
        int way = _dice.Next(5);
        byte[] bytes = way == 0 || sound.Length == 0 ? new byte[_dice.Next(1, 80)] : [.. sound];
        if (bytes.Length != sound.Length || way == 0)
            _dice.NextBytes(bytes);
        for (int changes = way - 1; changes > 0; changes--)
            bytes[_dice.Next(bytes.Length)] ^= (byte)(1 << _dice.Next(8));
        return way == 1 ? bytes[.._dice.Next(bytes.Length)] : bytes;
    }
}
