using Frameward.Game.Shell.LuaHost;
using Google.Protobuf;
using Netprotocol;

namespace Frameward.Game.Net;

/// <summary>Sends and receives battle messages over the game server connection, which is owned by the scripts.</summary>
public sealed class GameTcpNetwork : Singleton<GameTcpNetwork>
{
    public const string ConnectionName = "Game";

    private NetLink? m_TcpLink;

    public bool IsConnected => m_TcpLink?.IsAlive() == true;

    /// <param name="getCallback">Called synchronously. The argument is true if a Lua script has already created the connection.</param>
    public void Init(Action<bool> getCallback)
    {
        m_TcpLink = NetLinkManager.Instance.GetLink(ConnectionName);
        m_TcpLink?.NetworkReceiveToCS = ReceiveCallBack;
        getCallback(m_TcpLink != null);
    }

    /// <summary>Sends a message to the game server. Returns false if the connection is closed.</summary>
    public bool Send(CSMsgId code, IMessage t)
    {
        if (m_TcpLink is not { } link)
        {
            GameLog.Log("BattleNetwork is disconnected!");
            return false;
        }
        link.Send(EnvelopeCodec.ToBytes(code, t));
        bool isSent = link.IsAlive();
        GameLuaBridge.CheckBattleBlock_C2S((int)code);
        return isSent;
    }

    /// <summary>Marks the connection as lost, which makes the scripts reconnect.</summary>
    public void MarkConnectionLost() => m_TcpLink?.MarkConnectionLost();

    public void Dispose()
    {
        m_TcpLink?.NetworkReceiveToCS = null;
        m_TcpLink = null;
        m_Instance = null;
    }

    private static void ReceiveCallBack(byte[] msg)
    {
        if (BattleNetMsgDisptcher.Instance.DispatchEnvelope(msg) is { } id)
            GameLuaBridge.CheckBattleBlock_S2C(id);
    }
}
