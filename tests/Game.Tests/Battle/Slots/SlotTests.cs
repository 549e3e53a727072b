using static Frameward.Game.Tests.Battle.Slots.SlotRoom;

namespace Frameward.Game.Tests.Battle.Slots;

public sealed class SlotTests
{
    private const string Chained = """ "comboPreDetectTime": 99, "comboAftDetectTime": 221, """;
    private const string Aimed = """ "isJoystick": true, "skillFreeBtnState": 1 """;
    private const string Cursor = """{ "type": "Joystick", "joystickType": "Cursor", "moveSpeed": 10, "moveRang": 2, "initDistance": 3, "isMovingDontTurn": true }""";

    [Fact]
    public void AButtonCastsOnlyWhenItsCommandFiresAndNotWhileInputIsOff()
    {
        var room = new SlotRoom().Skill(A).Start([A]);

        InputManager.Instance.Active = false;
        BattleManager.Instance.FreeSkill(SKILL_SLOT.Slot1, InputStatus.Down, 0);
        InputManager.Instance.Active = true;
        BattleManager.Instance.FreeSkill(SKILL_SLOT.Slot1, InputStatus.LongPress, 0);
        room.Arena.Steps(3);
        BattleManager.Instance.FreeSkill(SKILL_SLOT.Slot1, InputStatus.Down, 45);
        Assert.Equal("", room.Playing);

        room.Arena.Steps(2);
        Assert.Equal(($"{A}", 45), (room.Playing, room.Hero.SkillController.CurFreeAngle));
    }

    [Fact]
    public void AChainSkipsEmptyEntriesAndCoolsDownForItsLongestPhase()
    {
        var room = new SlotRoom().Skill(A, Chained + """ "cdTime": 3200 """).Skill(B, """ "cdTime": 1000 """).Start([A, 0, B]);
        var heard = Hear(LOGICEVENT_TYPE.Skill_CDEnter, LOGICEVENT_TYPE.Skill_CDUpdate, LOGICEVENT_TYPE.Skill_CDFinish);

        room.Tap();
        room.Tap();
        Assert.Equal(0, room.Slot().FreePhase);
        room.StepToFrame(17);
        room.Tap();
        Assert.Equal(($"{B}", A + 1), (room.Playing, room.Slot().CurCdSkill));

        room.Hero.ReduceCD(B, 0, true, true, 500);
        room.Hero.ReduceCD(A, 0, true, true, 1600);
        room.Arena.Steps(49);
        Assert.True(room.Slot().m_IsCoolDown);
        room.Arena.Steps();
        Assert.Equal(["Skill_CDEnter 1 3200", "Skill_CDUpdate 1 3200 1600", "Skill_CDFinish 1"], heard);
        Assert.Empty(room.Arena.Errors);
    }

    [Fact]
    public void AWindowThatLapsesCostsOnlyThePhasesThatWereCast()
    {
        var room = new SlotRoom().Skill(A, Chained + """ "cdTime": 1000 """).Skill(B, """ "cdTime": 9000 """).Start([A, B]);
        room.Tap();
        room.StepToFrame(17);

        room.Arena.Steps(8);
        Assert.True(room.Slot().m_ComboChecking);
        room.Arena.Steps();

        Assert.Equal((true, -1, 1000 - 32), (room.Slot().m_IsCoolDown, room.Slot().FreePhase, room.Slot().GetCdLeftTime()));
    }

    [Theory]
    [InlineData("true", true)]
    [InlineData("false", false)]
    public void ABrokenSingCostsTheCooldownOnlyWhenTheSkillSaysSo(string costs, bool cools)
    {
        var room = new SlotRoom().Skill(A, $""" "singTime": 900, "singSkillAction": "Sing", "cdTime": 5000, "isBreakSingCd": {costs} """)
            .Timeline("Sing").Start([A]);
        room.Tap();
        room.Arena.Steps(3);

        room.Hero.SkillController.ForceBreak();

        Assert.Equal((cools, -1), (room.Slot().m_IsCoolDown, room.Slot().FreePhase));
    }

