using static Frameward.Game.Tests.Battle.Skills.SkillTestBattle;

namespace Frameward.Game.Tests.Battle.Skills;

public sealed class SkillInputTests
{
    /// <summary>
    /// The skill can be cancelled in the last 200 ms of its logic frames, and presses are buffered during the 200 ms before. With 30 logic frames, these
    /// windows start at frames 24 and 18.
    /// </summary>
    private const string InputWindowFields = "preInputDetectTime: 200, comboPreDetectTime: 200";

    private readonly SkillTestBattle _stage = new SkillTestBattle().AddTimeline("Long", 30, 35);

    [Theory]
    [InlineData(InputWindowFields, "", 17, -1)]
    [InlineData(InputWindowFields, "", 18, 24)]
    [InlineData(InputWindowFields, "", 26, 26)]
    [InlineData(InputWindowFields, "interruptSkills: [900100]", 3, 3)]
    [InlineData("enterPreIdss: [900200], comboPreDetectTime: 990", "", 3, 3)]
    [InlineData("enterPreIdss: [900300], comboPreDetectTime: 990", "", 26, -1)]
    public void PressDuringSkillIsCastBufferedOrIgnored(string first, string second, int pressFrame, int castFrame)
    {
        _stage.AddSkill(A, first, "Long").AddSkill(B, second);
        BattleComboSkill a = _stage.CreateSlot(A), b = _stage.CreateSlot(B);
        _stage.PressSlot(a);
        _stage.StepToFrame(pressFrame);
        Assert.Equal(castFrame, PressAndGetCancelFrame(b));
    }

    [Fact]
    public void BufferedPressContinuesChainAndLastPhaseStartsCooldown()
    {
        var slot = _stage.AddSkill(A, InputWindowFields, "Long").AddSkill(B, "cdTime: 3000").CreateSlot(A, B);
        _stage.PressSlot(slot);
        _stage.StepToFrame(20);
        _stage.PressSlot(slot);
        Assert.Equal(("Long", false), (_stage.PlayingTimeline, slot.m_IsCoolDown));

        _stage.CountStepsUntil(() => _stage.PlayingTimeline != "Long");
        Assert.Equal(("Plain", 3000), (_stage.PlayingTimeline, slot.GetCdTime(true)));
        _stage.Arena.RunSteps(20);
        _stage.AssertIdleWithoutErrors();
    }

    [Theory]
    [InlineData(1, 1, 15, 1)]
    [InlineData(0, 0, 15, 0)] // unlimited
    [InlineData(0, 1, -1, 0)]
    public void SoftCancelAllowsEarlierCastAndConsumesCharge(int count, int limited, int castFrame, int costs)
    {
        _stage.AddSkill(A, "softEnterPreIdss: [900200], softComboPreDetectTime: 500, softPreInputDetectTime: 300", "Long").AddSkill(B);
        int paid = 0;
        _stage.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnSoftSkillCost, (_, _) => paid++);
        _stage.SkillController.SetSoftCount(count, limited);
        _stage.PressSlot(_stage.CreateSlot(A));
        _stage.StepToFrame(10);
        int frame = PressAndGetCancelFrame(_stage.CreateSlot(B));

        Assert.Equal((castFrame, costs, 0), (frame, paid, _stage.SkillController.SoftNextSkillCount));
    }

    [Fact]
    public void PressInComboWindowPlaysFollowUpTimeline()
    {
        _stage.AddTimeline("T", 20, 20, "{ type: 'Combo', comboAction: 'Plain', startFrame: 5, endFrame: 10 }").AddSkill(A, "cdTime: 3000", "T");
        var slot = _stage.CreateSlot(A);
        int ends = 0;
        _stage.PressSlot(slot, () => ends++);
        _stage.StepToFrame(6);
        Assert.False(slot.m_IsCoolDown);

        _stage.PressSlot(slot);
        Assert.Equal(("Plain", true, 0), (_stage.PlayingTimeline, slot.m_IsCoolDown, ends));
        _stage.Arena.RunSteps(20);
        Assert.Equal(1, ends);
        _stage.AssertIdleWithoutErrors();
    }

    [Fact]
    public void QteTargetUsesSlotUntilQteExit()
    {
        var slot = _stage.AddSkill(A, "qteSkillId: 900200, cdTime: 5000").AddSkill(B, "isQteSkill: true", "Long").CreateSlot(A);
        BattleSkill source = slot.GetAllSkills()[0], target = source.m_QteTargetSkill!;
        _stage.PressSlot(slot);
        _stage.Arena.RunSteps(20);
        _stage.PressSlot(slot);
        Assert.Equal(("", false), (_stage.PlayingTimeline, slot.m_IsCoolDown));

        _stage.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaQteCheck, (_, _) => target.SetQteEnableFree(true));
        _stage.PressSlot(slot);
        Assert.Equal("Long", _stage.PlayingTimeline);

        source.ChangeSkillLv(2);
        _stage.CountStepsUntil(() => _stage.PlayingTimeline == "");
        _stage.Arena.RunSteps(5);
        Assert.Same(target, source.m_QteTargetSkill); // the slot is only notified by the exit of this object
        target.QteExit();
        Assert.Equal((true, false), (slot.m_IsCoolDown, source.IsInQtePhase));
        _stage.Arena.RunSteps(40);
        Assert.Equal(B + 2, source.m_QteTargetSkill!.RealSkillId);
        _stage.AssertIdleWithoutErrors();
    }

    [Fact]
    public void CyclicQteChainIsRejected()
    {
        var skill = _stage.AddSkill(A, "qteSkillId: 900200").AddSkill(B, "isQteSkill: true, qteSkillId: 900100").CreateSlot(A).GetAllSkills()[0];
        Assert.Null(skill.m_QteTargetSkill!.m_QteTargetSkill);
        Assert.Single(_stage.Arena.Errors);
    }

    /// <summary>Presses the button and returns the frame in which its skill interrupts the current one, or -1 if it does not.</summary>
    private int PressAndGetCancelFrame(BattleComboSkill slot)
    {
        int frame = -1;
        _stage.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillFreeFinish, (_, _) => frame = _stage.SkillController.m_CurLogicFrame);
        _stage.PressSlot(slot);
        _stage.CountStepsUntil(() => _stage.PlayingTimeline != "Long");
        return _stage.PlayingTimeline == "Plain" ? frame : -1;
    }
}
