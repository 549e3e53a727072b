using static Frameward.Game.Tests.Battle.Slots.SlotTestBattle;

namespace Frameward.Game.Tests.Battle.Slots;

/// <summary>Tests casts that are interrupted by event listeners or by their own elements.</summary>
public sealed class InterruptedCastTests
{
    private const int StunBuffId = 1011; // of the sample content

    private const string SingFields = """ "singTime": 200, "singSkillAction": "Wait" """;
    private const string ChargeFields =
        """ "isCharge": true, "chargingSA": "Wait", "maxChargeFreeTime": 200, "chargeStages": [{ "time": 100, "sa": "Full" }] """;
    private const string FollowUpFields = """ "qteSkillId": 920000, "isImpactCd": true """;

    [Theory]
    [InlineData("", BATTLE_UNIT_EVENT.OnLuaFreeSkill)]
    [InlineData("", BATTLE_UNIT_EVENT.OnLuaNormalAttack)]
    [InlineData(SingFields, BATTLE_UNIT_EVENT.OnLuaFreeSkill)]
    [InlineData(SingFields, BATTLE_UNIT_EVENT.OnLuaEnterActionState, ACTION_STATE.SingSkill)]
    [InlineData(SingFields, BATTLE_UNIT_EVENT.OnLuaSkillSingEnd)]
    [InlineData(SingFields, BATTLE_UNIT_EVENT.OnLuaSkillSingFinish)]
    [InlineData(ChargeFields, BATTLE_UNIT_EVENT.OnLuaEnterActionState, ACTION_STATE.ChargeSkill)]
    [InlineData(ChargeFields, BATTLE_UNIT_EVENT.OnLuaEndSkillCharge)]
    [InlineData(FollowUpFields, BATTLE_UNIT_EVENT.OnLuaFreeSkill)]
    [InlineData(FollowUpFields, BATTLE_UNIT_EVENT.OnLuaEnterActionState, ACTION_STATE.Skill)]
    public void StunInCastEventStopsCast(string fields, BATTLE_UNIT_EVENT stunEvent, ACTION_STATE enteredState = ACTION_STATE.None)
    {
        var room = new SlotTestBattle().AddTimeline("Wait").AddTimeline("Full").AddSkill(A, """ "hotkeyType": 0, """ + fields)
            .AddSkill(B, """ "isQteSkill": true """).Start([A]);
        bool isStunned = false;
        room.Hero.EventDispatcher.AddListener(stunEvent, (_, args) =>
        {
            if (isStunned || enteredState != ACTION_STATE.None && args[0].Int != (int)enteredState)
                return;
            isStunned = true;
            StunHero(room);
        });
        room.PressSlot();

        Assert.True(room.Arena.RunStepsUntil(() => isStunned, 20));
        room.Arena.RunSteps(2);
        Assert.Equal(("", ACTION_STATE.Stun), (room.PlayingTimeline, room.Hero.GetCurActionStateId()));

        room.ReleaseSlot();
        room.Arena.RunSteps(60);
        room.TapSlot();
        Assert.NotEqual("", room.PlayingTimeline);
    }

