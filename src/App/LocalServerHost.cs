using System.Diagnostics;
using System.Net.Sockets;
using Frameward.Game.Net;
using Frameward.LocalServer;

namespace Frameward.App;

/// <summary>Runs a local server in the same process as the game.</summary>
public sealed class LocalServerHost : Component
{
    private const int ShutdownTimeoutMs = 60_000;

    private Server? _server;
    private bool _isUnattended, _waitForVerification;

    /// <summary>Starts the local server, unless the options select a remote server. Returns false if the port is in use.</summary>
    public static bool TrySetUpServer(CommandLineOptions options)
    {
        if (options.RemoteServerAddress is { } address)
        {
            GameUtil.ServerAddress = address;
            return true;
        }
        try
        {
            var server = new Server(GameApi.ReadText, options.LocalServerPort, options.UseFixedStep ? 1 : null);
            var host = new SceneObject("Server") { KeepOnSceneChange = true }.Add<LocalServerHost>();
            (host._server, host._isUnattended, host._waitForVerification) = (server, options.AutoFight || options.IsHeadless, options.WaitForVerification);
            GameUtil.ServerAddress = server.Address;
            return true;
        }
        catch (SocketException e)
        {
            Log.Error($"The local server cannot use port {options.LocalServerPort}: {e.Message}");
            return false;
        }
    }

    protected override void OnUpdate() => _server?.Poll(Clock.RealTimeMs);

    /// <summary>Stops the local server. Waits up to a minute for pending work.</summary>
    protected override void OnDestroy()
    {
        if (_server is not { } server)
            return;
        BattleTcpNetwork.Instance.Disconnect(); // otherwise, the server would wait for this client
        for (var stopwatch = Stopwatch.StartNew(); HasPendingWork(server) && stopwatch.ElapsedMilliseconds < ShutdownTimeoutMs; Thread.Sleep(10))
            server.Poll(Clock.RealTimeMs + stopwatch.ElapsedMilliseconds);
        if (_waitForVerification && server.HasPendingVerifications)
            Log.Error("The battle was not verified, because no verification server has sent a result in time.");
        server.Dispose();
    }

    /// <summary>Returns whether the server must still process or verify battle results before it can stop.</summary>
    private bool HasPendingWork(Server server) => _isUnattended && server.HasPendingResults || _waitForVerification && server.HasPendingVerifications;
}
