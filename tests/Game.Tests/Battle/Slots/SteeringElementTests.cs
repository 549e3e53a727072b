using static Frameward.Game.Tests.Battle.Slots.SlotRoom;

namespace Frameward.Game.Tests.Battle.Slots;

public sealed class SteeringElementTests
{
    private const string Keeps = """ "isKeepOnClick": true """;

    /// <summary>The frame is the last that the first timeline showed after a step; -1 when the combo did not go on.</summary>
    [Theory]
    [InlineData("PressButton", "StopAction", "", "nothing", -1)]
    [InlineData("PressButton", "StopAction", "", "tap", 7)]
    [InlineData("PressButton", "AfterAction", "", "tap", 9)]
    [InlineData("PressButton", "StopAction", "", "hold", -1)]
    [InlineData("PressButton", "StopAction", Keeps, "hold", 4)]
    [InlineData("PressButton", "AfterAction", Keeps, "hold", 9)]
    [InlineData("PressButton", "AfterAction", "", "agent", 9)]
    [InlineData("LowerY", "StopAction", "", "nothing", 4)]
    [InlineData("HigherY", "StopAction", "", "tap", -1)]
    [InlineData("BuffsEnable", "StopAction", "", "nothing", -1)]
    [InlineData("HitTarget", "StopAction", "", "hit", 7)]
    [InlineData("AttackBoxNoTarget", "StopAction", "", "miss", 7)]
    [InlineData("AttackBoxNoTarget", "AfterAction", "", "miss", 9)]
    [InlineData("CounterEvent", "AfterAction", "", "counter", 7)]
    public void AComboGoesOnWhenItsConditionHoldsAndElseEndsTheChain(string condition, string free, string fields, string deed, int frame)
    {
        var room = new SlotRoom().Skill(A, """ "cdTime": 9000, """ + fields, $$"""
            { "type": "Combo", "startFrame": 5, "endFrame": 10, "comboAction": "Next", "triggerCondition": "{{condition}}", "comboFree": "{{free}}",
              "intValue": 100, "countEvents": [10001] }
            """).Timeline("Next").Start([A]);
        var control = room.Hero.SkillController;
        room.Press();
        if (deed != "hold")
            room.Release();
        room.Hero.AIEnable = deed == "agent";

        int last = -1;
        while (room.Playing == $"{A}" && (last = control.m_CurLogicFrame) < 10)
        {
            Assert.False(room.Slot().m_IsCoolDown);
            if (last == 7)
                Do(room, deed);
            room.Arena.Steps();
        }

        Assert.Equal(frame, room.Playing == "Next" ? last : -1);
        Assert.True(room.Slot().m_IsCoolDown);
        Assert.Empty(room.Arena.Errors);
    }

    [Fact]
    public void AComboAtTheEndOfASingsElementChangesItsTimelineOnce()
    {
        var room = new SlotRoom().Skill(A, """ "singTime": 2000, "singSkillAction": "Sing" """).Timeline("Next").Timeline("Sing", """
            { "type": "Combo", "startFrame": 1, "endFrame": 4, "comboAction": "Next", "comboFree": "AfterAction" }
            """).Start([A]);
        room.Tap();
        room.StepToFrame(2);

        room.Tap();
        room.Arena.Steps(5);

        Assert.Equal(("Next", SKILL_STEP.Sing), (room.Playing, room.Hero.SkillController.Step));
    }

    [Fact]
    public void ASkillThatBecomesAnotherInACastPlaysItsOwnComboToTheEnd()
    {
        var room = new SlotRoom().Skill(A, "", """{ "type": "Combo", "startFrame": 2, "endFrame": 5, "comboAction": "Next" }""").Timeline("Next").Skill(B).Start([A]);
        room.Tap();

        room.Hero.ChangeSkillActiveId(A, B, out _);
        room.StepToFrame(3);
        room.Tap();
        Assert.Equal("Next", room.Playing);
        room.Arena.Steps(30);
        room.Tap();
        Assert.Equal($"{B}", room.Playing);
        Assert.Empty(room.Arena.Errors);
    }

    [Fact]
    public void NoComboFollowsWhenTheEndOfTheTimelineBeforeStunsItsCaster()
    {
        const int Stun = 1011; // of the sample
        var room = new SlotRoom().Timeline("Next").Skill(A, "", $$"""
            { "type": "Combo", "startFrame": 2, "endFrame": 9, "comboAction": "Next" },
            { "type": "Buff", "op": "REMOVE_ID", "endFrame": 9, "isBreakAddBuff": true, "breakAddBuffId": {{Stun}} }
            """).Start([A]);
        room.Tap();
        room.StepToFrame(3);

        room.Tap();

        Assert.Equal("", room.Playing);
    }

