using static Frameward.Game.Tests.Battle.Slots.SlotTestBattle;

namespace Frameward.Game.Tests.Battle.Slots;

public sealed class SteeringElementTests
{
    private const string HoldToContinueFields = """ "isKeepOnClick": true """;

    /// <summary>The expected frame is the last one before the combo switches the timeline, or -1 if it does not.</summary>
    [Theory]
    [InlineData("PressButton", "StopAction", "", "nothing", -1)]
    [InlineData("PressButton", "StopAction", "", "tap", 7)]
    [InlineData("PressButton", "AfterAction", "", "tap", 9)]
    [InlineData("PressButton", "StopAction", "", "hold", -1)]
    [InlineData("PressButton", "StopAction", HoldToContinueFields, "hold", 4)]
    [InlineData("PressButton", "AfterAction", HoldToContinueFields, "hold", 9)]
    [InlineData("PressButton", "AfterAction", "", "agent", 9)]
    [InlineData("LowerY", "StopAction", "", "nothing", 4)]
    [InlineData("HigherY", "StopAction", "", "tap", -1)]
    [InlineData("BuffsEnable", "StopAction", "", "nothing", -1)]
    [InlineData("HitTarget", "StopAction", "", "hit", 7)]
    [InlineData("AttackBoxNoTarget", "StopAction", "", "miss", 7)]
    [InlineData("AttackBoxNoTarget", "AfterAction", "", "miss", 9)]
    [InlineData("CounterEvent", "AfterAction", "", "counter", 7)]
    public void ComboContinuesWhenConditionIsMet(string condition, string comboFreeType, string fields, string action, int frame)
    {
        var room = new SlotTestBattle().AddSkill(A, """ "cdTime": 9000, """ + fields, $$"""
            { "type": "Combo", "startFrame": 5, "endFrame": 10, "comboAction": "Next", "triggerCondition": "{{condition}}", "comboFree": "{{comboFreeType}}",
              "intValue": 100, "countEvents": [10001] }
            """).AddTimeline("Next").Start([A]);
        var control = room.Hero.SkillController;
        room.PressSlot();
        if (action != "hold")
            room.ReleaseSlot();
        room.Hero.AIEnable = action == "agent";

        int last = -1;
        while (room.PlayingTimeline == $"{A}" && (last = control.m_CurLogicFrame) < 10)
        {
            Assert.False(room.GetSlot().m_IsCoolDown);
            if (last == 7)
                PerformAction(room, action);
            room.Arena.RunSteps();
        }

        Assert.Equal(frame, room.PlayingTimeline == "Next" ? last : -1);
        Assert.True(room.GetSlot().m_IsCoolDown);
        Assert.Empty(room.Arena.Errors);
    }

    [Fact]
    public void ComboAtSingElementEndSwitchesTimelineOnce()
    {
        var room = new SlotTestBattle().AddSkill(A, """ "singTime": 2000, "singSkillAction": "Sing" """).AddTimeline("Next").AddTimeline("Sing", """
            { "type": "Combo", "startFrame": 1, "endFrame": 4, "comboAction": "Next", "comboFree": "AfterAction" }
            """).Start([A]);
        room.TapSlot();
        room.StepToFrame(2);

        room.TapSlot();
        room.Arena.RunSteps(5);

        Assert.Equal(("Next", SKILL_STEP.Sing), (room.PlayingTimeline, room.Hero.SkillController.Step));
    }

    [Fact]
    public void SkillReplacedDuringCastFinishesOriginalCombo()
    {
        var room = new SlotTestBattle().AddSkill(A, "", """{ "type": "Combo", "startFrame": 2, "endFrame": 5, "comboAction": "Next" }""").AddTimeline("Next")
            .AddSkill(B).Start([A]);
        room.TapSlot();

        room.Hero.ChangeSkillActiveId(A, B, out _);
        room.StepToFrame(3);
        room.TapSlot();
        Assert.Equal("Next", room.PlayingTimeline);
        room.Arena.RunSteps(30);
        room.TapSlot();
        Assert.Equal($"{B}", room.PlayingTimeline);
        Assert.Empty(room.Arena.Errors);
    }

    [Fact]
    public void ComboIsCancelledWhenTimelineBreakStunsCaster()
    {
        const int Stun = 1011; // of the sample content
        var room = new SlotTestBattle().AddTimeline("Next").AddSkill(A, "", $$"""
            { "type": "Combo", "startFrame": 2, "endFrame": 9, "comboAction": "Next" },
            { "type": "Buff", "op": "REMOVE_ID", "endFrame": 9, "isBreakAddBuff": true, "breakAddBuffId": {{Stun}} }
            """).Start([A]);
        room.TapSlot();
        room.StepToFrame(3);

        room.TapSlot();

        Assert.Equal("", room.PlayingTimeline);
    }

