using Frameward.LocalServer;

namespace Frameward.Presentation.Tests.Battle;

/// <summary>Creates an arena setup for a level from the data that the local server would send.</summary>
public static class ArenaSetupFactory
{
    public static ArenaSetup Create(BattleSetup setup) => new()
    {
        ShowInitialBlackScreen = true,
        LevelId = setup.LevelInfo.LevelId,
        ModifyBattleInfo = info =>
        {
            var built = BattleInfoBuilder.Build(setup, info.LevelInfo.RandomSeed);
            info.LevelInfo = built.LevelInfo;
            info.PlayerList.Clear();
            info.PlayerList.Add(built.PlayerList);
            info.DropList.Add(built.DropList);
            info.WantMoreDropInfo.Add(built.WantMoreDropInfo);
        },
    };
}
