using System.Net.Sockets;
using Frameward.LocalServer;

namespace Frameward.App;

/// <summary>Runs the local server beside the game: every frame, by real time, and through every restart of the scripts.</summary>
public sealed class ServerHost : Component
{
    private Server? _server;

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
            new SceneObject("Server") { KeepOnSceneChange = true }.Add<ServerHost>()._server = server;
            GameUtil.ServerAddress = server.Address;
            return true;
        }
        catch (SocketException e)
        {
            Log.Error($"The local server cannot listen on port {switches.Port}: {e.Message}");
            return false;
        }
    }

    protected override void EachFrame() => _server?.Poll(Clock.RealNowMs);

    protected override void WhenDestroyed() => _server?.Dispose();
}
