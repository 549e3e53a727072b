using Frameward.LocalServer;
using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>Runs a local server and several clients on one thread. Time advances in ticks of 1/60 s.</summary>
public sealed class TestSession : IDisposable
{
    public const int TicksPerSecond = 60;

    private readonly string _tempFolder = Directory.CreateTempSubdirectory("party").FullName;
    private readonly List<Client> _clients = [];
    private long _tickCount;

    /// <param name="serverFiles">Files that replace those of the sample game on the server, keyed by path without extension.</param>
    public TestSession(Dictionary<string, string>? serverFiles = null, int seed = 1)
    {
        Log.Received += line => ServerLog.Add(line);
        Server = new Server(path => serverFiles?.GetValueOrDefault(path) ?? SampleFiles.Read(path), seed: (uint)seed);
    }

    public Server Server { get; }
    public List<LogLine> ServerLog { get; } = [];
    public long NowMs => _tickCount * 1000 / TicksPerSecond;

    /// <summary>Called in each tick, after the server has been updated.</summary>
    public Action? OnTick { get; set; }

    /// <summary>The most recently created battle.</summary>
    public HostedBattle Battle => Server.Battles[^1];

    /// <summary>Creates a client and waits until it is connected to the server.</summary>
    public Client ConnectClient()
    {
        var client = new Client(new NetworkProxy(Server, seed: _clients.Count + 1), $"{_tempFolder}/{_clients.Count}");
        _clients.Add(client);
        RunUntil(() => client.Get(() => NetLinkManager.Instance.GetLink(GameTcpNetwork.ConnectionName)!.IsConnected()));
        return client;
    }

    /// <summary>Starts a client that runs the full game, and waits until it has entered a battle. The hero fights automatically.</summary>
    public Client StartFullGameAndWaitForBattle(string token)
    {
        var client = StartFullGame(token);
        RunUntil(() => client.Get(() => ClientPlayer.IsInBattle()));
        return client;
    }

    /// <summary>Starts a client that runs the full game and enters a battle automatically.</summary>
    public Client StartFullGame(string token)
    {
        var client = new Client(new NetworkProxy(Server, seed: _clients.Count + 1), $"{_tempFolder}/{_clients.Count}", token);
        _clients.Add(client);
        return client;
    }

    /// <summary>
    /// Starts a battle with the given clients and waits until it is running on all of them. Player seats are assigned in the order of the clients.
    /// </summary>
    public void StartBattle(string token, params Client[] clients)
    {
        EnterBattle(token, 1001, clients);
        RunUntil(() => clients.All(client => client.Get(() => BattleMain.Instance.Battle is { IsFinishBattleBlackScreen: true })));
    }

    /// <summary>Adds clients to a battle one after another. The server sends the battle description when all players have joined.</summary>
    public void EnterBattle(string token, int level, params Client[] clients)
    {
        foreach (var client in clients)
        {
            int previousRequests = client.Network.ClientMessageIds.Count(id => id == CSMsgId.CsEnterLevel);
            client.EnterBattle(token, level);
            RunUntil(() => client.Network.ClientMessageIds.Count(id => id == CSMsgId.CsEnterLevel) > previousRequests);
        }
        RunUntil(() => clients.All(client => client.Get(() => ClientPlayer.IsInBattle())));
    }

    /// <summary>
    /// Runs at least <paramref name="count"/> logic steps on each of the given clients. Clients that have fallen behind also catch up with the others.
    /// </summary>
    public void RunSteps(int count, params Client[] clients)
    {
        long lastTick = clients.Max(client => client.Step) + count;
        RunUntil(() => clients.All(client => client.Step >= lastTick), 60 + count / 30);
    }

    /// <param name="seconds">The time limit in simulated seconds. If it is exceeded, the test fails.</param>
    public void RunUntil(Func<bool> condition, int seconds = 60,
        [System.Runtime.CompilerServices.CallerArgumentExpression(nameof(condition))] string description = "")
    {
        for (long lastTick = _tickCount + seconds * TicksPerSecond; !condition(); RunTick())
            if (_tickCount == lastTick)
                Assert.Fail($"Timeout while waiting for: {description}\n{string.Join('\n', _clients.SelectMany(client => client.Errors.Take(10)))}");
    }

    public void RunTick()
    {
        _tickCount++;
        Server.Poll(NowMs);
        OnTick?.Invoke();
        foreach (var client in _clients)
        {
            client.Network.Relay(NowMs);
            if (_tickCount % client.TicksPerFrame == 0)
                client.RunFrame((double)client.TicksPerFrame / TicksPerSecond);
            client.Network.Relay(NowMs);
        }
    }

    public void Dispose()
    {
        foreach (var client in _clients)
        {
            client.Release();
            client.Network.Dispose();
        }
        Server.Dispose();
        Directory.Delete(_tempFolder, recursive: true);
    }
}