    [Fact]
    public void ACounterTurnsAnEnemysSkillWhoseHaloHasMetSomebody()
    {
        var room = new SlotRoom().Timeline("Next").Skill(B, "", """{ "type": "Counter", "startFrame": 2, "endFrame": 3 }""")
            .Skill(A, "", """{ "type": "Combo", "endFrame": 15, "comboAction": "Next", "triggerCondition": "CounterEvent" }""").Start(2, [A], [B]);
        room.Arena.HeroAt(1).SetCamp(UNIT_CAMP.Enemy);
        room.Tap();
        room.Hero.SkillController.m_CurFreeSkill!.SetHaloState(true);
        room.StepToFrame(3);

        room.Press(2, seat: 1);
        room.Arena.Steps(6);

        Assert.Equal("Next", room.Playing);
    }

    [Theory]
    [InlineData(false, 30, 2)]
    [InlineData(false, 90, 4)]
    [InlineData(false, -30, 1)]
    [InlineData(true, 30, 4)]
    [InlineData(true, 5, 1)]
    public void TheJoystickPicksALayerByBandsThatTurnWithTheCaster(bool facesLeft, int angle, int layer)
    {
        var room = new SlotRoom().Skill(A, "", """
            { "type": "Joystick", "endFrame": 15, "minAngle": -170, "maxAngle": 170,
              "rangItems": [{ "fromAngle": 10, "toAngle": 90, "saLayer": 2 }, { "fromAngle": 90, "toAngle": 180, "saLayer": 4 }] }
            """).Start([A]);
        if (facesLeft)
            room.FaceLeft();
        room.Press();
        room.Arena.Steps();

        room.Drag(angle);

        Assert.Equal(layer, room.Hero.SkillController.PlayLayer);
    }

    [Theory]
    [InlineData("Left", JOYSTICK_TYPE.Cursor)]
    [InlineData("Right", JOYSTICK_TYPE.FixedForward)]
    public void OfTheTimelinesThatFollowOnlyTheLastAimsTheSkill(string which, JOYSTICK_TYPE type)
    {
        const string Next = """{ "type": "Combo", "comboAction": "Left" }, { "type": "Combo", "comboAction": "Right" }""";
        var room = new SlotRoom().Timeline("Left", Stick("Left")).Timeline("Right", Stick("Right"))
            .Skill(A, """ "isJoystick": true """, """{ "type": "Joystick", "joystickType": "Cursor" },""" + Next).Start([A]);
        Assert.Equal(type, room.Slot().GetJoystickDataByPhase(0)!.joystickType);

        string Stick(string timeline) => timeline == which ? """{ "type": "Joystick", "joystickType": "FixedForward" }""" : "";
    }

    [Theory]
    [InlineData(true, 45_000, 1)]
    [InlineData(true, 0, 1)]
    [InlineData(false, 45_000, 0)]
    [InlineData(false, 0, -1)]
    public void AMoveUnderWayIsBentToTheAllowedSideOrStopped(bool isForward, int degree, int way)
    {
        var room = new SlotRoom().Skill(A, """ "walkMode": 1, "walkSpeedRate": 500 """, $$"""
            { "type": "DirJoystick", "endFrame": 15, "canMoveZ": false, "{{(isForward ? "canMoveBack" : "canMoveForward")}}": false }
            """).Start([A]);
        room.Arena.Command(0, new MoveFrame { Degree = degree, IsRun = true });
        room.Tap();
        room.StepToFrame(2);
        var before = room.Hero.GetPosition();

        room.StepToFrame(10);

        var moved = room.Hero.GetPosition() - before;
        Assert.Equal((way, 0), (Math.Sign(moved.x), moved.z));
    }

    [Fact]
    public void HeroOrderedToWalkAtZeroSpeedSetsOffWhenItsSpeedReturns()
    {
        var room = new SlotRoom().Timeline("Sing", """{ "type": "DirJoystick", "endFrame": 19 }""")
            .Skill(A, """ "singTime": 4000, "singSkillAction": "Sing", "walkMode": 1, "walkSpeedRate": 500 """).Start([A]);
        room.Press();
        room.Arena.Steps(3);
        ChangeSpeed(-1);
        room.Arena.Command(0, new MoveFrame { Degree = 90_000, IsRun = true });
        Assert.Equal(0, SnapshotEnumerator());
        ChangeSpeed(1);
        Assert.NotEqual(0, SnapshotEnumerator());
        Assert.Equal("Sing", room.Playing);

        void ChangeSpeed(int rate) => PandoraSystem.SetAttenuationValue(room.Hero.EntityIndex, (int)BATTLE_EXTRA_ATTR.MoveSpeedRate, rate, 1, 0, 1);

        int SnapshotEnumerator()
        {
            int start = room.Hero.GetPosition().x;
            room.Arena.Steps(5);
            return room.Hero.GetPosition().x - start;
        }
    }

