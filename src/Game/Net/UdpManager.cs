namespace Frameward.Game.Net;

/// <summary>Updates the KCP connection every frame and dispatches the received messages.</summary>
public sealed class UdpManager : MonoSingleton<UdpManager>
{
    private UdpLink? m_Link;

    public UdpLink CreateLink() => m_Link ??= new UdpLink { receiveAction = OnReceive };

    protected override void OnUpdate() => m_Link?.Update();

    protected override void OnDestroy()
    {
        m_Link?.Close();
        m_Link = null;
        base.OnDestroy();
    }

    private static void OnReceive(ReadOnlySpan<byte> bytes) => BattleNetMsgDisptcher.Instance.DispatchEnvelope(bytes);
}
