/*
 * Turns a local server's level description into an arena setup, whose callback replaces the
 * arena's level, players and drops.
 */
using Frameward.LocalServer;

namespace Frameward.Presentation.Tests.Battle;

/// <summary>Creates the arena setup for a level as the local server describes it.</summary>
public static class ServerLevelSetup
{
    public static ArenaSetup Create(BattleSetup setup) => new()
    {
        HasOpeningScreen = true,
        LevelId = setup.LevelInfo.LevelId,
        ChangeServerInfo = info =>
        {
            // The seed is read before LevelInfo is replaced, so the server's content is built from
            // the arena's own seed.
            var built = BattleBuilder.Build(setup, info.LevelInfo.RandomSeed);
            info.LevelInfo = built.LevelInfo;
            info.PlayerList.Clear();
            info.PlayerList.Add(built.PlayerList);
            info.DropList.Add(built.DropList);
            info.WantMoreDropInfo.Add(built.WantMoreDropInfo);
        },
    };
}
