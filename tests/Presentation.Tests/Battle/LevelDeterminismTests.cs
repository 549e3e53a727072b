/*
 * Plays each level with two heroes under automatic control and lets BattleDeterminismAssert
 * compare the results. CreateSetup prepares the level, and PlayToVictory fights it to its end and
 * requires a win. The endless and training tests add their own phases, but every wait goes through
 * FightUntil, which alternates KeepBattleGoing with a step until its condition holds.
 */
namespace Frameward.Presentation.Tests.Battle;

/// <summary>Checks that the levels of the sample game are deterministic.</summary>
public class LevelDeterminismTests
{
    [Fact]
    public void CausewayLevelIsDeterministic() => BattleDeterminismAssert.AssertSameResults(CreateSetup("Causeway"), PlayToVictory);

    [Fact]
    public void LessonLevelIsDeterministic() => BattleDeterminismAssert.AssertSameResults(CreateSetup("Lesson"), PlayToVictory);

    [Fact]
    public void UndercroftLevelIsDeterministic() => BattleDeterminismAssert.AssertSameResults(CreateSetup("Undercroft"), PlayToVictory);

    [Fact]
    public void DragonConferenceLevelIsDeterministic() => BattleDeterminismAssert.AssertSameResults(CreateSetup("Dragon"), PlayToVictory);

    [Fact]
    public void CindralLevelIsDeterministic() => BattleDeterminismAssert.AssertSameResults(CreateSetup("Cindral"), PlayToVictory);

    [Fact]
    public void EndlessBattleIsDeterministic() => BattleDeterminismAssert.AssertSameResults(CreateSetup("Endless"), arena =>
    {
        for (int depth = 1; depth <= 3; depth++)
        {
            // The commands below are sent only once the clock phase status is reported, so each
            // depth is first fought to that point.
            FightUntil(arena, BattleManager.Instance.GetClockPhaseTimeStatus);
            // The first number grows with the depth: "15:60", "30:60" and "45:60".
            arena.SendCommand(0, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.UpdateGreedValue, Args = $"{depth * 15}:60" });
            arena.SendCommand(0, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.LuaAddFrame, Args = $"type:1|buff:{1080 + depth},buff:{1082 + depth}" });
            // The choice comes from the other client's seat. Depths 1 and 2 continue the endless
            // battle, and depth 3 exits it, without which the loop would end with the battle still
            // going deeper.
            arena.SendCommand(1, new CustomMsgFrame
            {
                MsgType = depth < 3 ? FRAME_CUSTOM_TYPE.EnterTheEndlessFarming
                : FRAME_CUSTOM_TYPE.ExitTheEndlessFarming
            });
        }
        PlayToVictory(arena);
    });

    [Fact]
    public void TrainingIsDeterministic() => BattleDeterminismAssert.AssertSameResults(CreateSetup("Training"), arena =>
    {
        foreach (var (type, partner) in new[] { (TrainType.Normal, 1005), (TrainType.Limit, 1401), (TrainType.Count, 1501), (TrainType.Hits, 1006) })
        {
            // Training opponents spawn at the position of the local hero. Move both heroes to the same position, so that the opponents spawn there on all
            // clients.
            arena.GetHero(1).SetPosition(arena.Hero.GetPosition(), true);
            arena.GetHero(1).SetRotation(arena.Hero.GetRotation(), true);
            BattleManager.Instance.StartTrain($"{(int)type},3000,{partner},1,30,1072,1,1,1071,2:0:0.5:1,2:4:1:1");
            // Each training type gets 260 steps, counted from the current step, because StepCount
            // is not reset between the types.
            int end = arena.StepCount + 260;
            FightUntil(arena, () => arena.StepCount == end);
            // The text must not begin with "0|", so a training in which the first value stayed at
            // zero fails.
            Assert.DoesNotMatch(@"^0\|", BattleManager.Instance.GetAccMonsterTotalHurt());
            BattleManager.Instance.EndTrain();
        }
    });

    // Creates a setup with a strong hero and monsters without bonus health, to keep the test short.
    private static ArenaSetup CreateSetup(string name)
    {
        var setup = BattleSetup.Read(name, SampleFiles.Read, "Veteran");
        // Both seats must be filled, since KeepBattleGoing reads heroes 0 and 1.
        if (setup.HeroesBySeat.Count == 1)
            setup.HeroesBySeat.Add(HeroFiles.Parse(SampleFiles.Read(HeroFiles.Folder + "/Lamplighter")!));
        setup.LevelInfo.MonsterHpFactor = 0;
        return ArenaSetupFactory.Create(setup);
    }

    private static void PlayToVictory(Arena arena)
    {
        // The method is bound to the manager instance that is current at this call, so the arena
        // must already exist.
        FightUntil(arena, BattleManager.Instance.IsSendFinishBattle);
        Assert.True(BattleMain.Instance.Statistics!.IsWinBattle());
    }

    private static void FightUntil(Arena arena, Func<bool> condition)
    {
        // The condition is checked first, so nothing is sent or run if it already holds.
        while (!condition())
        {
            // Turns a battle that never meets its condition into a failure instead of an endless
            // loop. The count runs over the whole battle.
            Assert.InRange(arena.StepCount, 0, 6000);
            KeepBattleGoing(arena);
            arena.RunSteps();
        }
    }

    /// <summary>Turns on auto-battle for all heroes, and completes dialogues and tutorials. Must be called before each step.</summary>
    private static void KeepBattleGoing(Arena arena)
    {
        var manager = BattleManager.Instance;
        manager.Pause(false);
        if (BattleMain.Instance.Battle!.OpenDialogIds.Count > 0)
            arena.SendCommand(0, new CustomMsgFrame { MsgType = FRAME_CUSTOM_TYPE.AllMonsterAiEnable });
        // The command is sent again before each step until the hero reports AIEnable, so
        // auto-battle also returns if something turned it off.
        for (int seat = 0; seat < 2; seat++)
            if (arena.GetHero(seat) is { AIEnable: false, PlayerData.IsRobot: false })
                arena.SendCommand(seat, new ToggleAIFrame { IsToggle = true });
        manager.FinishGuideTip(2);
        manager.FinishGuideTip(4);
        manager.SendPhaseCustomPreEvent("Dodged");
    }
}
