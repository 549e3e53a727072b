using Frameward.App.Tests.Online;
using Frameward.App.Tests.Soak;
using Frameward.LocalServer;

namespace Frameward.App.Tests.Display;

/// <summary>Plays random battles in the complete game, and checks that the display matches the simulation. The battle number is the random seed.</summary>
public sealed class RandomBattleDisplayTests
{
    [Theory(Explicit = true), MemberData(nameof(SoakTests.Battles), MemberType = typeof(SoakTests))]
    public void DisplayMatchesSimulationInRandomBattles(int battle, string name)
    {
        var random = new Random(battle);
        string setupText = SoakTests.CreateSetupVariant(name, random);
        using var session = new TestSession(new() { [BattleSetup.Folder + name] = setupText }, seed: battle + 1);
        int humans = BattleSetup.Read(name, path => path == BattleSetup.Folder + name ? setupText : SampleFiles.Read(path)).HumanPlayerCount;
        // Clients always start in a battle, so the spectator plays a single-player battle until it starts watching.
        var spectator = humans > 1 ? StartClient("Causeway") : null;
        var players = Enumerable.Range(0, humans).Select(_ => StartClient(name)).ToList();
        List<Client> all = spectator == null ? players : [.. players, spectator];
        session.RunUntil(() => all.TrueForAll(client => client.Get(() => RandomInputWindow.IsInBattle)));
        if (spectator != null)
        {
            spectator.Run(() => RandomInputWindow.RunScript("require('App.Session').watch()"));
            RunTurns(random.Next(400, 1000));
            Disconnect(players[^1].Network);
        }
        session.RunUntil(() => players.TrueForAll(player => player.Get(() => HeadlessGame.BattleOutcome) != null), 900);

        var errors = all.SelectMany(client => client.Get(() => RandomInputWindow.Errors)).Concat(players.SelectMany(player => player.Errors)).Distinct()
            .ToList();
        Assert.True(errors.Count == 0, string.Join('\n', errors));
        if (Environment.GetEnvironmentVariable("SOAK_TALLY") is { } resultFile)
            File.AppendAllText(resultFile, $"{battle} {name} {players.Max(player => player.Get(() => RandomInputWindow.LastCheckedStep))} on screen\n");

        Client StartClient(string token)
        {
            var client = session.StartFullGame(token);
            int seed = random.Next();
            client.TicksPerFrame = random.Next(1, 3);
            client.Run(() => RandomInputWindow.Attach(seed));
            return client;
        }

        void Disconnect(NetworkProxy network)
        {
            (network.StallNewConnections, network.LossRate) = (true, 1);
            network.CloseBattleConnection();
            RunTurns(400);
            (network.StallNewConnections, network.LossRate) = (false, 0);
        }

        void RunTurns(int count)
        {
            for (; count > 0; count--)
                session.RunTick();
        }
    }
}
