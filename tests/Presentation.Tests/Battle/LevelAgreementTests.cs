using Frameward.LocalServer;

namespace Frameward.Presentation.Tests.Battle;

/// <summary>The sample's levels as the local server describes them, fought from the first step to the win by two heroes who play themselves.</summary>
public class LevelAgreementTests
{
    [Fact]
    public void TheCausewayAgreesInAllPairings() => BattleComparer.AssertAgrees(Level("Causeway", BATTLE_LEVEL_TYPE.Mainline), Win);

    [Fact]
    public void TheLessonAgreesInAllPairings() => BattleComparer.AssertAgrees(Level("Lesson", BATTLE_LEVEL_TYPE.Guide), Win);

    [Fact]
    public void TheUndercroftAgreesInAllPairings() => BattleComparer.AssertAgrees(Level("Undercroft", BATTLE_LEVEL_TYPE.Sumeru), Win);

    // The veteran, and monsters without extra health, keep it short.
    private static ArenaSetup Level(string name, BATTLE_LEVEL_TYPE type) => new()
    {
        ShowsOpening = true,
        ChangeLevel = level => level.levelType = (int)type,
        Server = info =>
        {
            var setup = BattleSetup.Read(name, path => GameUtil.GetFileString($"{ContentPackage.FindSources()}/{path}.json"), "Veteran");
            if (setup.Seats.Count == 1)
                setup.Seats.Add(HeroRecords.Load("Lamplighter")!);
            setup.LevelInfo.MonsterHpFactor = 0;
            var built = BattleBuilder.Build(setup, info.LevelInfo.RandomSeed);
            info.LevelInfo = built.LevelInfo;
            info.PlayerList.Clear();
            info.PlayerList.Add(built.PlayerList);
            info.DropList.Add(built.DropList);
        },
    };

    private static void Win(Arena arena)
    {
        while (!BattleManager.Instance.IsSendFinishBattle() && arena.StepsRun < 6000)
        {
            Answer(arena);
            arena.Steps();
        }
        Assert.True(BattleMain.Instance.Statistics!.IsWinBattle());
    }

    /// <summary>Gives, before each step, whatever a level could be waiting for.</summary>
    private static void Answer(Arena arena)
    {
        var manager = BattleManager.Instance;
        manager.Pause(false);
        if (BattleMain.Instance.Battle!.OpenDialogId != null)
            arena.Command(0, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.AllMonsterAiEnable });
        for (int seat = 0; seat < 2; seat++)
            if (arena.HeroAt(seat) is { AIEnable: false, PlayerData.IsRobot: false })
                arena.Command(seat, new ToggleAIFrame { IsToggle = true });
        manager.FinishGuideTip(2);
        manager.FinishGuideTip(4);
        manager.SendPhaseCustomPreEvent("Dodged");
    }
}
