/*
 * Plays one player's side of the battle protocol against a Party's server, through Link and
 * through a KCP session over UDP. The steps go in order: Enter books a battle and asks for its
 * level, Load waits for the level and reports loading done, Begin waits for the end of loading and
 * asks over KCP to start. Load also fills Level, whose KcpUid goes before each envelope sent over
 * KCP. Await runs the party until Receive, which serves both links, brings the wanted id.
 */
using System.Net;
using System.Net.Sockets;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>Speaks the protocol with the server by hand, without a game behind it, and so can say what no client would.</summary>
public sealed class Caller : IDisposable
{
    /// <summary>
    /// The callers share this seeded generator, so they draw successive conversation numbers and a
    /// run repeats the same sequence.
    /// </summary>
    private static readonly Random _convs = new(1);

    private readonly Party _party;
    private readonly Socket _udp = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
    private readonly KcpSession _kcp;
    /// <summary>
    /// Holds first the incoming datagrams and then the KCP message, so nothing may keep a reference
    /// to it after Receive.
    /// </summary>
    private readonly byte[] _buffer = new byte[UdpLink.MostMessageBytes];

    public Caller(Party party)
    {
        _party = party;
        Link = FrameSocket.To(party.Server.Address);
        _udp.Connect(IPEndPoint.Parse(party.Server.UdpAddress));
        // KCP runs on the party's clock, cut to 32 bits. The datagram is copied, so LastDatagram
        // can be sent again later.
        _kcp = new KcpSession((uint)_convs.Next(), () => (uint)party.NowMs, datagram => SendDatagram(LastDatagram = datagram.ToArray()));
    }

    public FrameSocket Link { get; }
    /// <summary>
    /// The empty KcpInfo lets SendOverKcp read a default KcpUid before Load has run.
    /// </summary>
    public EnterLevelRspNet Level { get; private set; } = new() { KcpInfo = new KcpInfoNet() };
    public byte[] LastDatagram { get; private set; } = [];

    /// <summary>Two who have entered a battle together and been told to start.</summary>
    public static Caller[] StartDuo(Party party)
    {
        Caller[] both = [new(party), new(party)];
        // Both finish a step before either starts the next, because Load waits for an answer that
        // needs both to have entered.
        Array.ForEach(both, caller => caller.Enter("CausewayDuo"));
        Array.ForEach(both, caller => caller.Load());
        Array.ForEach(both, caller => caller.Begin());
        Array.ForEach(both, caller => caller.Await<StartFrameSyncRspNet>(CSMsgId.ScStartFrameSync));
        return both;
    }

    /// <summary>Asks for a battle, which comes when all are there.</summary>
    public void Enter(string token)
    {
        var battle = Book(token);
        Link.Send(CSMsgId.CsEnterLevel, new EnterLevelReqNet { BattleUid = battle.BattleUid, Token = battle.Token });
    }

    public void Load()
    {
        Level = Await<EnterLevelRspNet>(CSMsgId.ScEnterLevel);
        Link.Send(CSMsgId.CsEndLoading, new EndLoadingReqNet());
    }

    public void Begin()
    {
        Await<EndLoadingRspNet>(CSMsgId.ScEndLoading);
        SendOverKcp(Envelope.ToBytes(CSMsgId.CsStartFrameSync, new StartFrameSyncReqNet()));
    }

    public EnterBattleRspNet Book(string token)
    {
        Link.Send(CSMsgId.CsEnterBattle, new EnterBattleReqNet { LevelId = 1001, MatchToken = token });
        return Await<EnterBattleRspNet>(CSMsgId.ScEnterBattle);
    }

    public void Command(FrameSyncCmd command) => SendOverKcp(Envelope.ToBytes(CSMsgId.CsFrameSync, new FrameSyncReqNet { Package = command.ToPackage(0, 0) }));

    public void SendOverKcp(byte[] envelope) => _kcp.Send([.. BitConverter.GetBytes(Level.KcpInfo.KcpUid), .. envelope]);

    public void SendDatagram(byte[] datagram) => _udp.Send(datagram);

    /// <summary>The next message of that id on either link; those before it are passed over.</summary>
    public T Await<T>(CSMsgId id) where T : IMessage, new()
    {
        PackageNet? found = null;
        _party.Until(() =>
        {
            // Messages with other ids are lost for good, so awaiting two messages in the wrong
            // order drops the one that came first.
            while ((found = Receive()) != null && found.Id != (int)id)
                found = null;
            return found != null;
        }, what: id.ToString());
        var message = new T();
        message.MergeFrom(found!.Body);
        return message;
    }

    public PackageNet? Receive()
    {
        // Polling with 0 does not block. All waiting datagrams go into KCP before the update and
        // the read below.
        while (_udp.Poll(0, SelectMode.SelectRead))
            _kcp.Input(_buffer.AsSpan(0, _udp.Receive(_buffer)));
        _kcp.Update();
        // KCP is read only when Link has nothing, and a call returns one message at most. The
        // range copies it out of the shared buffer.
        byte[]? envelope = Link.Receive() ?? (_kcp.TryReceive(_buffer, out int length) ? _buffer[..length] : null);
        return envelope == null ? null : PackageNet.Parser.ParseFrom(envelope);
    }

    public void Dispose()
    {
        Link.Dispose();
        _udp.Dispose();
    }
}
