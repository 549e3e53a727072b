using System.Diagnostics;
using System.Net.Sockets;
using Frameward.Game.Net;
using Frameward.LocalServer;

namespace Frameward.App;

/// <summary>Runs the local server beside the game: every frame, by real time, and through every restart of the scripts.</summary>
public sealed class ServerHost : Component
{
    private const int AfterworkLimitMs = 60_000;

    private Server? _server;
    private bool _isUnattended, _awaitsVerdict;

    /// <summary>Starts the server unless another one is named, and tells the scripts where to connect. False when its port is taken.</summary>
    public static bool Begin(Switches switches)
    {
        if (switches.Server is { } other)
        {
            GameUtil.ServerAddress = other;
            return true;
        }
        try
        {
            var server = new Server(Content.ReadText, switches.Port, switches.Steady ? 1 : null);
            var host = new SceneObject("Server") { KeepOnSceneChange = true }.Add<ServerHost>();
            (host._server, host._isUnattended, host._awaitsVerdict) = (server, switches.Auto || switches.Headless, switches.AwaitsVerdict);
            GameUtil.ServerAddress = server.Address;
            return true;
        }
        catch (SocketException e)
        {
            Log.Error($"The local server cannot listen on port {switches.Port}: {e.Message}");
            return false;
        }
    }

    protected override void OnUpdate() => _server?.Poll(Clock.RealNowMs);

    /// <summary>The frames have ended, so the server goes on alone while it is needed. Nobody should have to look at a window that stands still, though.</summary>
    protected override void OnDestroy()
    {
        if (_server is not { } server)
            return;
        BattleTcpNetwork.Instance.Disconnect(); // or the server would wait for this game, too
        for (var waited = Stopwatch.StartNew(); IsNeeded(server) && waited.ElapsedMilliseconds < AfterworkLimitMs; Thread.Sleep(10))
            server.Poll(Clock.RealNowMs + waited.ElapsedMilliseconds);
        if (_awaitsVerdict && server.OwesVerdict)
            Log.Error("No verification server has judged the battle.");
        server.Dispose();
    }

    private bool IsNeeded(Server server) => _isUnattended && server.OwesAnswer || _awaitsVerdict && server.OwesVerdict;
}