    [Theory]
    [InlineData("moves", true)]
    [InlineData("breaks", true)]
    [InlineData("casts", true)]
    [InlineData("dies", false)]
    public void AChainCoolsDownWhateverEndsItsLastCast(string how, bool cools)
    {
        // Its combo never tells of an end: the end frame lies past the timeline.
        const string Window = """{ "type": "Combo", "comboAction": "930000", "startFrame": 2, "endFrame": 99 }""";
        var room = new SlotRoom().Skill(A, """ "comboPreDetectTime": 900 """).Skill(B, """ "cdTime": 4000 """, Window)
            .Skill(C, $""" "interruptSkills": [{B}] """).Start([A, B], [C]);
        room.Tap();
        room.Arena.Steps(3);
        room.Tap();
        Assert.Equal(($"{B}", 1), (room.Playing, room.Slot().FreePhase));
        room.Arena.Steps(3);

        switch (how)
        {
            case "moves":
                room.Hero.BreakSkillAndMoveOn();
                break;
            case "breaks":
                room.Hero.SkillController.Break(false);
                break;
            case "casts":
                room.Tap(2);
                break;
            default:
                room.Hero.ForceKill();
                break;
        }
        Assert.Equal((cools, -1), (room.Slot().m_IsCoolDown, room.Slot().FreePhase));
    }

