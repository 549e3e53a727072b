using static Frameward.Game.Tests.Battle.Slots.SkillSlotTestBattle;

namespace Frameward.Game.Tests.Battle.Slots;

public sealed class InterruptedCastTests
{
    private const int StunBuffId = 1011; // from the sample content

    private const string CastTimeFields = """ "singTime": 200, "singSkillAction": "Wait" """;
    private const string ChargeFields =
        """ "isCharge": true, "chargingSA": "Wait", "maxChargeFreeTime": 200, "chargeStages": [{ "time": 100, "sa": "Full" }] """;
    private const string QteFields = """ "qteSkillId": 920000, "isImpactCd": true """;

    [Theory]
    [InlineData("", BATTLE_UNIT_EVENT.OnLuaFreeSkill)]
    [InlineData("", BATTLE_UNIT_EVENT.OnLuaNormalAttack)]
    [InlineData(CastTimeFields, BATTLE_UNIT_EVENT.OnLuaFreeSkill)]
    [InlineData(CastTimeFields, BATTLE_UNIT_EVENT.OnLuaEnterActionState, ACTION_STATE.SingSkill)]
    [InlineData(CastTimeFields, BATTLE_UNIT_EVENT.OnLuaSkillSingEnd)]
    [InlineData(CastTimeFields, BATTLE_UNIT_EVENT.OnLuaSkillSingFinish)]
    [InlineData(ChargeFields, BATTLE_UNIT_EVENT.OnLuaEnterActionState, ACTION_STATE.ChargeSkill)]
    [InlineData(ChargeFields, BATTLE_UNIT_EVENT.OnLuaEndSkillCharge)]
    [InlineData(QteFields, BATTLE_UNIT_EVENT.OnLuaFreeSkill)]
    [InlineData(QteFields, BATTLE_UNIT_EVENT.OnLuaEnterActionState, ACTION_STATE.Skill)]
    public void CastIsInterruptedIfEventListenerStunsCaster(string fields, BATTLE_UNIT_EVENT stunEvent, ACTION_STATE enteredState = ACTION_STATE.None)
    {
        var battle = new SkillSlotTestBattle().AddTimeline("Wait").AddTimeline("Full").AddSkill(A, """ "hotkeyType": 0, """ + fields)
            .AddSkill(B, """ "isQteSkill": true """).Start([A]);
        bool isStunned = false;
        battle.Hero.EventDispatcher.AddListener(stunEvent, (_, args) =>
        {
            if (isStunned || enteredState != ACTION_STATE.None && args[0].Int != (int)enteredState)
                return;
            isStunned = true;
            StunHero(battle);
        });
        battle.PressSlot();

        Assert.True(battle.Arena.RunStepsUntil(() => isStunned, 20));
        battle.Arena.RunSteps(2);
        Assert.Equal(("", ACTION_STATE.Stun), (battle.CurrentTimelineName, battle.Hero.GetCurActionStateId()));

        battle.ReleaseSlotButton();
        battle.Arena.RunSteps(60);
        battle.TapSlot();
        Assert.NotEqual("", battle.CurrentTimelineName);
    }

