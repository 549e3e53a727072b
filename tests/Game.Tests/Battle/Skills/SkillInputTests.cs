using static Frameward.Game.Tests.Battle.Skills.Stage;

namespace Frameward.Game.Tests.Battle.Skills;

public sealed class SkillInputTests
{
    /// <summary>With 30 logic frames, presses are buffered from frame 18 on and let through at frame 24.</summary>
    private const string Windows = "preInputDetectTime: 200, comboPreDetectTime: 200";

    private readonly Stage _stage = new Stage().Timeline("Long", 30, 35);

    [Theory]
    [InlineData(Windows, "", 17, -1)]
    [InlineData(Windows, "", 18, 24)]
    [InlineData(Windows, "", 26, 26)]
    [InlineData(Windows, "interruptSkills: [900100]", 3, 3)]
    [InlineData("enterPreIdss: [900200], comboPreDetectTime: 990", "", 3, 3)]
    [InlineData("enterPreIdss: [900300], comboPreDetectTime: 990", "", 26, -1)]
    public void APressDuringASkillIsCastBufferedOrLost(string first, string second, int pressFrame, int castFrame)
    {
        _stage.Skill(A, first, "Long").Skill(B, second);
        BattleComboSkill a = _stage.Slot(A), b = _stage.Slot(B);
        _stage.Press(a);
        _stage.StepToFrame(pressFrame);
        Assert.Equal(castFrame, FrameOfCancel(b));
    }

    [Fact]
    public void AChainGoesOnByABufferedPressAndCoolsDownAfterItsLastPhase()
    {
        var slot = _stage.Skill(A, Windows, "Long").Skill(B, "cdTime: 3000").Slot(A, B);
        _stage.Press(slot);
        _stage.StepToFrame(20);
        _stage.Press(slot);
        Assert.Equal(("Long", false), (_stage.Playing, slot.m_IsCoolDown));

        _stage.StepsUntil(() => _stage.Playing != "Long");
        Assert.Equal(("Plain", 3000), (_stage.Playing, slot.GetCdTime(true)));
        _stage.Arena.Steps(20);
        _stage.AssertAtRest();
    }

    [Theory]
    [InlineData(1, 1, 15, 1)]
    [InlineData(0, 0, 15, 0)] // unlimited
    [InlineData(0, 1, -1, 0)]
    public void ASoftCancelComesEarlierAndCostsOneOfItsCount(int count, int limited, int castFrame, int costs)
    {
        _stage.Skill(A, "softEnterPreIdss: [900200], softComboPreDetectTime: 500, softPreInputDetectTime: 300", "Long").Skill(B);
        int paid = 0;
        _stage.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnSoftSkillCost, (_, _) => paid++);
        _stage.Player.SetSoftCount(count, limited);
        _stage.Press(_stage.Slot(A));
        _stage.StepToFrame(10);
        int frame = FrameOfCancel(_stage.Slot(B));

        Assert.Equal((castFrame, costs, 0), (frame, paid, _stage.Player.SoftNextSkillCount));
    }

    [Fact]
    public void APressInAComboWindowPlaysTheFollowUpOfTheSameCast()
    {
        _stage.Timeline("T", 20, 20, "{ type: 'Combo', comboAction: 'Plain', startFrame: 5, endFrame: 10 }").Skill(A, "cdTime: 3000", "T");
        var slot = _stage.Slot(A);
        int ends = 0;
        _stage.Press(slot, () => ends++);
        _stage.StepToFrame(6);
        Assert.False(slot.m_IsCoolDown);

        _stage.Press(slot);
        Assert.Equal(("Plain", true, 0), (_stage.Playing, slot.m_IsCoolDown, ends));
        _stage.Arena.Steps(20);
        Assert.Equal(1, ends);
        _stage.AssertAtRest();
    }

    [Fact]
    public void AQteTargetTakesOverTheButtonUntilItExits()
    {
        var slot = _stage.Skill(A, "qteSkillId: 900200, cdTime: 5000").Skill(B, "isQteSkill: true", "Long").Slot(A);
        BattleSkill source = slot.GetAllSkills()[0], target = source.m_QteTargetSkill!;
        _stage.Press(slot);
        _stage.Arena.Steps(20);
        _stage.Press(slot);
        Assert.Equal(("", false), (_stage.Playing, slot.m_IsCoolDown));

        _stage.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaQteCheck, (_, _) => target.SetQteEnableFree(true));
        _stage.Press(slot);
        Assert.Equal("Long", _stage.Playing);

        source.ChangeSkillLv(2);
        _stage.StepsUntil(() => _stage.Playing == "");
        _stage.Arena.Steps(5);
        Assert.Same(target, source.m_QteTargetSkill); // the exit of another would never reach the slot
        target.QteExit();
        Assert.Equal((true, false), (slot.m_IsCoolDown, source.IsInQtePhase));
        _stage.Arena.Steps(40);
        Assert.Equal(B + 2, source.m_QteTargetSkill!.RealSkillId);
        _stage.AssertAtRest();
    }

    [Fact]
    public void ACircleOfQteSkillsIsCut()
    {
        var skill = _stage.Skill(A, "qteSkillId: 900200").Skill(B, "isQteSkill: true, qteSkillId: 900100").Slot(A).GetAllSkills()[0];
        Assert.Null(skill.m_QteTargetSkill!.m_QteTargetSkill);
        Assert.Single(_stage.Arena.Errors);
    }

    /// <summary>Presses the button, and tells at which frame of the playing skill its skill is cast; -1 for never.</summary>
    private int FrameOfCancel(BattleComboSkill slot)
    {
        int frame = -1;
        _stage.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillFreeFinish, (_, _) => frame = _stage.Player.m_CurLogicFrame);
        _stage.Press(slot);
        _stage.StepsUntil(() => _stage.Playing != "Long");
        return _stage.Playing == "Plain" ? frame : -1;
    }
}