    [Theory]
    [InlineData(""" "singTime": 300 """)]
    [InlineData(""" "singTime": 300, "breakSingConditions": [6] """)] // by other skills
    [InlineData("")]
    public void MashingCastsAChainInItsOrderAlsoWhereAPhaseInterruptsTheOneBefore(string first)
    {
        const string Times = """ "comboPreDetectTime": 300, "comboAftDetectTime": 300, "cdTime": 4000 """;
        var room = new SlotRoom().Skill(A, $"{Times}, {first}").Skill(B, $""" "interruptSkills": [{A}], {Times} """).Start([A, B]);
        var casts = new List<int>();
        room.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaFreeSkill, (_, args) => casts.Add(args[0].Int - 1));
        for (int i = 0; i < 30 && !room.Slot().m_IsCoolDown; i++)
        {
            room.Tap();
            room.Arena.Steps(2);
        }
        Assert.Equal([A, B], casts);
    }

    [Fact]
    public void ScriptsHearOfACastThatItsOwnButtonBreaksOff()
    {
        var room = new SlotRoom().Skill(A, $""" {Chained} "interruptSkills": [{B}] """).Skill(B).Start([A, B]);
        var broken = new List<int>();
        room.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillBreak, (_, args) => broken.Add(args[0].Int));
        foreach (int steps in (int[])[22, 5, 0])
        {
            room.Tap();
            room.Arena.Steps(steps);
        }
        Assert.Equal($"{A}", room.Playing);
        Assert.Equal([B + 1], broken);
    }

    [Fact]
    public void APressGivesWayToAScriptThatCastsFromTheSameButtonAsItHearsOfTheBreak()
    {
        var room = new SlotRoom().Timeline("Sing").Skill(A).Skill(B, $""" "singTime": 300, "singSkillAction": "Sing", "interruptSkills": [{A}] """).Start([A], [B]);
        room.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillFreeFinish, (_, args) =>
        {
            if (args[2].Int == A + 1)
                room.Hero.FreeSkillBySlotId(2, 0, null);
        });
        room.Tap();
        room.Arena.Steps(3);
        room.Tap(2);
        Assert.Equal((ACTION_STATE.SingSkill, "Sing"), (room.Hero.GetCurActionStateId(), room.Playing));
        room.Arena.Steps(60);
        Assert.Equal(("", true), (room.Playing, room.Hero.StateController.CanChangeDirection()));
    }

    [Fact]
    public void ASongThatAScriptBeginsAsAPressEndsAnotherIsNotSungForEver()
    {
        const string song = """ "singTime": 300, "singSkillAction": "Sing", "breakSingConditions": [6] """;
        var room = new SlotRoom().Timeline("Sing").Skill(A, song).Skill(B, song).Skill(C).Start([A], [B, C]);
        bool hasAnswered = false;
        List<int> cast = [];
        room.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaFreeSkill, (_, args) => cast.Add(args[0].Int));
        room.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillSingEnd, (_, _) =>
        {
            if (hasAnswered)
                return;
            hasAnswered = true;
            room.Hero.FreeSkillBySlotId(2, 0, null);
        });
        room.Tap();
        room.Arena.Steps(3);
        room.Tap(2);
        room.Arena.Steps(60);
        Assert.Equal([A + 1, B + 1], cast);
        Assert.Equal(("", true), (room.Playing, room.Hero.StateController.CanChangeDirection()));
    }

    [Fact]
    public void ASkillWithAFollowUpThatIsReplacedWhileItsCastBeginsLeavesNoDeadButton()
    {
        var room = new SlotRoom().Skill(A, $""" "qteSkillId": {B} """).Skill(B, """ "isQteSkill": true """)
            .Skill(C, $""" "interruptSkills": [{A}] """).Start([A], [C]);
        bool isFirst = true;
        room.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaFreeSkill, (_, _) =>
        {
            if (isFirst)
            {
                isFirst = false;
                room.Tap(2);
            }
        });
        room.Tap();
        Assert.Equal($"{C}", room.Playing);
        room.Arena.Steps(60);
        room.Tap();
        Assert.Equal($"{A}", room.Playing);
    }

    [Fact]
    public void ASkillThatGainsAFollowUpWhileItIsSungLeavesNoDeadButton()
    {
        var room = new SlotRoom().Timeline("Sing").Skill(A, """ "singTime": 300, "singSkillAction": "Sing" """).Skill(B, """ "isQteSkill": true """)
            .Skill(C, $""" "qteSkillId": {B} """).Start([A]);
        room.Tap();
        room.Hero.ChangeSkillActiveId(A, C, out _);
        room.Arena.Steps(60);
        Assert.Equal("", room.Playing);
        room.Tap();
        Assert.Equal($"{C}", room.Playing);
    }

    [Fact]
    public void AFollowUpThatNobodyWatchesAnyMoreLeavesTheButtonToItsSkill()
    {
        var room = new SlotRoom().Skill(A, $""" "qteSkillId": {B} """).Skill(B, """ "isQteSkill": true, "qtePandoraId": 1 """).Start([A]);
        room.Tap();
        room.Arena.Steps(3);
        Assert.True(room.Slot().GetAllSkills()[0].IsInQtePhase);
        room.Hero.ChangeSkillRealLevel(A, 1, out _);
        room.Slot().ApplySkillRealLevelChange();

        room.Arena.Steps(60);
        room.Tap();
        Assert.Equal($"{A}", room.Playing);
        Assert.Equal(A + 2, room.Slot().GetAllSkills()[0].RealSkillId);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TheNextPressTakesAnOfferAlsoDuringTheCooldownAndWhenItsScriptIsGone(bool isCoolingDown)
    {
        var room = new SlotRoom().Skill(A, $""" "qteSkillId": {B}, "isImpactCd": true, "cdTime": 4000 """).Skill(B, """ "isQteSkill": true, "qtePandoraId": 1 """).Start([A]);
        var followUp = room.Hero.GetSkillWithId(B, true, false)!;
        room.Tap();
        if (isCoolingDown)
            followUp.QteExit();
        room.Arena.Steps(20);
        followUp.ShowQteSkill(true);
        followUp.SetQteEnableFree(true);
        room.Arena.Steps(20);
        Assert.Equal(isCoolingDown, room.Slot().m_IsCoolDown);

        room.Tap();
        Assert.Equal($"{B}", room.Playing);
        room.Arena.Steps(40);
        Assert.Equal((true, -1), (room.Slot().m_IsCoolDown, room.Slot().FreePhase));
    }

    [Fact]
    public void AQteTakesTheButtonOverAndTheSlotWaitsForItsExit()
    {
        var room = new SlotRoom().Skill(A, $""" "qteSkillId": {B}, "isImpactCd": true, "cdTime": 4000 """).Skill(B, """ "isQteSkill": true """).Start([A]);
        var qte = room.Hero.GetSkillWithId(B, true, false)!;
        room.Tap();
        room.Arena.Steps(30);
        Assert.Equal((qte, false), (room.Slot().GetSkillByPhase(0), room.Slot().m_IsCoolDown));

        qte.SetQteEnableFree(true);
        room.Tap();
        Assert.Equal(($"{B}", false), (room.Playing, room.Slot().m_IsCoolDown));

        qte.QteExit();
        Assert.Equal(4000, room.Slot().m_RealCdTime);
    }

    [Fact]
    public void TheButtonKeepsTheTimeOfItsSlotWhenAFollowUpIsBrokenOffAfterwards()
    {
        var room = new SlotRoom().Skill(A, $""" "qteSkillId": {B}, "isImpactCd": true, "cdTime": 4000 """).Skill(B, """ "isQteSkill": true """).Start([A]);
        var qte = room.Hero.GetSkillWithId(B, true, false)!;
        room.Tap();
        room.Arena.Steps(30);
        qte.SetQteEnableFree(true);
        room.Tap();
        room.Arena.Steps(5);
        var heard = Hear(LOGICEVENT_TYPE.Skill_CDEnter, LOGICEVENT_TYPE.Skill_CDUpdate, LOGICEVENT_TYPE.Skill_CDFinish);
        qte.QteExit();
        room.Hero.SkillController.ForceBreak();
        Assert.Equal(["Skill_CDEnter 1 4000"], heard);
    }

    [Fact]
    public void ButtonsThatWaitForTheSameFollowUpEndTogether()
    {
        var room = new SlotRoom().Skill(A, $""" "qteSkillId": {B}, "isImpactCd": true, "cdTime": 4000 """).Skill(B, """ "isQteSkill": true """).Start([A], [A]);
        foreach (int slot in (int[])[1, 2])
        {
            room.Tap(slot);
            room.Arena.Steps(30);
        }
        PandoraSystem.QteExit(room.Hero.EntityIndex, B + 1);
        Assert.Equal((true, true), (room.Slot(1).m_IsCoolDown, room.Slot(2).m_IsCoolDown));
    }

    [Fact]
    public void AFollowUpThatTwoSkillsOfAChainShareEndsForTheOneThatWaits()
    {
        var room = new SlotRoom().Skill(A, $""" {Chained} "qteSkillId": {B} """).Skill(B, """ "isQteSkill": true """)
            .Skill(C, $""" "qteSkillId": {B}, "isImpactCd": true, "cdTime": 4000 """).Start([A, C]);
        room.Tap();
        room.Arena.Steps(22);
        room.Tap();
        Assert.Equal($"{C}", room.Playing);
        room.Arena.Steps(30);
        PandoraSystem.QteExit(room.Hero.EntityIndex, B + 1);
        Assert.True(room.Slot().m_IsCoolDown);
    }

    [Theory]
    [InlineData(1)]
    [InlineData(40)]
    public void AfterAFollowUpInTheMiddleOfAChainTheNextPhaseHasItsTimeAndNoMore(int stepsToExit)
    {
        var room = new SlotRoom().Skill(A, $""" {Chained} "qteSkillId": {C} """).Skill(B).Skill(C, $""" {Chained} "isQteSkill": true """).Start([A, B]);
        var followUp = room.Hero.GetSkillWithId(C, true, false)!;
        room.Tap();
        followUp.SetQteEnableFree(true);
        room.StepToFrame(18);
        room.Tap();
        Assert.Equal($"{C}", room.Playing);
        room.Arena.Steps(stepsToExit);
        followUp.QteExit();

        Assert.True(room.Arena.StepsUntil(() => room.Slot().m_ComboChecking, 30));
        room.Arena.Steps(20);
        room.Tap();
        Assert.Equal($"{A}", room.Playing);
    }

    [Fact]
    public void AFollowUpThatIsOfferedTooLateLeavesAloneAButtonThatWasNeverCast()
    {
        var room = new SlotRoom().Skill(A, $""" "qteSkillId": {B}, "isImpactCd": true, "cdTime": 4000 """).Skill(B, """ "isQteSkill": true """).Start([A], [A]);
        room.Tap(2);
        room.Arena.Steps(30);
        PandoraSystem.QteExit(room.Hero.EntityIndex, B + 1);
        PandoraSystem.SetQteVisible(room.Hero.EntityIndex, B + 1, true);
        Assert.False(room.Slot(1).GetAllSkills()[0].IsInQtePhase);
    }

    [Fact]
    public void CooldownsCanBeForcedAndOnlyThoseThatSaySoOutlastDeath()
    {
        var room = new SlotRoom().Skill(A, """ "cdTime": 1000 """).Skill(B, """ "cdTime": 7000 """).Skill(C, """ "cdTime": 5000, "notRefreshCD": true """)
            .Start([A, B], [C]);

        room.Hero.ForceEnterSkillCD(C + 1);
        Assert.Equal((0, 5000), (room.Slot(1).m_RealCdTime, room.Slot(2).m_RealCdTime));
        room.Hero.ForceEnterSkillCD(0);
        Assert.Equal((7000, 5000), (room.Slot(1).m_RealCdTime, room.Slot(2).m_RealCdTime));

        room.Hero.Dead(false);
        room.Arena.Steps(10);
        Assert.Equal((false, 5000 - 320), (room.Slot(1).m_IsCoolDown, room.Slot(2).GetCdLeftTime()));
    }

    [Fact]
    public void TheCursorMovesWithoutAWindowKeepsToItsRangeAndStaysForTheCast()
    {
        var room = new SlotRoom().Skill(A, Aimed, Cursor).Start([A]);

        room.Press();
        room.Drag(90, new JoyVec(0, 1));
        room.Arena.Steps();
        Assert.Equal(("", new FVector3(80_000, 0, 3200)), (room.Playing, room.Slot().CursorPosition));
        Assert.False(room.Hero.StateController.CanChangeDirection());

        room.Arena.Steps(20);
        room.Release();
        Assert.Equal(($"{A}", new FVector3(80_000, 0, 20_000)), (room.Playing, room.Hero.GetCursorSkillFreePos()));
        room.Tap(); // it aims anew, for the next cast
        Assert.Equal(new FVector3(80_000, 0, 20_000), room.Hero.GetCursorSkillFreePos());
        room.Arena.Steps(30);
        Assert.Equal((FVector3.up, JoyVec.zero), (room.Hero.GetCursorSkillFreePos(), room.Hero.SkillJoyMoveDir));
        Assert.True(room.Hero.StateController.CanChangeDirection());
        Assert.Empty(room.Arena.Errors);
    }

    [Fact]
    public void AnAimAndTheCastOfAnotherButtonEachKeepTheHeroFromTurning()
    {
        var room = new SlotRoom().Skill(A, Aimed, Cursor).Skill(B).Start([A], [B]);

        room.Press();
        room.Tap(2);
        room.Release();
        Assert.Equal(($"{B}", false), (room.Playing, room.Hero.StateController.CanChangeDirection()));

        room.Press();
        Assert.True(room.Arena.StepsUntil(() => room.Playing == ""));
        Assert.False(room.Hero.StateController.CanChangeDirection());
        room.Release();
        Assert.True(room.Arena.StepsUntil(() => room.Playing == ""));
        Assert.True(room.Hero.StateController.CanChangeDirection());
    }

    [Fact]
    public void AButtonThatIsHeldOnAfterItsAimDoesNotKeepTheHeroFromTurning()
    {
        var room = new SlotRoom().Skill(A, """ "isJoystick": true, "singTime": 300, "singSkillAction": "Sing" """).Timeline("Sing", Cursor).Start([A]);

        room.Tap();
        room.Press();
        Assert.True(room.Slot().IsMovingJoyCursorSkill);
        Assert.True(room.Arena.StepsUntil(() => room.Playing == $"{A}") && room.Arena.StepsUntil(() => room.Playing == ""));
        RunLeft(room);
        Assert.Equal((ACTION_STATE.Run, -1), (room.Hero.GetCurActionStateId(), room.Hero.GetFaceDirection()));
    }

    [Fact]
    public void WhoHasRunWhileAimingTurnsAlsoWhenTheReleaseCastsNothing()
    {
        var room = new SlotRoom().Skill(A, Aimed, Cursor).Start([A]);
        room.Slot().StartCoolDown(9000);

        room.Press();
        RunLeft(room);
        Assert.Equal((ACTION_STATE.Run, 1), (room.Hero.GetCurActionStateId(), room.Hero.GetFaceDirection()));
        room.Release();
        room.Arena.Steps();
        Assert.Equal((ACTION_STATE.Run, -1), (room.Hero.GetCurActionStateId(), room.Hero.GetFaceDirection()));
    }

    [Fact]
    public void WhoLetsGoOfAnAimedAttackWhileTurnedToStoneCanTurnAgain()
    {
        const int Stone = 1012; // of the sample
        var room = new SlotRoom().Skill(A, Aimed, Cursor).Start();
        room.Hero.PlayerData!.ComboSkills = [new ComboSkillData((int)SKILL_SLOT.Normal) { Skills = [new SkillData(A + 1)] }];
        room.Hero.ResetSkills(true);

        room.Press(0);
        Assert.False(room.Hero.StateController.CanChangeDirection());
        BuffControl.TryAddBuff(Stone, 0, 0, room.Hero, room.Hero, false, null);
        room.Release(0);
        Assert.Equal("", room.Playing);
        Assert.True(room.Arena.StepsUntil(() => room.Hero.BuffController.BuffCount == 0));
        Assert.True(room.Hero.StateController.CanChangeDirection());
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoDiesWhileAimingAimsAnewInTheNextLife(bool isButtonStillHeld)
    {
        var room = new SlotRoom().Skill(A, Aimed, Cursor).Start([A]);
        room.Press();
        room.Drag(90, new JoyVec(0, 1));
        room.Arena.Steps(20);

        room.Hero.ForceKill();
        room.Arena.Steps();
        room.Hero.Rebirth();
        if (isButtonStillHeld)
            room.Release();
        else
            room.Hero.FreeSkillBySlotId(1, 0, null);
        Assert.Equal(room.Slot().GetInitPos(), room.Hero.GetCursorSkillFreePos());
    }

    [Fact]
    public void WhoLetsGoOfAnAimBetweenTwoRoomsCanTurnInTheNext()
    {
        var room = new SlotRoom().Skill(A, Aimed, Cursor).Start([A]);
        room.Press();
        BattleMain.Instance.Battle!.SetBattleFlow(BATTLE_FLOW_TYPE.Transition);
        InputManager.Instance.Active = false;
        BattleManager.Instance.FreeSkill(SKILL_SLOT.Slot1, InputStatus.Up, 0);
        room.Arena.Steps(3);
        BattleMain.Instance.Battle.SetBattleFlow(BATTLE_FLOW_TYPE.Battle);
        room.Arena.Steps();
        Assert.Equal(("", true), (room.Playing, room.Hero.StateController.CanChangeDirection()));
    }

    [Theory]
    [InlineData(0, true)]
    [InlineData(1, false)]
    public void AFollowUpOfAnAimedSkillIsCastAtOnceOrAimedItself(int onRelease, bool isCastByPress)
    {
        var room = new SlotRoom().Skill(A, $""" {Aimed}, "qteSkillId": {B} """, Cursor)
            .Skill(B, $""" "isQteSkill": true, "skillFreeBtnState": {onRelease} """).Start([A]);
        room.Tap();
        room.Arena.Steps(30);
        room.Hero.GetSkillWithId(B, true, false)!.SetQteEnableFree(true);

        room.Press();
        Assert.Equal(isCastByPress ? $"{B}" : "", room.Playing);
        room.Release();
        Assert.Equal($"{B}", room.Playing);
    }

    [Fact]
    public void APressContinuesTheComboOfAnAimedSkill()
    {
        var room = new SlotRoom().Timeline("Next").Skill(A, Aimed, $$"""{{Cursor}}, { "type": "Combo", "startFrame": 2, "endFrame": 9, "comboAction": "Next" }""").Start([A]);
        room.Tap();
        room.Arena.Steps(4);
        room.Press();
        Assert.Equal("Next", room.Playing);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void WhoHasNoButtonAimsAheadAndCastsAtOnce(bool isScript)
    {
        var room = new SlotRoom().Skill(A, Aimed, Cursor).Start([A]);
        if (isScript)
            PandoraSystem.HeroFreeSkillByInitialId(room.Hero.EntityIndex, A);
        else
            room.Hero.FreeSkillBySlotId(1, 0, null);
        Assert.Equal(($"{A}", new FVector3(80_000, 0, 0)), (room.Playing, room.Hero.GetCursorSkillFreePos()));
        room.Arena.Steps(30);
        Assert.True(room.Hero.StateController.CanChangeDirection());
    }

    [Fact]
    public void TheAgentDrawsAmongReadySlotsThatHaveAWeight()
    {
        var room = new SlotRoom().Skill(A).Skill(B, """ "aiWeight": 10, "cdTime": 900 """).Skill(C, """ "aiWeight": 30, "cdTime": 900 """).Start([A], [B], [C]);

        var drawn = Enumerable.Range(0, 200).Select(_ => room.Hero.GetCanFreeComboSkillSlotId(true)).CountBy(slot => slot).ToDictionary();
        Assert.Equal([2, 3], drawn.Keys.Order());
        Assert.InRange(drawn[3], 125, 175);

        room.Hero.ForceEnterSkillCD(0);
        Assert.Equal(0, room.Hero.GetCanFreeComboSkillSlotId(false));
    }

    [Fact]
    public void ASkillThatAScriptHasPairedFollowsByItself()
    {
        var room = new SlotRoom().Skill(A, Chained).Skill(B).Skill(C).Start([A], [B], [C]);
        room.Hero.SetAutoContinueSkillPair(A, C);
        room.Hero.SetAutoContinueFreeSkill(true);

        room.Tap();
        room.StepToFrame(16);
        room.Arena.Steps(2);

        Assert.Equal($"{C}", room.Playing);
    }

    [Fact]
    public void AChangeGoesToTheFirstSlotThatHoldsTheSkillAndElseToTheBag()
    {
        var room = new SlotRoom().Skill(A).Skill(B).Skill(C).Start([A], [A]);
        room.Hero.m_SkillBag!.Create([new(A, Page(A + 1)), new(C, Page(C + 1))]);

        room.Hero.AddSkillLevel(A, 5, out bool inSlot);
        room.Hero.ChangeSkillActiveId(A, B, out _);
        room.Hero.AddSkillLevel(C, 1, out bool inBag);

        Assert.Equal((true, B + 3, A + 1), (inSlot, room.Slot(1).GetFirstSkillId(), room.Slot(2).GetFirstSkillId()));
        Assert.Equal((false, 1, 2), (inBag, room.Hero.GetBagRealLevelWithSourceId(A), room.Hero.GetBagRealLevelWithSourceId(C)));

        static BattleSkillData Page(int id) => new(DataManager.GetContainer<SkillsConfig>().GetData(id)!);
    }

    [Fact]
    public void AReplacementWaitsForTheEndOfTheCastAndNoLevelIsBelowTheFirst()
    {
        var room = new SlotRoom().Skill(A, """ "cdTime": 2000 """).Skill(B).Start([A]);
        var skill = room.Slot().GetAllSkills()[0];
        room.Tap();
        room.Arena.Steps();

        room.Hero.ChangeSkillRealId(A, B, out _);
        Assert.Equal(A + 1, skill.RealSkillId);
        room.Arena.Steps(70);
        Assert.Equal((A + 1, B + 1), (skill.ActiveSkillId, skill.RealSkillId));

        foreach (var (change, level) in ((int, int)[])[(1, 2), (-7, 1), (9, 3)])
        {
            room.Hero.ChangeSkillRealLevel(A, change, out _);
            room.Slot().ApplySkillRealLevelChange();
            Assert.Equal((B + level, 0), (skill.RealSkillId, skill.m_SkillBaseData.extraRealSkillLevelAdd));
        }
    }

    [Fact]
    public void ALentSkillComesAfterTheCastThatRanAndGoesWhenItIsGivenBack()
    {
        var room = new SlotRoom().Skill(A, Chained).Skill(B).Skill(C).Start([A, A], [B], [C]);
        void Lend() => room.Hero.ChangeSkillRealId(C, B, out _);
        void GiveBack() => room.Hero.ResetSkillToActiveId(B, out _);

        room.Tap();
        Lend();
        GiveBack();
        Lend();
        Assert.Equal(C + 1, room.Slot(3).GetFirstSkillId());
        room.Arena.Steps(22);
        room.Tap(); // no pause between the casts
        room.Arena.Steps();
        Assert.Equal(($"{A}", B + 1), (room.Playing, room.Slot(3).GetFirstSkillId()));

        room.Arena.Steps(40);
        GiveBack();
        room.Tap();
        Lend();
        GiveBack();
        room.Arena.Steps(60);
        Assert.Equal((B + 1, C + 1), (room.Slot(2).GetFirstSkillId(), room.Slot(3).GetFirstSkillId()));
    }

    [Fact]
    public void ASkillThatIsOnItsWayBackIsNotTakenForOneThatIsLent()
    {
        var room = new SlotRoom().Skill(A).Skill(B).Skill(C).Start([A], [C]);
        room.Hero.ChangeSkillRealId(A, B, out _);
        room.Hero.ChangeSkillRealId(C, A, out _);
        room.Tap();
        room.Hero.ResetSkillToActiveId(B, out _);
        room.Hero.ResetSkillToActiveId(A, out _);
        room.Arena.Steps(60);
        Assert.Equal((A + 1, C + 1), (room.Slot(1).GetFirstSkillId(), room.Slot(2).GetFirstSkillId()));
    }

    [Fact]
    public void TheLogTellsWhyNothingIsLentOrGivenBack()
    {
        var room = new SlotRoom().Skill(A).Skill(B).Start([A]);
        var warnings = new List<string>();
        void Hear(LogLine line) => warnings.Add(line.Text);
        Log.Received += Hear;
        room.Hero.ResetSkillToActiveId(A, out _);
        room.Hero.ChangeSkillRealId(A + 1, B, out _);
        room.Hero.ChangeSkillRealId(A, B, out _);
        room.Hero.ResetSkillToActiveId(A, out _);
        room.Hero.ResetSkillToActiveId(B, out _);
        Log.Received -= Hear;
        Assert.Equal([$"Nothing changes: {A + 1} is one level of skill {A}, whose id belongs there", $"Skill {A} goes on as {B}: ResetSkillToActiveId takes the skill that was lent"], warnings);
    }

    [Fact]
    public void TheButtonTurnsToALentSkillAndBackWithoutACast()
    {
        var room = new SlotRoom().Skill(A).Skill(B).Start([A]);
        var shown = new List<int>();
        LogicEventDispatcher.Instance.AddObserver(LOGICEVENT_TYPE.Skill_UpdatePhase, (_, args) => shown.Add(room.Slot().GetSkillByPhase(args[1].Int)!.RealSkillId));

        room.Hero.ChangeSkillRealId(A, B, out _);
        room.Hero.ResetSkillToActiveId(B, out _);

        Assert.Equal([B + 1, A + 1], shown);
    }

    [Theory]
    [InlineData(1, 3, true, 1)]
    [InlineData(0, 3, true, 3)]
    [InlineData(0, -1, true, 2)]
    [InlineData(1, 3, false, 2)]
    public void SomeKindsOfBattleCapALevelOrFixIt(int cap, int fixedLevel, bool isSuchABattle, int expected)
    {
        var room = new SlotRoom().Skill(A).Start([A]);
        var jobSkill = DataManager.GetContainer<JobSkillsConfig>().getData(1, A)!;
        (jobSkill.skillMaxLv2, jobSkill.skillDefaultLv1) = (cap, fixedLevel);
        int type = (int)BattleMain.Instance.GetLevelType() + (isSuchABattle ? 0 : 1);
        var global = DataManager.GetContainer<BattleGlobalsConfig>().Global;
        (global.commDiscount2s, global.commDiscount4s) = ([new() { type = type, index = 1 }], [type]);
        room.Hero.AddSkillLevel(A, 1, out _);

        room.Hero.ApplyLevelSkill();

        Assert.Equal(A + expected, room.Slot().GetFirstSkillId());
    }

    [Fact]
    public void ChainsCombosAndChangesOfPaceAllocateNothingOnceWarm()
    {
        var room = new SlotRoom().Skill(A, Chained + """ "aiWeight": 1 """).Timeline("Next").Skill(B, """ "cdTime": 300 """, """
            { "type": "Combo", "startFrame": 2, "endFrame": 9, "comboAction": "Next", "triggerCondition": "AttackBoxNoTarget" },
            { "type": "Combo", "startFrame": 2, "endFrame": 9, "comboAction": "Next" }, { "type": "FrameBreak", "BreakFrames": { "0": 16 } },
            { "type": "Animation", "res": "attack1", "clipPath": "humanoid" }, { "type": "Effect" }, { "type": "Warn" }, { "type": "ScreenShake" }
            """).Start([A, B]);
        Mash();

        int followUps = 0;
        Assert.Equal(0, Garbage.Of(() => followUps = Mash()));
        Assert.True(followUps > 0);

        int Mash()
        {
            int steps = 0;
            for (int i = 0; i < 150; i++)
            {
                room.Hero.OnFreeSkillCommand(1, default, i % 2 == 0 ? FREE_SKILL_ACTION.Press : FREE_SKILL_ACTION.Up, 0);
                room.Hero.ChangeSkillPlaySpeed(A, 100, i % 2 == 0);
                room.Hero.ReduceCD(0, 10, true, true, 0);
                room.Hero.GetCanFreeComboSkillSlotId(true);
                room.Arena.Scene.UpdateLogic(Arena.Step);
                steps += room.Playing == "Next" ? 1 : 0;
            }
            return steps;
        }
    }

    [Fact]
    public void ASlotTakesSkillsUpToFourGrids()
    {
        var room = new SlotRoom().Skill(A, """ "useGridNum": 2 """).Skill(B, """ "useGridNum": 1 """).Start();
        var record = new ComboSkillData(3, A + 1);

        Assert.True(record.AddSkill(new SkillData(B + 1)));
        Assert.False(record.AddSkill(new SkillData(A + 2)));
        Assert.Equal(["Slot: 3 can't add skill, left grid is 1, add skill grid is 2"], room.Arena.Errors);
    }

    private static void RunLeft(SlotRoom room)
    {
        room.Arena.Command(0, new MoveFrame { Degree = -90_000, IsRun = true });
        room.Arena.Steps(2);
    }
}
