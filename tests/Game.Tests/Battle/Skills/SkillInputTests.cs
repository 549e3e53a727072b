/*
 * Checks when a skill pressed during another one is cast, buffered, chained or refused, and how a
 * QTE holds its slot. Tests add skills and timelines to _battle and then create slots; the first
 * CreateSlot or access to Hero starts the battle, so a skill added later would be missing from it.
 * In the timing tests the running skill plays "Long" and its successor the default "Plain", and
 * PressAndGetCancelFrame tells from these names whether and when the cast changed.
 */
using static Frameward.Game.Tests.Battle.Skills.SkillTestBattle;

namespace Frameward.Game.Tests.Battle.Skills;

public sealed class SkillInputTests
{
    /// <summary>Skill fields that make a 30-frame skill cancellable from frame 24. A button press in frames 18 to 23 is buffered until frame 24.</summary>
    private const string InputWindowFields = "preInputDetectTime: 200, comboPreDetectTime: 200";

    private readonly SkillTestBattle _battle = new SkillTestBattle().AddTimeline("Long", 30, 35);

    /// <summary>
    /// 200 comes to 6 of the 30 frames: the cancel window opens at 24 and the buffer 6 frames
    /// earlier, so a press at 17 is lost. 990 opens the window nearly from the start, which leaves
    /// the decision to enterPreIdss: it names B in the case at frame 3, but C in the last one.
    /// </summary>
    [Theory]
    [InlineData(InputWindowFields, "", 17, -1)]
    [InlineData(InputWindowFields, "", 18, 24)]
    [InlineData(InputWindowFields, "", 26, 26)]
    [InlineData(InputWindowFields, "interruptSkills: [900100]", 3, 3)]
    [InlineData("enterPreIdss: [900200], comboPreDetectTime: 990", "", 3, 3)]
    [InlineData("enterPreIdss: [900300], comboPreDetectTime: 990", "", 26, -1)]
    public void PressTimingDeterminesCastFrame(string first, string second, int pressFrame, int castFrame)
    {
        _battle.AddSkill(A, first, "Long").AddSkill(B, second);
        BattleComboSkill a = _battle.CreateSlot(A), b = _battle.CreateSlot(B);
        _battle.PressSlot(a);
        _battle.StepToFrame(pressFrame);
        Assert.Equal(castFrame, PressAndGetCancelFrame(b));
    }

    [Fact]
    public void BufferedPressContinuesSkillChain()
    {
        var slot = _battle.AddSkill(A, InputWindowFields, "Long").AddSkill(B, "cdTime: 3000").CreateSlot(A, B);
        _battle.PressSlot(slot);
        _battle.StepToFrame(20);
        _battle.PressSlot(slot);
        Assert.Equal(("Long", false), (_battle.CurrentTimelineName, slot.m_IsCoolDown));

        _battle.RunUntilAndCountSteps(() => _battle.CurrentTimelineName != "Long");
        Assert.Equal(("Plain", 3000), (_battle.CurrentTimelineName, slot.GetCdTime(true)));
        _battle.Arena.RunSteps(20);
        _battle.AssertIdleWithoutErrors();
    }

    /// <summary>
    /// 500 opens the soft window 15 frames before the end, at frame 15, and 300 starts the buffer 9
    /// frames earlier, at frame 6, so the press at 10 is cast at 15. In the last case the uses are
    /// limited to 0, and the press brings no cancel.
    /// </summary>
    [Theory]
    [InlineData(1, 1, 15, 1)]
    [InlineData(1, 1, 30, 1, ", preInputDetectTime: 800")] // the press waits for the normal combo window instead
    [InlineData(0, 0, 15, 0)] // unlimited
    [InlineData(0, 1, -1, 0)]
    public void SoftCancelCostsOneUseUnlessUnlimited(int count, int limited, int castFrame, int costs, string fields = "")
    {
        _battle.AddSkill(A, "softEnterPreIdss: [900200], softComboPreDetectTime: 500, softPreInputDetectTime: 300" + fields, "Long").AddSkill(B);
        int paid = 0;
        _battle.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnSoftSkillCost, (_, _) => paid++);
        _battle.SkillController.SetSoftCount(count, limited);
        _battle.PressSlot(_battle.CreateSlot(A));
        _battle.StepToFrame(10);
        int frame = PressAndGetCancelFrame(_battle.CreateSlot(B));

        Assert.Equal((castFrame, costs, 0), (frame, paid, _battle.SkillController.SoftNextSkillCount));
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void UnlimitedSoftCancelsRemainWhenCounterIsHidden(bool isByDeath)
    {
        PandoraSystem.SetSoftSkillCount(_battle.Hero.EntityIndex, 1, 0);
        Assert.True(_battle.SkillController.CanUseSoftCancel);
        if (isByDeath)
            _battle.Hero.ForceKill();
        else
            PandoraSystem.SetSoftSkillCount(_battle.Hero.EntityIndex, 0);
        // The count falls to 0, but the unlimited mode set by the last argument above survives, so
        // soft cancels stay possible.
        Assert.Equal((0, true), (_battle.SkillController.SoftNextSkillCount, _battle.SkillController.CanUseSoftCancel));
    }