    [Fact]
    public void CounterContinuesEnemyComboInHaloState()
    {
        var room = new SlotTestBattle().AddTimeline("Next").AddSkill(B, "", """{ "type": "Counter", "startFrame": 2, "endFrame": 3 }""")
            .AddSkill(A, "", """{ "type": "Combo", "endFrame": 15, "comboAction": "Next", "triggerCondition": "CounterEvent" }""").Start(2, [A], [B]);
        room.Arena.GetHero(1).SetCamp(UNIT_CAMP.Enemy);
        room.TapSlot();
        room.Hero.SkillController.m_CurFreeSkill!.SetHaloState(true);
        room.StepToFrame(3);

        room.PressSlot(2, seat: 1);
        room.Arena.RunSteps(6);

        Assert.Equal("Next", room.PlayingTimeline);
    }

    [Theory]
    [InlineData(false, 30, 2)]
    [InlineData(false, 90, 4)]
    [InlineData(false, -30, 1)]
    [InlineData(true, 30, 4)]
    [InlineData(true, 5, 1)]
    public void JoystickAngleSelectsLayerRelativeToFacing(bool facesLeft, int angle, int layer)
    {
        var room = new SlotTestBattle().AddSkill(A, "", """
            { "type": "Joystick", "endFrame": 15, "minAngle": -170, "maxAngle": 170,
              "rangItems": [{ "fromAngle": 10, "toAngle": 90, "saLayer": 2 }, { "fromAngle": 90, "toAngle": 180, "saLayer": 4 }] }
            """).Start([A]);
        if (facesLeft)
            room.FaceLeft();
        room.PressSlot();
        room.Arena.RunSteps();

        room.DragSlot(angle);

        Assert.Equal(layer, room.Hero.SkillController.PlayLayer);
    }

    [Theory]
    [InlineData("Left", JOYSTICK_TYPE.Cursor)]
    [InlineData("Right", JOYSTICK_TYPE.FixedForward)]
    public void LastComboTimelineProvidesJoystickData(string joystickTimeline, JOYSTICK_TYPE type)
    {
        const string Next = """{ "type": "Combo", "comboAction": "Left" }, { "type": "Combo", "comboAction": "Right" }""";
        var room = new SlotTestBattle().AddTimeline("Left", CreateJoystickElement("Left")).AddTimeline("Right", CreateJoystickElement("Right"))
            .AddSkill(A, """ "isJoystick": true """, """{ "type": "Joystick", "joystickType": "Cursor" },""" + Next).Start([A]);
        Assert.Equal(type, room.GetSlot().GetJoystickDataByPhase(0)!.joystickType);

        string CreateJoystickElement(string timeline) => timeline == joystickTimeline ? """{ "type": "Joystick", "joystickType": "FixedForward" }""" : "";
    }

    [Theory]
    [InlineData(true, 45_000, 1)]
    [InlineData(true, 0, 1)]
    [InlineData(false, 45_000, 0)]
    [InlineData(false, 0, -1)]
    public void CurrentMoveIsLimitedToAllowedDirection(bool isForward, int degree, int expectedDirection)
    {
        var room = new SlotTestBattle().AddSkill(A, """ "walkMode": 1, "walkSpeedRate": 500 """, $$"""
            { "type": "DirJoystick", "endFrame": 15, "canMoveZ": false, "{{(isForward ? "canMoveBack" : "canMoveForward")}}": false }
            """).Start([A]);
        room.Arena.SendCommand(0, new MoveFrame { Degree = degree, IsRun = true });
        room.TapSlot();
        room.StepToFrame(2);
        var before = room.Hero.GetPosition();

        room.StepToFrame(10);

        var moved = room.Hero.GetPosition() - before;
        Assert.Equal((expectedDirection, 0), (Math.Sign(moved.x), moved.z));
    }

    [Fact]
    public void HeroOrderedToWalkAtZeroSpeedSetsOffWhenItsSpeedReturns()
    {
        var room = new SlotTestBattle().AddTimeline("Sing", """{ "type": "DirJoystick", "endFrame": 19 }""")
            .AddSkill(A, """ "singTime": 4000, "singSkillAction": "Sing", "walkMode": 1, "walkSpeedRate": 500 """).Start([A]);
        room.PressSlot();
        room.Arena.RunSteps(3);
        ChangeSpeed(-1);
        room.Arena.SendCommand(0, new MoveFrame { Degree = 90_000, IsRun = true });
        Assert.Equal(0, SnapshotEnumerator());
        ChangeSpeed(1);
        Assert.NotEqual(0, SnapshotEnumerator());
        Assert.Equal("Sing", room.PlayingTimeline);

        void ChangeSpeed(int rate) => PandoraSystem.SetAttenuationValue(room.Hero.EntityIndex, (int)BATTLE_EXTRA_ATTR.MoveSpeedRate, rate, 1, 0, 1);

        int SnapshotEnumerator()
        {
            int start = room.Hero.GetPosition().x;
            room.Arena.RunSteps(5);
            return room.Hero.GetPosition().x - start;
        }
    }

