using Frameward.LocalServer;
using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>A local server and its clients on one thread. Time passes only in turns of a sixtieth of a second, in which each has its go.</summary>
public sealed class TestSession : IDisposable
{
    public const int TurnsPerSecond = 60;

    private readonly string _homeFolder = Directory.CreateTempSubdirectory("party").FullName;
    private readonly List<Client> _clients = [];
    private long _turnCount;

    /// <param name="files">Stand before the sample's for the server, by their path without ending.</param>
    public TestSession(Dictionary<string, string>? files = null, int seed = 1)
    {
        Log.Received += line => ServerLog.Add(line);
        Server = new Server(path => files?.GetValueOrDefault(path) ?? SampleFiles.Read(path), seed: (uint)seed);
    }

    public Server Server { get; }
    public List<LogLine> ServerLog { get; } = [];
    public long NowMs => _turnCount * 1000 / TurnsPerSecond;

    /// <summary>The newest battle.</summary>
    public HostedBattle Battle => Server.Battles[^1];

    /// <summary>A new client whose game link stands.</summary>
    public Client ConnectClient()
    {
        var client = new Client(new NetworkProxy(Server, seed: _clients.Count + 1), $"{_homeFolder}/{_clients.Count}");
        _clients.Add(client);
        RunUntil(() => client.Get(() => NetLinkManager.Instance.GetLink(GameTcpNetwork.LinkName)!.IsConnected()));
        return client;
    }

    /// <summary>A new client that is the whole game and has entered a set-up, which it plays by itself.</summary>
    public Client StartWholeGameBattle(string token)
    {
        var client = LaunchWholeGame(token);
        RunUntil(() => client.Get(() => ClientPlayer.IsInBattle()));
        return client;
    }

    /// <summary>A whole game that is about to enter a set-up, whatever may come of that.</summary>
    public Client LaunchWholeGame(string token)
    {
        var client = new Client(new NetworkProxy(Server, seed: _clients.Count + 1), $"{_homeFolder}/{_clients.Count}", token);
        _clients.Add(client);
        return client;
    }

    /// <summary>Lets the clients enter a set-up, in the order of their seats, and waits until all have begun.</summary>
    public void StartBattle(string token, params Client[] clients)
    {
        EnterBattle(token, 1001, clients);
        RunUntil(() => clients.All(client => client.Get(() => BattleMain.Instance.Battle is { IsFinishBattleBlackScreen: true })));
    }

    /// <summary>Lets the clients come in one after the other. All get their battle when the last is there.</summary>
    public void EnterBattle(string token, int level, params Client[] clients)
    {
        foreach (var client in clients)
        {
            int previousRequests = client.Network.Requests.Count(id => id == CSMsgId.CsEnterLevel);
            client.EnterBattle(token, level);
            RunUntil(() => client.Network.Requests.Count(id => id == CSMsgId.CsEnterLevel) > previousRequests);
        }
        RunUntil(() => clients.All(client => client.Get(() => ClientPlayer.IsInBattle())));
    }

    /// <summary>Plays until each of them is so many steps beyond the one who is ahead now.</summary>
    public void RunSteps(int count, params Client[] clients)
    {
        long lastTurn = clients.Max(client => client.Step) + count;
        RunUntil(() => clients.All(client => client.Step >= lastTurn), 60 + count / 30);
    }

    /// <param name="seconds">Of play, after which the test fails.</param>
    public void RunUntil(Func<bool> condition, int seconds = 60,
        [System.Runtime.CompilerServices.CallerArgumentExpression(nameof(condition))] string description = "")
    {
        for (long lastTurn = _turnCount + seconds * TurnsPerSecond; !condition(); RunTurn())
            if (_turnCount == lastTurn)
                Assert.Fail($"Never: {description}\n{string.Join('\n', _clients.SelectMany(client => client.Errors.Take(10)))}");
    }

    public void RunTurn()
    {
        _turnCount++;
        Server.Poll(NowMs);
        foreach (var client in _clients)
        {
            client.Network.Transfer(NowMs);
            if (_turnCount % client.TurnsPerFrame == 0)
                client.RunFrame((double)client.TurnsPerFrame / TurnsPerSecond);
            client.Network.Transfer(NowMs);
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
        Directory.Delete(_homeFolder, recursive: true);
    }
}
