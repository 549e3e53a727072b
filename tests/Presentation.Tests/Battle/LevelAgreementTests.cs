using Frameward.LocalServer;

namespace Frameward.Presentation.Tests.Battle;

/// <summary>The sample's levels as the local server describes them, fought from the first step to the win by two heroes who play themselves.</summary>
public class LevelAgreementTests
{
    [Fact]
    public void TheCausewayAgreesInAllPairings() => BattleComparer.AssertAgrees(Level("Causeway", 1001), Win);

    [Fact]
    public void TheLessonAgreesInAllPairings() => BattleComparer.AssertAgrees(Level("Lesson", 1002), Win);

    [Fact]
    public void TheUndercroftAgreesInAllPairings() => BattleComparer.AssertAgrees(Level("Undercroft", 1003), Win);

    [Fact]
    public void TheConferenceAgreesInAllPairings() => BattleComparer.AssertAgrees(Level("Dragon", 2901), Win);

    [Fact]
    public void SoulPartnersAgreeInAllPairings() => BattleComparer.AssertAgrees(Level("Cindral", 3301), Win);

    // The veteran, and monsters without extra health, keep it short.
    private static ArenaSetup Level(string name, int id) => new()
    {
        ShowsOpening = true,
        Level = id,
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