    [Theory]
    [InlineData(20, 22)]
    [InlineData(21, 18)]
    [InlineData(23, 22)]
    public void MoveDirectionIsUnrestrictedAfterLogicFrames(int orderFrame, int startFrame)
    {
        var room = new SlotTestBattle().AddSkill(A, """ "walkMode": 1 """, $$"""
            { "type": "DirJoystick", "startFrame": {{startFrame}}, "endFrame": 26, "canMoveZ": false, "canMoveForward": false }
            """).Start([A]);
        room.TapSlot();
        room.StepToFrame(orderFrame);
        room.Arena.SendCommand(0, new MoveFrame { Degree = 0, IsRun = true });
        room.Arena.RunSteps(10);
        Assert.Equal(0, room.Hero.Angle.integer);
    }

    [Theory]
    [InlineData(10)]
    [InlineData(22)]
    public void TurningRemainsEnabledAfterSkill(int endFrame)
    {
        var room = new SlotTestBattle().AddSkill(A, "", $$"""{ "type": "DirJoystick", "endFrame": {{endFrame}}, "isMovingCanTurn": true }""").Start([A]);
        room.TapSlot();

        room.StepToFrame(5);
        Assert.True(room.Hero.StateController.CanChangeDirection());
        room.StepToFrame(15);
        Assert.Equal(endFrame > 15, room.Hero.StateController.CanChangeDirection());
        room.Arena.RunSteps(20);
        Assert.True(room.Hero.StateController.CanChangeDirection());
    }

    [Fact]
    public void ManualBreakIsAllowedOnlyFromConfiguredFrame()
    {
        var room = new SlotTestBattle().AddSkill(A, "", """
            { "type": "FrameBreak", "endFrame": 15, "BreakFrames": { "0": 0, "5": 16 } }, { "type": "BreakFreer", "endFrame": 15 }
            """).Start([A]);
        var heard = RecordEvents(LOGICEVENT_TYPE.ManualBreakTip, LOGICEVENT_TYPE.ActorBreakFreer);
        var breakOff = new FreeSkillFrame { SkillSlotId = 1, Action = FREE_SKILL_ACTION.ManualBreak };
        room.TapSlot();
        int cast = room.GetSlot().m_CurFreeSkill!.UniHash;

        room.StepToFrame(4);
        room.Arena.SendCommand(0, breakOff);
        room.StepToFrame(5);
        room.Arena.SendCommand(0, breakOff);

        Assert.Equal("", room.PlayingTimeline);
        Assert.Equal(["ManualBreakTip 1 True", "ManualBreakTip 0 False", $"ActorBreakFreer {room.Hero.EntityIndex} {A + 1} {cast}"], heard);
    }

    [Theory]
    [InlineData(-1, "move", true)]
    [InlineData(8, "move", false)]
    [InlineData(8, "release", true)]
    [InlineData(6, "release", false)]
    public void EarlyMoveOrReleaseBreaksSkillAtConfiguredFrame(int mask, string action, bool isBroken)
    {
        var room = new SlotTestBattle().AddSkill(A, "", $$"""{ "type": "FrameBreak", "endFrame": 15, "BreakFrames": { "5": {{mask}} } }""").Start([A]);
        room.PressSlot();
        room.StepToFrame(1);

        PerformAction(room, action);
        room.StepToFrame(4);
        room.Arena.RunSteps(2);

        Assert.Equal(isBroken, room.PlayingTimeline == "");
    }

    private static void PerformAction(SlotTestBattle room, string action)
    {
        var hero = room.Hero;
        Action? act = action switch
        {
            "tap" => () => room.TapSlot(),
            "release" => () => room.ReleaseSlot(),
            "move" => () => room.Arena.SendCommand(0, new MoveFrame { Degree = 90_000, IsRun = true }),
            "hit" => () => hero.SkillController.CheckComboSkillActionHitTarget(hero.SkillController.m_CurFreeSkill!, hero),
            "miss" => () => hero.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.AttackBoxHitEmpty),
            "counter" => () => hero.EventDispatcher.SendLogicEvent(10001, 0, true),
            _ => null,
        };
        act?.Invoke();
    }
}
