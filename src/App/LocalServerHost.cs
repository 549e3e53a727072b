using System.Diagnostics;
using System.Net.Sockets;
using Frameward.Game.Net;
using Frameward.LocalServer;

namespace Frameward.App;

/// <summary>Runs the local server beside the game: every frame, by real time, and through every restart of the scripts.</summary>
public sealed class LocalServerHost : Component
{
    private const int MaxShutdownMs = 60_000;

    private Server? _server;
    private bool _isUnattended, _waitsForVerification;

    /// <summary>Starts the server unless another one is named, and tells the scripts where to connect. False when its port is taken.</summary>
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
            Log.Error($"The local server cannot listen on port {options.ServerPort}: {e.Message}");
            return false;
        }
    }

    protected override void OnUpdate() => _server?.Poll(Clock.RealNowMs);

    /// <summary>
    /// The frames have ended, so the server goes on alone while it is needed. Nobody should have to look at a window that stands still, though.
    /// </summary>
    protected override void OnDestroy()
    {
        if (_server is not { } server)
            return;
        BattleTcpNetwork.Instance.Disconnect(); // or the server would wait for this game, too
        for (var stopwatch = Stopwatch.StartNew(); IsNeeded(server) && stopwatch.ElapsedMilliseconds < MaxShutdownMs; Thread.Sleep(10))
            server.Poll(Clock.RealNowMs + stopwatch.ElapsedMilliseconds);
        if (_waitsForVerification && server.HasPendingVerifications)
            Log.Error("No verification server has judged the battle.");
        server.Dispose();
    }

    private bool IsNeeded(Server server) => _isUnattended && server.HasPendingResults || _waitsForVerification && server.HasPendingVerifications;
}