    [Fact]
    public void HeroKilledByCastListenerStaysDead()
    {
        var room = new SlotTestBattle().AddSkill(A, """ "hotkeyType": 0 """).Start([A]);
        room.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaNormalAttack, (_, _) => room.Hero.ForceKill());
        room.TapSlot();
        Assert.Equal(("", ACTION_STATE.Dead), (room.PlayingTimeline, room.Hero.GetCurActionStateId()));
    }

    [Fact]
    public void NoSingStartEventAfterSingEnded()
    {
        var room = new SlotTestBattle().AddTimeline("Wait").AddSkill(A, SingFields).Start([A]);
        var receivedEvents = new List<BATTLE_UNIT_EVENT>();
        foreach (var type in (BATTLE_UNIT_EVENT[])[BATTLE_UNIT_EVENT.OnLuaSkillSingStart, BATTLE_UNIT_EVENT.OnLuaSkillSingEnd])
            room.Hero.EventDispatcher.AddListener(type, (_, _) => receivedEvents.Add(type));
        room.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaEnterActionState, (_, args) =>
        {
            if (args[0].Int == (int)ACTION_STATE.SingSkill)
                StunHero(room);
        });
        room.TapSlot();
        Assert.Equal([BATTLE_UNIT_EVENT.OnLuaSkillSingEnd], receivedEvents);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void InterruptingSkillIsNotCastIfBreakStunsCaster(bool isPressed)
    {
        var room = new SlotTestBattle().AddSkill(B, $""" "interruptSkills": [{A}] """).AddSkill(A, "", $$"""
            { "type": "Buff", "op": "REMOVE_ID", "endFrame": 19, "isBreakAddBuff": true, "breakAddBuffId": {{StunBuffId}} }
            """).Start([A], [B]);
        room.TapSlot();
        room.StepToFrame(3);

        if (isPressed)
            room.TapSlot(2);
        else
            room.Hero.SkillController.DoSkill(room.GetSlot(2).GetAllSkills()[0], null);
        room.Arena.RunSteps();

        Assert.Equal(("", ACTION_STATE.Stun), (room.PlayingTimeline, room.Hero.GetCurActionStateId()));
    }

    [Fact]
    public void CastStartedByBreakListenerContinues()
    {
        var room = new SlotTestBattle().AddSkill(A).AddSkill(B, $""" "interruptSkills": [{A}] """).Start([A], [B]);
        bool isFirst = true;
        room.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillBreak, (_, _) =>
        {
            if (isFirst)
            {
                isFirst = false;
                room.Hero.FreeSkillBySlotId(2, 0, null);
            }
        });
        room.TapSlot();
        room.StepToFrame(3);
        room.Hero.SkillController.ForceBreak();
        Assert.Equal($"{B}", room.PlayingTimeline);
    }

    [Fact]
    public void NestedCastsInvokeBothCallbacks()
    {
        var room = new SlotTestBattle().AddSkill(A).AddSkill(B, $""" "interruptSkills": [{A}] """).Start([A], [B]);
        List<int> callbackOrder = [];
        bool isFirst = true;
        room.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaFreeSkill, (_, _) =>
        {
            if (!isFirst)
                return;
            isFirst = false;
            room.Hero.FreeSkillBySlotId(2, 0, () => callbackOrder.Add(2));
        });
        room.Hero.FreeSkillBySlotId(1, 0, () => callbackOrder.Add(1));
        room.Arena.RunSteps(60);
        Assert.Equal([1, 2], callbackOrder);
    }

    [Theory]
    [InlineData(SingFields)]
    [InlineData(ChargeFields)]
    public void SlowdownDoesNotInterruptSingOrCharge(string fields)
    {
        var room = new SlotTestBattle().AddTimeline("Wait").AddTimeline("Full").AddSkill(A, fields).Start([A]);
        room.PressSlot();
        room.Arena.RunSteps(3);
        PandoraSystem.SetAttenuationValue(room.Hero.EntityIndex, (int)BATTLE_EXTRA_ATTR.MoveSpeedRate, -1, 2, 0, 1);
        Assert.Equal("Wait", room.PlayingTimeline);
        Assert.True(room.Arena.RunStepsUntil(() => room.PlayingTimeline is not ("Wait" or ""), 20));
    }

    [Fact]
    public void SingStartedByBreakListenerContinues()
    {
        var room = new SlotTestBattle().AddTimeline("Wait").AddSkill(A).AddSkill(B, SingFields + $", \"interruptSkills\": [{A}]").Start([A], [B]);
        bool isFirst = true;
        room.PressSlot();
        room.StepToFrame(3);
        room.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillBreak, (_, _) =>
        {
            if (isFirst)
            {
                isFirst = false;
                room.Hero.FreeSkillBySlotId(2, 0, null);
            }
        });
        room.Hero.BreakSkillAndResumeMovement();
        Assert.Equal("Wait", room.PlayingTimeline);
    }

    private static void StunHero(SlotTestBattle room) => BuffControl.TryAddBuff(StunBuffId, 0, 1000, room.Hero, room.Hero, false, null);
}
