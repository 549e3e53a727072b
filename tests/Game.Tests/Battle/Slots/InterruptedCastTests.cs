using static Frameward.Game.Tests.Battle.Slots.SlotRoom;

namespace Frameward.Game.Tests.Battle.Slots;

/// <summary>Scripts that hear of a cast, and elements that end with one, stop their caster in the middle of what the skill player does.</summary>
public sealed class InterruptedCastTests
{
    private const int Stun = 1011; // of the sample

    private const string Sings = """ "singTime": 200, "singSkillAction": "Wait" """;
    private const string Charges = """ "isCharge": true, "chargingSA": "Wait", "maxChargeFreeTime": 200, "chargeStages": [{ "time": 100, "sa": "Full" }] """;
    private const string HasFollowUp = """ "qteSkillId": 920000, "isImpactCd": true """;

    [Theory]
    [InlineData("", BATTLE_UNIT_EVENT.OnLuaFreeSkill)]
    [InlineData("", BATTLE_UNIT_EVENT.OnLuaNormalAttack)]
    [InlineData(Sings, BATTLE_UNIT_EVENT.OnLuaFreeSkill)]
    [InlineData(Sings, BATTLE_UNIT_EVENT.OnLuaEnterActionState, ACTION_STATE.SingSkill)]
    [InlineData(Sings, BATTLE_UNIT_EVENT.OnLuaSkillSingEnd)]
    [InlineData(Sings, BATTLE_UNIT_EVENT.OnLuaSkillSingFinish)]
    [InlineData(Charges, BATTLE_UNIT_EVENT.OnLuaEnterActionState, ACTION_STATE.ChargeSkill)]
    [InlineData(Charges, BATTLE_UNIT_EVENT.OnLuaEndSkillCharge)]
    [InlineData(HasFollowUp, BATTLE_UNIT_EVENT.OnLuaFreeSkill)]
    [InlineData(HasFollowUp, BATTLE_UNIT_EVENT.OnLuaEnterActionState, ACTION_STATE.Skill)]
    public void WhoIsStunnedAtAnyMomentOfACastDoesNotGoOnWithIt(string fields, BATTLE_UNIT_EVENT moment, ACTION_STATE entered = ACTION_STATE.None)
    {
        var room = new SlotRoom().Timeline("Wait").Timeline("Full").Skill(A, """ "hotkeyType": 0, """ + fields).Skill(B, """ "isQteSkill": true """).Start([A]);
        bool isStunned = false;
        room.Hero.EventDispatcher.AddListener(moment, (_, args) =>
        {
            if (isStunned || entered != ACTION_STATE.None && args[0].Int != (int)entered)
                return;
            isStunned = true;
            StunHero(room);
        });
        room.Press();

        Assert.True(room.Arena.StepsUntil(() => isStunned, 20));
        room.Arena.Steps(2);
        Assert.Equal(("", ACTION_STATE.Stun), (room.Playing, room.Hero.GetCurActionStateId()));

        room.Release();
        room.Arena.Steps(60);
        room.Tap();
        Assert.NotEqual("", room.Playing);
    }