    [Fact]
    public void PressInComboWindowPlaysFollowUpTimeline()
    {
        _battle.AddTimeline("T", 20, 20, "{ type: 'Combo', comboAction: 'Plain', startFrame: 5, endFrame: 10 }").AddSkill(A, "cdTime: 3000", "T");
        var slot = _battle.CreateSlot(A);
        int ends = 0;
        _battle.PressSlot(slot, () => ends++);
        _battle.StepToFrame(6);
        Assert.False(slot.m_IsCoolDown);

        _battle.PressSlot(slot);
        // The follow-up belongs to the same cast: the cooldown begins with it, and the callback of
        // the first press waits until it has ended.
        Assert.Equal(("Plain", true, 0), (_battle.CurrentTimelineName, slot.m_IsCoolDown, ends));
        _battle.Arena.RunSteps(20);
        Assert.Equal(1, ends);
        _battle.AssertIdleWithoutErrors();
    }

    [Fact]
    public void QteSkillOccupiesSlotUntilQteExit()
    {
        var slot = _battle.AddSkill(A, "qteSkillId: 900200, cdTime: 5000").AddSkill(B, "isQteSkill: true", "Long").CreateSlot(A);
        BattleSkill source = slot.GetAllSkills()[0], target = source.m_QteTargetSkill!;
        _battle.PressSlot(slot);
        _battle.Arena.RunSteps(20);
        // The target is not enabled yet, so this press neither casts it nor starts the cooldown.
        _battle.PressSlot(slot);
        Assert.Equal(("", false), (_battle.CurrentTimelineName, slot.m_IsCoolDown));

        _battle.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaQteCheck, (_, _) => target.SetQteEnableFree(true));
        _battle.PressSlot(slot);
        Assert.Equal("Long", _battle.CurrentTimelineName);

        // The level rises while the QTE plays. The target stays the same object until QteExit, and
        // later appears anew with the id for level 2, 900202.
        source.ChangeSkillLv(2);
        _battle.RunUntilAndCountSteps(() => _battle.CurrentTimelineName == "");
        _battle.Arena.RunSteps(5);
        Assert.Same(target, source.m_QteTargetSkill); // must not be recreated, because the slot waits for the exit of this object
        target.QteExit();
        Assert.Equal((true, false), (slot.m_IsCoolDown, source.IsInQtePhase));
        _battle.Arena.RunSteps(40);
        Assert.Equal(B + 2, source.m_QteTargetSkill!.RealSkillId);
        _battle.AssertIdleWithoutErrors();
    }

    [Fact]
    public void ScriptCanWithdrawQteAfterItsButtonWasPressed()
    {
        // The QTE plays "Cut" and not "Long", so its start would end the wait below and be
        // noticed.
        var slot = _battle.AddSkill(A, "qteSkillId: 900200, cdTime: 5000").AddTimeline("Cut", 30, 35).AddSkill(B, "isQteSkill: true", "Cut")
            .AddSkill(C, InputWindowFields, "Long").CreateSlot(A);
        var qte = slot.GetAllSkills()[0].m_QteTargetSkill!;
        _battle.PressSlot(slot);
        _battle.Arena.RunSteps(20);
        PandoraSystem.SetQteVisible(_battle.Hero.EntityIndex, B, true);
        qte.SetQteEnableFree(true);

        _battle.PressSlot(_battle.CreateSlot(C));
        _battle.StepToFrame(20);
        // Frame 20 lies in the buffer of C, so the QTE waits for frame 24, and the exit comes
        // before that.
        _battle.PressSlot(slot);
        PandoraSystem.QteExit(_battle.Hero.EntityIndex, B);
        Assert.True(slot.m_IsCoolDown);

        _battle.RunUntilAndCountSteps(() => _battle.CurrentTimelineName != "Long");
        Assert.NotEqual(qte, _battle.SkillController.m_CurFreeSkill);
        _battle.AssertIdleWithoutErrors();
    }

    [Fact]
    public void CyclicQteChainIsRejected()
    {
        var skill = _battle.AddSkill(A, "qteSkillId: 900200").AddSkill(B, "isQteSkill: true, qteSkillId: 900100").CreateSlot(A).GetAllSkills()[0];
        // B gets no target of its own, because A would follow again. The refusal logs one error,
        // so this test cannot end with AssertIdleWithoutErrors.
        Assert.Null(skill.m_QteTargetSkill!.m_QteTargetSkill);
        Assert.Single(_battle.Arena.Errors);
    }

    /// <summary>Presses the button. Returns the frame in which the current skill is interrupted, or -1 if it is not interrupted.</summary>
    private int PressAndGetCancelFrame(BattleComboSkill slot)
    {
        int frame = -1;
        // Listens before the press, since the skill may be interrupted in the press itself.
        _battle.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillFreeFinish, (_, _) => frame = _battle.SkillController.m_CurLogicFrame);
        _battle.PressSlot(slot);
        _battle.RunUntilAndCountSteps(() => _battle.CurrentTimelineName != "Long");
        // The frame counts if "Plain" took over. If "Long" ran out with nothing after it, the
        // result is -1, whatever frame the listener stored.
        return _battle.CurrentTimelineName == "Plain" ? frame : -1;
    }
}
