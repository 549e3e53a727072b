using Frameward.LocalServer;
using Netprotocol;

namespace Frameward.App.Tests.Online;

/// <summary>A local server and its clients on one thread. Time passes only in turns of a sixtieth of a second, in which each has its go.</summary>
public sealed class Party : IDisposable
{
    public const int TurnsPerSecond = 60;

    private readonly string _homes = Directory.CreateTempSubdirectory("party").FullName;
    private readonly List<Client> _clients = [];
    private long _turn;

    /// <param name="files">Stand before the sample's for the server, by their path without ending.</param>
    public Party(Dictionary<string, string>? files = null, int seed = 1)
    {
        Log.Received += line => ServerLog.Add(line);
        Server = new Server(path => files?.GetValueOrDefault(path) ?? SampleFiles.Read(path), seed: (uint)seed);
    }

    public Server Server { get; }
    public List<LogLine> ServerLog { get; } = [];
    public long NowMs => _turn * 1000 / TurnsPerSecond;

    /// <summary>The newest battle.</summary>
    public HostedBattle Battle => Server.Battles[^1];

    /// <summary>A new client whose game link stands.</summary>
    public Client Join()
    {
        var client = new Client(new Wire(Server, seed: _clients.Count + 1), $"{_homes}/{_clients.Count}");
        _clients.Add(client);
        Until(() => client.Ask(() => NetLinkManager.Instance.GetLink(GameTcpNetwork.LinkName)!.IsConnected()));
        return client;
    }

    /// <summary>A new client that is the whole game and has entered a set-up, which it plays by itself.</summary>
    public Client Play(string token)
    {
        var client = Launch(token);
        Until(() => client.Ask(() => ClientPlayer.IsInBattle()));
        return client;
    }

    /// <summary>A whole game that is about to enter a set-up, whatever may come of that.</summary>
    public Client Launch(string token)
    {
        var client = new Client(new Wire(Server, seed: _clients.Count + 1), $"{_homes}/{_clients.Count}", token);
        _clients.Add(client);
        return client;
    }

    /// <summary>Lets the clients enter a set-up, in the order of their seats, and waits until all have begun.</summary>
    public void Start(string token, params Client[] clients)
    {
        Enter(token, 1001, clients);
        Until(() => clients.All(client => client.Ask(() => BattleMain.Instance.Battle is { IsFinishBattleBlackScreen: true })));
    }

    /// <summary>Lets the clients come in one after the other. All get their battle when the last is there.</summary>
    public void Enter(string token, int level, params Client[] clients)
    {
        foreach (var client in clients)
        {
            int asked = client.Wire.Requests.Count(id => id == CSMsgId.CsEnterLevel);
            client.Enter(token, level);
            Until(() => client.Wire.Requests.Count(id => id == CSMsgId.CsEnterLevel) > asked);
        }
        Until(() => clients.All(client => client.Ask(() => ClientPlayer.IsInBattle())));
    }

    /// <summary>Plays until each of them is so many steps beyond the one who is ahead now.</summary>
    public void Steps(int count, params Client[] clients)
    {
        long last = clients.Max(client => client.Step) + count;
        Until(() => clients.All(client => client.Step >= last), 60 + count / 30);
    }

    /// <param name="seconds">Of play, after which the test fails.</param>
    public void Until(Func<bool> holds, int seconds = 60, [System.Runtime.CompilerServices.CallerArgumentExpression(nameof(holds))] string what = "")
    {
        for (long last = _turn + seconds * TurnsPerSecond; !holds(); Turn())
            if (_turn == last)
                Assert.Fail($"Never: {what}\n{string.Join('\n', _clients.SelectMany(client => client.Errors.Take(10)))}");
    }

    public void Turn()
    {
        _turn++;
        Server.Poll(NowMs);
        foreach (var client in _clients)
        {
            client.Wire.Carry(NowMs);
            if (_turn % client.TurnsPerFrame == 0)
                client.Frame((double)client.TurnsPerFrame / TurnsPerSecond);
            client.Wire.Carry(NowMs);
        }
    }

    public void Dispose()
    {
        foreach (var client in _clients)
        {
            client.End();
            client.Wire.Dispose();
        }
        Server.Dispose();
        Directory.Delete(_homes, recursive: true);
    }
}
