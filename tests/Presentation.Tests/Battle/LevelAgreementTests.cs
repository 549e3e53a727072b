/*
 * Builds a setup for each level with Level and has BattleComparer run a scenario on it. Most
 * levels use Win, which fights until the battle reports its end and then checks for victory. The
 * Gallery and the Yard drive their own phases first, also through FightUntil. FightUntil calls
 * Answer before each step, so that no dialogue, pause or tip holds the level up.
 */
namespace Frameward.Presentation.Tests.Battle;

/// <summary>The sample's levels as the local server describes them, fought from the first step to the end by two heroes who play themselves.</summary>
public class LevelAgreementTests
{
    [Fact]
    public void TheCausewayAgreesInAllPairings() => BattleComparer.AssertAgrees(Level("Causeway"), Win);

    [Fact]
    public void TheLessonAgreesInAllPairings() => BattleComparer.AssertAgrees(Level("Lesson"), Win);

    [Fact]
    public void TheUndercroftAgreesInAllPairings() => BattleComparer.AssertAgrees(Level("Undercroft"), Win);

    [Fact]
    public void TheConferenceAgreesInAllPairings() => BattleComparer.AssertAgrees(Level("Dragon"), Win);

    [Fact]
    public void SoulPartnersAgreeInAllPairings() => BattleComparer.AssertAgrees(Level("Cindral"), Win);

    [Fact]
    public void TheGalleryAgreesInAllPairings() => BattleComparer.AssertAgrees(Level("Endless"), arena =>
    {
        for (int depth = 1; depth <= 3; depth++)
        {
            FightUntil(arena, BattleManager.Instance.GetClockPhaseTimeStatus);
            arena.Command(0, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.UpdateGreedValue, Args = $"{depth * 15}:60" });
            // Depth 1 sends buffs 1081 and 1083, depth 2 sends 1082 and 1084, and depth 3 sends
            // 1083 and 1085.
            arena.Command(0, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.LuaAddFrame, Args = $"type:1|buff:{1080 + depth},buff:{1082 + depth}" });
            // Seat 1 decides here, not seat 0: it goes on after depths 1 and 2 and leaves after
            // depth 3, so that Win can reach the end.
            arena.Command(1, new CustomMsgFrame { MsgType = depth < 3 ? FRAME_CUSTOM_TYPE.EnterTheEndlessFarming : FRAME_CUSTOM_TYPE.ExitTheEndlessFarming });
        }
        Win(arena);
    });

    [Fact]
    public void TheYardAgreesInAllPairings() => BattleComparer.AssertAgrees(Level("Training"), arena =>
    {
        foreach (var (type, partner) in new[] { (TrainType.Normal, 1005), (TrainType.Limit, 1401), (TrainType.Count, 1501), (TrainType.Hits, 1006) })
        {
            // A partner appears on the main hero, and each seat has another.
            arena.HeroAt(1).SetPosition(arena.Hero.GetPosition(), true);
            arena.HeroAt(1).SetRotation(arena.Hero.GetRotation(), true);
            BattleManager.Instance.StartTrain($"{(int)type},3000,{partner},1,30,1072,1,1,1071,2:0:0.5:1,2:4:1:1");
            // The test for equality below relies on FightUntil checking after every single step; a
            // larger stride could jump over the end.
            int end = arena.StepsRun + 260;
            FightUntil(arena, () => arena.StepsRun == end);
            Assert.DoesNotMatch(@"^0\|", BattleManager.Instance.GetAccMonsterTotalHurt());
            BattleManager.Instance.EndTrain();
        }
    });

    // The veteran, and monsters without extra health, keep it short.
    private static ArenaSetup Level(string name)
    {
        var setup = BattleSetup.Read(name, SampleFiles.Read, "Veteran");
        // The scenarios and Answer address seats 0 and 1, so a level with one seat gets a second
        // hero.
        if (setup.Seats.Count == 1)
            setup.Seats.Add(HeroRecords.Parse(SampleFiles.Read(HeroRecords.Folder + "/Lamplighter")!));
        setup.LevelInfo.MonsterHpFactor = 0;
        return BuiltLevel.Of(setup);
    }

    private static void Win(Arena arena)
    {
        FightUntil(arena, BattleManager.Instance.IsSendFinishBattle);
        Assert.True(BattleMain.Instance.Statistics!.IsWinBattle());
    }

    private static void FightUntil(Arena arena, Func<bool> holds)
    {
        while (!holds())
        {
            // The limit counts all steps of the arena, not those of this call, so the phases of
            // the Gallery share the 6000.
            Assert.InRange(arena.StepsRun, 0, 6000);
            Answer(arena);
            arena.Steps();
        }
    }

    /// <summary>Gives, before each step, whatever a level could be waiting for.</summary>
    private static void Answer(Arena arena)
    {
        var manager = BattleManager.Instance;
        manager.Pause(false);
        if (BattleMain.Instance.Battle!.OpenDialogs.Count > 0)
            arena.Command(0, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.AllMonsterAiEnable });
        // A hero who is missing, is a robot or already plays himself gets no command.
        for (int seat = 0; seat < 2; seat++)
            if (arena.HeroAt(seat) is { AIEnable: false, PlayerData.IsRobot: false })
                arena.Command(seat, new ToggleAIFrame { IsToggle = true });
        manager.FinishGuideTip(2);
        manager.FinishGuideTip(4);
        manager.SendPhaseCustomPreEvent("Dodged");
    }
}
