using System.Diagnostics;
using System.Net.Sockets;
using Frameward.Game.Net;
using Frameward.LocalServer;

namespace Frameward.App;

/// <summary>Runs the local server inside the game process. It is updated every frame in real time and survives script restarts.</summary>
public sealed class LocalServerHost : Component
{
    private const int MaxShutdownMs = 60_000;

    private Server? _server;
    private bool _isUnattended, _waitsForVerification;

    /// <summary>
    /// Starts the local server unless the options name a remote one, and sets the server address for the scripts. Returns false if the port is in use.
    /// </summary>
    public static bool TryStart(CommandLineOptions options)
    {
        if (options.ServerAddress is { } address)
        {
            GameUtil.ServerAddress = address;
            return true;
        }
        try
        {
            var server = new Server(Content.ReadText, options.ServerPort, options.UsesFixedStep ? 1 : null);
            var host = new SceneObject("Server") { KeepOnSceneChange = true }.Add<LocalServerHost>();
            (host._server, host._isUnattended, host._waitsForVerification) = (server, options.IsAuto || options.IsHeadless, options.WaitsForVerification);
            GameUtil.ServerAddress = server.Address;
            return true;
        }
        catch (SocketException e)
        {
            Log.Error($"The local server cannot use port {options.ServerPort}: {e.Message}");
            return false;
        }
    }

    protected override void OnUpdate() => _server?.Poll(Clock.RealNowMs);

    /// <summary>
    /// Keeps updating the server after the last frame while clients still need it, for at most a minute.
    /// Games controlled by a player close at once unless they wait for verification.
    /// </summary>
    protected override void OnDestroy()
    {
        if (_server is not { } server)
            return;
        BattleTcpNetwork.Instance.Disconnect(); // otherwise the server would also wait for this game
        for (var stopwatch = Stopwatch.StartNew(); IsNeeded(server) && stopwatch.ElapsedMilliseconds < MaxShutdownMs; Thread.Sleep(10))
            server.Poll(Clock.RealNowMs + stopwatch.ElapsedMilliseconds);
        if (_waitsForVerification && server.HasPendingVerifications)
            Log.Error("No verification server has checked the battle.");
        server.Dispose();
    }

    private bool IsNeeded(Server server) => _isUnattended && server.HasPendingResults || _waitsForVerification && server.HasPendingVerifications;
}