    [Fact]
    public void WhoDiesOfAnAttackThatBeginsStaysDown()
    {
        var room = new SlotRoom().Skill(A, """ "hotkeyType": 0 """).Start([A]);
        room.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaNormalAttack, (_, _) => room.Hero.ForceKill());
        room.Tap();
        Assert.Equal(("", ACTION_STATE.Dead), (room.Playing, room.Hero.GetCurActionStateId()));
    }

    [Fact]
    public void AScriptHearsOfNoSingThatHasEndedAlready()
    {
        var room = new SlotRoom().Timeline("Wait").Skill(A, Sings).Start([A]);
        var heard = new List<BATTLE_UNIT_EVENT>();
        foreach (var type in (BATTLE_UNIT_EVENT[])[BATTLE_UNIT_EVENT.OnLuaSkillSingStart, BATTLE_UNIT_EVENT.OnLuaSkillSingEnd])
            room.Hero.EventDispatcher.AddListener(type, (_, _) => heard.Add(type));
        room.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaEnterActionState, (_, args) =>
        {
            if (args[0].Int == (int)ACTION_STATE.SingSkill)
                StunHero(room);
        });
        room.Tap();
        Assert.Equal([BATTLE_UNIT_EVENT.OnLuaSkillSingEnd], heard);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void ASkillThatBreaksOffAnotherIsNotCastWhenThatStunsItsCaster(bool isPressed)
    {
        var room = new SlotRoom().Skill(B, $""" "interruptSkills": [{A}] """).Skill(A, "", $$"""
            { "type": "Buff", "op": "REMOVE_ID", "endFrame": 19, "isBreakAddBuff": true, "breakAddBuffId": {{Stun}} }
            """).Start([A], [B]);
        room.Tap();
        room.StepToFrame(3);

        if (isPressed)
            room.Tap(2);
        else
            room.Hero.SkillController.DoSkill(room.Slot(2).GetAllSkills()[0], null);
        room.Arena.Steps();

        Assert.Equal(("", ACTION_STATE.Stun), (room.Playing, room.Hero.GetCurActionStateId()));
    }

    [Fact]
    public void ACastThatAnswersABreakIsNotBrokenWithIt()
    {
        var room = new SlotRoom().Skill(A).Skill(B, $""" "interruptSkills": [{A}] """).Start([A], [B]);
        bool isFirst = true;
        room.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillBreak, (_, _) =>
        {
            if (isFirst)
            {
                isFirst = false;
                room.Hero.FreeSkillBySlotId(2, 0, null);
            }
        });
        room.Tap();
        room.StepToFrame(3);
        room.Hero.SkillController.ForceBreak();
        Assert.Equal($"{B}", room.Playing);
    }

    [Fact]
    public void TwoWhoWaitForCastsAreBothAnswered()
    {
        var room = new SlotRoom().Skill(A).Skill(B, $""" "interruptSkills": [{A}] """).Start([A], [B]);
        List<int> answers = [];
        bool isFirst = true;
        room.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaFreeSkill, (_, _) =>
        {
            if (!isFirst)
                return;
            isFirst = false;
            room.Hero.FreeSkillBySlotId(2, 0, () => answers.Add(2));
        });
        room.Hero.FreeSkillBySlotId(1, 0, () => answers.Add(1));
        room.Arena.Steps(60);
        Assert.Equal([1, 2], answers);
    }

    [Theory]
    [InlineData(Sings)]
    [InlineData(Charges)]
    public void WhoIsSlowedWhileItPreparesASkillCastsItAllTheSame(string fields)
    {
        var room = new SlotRoom().Timeline("Wait").Timeline("Full").Skill(A, fields).Start([A]);
        room.Press();
        room.Arena.Steps(3);
        PandoraSystem.SetAttenuationValue(room.Hero.EntityIndex, (int)BATTLE_EXTRA_ATTR.MoveSpeedRate, -1, 2, 0, 1);
        Assert.Equal("Wait", room.Playing);
        Assert.True(room.Arena.StepsUntil(() => room.Playing is not ("Wait" or ""), 20));
    }

    [Fact]
    public void ASingThatAnswersTheReleaseOfAButtonGoesOn()
    {
        var room = new SlotRoom().Timeline("Wait").Skill(A).Skill(B, Sings + $", \"interruptSkills\": [{A}]").Start([A], [B]);
        bool isFirst = true;
        room.Press();
        room.StepToFrame(3);
        room.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillBreak, (_, _) =>
        {
            if (isFirst)
            {
                isFirst = false;
                room.Hero.FreeSkillBySlotId(2, 0, null);
            }
        });
        room.Hero.BreakSkillAndMoveOn();
        Assert.Equal("Wait", room.Playing);
    }

    private static void StunHero(SlotRoom room) => BuffControl.TryAddBuff(Stun, 0, 1000, room.Hero, room.Hero, false, null);
}