    [Theory]
    [InlineData(20, 22)]
    [InlineData(21, 18)]
    [InlineData(23, 22)]
    public void AMoveIsNotBentWhenTheSkillNoLongerHoldsItsCaster(int orderFrame, int startFrame)
    {
        var room = new SlotRoom().Skill(A, """ "walkMode": 1 """, $$"""
            { "type": "DirJoystick", "startFrame": {{startFrame}}, "endFrame": 26, "canMoveZ": false, "canMoveForward": false }
            """).Start([A]);
        room.Tap();
        room.StepToFrame(orderFrame);
        room.Arena.Command(0, new MoveFrame { Degree = 0, IsRun = true });
        room.Arena.Steps(10);
        Assert.Equal(0, room.Hero.Angle.integer);
    }

    [Theory]
    [InlineData(10)]
    [InlineData(22)]
    public void WhoMayTurnInASkillCanTurnAfterIt(int endFrame)
    {
        var room = new SlotRoom().Skill(A, "", $$"""{ "type": "DirJoystick", "endFrame": {{endFrame}}, "isMovingCanTurn": true }""").Start([A]);
        room.Tap();

        room.StepToFrame(5);
        Assert.True(room.Hero.StateController.CanChangeDirection());
        room.StepToFrame(15);
        Assert.Equal(endFrame > 15, room.Hero.StateController.CanChangeDirection());
        room.Arena.Steps(20);
        Assert.True(room.Hero.StateController.CanChangeDirection());
    }

    [Fact]
    public void FramesOpenTheSkillToAManualBreakWhichSummonsHearOf()
    {
        var room = new SlotRoom().Skill(A, "", """
            { "type": "FrameBreak", "endFrame": 15, "BreakFrames": { "0": 0, "5": 16 } }, { "type": "BreakFreer", "endFrame": 15 }
            """).Start([A]);
        var heard = Hear(LOGICEVENT_TYPE.ManualBreakTip, LOGICEVENT_TYPE.ActorBreakFreer);
        var breakOff = new FreeSkillFrame { SkillSlotId = 1, Action = FREE_SKILL_ACTION.ManualBreak };
        room.Tap();
        int cast = room.Slot().m_CurFreeSkill!.UniHash;

        room.StepToFrame(4);
        room.Arena.Command(0, breakOff);
        room.StepToFrame(5);
        room.Arena.Command(0, breakOff);

        Assert.Equal("", room.Playing);
        Assert.Equal(["ManualBreakTip 1 True", "ManualBreakTip 0 False", $"ActorBreakFreer {room.Hero.EntityIndex} {A + 1} {cast}"], heard);
    }

    [Theory]
    [InlineData(-1, "move", true)]
    [InlineData(8, "move", false)]
    [InlineData(8, "release", true)]
    [InlineData(6, "release", false)]
    public void AMoveOrAReleaseThatCameEarlyBreaksTheSkillAtItsFrame(int mask, string deed, bool breaks)
    {
        var room = new SlotRoom().Skill(A, "", $$"""{ "type": "FrameBreak", "endFrame": 15, "BreakFrames": { "5": {{mask}} } }""").Start([A]);
        room.Press();
        room.StepToFrame(1);

        Do(room, deed);
        room.StepToFrame(4);
        room.Arena.Steps(2);

        Assert.Equal(breaks, room.Playing == "");
    }

    private static void Do(SlotRoom room, string deed)
    {
        var hero = room.Hero;
        Action? act = deed switch
        {
            "tap" => () => room.Tap(),
            "release" => () => room.Release(),
            "move" => () => room.Arena.Command(0, new MoveFrame { Degree = 90_000, IsRun = true }),
            "hit" => () => hero.SkillController.CheckComboSkillActionHitTarget(hero.SkillController.m_CurFreeSkill!, hero),
            "miss" => () => hero.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.AttackBoxHitEmpty),
            "counter" => () => hero.EventDispatcher.SendLogicEvent(10001, 0, true),
            _ => null,
        };
        act?.Invoke();
    }
}