    [Fact]
    public void HeroKilledByCastListenerStaysDead()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A, """ "hotkeyType": 0 """).Start([A]);
        battle.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaNormalAttack, (_, _) => battle.Hero.ForceKill());
        battle.TapSlot();
        Assert.Equal(("", ACTION_STATE.Dead), (battle.CurrentTimelineName, battle.Hero.GetCurActionStateId()));
    }

    [Fact]
    public void CastStartEventIsNotSentAfterInterruption()
    {
        var battle = new SkillSlotTestBattle().AddTimeline("Wait").AddSkill(A, CastTimeFields).Start([A]);
        var receivedEvents = new List<BATTLE_UNIT_EVENT>();
        foreach (var type in (BATTLE_UNIT_EVENT[])[BATTLE_UNIT_EVENT.OnLuaSkillSingStart, BATTLE_UNIT_EVENT.OnLuaSkillSingEnd])
            battle.Hero.EventDispatcher.AddListener(type, (_, _) => receivedEvents.Add(type));
        battle.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaEnterActionState, (_, args) =>
        {
            if (args[0].Int == (int)ACTION_STATE.SingSkill)
                StunHero(battle);
        });
        battle.TapSlot();
        Assert.Equal([BATTLE_UNIT_EVENT.OnLuaSkillSingEnd], receivedEvents);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void StunFromInterruptionPreventsNewCast(bool isPressed)
    {
        var battle = new SkillSlotTestBattle().AddSkill(B, $""" "interruptSkills": [{A}] """).AddSkill(A, "", $$"""
            { "type": "Buff", "op": "REMOVE_ID", "endFrame": 19, "isBreakAddBuff": true, "breakAddBuffId": {{StunBuffId}} }
            """).Start([A], [B]);
        battle.TapSlot();
        battle.StepToFrame(3);

        if (isPressed)
            battle.TapSlot(2);
        else
            battle.Hero.SkillController.DoSkill(battle.GetSlot(2).GetAllSkills()[0], null);
        battle.Arena.RunSteps();

        Assert.Equal(("", ACTION_STATE.Stun), (battle.CurrentTimelineName, battle.Hero.GetCurActionStateId()));
    }

    [Fact]
    public void InterruptionListenerCanStartCast()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A).AddSkill(B, $""" "interruptSkills": [{A}] """).Start([A], [B]);
        bool isFirst = true;
        battle.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillBreak, (_, _) =>
        {
            if (isFirst)
            {
                isFirst = false;
                battle.Hero.FreeSkillBySlotId(2, 0, null);
            }
        });
        battle.TapSlot();
        battle.StepToFrame(3);
        battle.Hero.SkillController.ForceBreak();
        Assert.Equal($"{B}", battle.CurrentTimelineName);
    }

    [Fact]
    public void NestedCastsInvokeBothCallbacks()
    {
        var battle = new SkillSlotTestBattle().AddSkill(A).AddSkill(B, $""" "interruptSkills": [{A}] """).Start([A], [B]);
        List<int> callbackOrder = [];
        bool isFirst = true;
        battle.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaFreeSkill, (_, _) =>
        {
            if (!isFirst)
                return;
            isFirst = false;
            battle.Hero.FreeSkillBySlotId(2, 0, () => callbackOrder.Add(2));
        });
        battle.Hero.FreeSkillBySlotId(1, 0, () => callbackOrder.Add(1));
        battle.Arena.RunSteps(60);
        Assert.Equal([1, 2], callbackOrder);
    }

    [Theory]
    [InlineData(CastTimeFields)]
    [InlineData(ChargeFields)]
    public void SlowdownDoesNotInterruptCastOrCharge(string fields)
    {
        var battle = new SkillSlotTestBattle().AddTimeline("Wait").AddTimeline("Full").AddSkill(A, fields).Start([A]);
        battle.PressSlot();
        battle.Arena.RunSteps(3);
        PandoraSystem.SetAttenuationValue(battle.Hero.EntityIndex, (int)BATTLE_EXTRA_ATTR.MoveSpeedRate, -1, 2, 0, 1);
        Assert.Equal("Wait", battle.CurrentTimelineName);
        Assert.True(battle.Arena.RunStepsUntil(() => battle.CurrentTimelineName is not ("Wait" or ""), 20));
    }

    [Fact]
    public void InterruptionListenerCanStartSkillWithCastTime()
    {
        var battle = new SkillSlotTestBattle().AddTimeline("Wait").AddSkill(A).AddSkill(B, CastTimeFields + $", \"interruptSkills\": [{A}]").Start([A], [B]);
        bool isFirst = true;
        battle.PressSlot();
        battle.StepToFrame(3);
        battle.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillBreak, (_, _) =>
        {
            if (isFirst)
            {
                isFirst = false;
                battle.Hero.FreeSkillBySlotId(2, 0, null);
            }
        });
        battle.Hero.InterruptSkillAndResumeMovement();
        Assert.Equal("Wait", battle.CurrentTimelineName);
    }

    private static void StunHero(SkillSlotTestBattle battle) => BuffControl.TryAddBuff(StunBuffId, 0, 1000, battle.Hero, battle.Hero, false, null);
}
