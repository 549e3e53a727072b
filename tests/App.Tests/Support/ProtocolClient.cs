/*
 * Speaks the game's protocol straight to the session's server, over one TCP connection and one
 * connected UDP socket that carries KCP. A battle is entered in a fixed order: EnterBattle,
 * FinishLoading, StartFrameSync, and then SendCommand. Incoming traffic is read only when a test
 * calls Receive, directly or through WaitFor, which runs the session between its checks.
 */
using System.Net;
using System.Net.Sockets;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>A protocol client that does not run the game. Tests can use it to send messages that a real client would never send.</summary>
public sealed class ProtocolClient : IDisposable
{
    /// <summary>
    /// Shared by all clients so that each draws the next number; a generator per client with this
    /// seed would give them all the same conversation id.
    /// </summary>
    private static readonly Random _conversationIdGenerator = new(1);

    private readonly TestSession _session;
    private readonly Socket _udp = new(AddressFamily.InterNetwork, SocketType.Dgram, ProtocolType.Udp);
    private readonly KcpSession _kcp;
    private readonly byte[] _buffer = new byte[UdpLink.MaxMessageBytes];

    public ProtocolClient(TestSession session)
    {
        _session = session;
        Connection = MessageSocket.Connect(session.Server.Address);
        _udp.Connect(IPEndPoint.Parse(session.Server.UdpAddress));
        _kcp = new KcpSession((uint)_conversationIdGenerator.Next(), () => (uint)session.NowMs,
            datagram => SendDatagram(LastSentDatagram = datagram.ToArray()));
    }

    public MessageSocket Connection { get; }
    /// <summary>
    /// Starts with an empty KcpInfo, so SendOverKcp also works before FinishLoading and then
    /// prefixes the default KcpUid.
    /// </summary>
    public EnterLevelRspNet LevelInfo { get; private set; } = new() { KcpInfo = new KcpInfoNet() };
    public byte[] LastSentDatagram { get; private set; } = [];

    /// <summary>Creates two clients, and starts a battle in which both take part.</summary>
    public static ProtocolClient[] StartDuoBattle(TestSession session)
    {
        // Each stage finishes for both clients before the next begins. Taking one client through
        // all stages first would block in FinishLoading, as the level arrives only once both have
        // entered.
        ProtocolClient[] clients = [new(session), new(session)];
        Array.ForEach(clients, client => client.EnterBattle("CausewayDuo"));
        Array.ForEach(clients, client => client.FinishLoading());
        Array.ForEach(clients, client => client.StartFrameSync());
        Array.ForEach(clients, client => client.WaitFor<StartFrameSyncRspNet>(CSMsgId.ScStartFrameSync));
        return clients;
    }

    /// <summary>Requests and enters a battle. The server sends the battle description after all players have entered.</summary>
    public void EnterBattle(string token)
    {
        var battle = RequestBattle(token);
        Connection.Send(CSMsgId.CsEnterLevel, new EnterLevelReqNet { BattleUid = battle.BattleUid, Token = battle.Token });
    }

    public void FinishLoading()
    {
        LevelInfo = WaitFor<EnterLevelRspNet>(CSMsgId.ScEnterLevel);
        Connection.Send(CSMsgId.CsEndLoading, new EndLoadingReqNet());
    }

    public void StartFrameSync()
    {
        WaitFor<EndLoadingRspNet>(CSMsgId.ScEndLoading);
        SendOverKcp(EnvelopeCodec.ToBytes(CSMsgId.CsStartFrameSync, new StartFrameSyncReqNet()));
    }

    public EnterBattleRspNet RequestBattle(string token)
    {
        Connection.Send(CSMsgId.CsEnterBattle, new EnterBattleReqNet { LevelId = 1001, MatchToken = token });
        return WaitFor<EnterBattleRspNet>(CSMsgId.ScEnterBattle);
    }

    public void SendCommand(FrameSyncCmd command) =>
        SendOverKcp(EnvelopeCodec.ToBytes(CSMsgId.CsFrameSync, new FrameSyncReqNet { Package = command.ToPackage(0, 0) }));

    /// <summary>
    /// Puts the KcpUid from the level info before the envelope, in the machine's byte order.
    /// </summary>
    public void SendOverKcp(byte[] envelope) => _kcp.Send([.. BitConverter.GetBytes(LevelInfo.KcpInfo.KcpUid), .. envelope]);

    /// <summary>
    /// Bypasses KCP and leaves LastSentDatagram unchanged, so a test can resend or alter a captured
    /// datagram.
    /// </summary>
    public void SendDatagram(byte[] datagram) => _udp.Send(datagram);

    /// <summary>Waits for a message with the given id. Discards all messages that arrive before it.</summary>
    public T WaitFor<T>(CSMsgId id) where T : IMessage, new()
    {
        PackageNet? found = null;
        _session.RunUntil(() =>
        {
            // Stops at the first match, so later messages stay queued for the next call.
            while ((found = Receive()) != null && found.Id != (int)id)
                found = null;
            return found != null;
        }, description: id.ToString());
        var message = new T();
        message.MergeFrom(found!.Body);
        return message;
    }

    public PackageNet? Receive()
    {
        while (_udp.Poll(0, SelectMode.SelectRead))
            _kcp.Input(_buffer.AsSpan(0, _udp.Receive(_buffer)));
        // KCP's timed work, such as resends, advances only here.
        _kcp.Update();
        // TCP goes first; a KCP message is taken only when no TCP message is waiting.
        byte[]? envelope = Connection.Receive() ?? (_kcp.TryReceive(_buffer, out int length) ? _buffer[..length] : null);
        return envelope == null ? null : PackageNet.Parser.ParseFrom(envelope);
    }

    public void Dispose()
    {
        Connection.Dispose();
        _udp.Dispose();
    }
}
