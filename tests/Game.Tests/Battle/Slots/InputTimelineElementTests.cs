using static Frameward.Game.Tests.Battle.Slots.SkillSlotTestBattle;

namespace Frameward.Game.Tests.Battle.Slots;

public sealed class InputTimelineElementTests
{
    private const string HoldToContinueFields = """ "isKeepOnClick": true """;

    /// <summary>
    /// Checks when a combo switches to the next timeline. The expected frame is the last frame before the switch, or -1 if there is no switch.
    /// </summary>
    [Theory]
    [InlineData("PressButton", "StopAction", "", "nothing", -1)]
    [InlineData("PressButton", "StopAction", "", "tap", 7)]
    [InlineData("PressButton", "AfterAction", "", "tap", 9)]
    [InlineData("PressButton", "StopAction", "", "hold", -1)]
    [InlineData("PressButton", "StopAction", HoldToContinueFields, "hold", 4)]
    [InlineData("PressButton", "AfterAction", HoldToContinueFields, "hold", 9)]
    [InlineData("PressButton", "AfterAction", "", "agent", 9)]
    [InlineData("LowerY", "StopAction", "", "nothing", 4)]
    [InlineData("LowerY", "AfterAction", "", "nothing", 9)]
    [InlineData("HigherY", "StopAction", "", "tap", -1)]
    [InlineData("BuffsEnable", "StopAction", "", "nothing", -1)]
    [InlineData("HitTarget", "StopAction", "", "hit", 7)]
    [InlineData("HitTarget", "StopAction", "", "hit by another skill", -1)]
    [InlineData("HitTarget", "StopAction", "", "hits by both skills", 7)]
    [InlineData("AttackBoxNoTarget", "StopAction", "", "miss", 7)]
    [InlineData("AttackBoxNoTarget", "AfterAction", "", "miss", 9)]
    [InlineData("CounterEvent", "AfterAction", "", "counter", 7)]
    public void ComboContinuesOnlyWhenConditionIsMet(string condition, string comboFreeType, string fields, string action, int frame)
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, """ "cdTime": 9000, """ + fields, $$"""
            { "type": "Combo", "startFrame": 5, "endFrame": 10, "comboAction": "Next", "triggerCondition": "{{condition}}", "comboFree": "{{comboFreeType}}",
              "intValue": 100, "countEvents": [10001] }
            """).AddTimeline("Next").Start([A]);
        var control = battle.Hero.SkillController;
        battle.PressSlot();
        if (action != "hold")
            battle.ReleaseSlotButton();
        battle.Hero.AIEnable = action == "agent";

        int last = -1;
        while (battle.CurrentTimelineName == $"{A}" && (last = control.m_CurLogicFrame) < 10)
        {
            Assert.False(battle.GetSlot().m_IsCoolDown);
            if (last == 7)
                PerformAction(battle, action);
            battle.Arena.RunSteps();
        }

        Assert.Equal(frame, battle.CurrentTimelineName == "Next" ? last : -1);
        Assert.True(battle.GetSlot().m_IsCoolDown);
        Assert.Empty(battle.Arena.Errors);
    }

    [Fact]
    public void ComboDuringCastTimeSwitchesTimelineOnce()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, """ "singTime": 2000, "singSkillAction": "Sing" """).AddTimeline("Next").AddTimeline("Sing", """
            { "type": "Combo", "startFrame": 1, "endFrame": 4, "comboAction": "Next", "comboFree": "AfterAction" }
            """).Start([A]);
        battle.TapSlot();
        battle.StepToFrame(2);

        battle.TapSlot();
        battle.Arena.RunSteps(5);

        Assert.Equal(("Next", SKILL_STEP.Sing), (battle.CurrentTimelineName, battle.Hero.SkillController.Step));
    }

    [Fact]
    public void SkillReplacementDoesNotInterruptCombo()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, "", """{ "type": "Combo", "startFrame": 2, "endFrame": 5, "comboAction": "Next" }""")
            .AddTimeline("Next")
            .AddSkill(B).Start([A]);
        battle.TapSlot();

        battle.Hero.ChangeSkillActiveId(A, B, out _);
        battle.StepToFrame(3);
        battle.TapSlot();
        Assert.Equal("Next", battle.CurrentTimelineName);
        battle.Arena.RunSteps(30);
        battle.TapSlot();
        Assert.Equal($"{B}", battle.CurrentTimelineName);
        Assert.Empty(battle.Arena.Errors);
    }

    [Fact]
    public void StunFromInterruptionCancelsCombo()
    {
        const int Stun = 1011; // from the sample content
        var battle = new SkillSlotTestBattle().AddTimeline("Next").AddSkill(A, "", $$"""
            { "type": "Combo", "startFrame": 2, "endFrame": 9, "comboAction": "Next" },
            { "type": "Buff", "op": "REMOVE_ID", "endFrame": 9, "isBreakAddBuff": true, "breakAddBuffId": {{Stun}} }
            """).Start([A]);
        battle.TapSlot();
        battle.StepToFrame(3);

        battle.TapSlot();

        Assert.Equal("", battle.CurrentTimelineName);
    }

    [Fact]
    public void AuraSkillCanSwitchTimelineWhenCountered()
    {
        var battle = new SkillSlotTestBattle().AddTimeline("Next").AddSkill(B, "", """{ "type": "Counter", "startFrame": 2, "endFrame": 3 }""")
            .AddSkill(A, "", """{ "type": "Combo", "endFrame": 15, "comboAction": "Next", "triggerCondition": "CounterEvent" }""").Start(2, [A], [B]);
        battle.Arena.GetHero(1).SetCamp(UNIT_CAMP.Enemy);
        battle.TapSlot();
        battle.Hero.SkillController.m_CurFreeSkill!.SetHaloState(true);
        battle.StepToFrame(3);

        battle.PressSlot(2, seat: 1);
        battle.Arena.RunSteps(6);

        Assert.Equal("Next", battle.CurrentTimelineName);
    }

    [Theory]
    [InlineData(false, 30, 2)]
    [InlineData(false, 90, 4)]
    [InlineData(false, -30, 1)]
    [InlineData(true, 30, 4)]
    [InlineData(true, 5, 1)]
    public void JoystickAngleSelectsTimelineLayer(bool facesLeft, int angle, int layer)
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, "", """
            { "type": "Joystick", "endFrame": 15, "minAngle": -170, "maxAngle": 170,
              "rangItems": [{ "fromAngle": 10, "toAngle": 90, "saLayer": 2 }, { "fromAngle": 90, "toAngle": 180, "saLayer": 4 }] }
            """).Start([A]);
        if (facesLeft)
            battle.FaceLeft();
        battle.PressSlot();
        battle.Arena.RunSteps();

        battle.DragSlotButton(angle);

        Assert.Equal(layer, battle.Hero.SkillController.PlayLayer);
    }

    [Theory]
    [InlineData("Left", JOYSTICK_TYPE.Cursor)]
    [InlineData("Right", JOYSTICK_TYPE.FixedForward)]
    public void LastComboTimelineDeterminesJoystickType(string joystickTimeline, JOYSTICK_TYPE type)
    {
        const string Next = """{ "type": "Combo", "comboAction": "Left" }, { "type": "Combo", "comboAction": "Right" }""";
        var battle = new SkillSlotTestBattle().AddTimeline("Left", CreateJoystickElement("Left")).AddTimeline("Right", CreateJoystickElement("Right"))
            .AddSkill(A, """ "isJoystick": true """, """{ "type": "Joystick", "joystickType": "Cursor" },""" + Next).Start([A]);
        Assert.Equal(type, battle.GetSlot().GetJoystickDataByPhase(0)!.joystickType);

        string CreateJoystickElement(string timeline) => timeline == joystickTimeline ? """{ "type": "Joystick", "joystickType": "FixedForward" }""" : "";
    }

    [Theory]
    [InlineData(true, 45_000, 1)]
    [InlineData(true, 0, 1)]
    [InlineData(false, 45_000, 0)]
    [InlineData(false, 0, -1)]
    [InlineData(true, 270_000, -1)] // a confused player can send angles up to 360 degrees
    [InlineData(false, 270_000, 0)] // the hero has already turned left
    [InlineData(true, 360_000, 1)]
    [InlineData(true, 270_000, 0, true)]
    [InlineData(false, 270_000, -1, true)]
    [InlineData(false, 360_000, -1, true)]
    public void SkillLimitsMovementDirection(bool isForward, int degree, int expectedDirection, bool isSentDuringSkill = false)
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, """ "walkMode": 1, "walkSpeedRate": 500 """, $$"""
            { "type": "DirJoystick", "endFrame": 15, "canMoveZ": false, "{{(isForward ? "canMoveBack" : "canMoveForward")}}": false }
            """).Start([A]);
        if (!isSentDuringSkill)
            battle.Arena.SendCommand(0, new MoveFrame { Degree = degree, IsRun = true });
        battle.TapSlot();
        battle.StepToFrame(2);
        if (isSentDuringSkill)
            battle.Arena.SendCommand(0, new MoveFrame { Degree = degree, IsRun = true });
        var before = battle.Hero.GetPosition();

        battle.StepToFrame(10);

        var moved = battle.Hero.GetPosition() - before;
        Assert.Equal((expectedDirection, 0), (Math.Sign(moved.x), moved.z));
    }

    [Theory]
    [InlineData("")]
    [InlineData(""" "singTime": 4000, "singSkillAction": "Sing", """)]
    public void TimelineLayerFollowsMovement(string fields)
    {
        const string MoveLayers = """{ "type": "DirJoystick", "endFrame": 19, "moveLayer": 2, "stopMoveLayer": 4 }""";
        var battle = new SkillSlotTestBattle().AddTimeline("Sing", MoveLayers).AddSkill(A, fields + """ "walkMode": 1, "walkSpeedRate": 500 """, MoveLayers)
            .Start([A]);
        battle.PressSlot();
        battle.Arena.RunSteps(3);
        foreach (int layer in (int[])[2, 4, 2])
        {
            battle.Arena.SendCommand(0, layer == 2 ? new MoveFrame { Degree = 90_000, IsRun = true } : new MoveStopFrame());
            battle.Arena.RunSteps();
            Assert.Equal(layer, battle.Hero.SkillController.PlayLayer);
        }
    }

    [Fact]
    public void ZeroSpeedDelaysMoveCommand()
    {
        var battle = new SkillSlotTestBattle().AddTimeline("Sing", """{ "type": "DirJoystick", "endFrame": 19 }""")
            .AddSkill(A, """ "singTime": 4000, "singSkillAction": "Sing", "walkMode": 1, "walkSpeedRate": 500 """).Start([A]);
        battle.PressSlot();
        battle.Arena.RunSteps(3);
        ChangeSpeed(-1);
        battle.Arena.SendCommand(0, new MoveFrame { Degree = 90_000, IsRun = true });
        Assert.Equal(0, RunAndMeasureDistance());
        ChangeSpeed(1);
        Assert.NotEqual(0, RunAndMeasureDistance());
        Assert.Equal("Sing", battle.CurrentTimelineName);

        void ChangeSpeed(int rate) => PandoraSystem.SetAttenuationValue(battle.Hero.EntityIndex, (int)BATTLE_EXTRA_ATTR.MoveSpeedRate, rate, 1, 0, 1);

        int RunAndMeasureDistance()
        {
            int start = battle.Hero.GetPosition().x;
            battle.Arena.RunSteps(5);
            return battle.Hero.GetPosition().x - start;
        }
    }

    [Theory]
    [InlineData(20, 22)]
    [InlineData(21, 18)]
    [InlineData(23, 22)]
    public void MoveDirectionIsUnrestrictedOnceCasterCanAct(int orderFrame, int startFrame)
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, """ "walkMode": 1 """, $$"""
            { "type": "DirJoystick", "startFrame": {{startFrame}}, "endFrame": 26, "canMoveZ": false, "canMoveForward": false }
            """).Start([A]);
        battle.TapSlot();
        battle.StepToFrame(orderFrame);
        battle.Arena.SendCommand(0, new MoveFrame { Degree = 0, IsRun = true });
        battle.Arena.RunSteps(10);
        Assert.Equal(0, battle.Hero.Angle.integer);
    }

    [Theory]
    [InlineData(10)]
    [InlineData(22)]
    public void CasterCanTurnDuringTimelineElementAndAfterSkill(int endFrame)
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, "", $$"""{ "type": "DirJoystick", "endFrame": {{endFrame}}, "isMovingCanTurn": true }""").Start([A]);
        battle.TapSlot();

        battle.StepToFrame(5);
        Assert.True(battle.Hero.StateController.CanChangeDirection());
        battle.StepToFrame(15);
        Assert.Equal(endFrame > 15, battle.Hero.StateController.CanChangeDirection());
        battle.Arena.RunSteps(20);
        Assert.True(battle.Hero.StateController.CanChangeDirection());
    }

    [Fact]
    public void ManualInterruptionIsAllowedOnlyFromConfiguredFrame()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, "", """
            { "type": "FrameBreak", "endFrame": 15, "BreakFrames": { "0": 0, "5": 16 } }, { "type": "BreakFreer", "endFrame": 15 }
            """).Start([A]);
        var heard = RecordEvents(LOGICEVENT_TYPE.ManualBreakTip, LOGICEVENT_TYPE.ActorBreakFreer);
        var breakOff = new FreeSkillFrame { SkillSlotId = 1, Action = FREE_SKILL_ACTION.ManualBreak };
        battle.TapSlot();
        int cast = battle.GetSlot().m_CurFreeSkill!.UniHash;

        battle.StepToFrame(4);
        battle.Arena.SendCommand(0, breakOff);
        battle.StepToFrame(5);
        battle.Arena.SendCommand(0, breakOff);

        Assert.Equal("", battle.CurrentTimelineName);
        Assert.Equal(["ManualBreakTip 1 True", $"ActorBreakFreer {battle.Hero.EntityIndex} {A + 1} {cast}", "ManualBreakTip 0 False"], heard);
    }

    [Theory]
    [InlineData("", 19)] // until the caster can act again
    [InlineData(""", { "type": "FrameBreak", "startFrame": 12, "endFrame": 12, "BreakFrames": { "12": 2 } }""", 12)]
    public void InterruptHintIsShownWhileSkillCanBeInterrupted(string otherElement, int lastFrame)
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, "",
            """{ "type": "FrameBreak", "startFrame": 5, "endFrame": 6, "BreakFrames": { "5": 16 } }""" + otherElement).Start([A]);
        var hints = RecordEvents(LOGICEVENT_TYPE.ManualBreakTip);
        battle.TapSlot();
        battle.StepToFrame(lastFrame - 1);
        Assert.Equal(["ManualBreakTip 1 True"], hints);
        battle.Arena.RunSteps(4);
        Assert.Equal(["ManualBreakTip 1 True", "ManualBreakTip 0 False"], hints);
    }

    [Theory]
    [InlineData(-1, "move", true)]
    [InlineData(8, "move", false)]
    [InlineData(8, "release", true)]
    [InlineData(6, "release", false)]
    public void BufferedInputInterruptsSkillAtConfiguredFrame(int mask, string action, bool isBroken)
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, "", $$"""{ "type": "FrameBreak", "endFrame": 15, "BreakFrames": { "5": {{mask}} } }""").Start([A]);
        battle.PressSlot();
        battle.StepToFrame(1);

        PerformAction(battle, action);
        battle.StepToFrame(4);
        battle.Arena.RunSteps(2);

        Assert.Equal(isBroken, battle.CurrentTimelineName == "");
    }

    private static void PerformAction(SkillSlotTestBattle battle, string action)
    {
        var hero = battle.Hero;
        Action? act = action switch
        {
            "tap" => () => battle.TapSlot(),
            "release" => () => battle.ReleaseSlotButton(),
            "move" => () => battle.Arena.SendCommand(0, new MoveFrame { Degree = 90_000, IsRun = true }),
            "hit" => () => hero.SkillController.CheckComboSkillActionHitTarget(hero.SkillController.m_CurFreeSkill!, hero),
            "hit by another skill" => HitWithOtherSkill,
            "hits by both skills" => HitWithOtherSkill
                + new Action(() => hero.SkillController.CheckComboSkillActionHitTarget(hero.SkillController.m_CurFreeSkill!, hero)),
            "miss" => () => hero.EventDispatcher.SendLogicEvent(BATTLE_UNIT_EVENT.AttackBoxHitEmpty),
            "counter" => () => hero.EventDispatcher.SendLogicEvent(10001, 0, true),
            _ => null,
        };
        act?.Invoke();

        void HitWithOtherSkill() =>
            hero.SkillController.CheckComboSkillActionHitTarget(new BattleSkill(hero, DataManager.GetContainer<SkillsConfig>().GetData(10301)!), hero);
    }
}
