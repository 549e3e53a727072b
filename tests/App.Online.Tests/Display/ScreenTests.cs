using Frameward.App.Tests.Online;
using Frameward.App.Tests.Soak;
using Frameward.LocalServer;

namespace Frameward.App.Tests.Display;

/// <summary>Random battles of whole games, as those see them who sit at the windows. A number is a battle, as for <see cref="SoakTests"/>.</summary>
public sealed class ScreenTests
{
    [Theory(Explicit = true), MemberData(nameof(SoakTests.Battles), MemberType = typeof(SoakTests))]
    public void TheScreenSaysWhatTheBattleSays(int battle, string name)
    {
        var dice = new Random(battle);
        string fighters = SoakTests.WithRandomFighters(name, dice);
        using var party = new Party(new() { [BattleSetup.Folder + name] = fighters }, seed: battle + 1);
        int humans = BattleSetup.Read(name, path => path == BattleSetup.Folder + name ? fighters : SampleFiles.Read(path)).Humans;
        // Who looks on plays something else until there is something to see.
        var onlooker = humans > 1 ? Sit("Causeway") : null;
        var players = Enumerable.Range(0, humans).Select(_ => Sit(name)).ToList();
        List<Client> all = onlooker == null ? players : [.. players, onlooker];
        party.Until(() => all.TrueForAll(client => client.Ask(() => Gamer.IsFighting)));
        if (onlooker != null)
        {
            onlooker.Do(() => Gamer.Run("require('App.Session').watch()"));
            Turns(dice.Next(400, 1000));
            LoseLink(players[^1].Wire);
        }
        party.Until(() => players.TrueForAll(player => player.Ask(() => ClientStart.Outcome) != null), 900);

        var faults = all.SelectMany(client => client.Ask(() => Gamer.Faults)).Concat(players.SelectMany(player => player.Errors)).Distinct().ToList();
        Assert.True(faults.Count == 0, string.Join('\n', faults));
        if (Environment.GetEnvironmentVariable("SOAK_TALLY") is { } tally)
            File.AppendAllText(tally, $"{battle} {name} {players.Max(player => player.Ask(() => Gamer.Step))} on screen\n");

        Client Sit(string token)
        {
            var client = party.Launch(token);
            int seed = dice.Next();
            client.TurnsPerFrame = dice.Next(1, 3);
            client.Do(() => Gamer.Sit(seed));
            return client;
        }

        void LoseLink(Wire wire)
        {
            (wire.HoldsNewLinks, wire.Loss) = (true, 1);
            wire.CutBattleLink();
            Turns(400);
            (wire.HoldsNewLinks, wire.Loss) = (false, 0);
        }

        void Turns(int count)
        {
            for (; count > 0; count--)
                party.Turn();
        }
    }
}
