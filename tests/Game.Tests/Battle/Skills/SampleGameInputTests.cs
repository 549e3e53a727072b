/*
 * Exercises hero input end to end: each test starts a battle with StartBattle, sends button events
 * through BattleManager or commands through the arena, advances the simulation in fixed steps and
 * then compares the timelines the hero played. Run is both the clock and the recorder, so a
 * timeline enters _playedTimelines through Run, while steps taken with RunStepsUntil go
 * unrecorded. StartBattle has to come first, because Hero reads the arena it creates. The step
 * counts between presses are part of each scenario: they decide whether a press arrives during a
 * cast, inside a combo window or during a cooldown.
 */
using Frameward.Game.Tests.Battle.Slots;

namespace Frameward.Game.Tests.Battle.Skills;

/// <summary>Presses the buttons of the sample game's heroes too early, in quick succession or while the hero is busy, and checks what the hero does.</summary>
public sealed class SampleGameInputTests
{
    /// <summary>
    /// Slot numbers as the Blade uses them. They are cast to SKILL_SLOT when pressed, so the values
    /// matter. For the Lamplighter, slot 3 is a different skill, which is why that test row uses
    /// the bare number.
    /// </summary>
    private const int Attack = 0, Rush = 1, Whirl = 2, RisingCut = 3, Flame = 4, Dodge = 8;
    private const int TeaItemId = 1, TeaSkillId = 51000, FollowUpSkillId = 10900, WildfireSkillId = 11001, SwarmSkillId = 21001;
    private const int StunBuffId = 1011, StoneBuffId = 1012, BarklingMonsterId = 1001, PuffcapMonsterId = 1002, LessonScriptId = 112;

    private const int PveLevelId = 1001, PvpLevelId = 2001;

    /// <summary>
    /// Timeline names in playing order, with consecutive repeats merged by Run. It starts empty for
    /// each test case because xUnit creates a new instance of the class per case.
    /// </summary>
    private readonly List<string> _playedTimelines = [];
    private Arena _arena = null!;

    private BattleHero Hero => _arena.Hero;

    /// <summary>
    /// The button is pressed without being released, so the Blade's flame is still charging when
    /// the tea is drunk. Take(2) keeps the tea out of the first two entries, but a tea timeline
    /// from the third entry on is accepted.
    /// </summary>
    [Theory]
    [InlineData("Blade", Attack, "Blade_Slash1")]
    [InlineData("Blade", Whirl, "Blade_Whirl")]
    [InlineData("Blade", Flame, "Blade_FlameCharge")]
    [InlineData("Lamplighter", 3, "Lamp_FrostSing")]
    public void TeaHealsWithoutInterruptingSkill(string hero, int slot, string timeline)
    {
        StartBattle(hero);
        Press(slot);
        Run(2);
        DrinkTeaAndCheckHealing();
        Assert.Equal(timeline, _playedTimelines[0]);
        Assert.DoesNotContain("Item_Tea", _playedTimelines.Take(2));
    }

    /// <summary>
    /// Tea is drunk at three moments in the free phase of the flame's cast, and the second tap must
    /// still continue to Blade_Daybreak. Only 5 steps pass between tea and tap, because the default
    /// 40 of the helper would take much more of the time in which the chain can continue.
    /// </summary>
    [Theory]
    [InlineData(18)]
    [InlineData(21)] // the combo window is open
    [InlineData(24)] // the hero can move again
    public void TeaDoesNotEndSkillChain(int frame)
    {
        StartBattle("Blade");
        Tap(Flame);
        Assert.True(_arena.RunStepsUntil(() => Hero.SkillController is { Step: SKILL_STEP.Free } control && control.m_CurLogicFrame >= frame));
        DrinkTeaAndCheckHealing(steps: 5);
        Tap(Flame);
        Run(15);
        Assert.Equal("Blade_Daybreak", _playedTimelines[^1]);
    }

    [Theory]
    [InlineData(ACTION_STATE.Stun)]
    [InlineData(ACTION_STATE.Hurt)]
    [InlineData(ACTION_STATE.Fall)]
    public void TeaHealsIncapacitatedHero(ACTION_STATE state)
    {
        StartBattle("Blade");
        Hero.ActionStateController.EnterState(state, [], true);
        DrinkTeaAndCheckHealing();
    }

    /// <summary>
    /// The hero is frozen for 5 steps and only 4 are run, so all measured steps lie inside the
    /// pause. The cooldown must still fall by four full steps.
    /// </summary>
    [Fact]
    public void TeaCooldownContinuesDuringHitstop()
    {
        StartBattle("Blade");
        var tea = Hero.GetItem(TeaItemId)!;
        DrinkTeaAndCheckHealing();
        int cooldown = tea.m_CurCd;
        Hero.PauseFrame(5);
        Run(4);
        Assert.Equal(cooldown - 4 * Arena.StepMs, tea.m_CurCd);
    }

    [Theory]
    [InlineData("Blade", TeaSkillId)]
    [InlineData("Lamplighter", TeaSkillId)]
    [InlineData("Blade", 10201)]
    [InlineData("Blade", 10401)]
    [InlineData("Blade", WildfireSkillId)]
    [InlineData("Lamplighter", SwarmSkillId)]
    public void DodgeInterruptsSkill(string hero, int skillId)
    {
        // These two skills are cast in the PvP level, the others in the PvE level.
        StartBattle(hero, skillId is WildfireSkillId or SwarmSkillId ? PvpLevelId : PveLevelId);
        int finishEvents = 0;
        Hero.FreeSingleSkillBySkillId(skillId);
        Run(3);
        // The listener is added after the cast has started, so it counts only what the dodge
        // causes. The expected count of 1 catches both a missing finish event and one that is
        // raised twice.
        Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaSkillFreeFinish, (_, _) => finishEvents++);
        Tap(Dodge);
        Run(2);
        Assert.Equal((hero == "Blade" ? "Blade_Step" : "Lamp_Vault", 1), (_playedTimelines[^1], finishEvents));
    }

    [Fact]
    public void InterruptionDiscardsBufferedPress()
    {
        StartBattle("Blade");
        Tap(Attack);
        Run(3);
        Tap(Attack);
        // No step runs between the second tap and the break, so that press is still waiting when
        // the skill is broken off. If it survived, a further slash such as Blade_Slash2 could
        // appear in the following 60 steps. The tea afterwards shows that the hero can still act.
        Hero.SkillController.ForceBreak();
        Run(60);
        Hero.Attr.SetHp(1000);
        _arena.SendCommand(0, new UseItemFrame { ConfigId = TeaItemId });
        Run(40);
        Assert.Equal(["Blade_Slash1", "Item_Tea"], _playedTimelines);
    }

    /// <summary>
    /// The combo has three slashes, so the fourth tap has to wrap around to the first one. The tap
    /// comes 5 steps after the first and 13 after each later one. The held direction must not break
    /// the chain at any of these points.
    /// </summary>
    [Fact]
    public void FourthTapStartsANewChainWhileADirectionIsHeld()
    {
        StartBattle("Blade");
        _arena.SendCommand(0, new MoveFrame { Degree = 90_000, IsRun = true });
        for (int tap = 0; tap < 4; tap++)
        {
            Tap(Attack);
            Run(tap == 0 ? 5 : 13);
        }
        Run(10);
        Assert.Equal(["Blade_Slash1", "Blade_Slash2", "Blade_Slash3", "Blade_Slash1"], _playedTimelines);
    }

    /// <summary>
    /// A dodge, then a slash, then two taps in the same step: attack first, dodge last. The later
    /// press takes over the buffer only if its skill is ready. Index 2 is therefore the
    /// continuation: entry 0 is the first dodge and entry 1 is Blade_Slash1.
    /// </summary>
    [Theory]
    [InlineData(400, "Blade_Slash2")] // the cooldown of the dodge does not end in time
    [InlineData(1400, "Blade_Step")]
    public void ButtonOnCooldownDoesNotReplaceBufferedPress(int elapsedCooldown, string nextTimeline)
    {
        StartBattle("Blade");
        Tap(Dodge);
        // Milliseconds are converted to steps, so a larger value means that more of the dodge's
        // cooldown has passed before the buttons are pressed.
        Run(elapsedCooldown / Arena.StepMs);
        Tap(Attack);
        Run(1);
        Tap(Attack);
        Tap(Dodge);
        Run(14);
        Assert.Equal(nextTimeline, _playedTimelines[2]);
    }

    [Fact]
    public void InterruptedChargeDoesNotStrengthenNextCast()
    {
        StartBattle("Blade");
        Press(Flame);
        Run(30);
        Hero.SkillController.ForceBreak();
        Release(Flame);
        // The cooldown is cleared so that the second cast cannot fail for that reason. The check
        // after it confirms that releasing the button of a broken charge casts nothing.
        Hero.ForceClearAllSkillCD();
        Run(5);
        Assert.Equal("Blade_FlameCharge", _playedTimelines[^1]);

        Hero.FreeSkillBySlotId(Flame, 0, null); // the button is not held, as if this were a buffered press
        Run(5);
        Assert.Equal("Blade_Flame", _playedTimelines[^1]);
    }

    /// <summary>
    /// A cast requested by skill id marks its button as pressed although no player holds it, so no
    /// release will follow. The mark has to disappear by itself after the cast, also if the request
    /// is repeated 2 steps later.
    /// </summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)] // a script may try again during the cast
    public void SimulatedPressEndsWithCast(int presses)
    {
        StartBattle("Blade");
        for (int press = 0; press < presses; press++)
        {
            Hero.FreeSkillBySkillId(10201, 0, null);
            Run(2);
        }
        Assert.True(Hero.GetComboSkill(1)!.IsPressing);
        // Long enough for the cast to finish. A mark left behind would make the button look held
        // from then on.
        Run(60);
        Assert.False(Hero.GetComboSkill(1)!.IsPressing);
    }

    /// <summary>
    /// The follow-up shares the button of the rising cut, and it is tapped in the very step in
    /// which the offer becomes visible. The dodge afterwards checks that the follow-up can itself
    /// be interrupted 2 steps after it began.
    /// </summary>
    [Fact]
    public void FollowUpOfRisingCutCanBeCastAsSoonAsItIsOffered()
    {
        StartBattle("Blade");
        var dummy = _arena.CreateMonster(BarklingMonsterId, Hero.GetPosition().fx + 1.3f);
        // The HP is far above the damage of a few cuts, so the target survives and the follow-up
        // still has someone to hit.
        TestHit.SetMaxAndCurrentHp(dummy, 100_000);
        Run(30);
        Tap(RisingCut);
        Assert.True(_arena.RunStepsUntil(() => PandoraSystem.IsQteVisible(Hero.EntityIndex, FollowUpSkillId), 100));
        Tap(RisingCut);
        Run(2);
        Assert.Equal("Blade_Slash3", _playedTimelines[^1]);
        Tap(Dodge);
        Run(2);
        Assert.Equal("Blade_Step", _playedTimelines[^1]);
    }

    [Fact]
    public void FollowUpOfRisingCutIsCastIfItsButtonIsPressedInTime()
    {
        StartBattle("Blade");
        TestHit.SetMaxAndCurrentHp(_arena.CreateMonster(BarklingMonsterId, Hero.GetPosition().fx + 1.3f), 100_000);
        Run(30);
        Tap(RisingCut);
        Assert.True(_arena.RunStepsUntil(() => PandoraSystem.IsQteVisible(Hero.EntityIndex, FollowUpSkillId), 100));
        // The attack is tapped after 42 steps and the follow-up after 45, so 2 steps of the offer
        // remain. The final 20 steps run past its end: the press counts because it came in time,
        // even if the slash delays the cast.
        Run(42); // the offer lasts 47 steps
        Tap(Attack);
        Run(3);
        Tap(RisingCut);
        Run(20);
        Assert.Equal("Blade_Slash3", _playedTimelines[^1]);
    }

    /// <summary>
    /// The button is tapped while the hero is still in the air, and the cast has to start within
    /// one step of touching the ground. The steps of the fall are not recorded, so it is the last
    /// Run(1) that picks up the timeline.
    /// </summary>
    [Theory]
    [InlineData(Attack, "Blade_Slash1")]
    [InlineData(Whirl, "Blade_Whirl")]
    [InlineData(RisingCut, "Blade_Slash3")] // the follow-up of the rising cut
    [InlineData(Dodge, "Blade_Step")]
    public void SkillPressedDuringFallIsCastAfterLanding(int slot, string timeline)
    {
        StartBattle("Blade");
        TestHit.SetMaxAndCurrentHp(_arena.CreateMonster(BarklingMonsterId, Hero.GetPosition().fx + 1.3f), 100_000);
        Run(30);
        Tap(RisingCut);
        Assert.True(_arena.RunStepsUntil(() => Hero.GetCurActionStateId() == ACTION_STATE.Air));
        Run(2);
        Tap(slot);
        Assert.True(_arena.RunStepsUntil(() => !Hero.IsAboveBirthY()));
        Run(1);
        Assert.Equal(timeline, _playedTimelines[^1]);
    }

    /// <summary>
    /// A tap made during a hit reaction has to be kept until the reaction ends, even though the
    /// attack key is then held down. For Whirl and RisingCut this shows that a held attack does not
    /// overwrite the waiting skill.
    /// </summary>
    [Theory]
    [InlineData(Attack, "Blade_Slash1", ACTION_STATE.Hurt)]
    [InlineData(Whirl, "Blade_Whirl", ACTION_STATE.Hurt)]
    [InlineData(RisingCut, "Blade_Rise", ACTION_STATE.Hurt)]
    [InlineData(RisingCut, "Blade_Rise", ACTION_STATE.Lying)]
    public void SkillPressedDuringHitReactionIsCastAfterIt(int slot, string timeline, ACTION_STATE reaction)
    {
        StartBattle("Blade");
        if (reaction == ACTION_STATE.Hurt)
            new TestHit(1, (BATTLE_EFFECT_ATTR_TYPE.HardValue, 500)).Apply(_arena.CreateMonster(BarklingMonsterId, 20), Hero);
        else
            Hero.ActionStateController.EnterState(ACTION_STATE.Lying, [], true);
        // For Hurt the condition is true at once, because the hit has already been applied. For
        // Lying the test waits until the hero begins to stand up.
        Assert.True(_arena.RunStepsUntil(() => reaction == ACTION_STATE.Hurt || Hero.StateController.HasState(UNIT_S_STATE.StandUp)));
        Run(4);
        Tap(slot);
        HoldAttack();
        int steps = 0, idleSteps = 0;
        for (; _playedTimelines.Count == 0 && steps < 40; steps++)
        {
            Run(1);
            idleSteps += Hero.GetCurActionStateId() == ACTION_STATE.Idle ? 1 : 0;
        }
        // More than 3 steps prove that the press really waited instead of being cast at once. At
        // most one idle step proves that the cast follows the reaction directly.
        Assert.Equal((timeline, true, true), (_playedTimelines.FirstOrDefault(), steps > 3, idleSteps <= 1));
    }

    /// <summary>
    /// The stunned hero cannot attack, yet the tap still has to count as the player taking over, so
    /// the AI is switched off.
    /// </summary>
    [Fact]
    public void TapDuringStunEndsAutoBattle()
    {
        StartBattle("Blade");
        BattleManager.Instance.SetAutoFight(true);
        Run(2);
        Assert.True(Hero.AIEnable);
        Hero.ActionStateController.EnterState(ACTION_STATE.Stun, [], true);
        Tap(Attack);
        Run(2);
        Assert.False(Hero.AIEnable);
    }

    [Fact]
    public void HeldAttackKeyDoesNotReplaceSoftCancel()
    {
        StartBattle("Blade");
        Tap(Flame);
        Hero.SkillController.SetSoftCount(1, 1); // as if the flame had consumed a fire rune
        Run(8);
        Tap(Rush);
        // The long press comes right after the tap on Rush. The exact list below fails if the held
        // attack replaces the rush or adds a slash after it.
        HoldAttack();
        Run(17);
        Assert.Equal(["Blade_Flame", "Blade_Rush"], _playedTimelines);
    }

    /// <summary>
    /// The attack is tapped one step before the channel ends, followed by a skill that is still
    /// cooling down. In both rows the slash must come directly after the whirl. With 200 ms the
    /// rush follows it, and with 600 ms the press lapses, so nextTimelines is empty.
    /// </summary>
    [Theory]
    [InlineData(200, "Blade_Rush")]
    [InlineData(600)] // the rush is not ready in time
    public void SkillWaitsForEndOfCooldownWithoutDelayingAttacks(int cooldown, params string[] nextTimelines)
    {
        StartBattle("Blade");
        Tap(Whirl);
        Run(51); // the channel lasts 52 steps
        Tap(Attack);
        Hero.GetComboSkill(Rush)!.StartCoolDown(cooldown);
        Tap(Rush);
        Run(20);
        Assert.Equal(["Blade_Whirl", "Blade_Slash1", .. nextTimelines], _playedTimelines);
    }

    [Fact]
    public void RisingCutCanBeCastAgainAfterRevivalDuringCast()
    {
        StartBattle("Blade");
        Tap(RisingCut);
        Run(5);
        PandoraSystem.RebirthUnit(Hero.EntityIndex, Hero.EntityIndex);
        // The revival interrupts the cast after 5 steps but the cooldown must be running,
        // otherwise the 160 steps of waiting below would prove nothing.
        Assert.True(Hero.GetComboSkill(RisingCut)!.m_IsCoolDown);
        Run(160);
        Tap(RisingCut);
        Run(2);
        // The current timeline is read directly because Run merges consecutive repeats: a second
        // Blade_Rise would not add an entry to _playedTimelines.
        Assert.Equal("Blade_Rise", Hero.SkillController.GetSkillActionName());
    }

    /// <summary>
    /// The button goes down again during the cast, before any offer is awaited, and stays down.
    /// Once the follow-up becomes available, the held button alone has to cast it.
    /// </summary>
    [Theory]
    [InlineData(5)]
    [InlineData(9)]
    [InlineData(12)]
    public void HoldingButtonOfRisingCutCastsFollowUp(int frame)
    {
        StartBattle("Blade");
        TestHit.SetMaxAndCurrentHp(_arena.CreateMonster(BarklingMonsterId, Hero.GetPosition().fx + 1.3f), 100_000);
        Run(30);
        Tap(RisingCut);
        Assert.True(_arena.RunStepsUntil(() => Hero.SkillController.m_CurLogicFrame >= frame));
        Press(RisingCut);
        Run(60);
        Assert.Equal("Blade_Slash3", _playedTimelines[^1]);
    }

    [Theory]
    [InlineData(599, false)]
    [InlineData(5000, true)]
    public void DaybreakIsOfferedOnlyIfHeroHasEnoughHp(int hp, bool isOffered)
    {
        StartBattle("Blade");
        Hero.Attr.SetHp(hp);
        var updates = SkillSlotTestBattle.RecordEvents(LOGICEVENT_TYPE.Skill_UpdatePhase);
        Tap(Flame);
        Run(20);
        // The recorded events are texts. The prefix looks for the event type, then slot 4 and
        // phase 1.
        Assert.Equal(isOffered, updates.Exists(update => update.StartsWith($"{LOGICEVENT_TYPE.Skill_UpdatePhase} {Flame} 1")));
    }

    /// <summary>
    /// A lock set before the first cast has to last through that cast and be cleared by the next
    /// one. The scene flag is tied to the current cast through its hash code, as if that cast had
    /// started the full-screen effect.
    /// </summary>
    [Fact]
    public void NextCastReleasesFullScreenEffectsAndLockedTargetsOfPreviousOne()
    {
        StartBattle("Blade");
        Hero.SetTrajectLockTargetId(7);
        Tap(Attack);
        Run(3);
        Assert.Equal([7], Hero.TrajectLockTargetList);
        (_arena.Scene.IsFreeingAwakeTwo, _arena.Scene.CurrFreeSkillHashCode) = (true, Hero.SkillController.m_CurFreeSkill!.m_HashCode);
        Tap(Attack);
        Run(12);
        Assert.Equal(("Blade_Slash2", false), (_playedTimelines[^1], _arena.Scene.IsFreeingAwakeTwo));
        Assert.Empty(Hero.TrajectLockTargetList);
    }

    /// <summary>
    /// Press sends one button event and Tap sends two. Both must need 4 rounds, so releases do not
    /// count. If they did, a tap would count twice and 2 rounds would be enough.
    /// </summary>
    [Fact]
    public void OnlyPressesFreePetrifiedHero()
    {
        StartBattle("Blade");
        Assert.Equal((4, 4), (CountPressesUntilFree(Press), CountPressesUntilFree(Tap)));

        int CountPressesUntilFree(Action<int> press)
        {
            int presses = 0;
            BuffControl.TryAddBuff(StoneBuffId, 0, 0, Hero, Hero, false, null);
            for (; Hero.BuffController.HasBuff((int)BUFF_TYPE.Stone); presses++)
            {
                press(Attack);
                Run(1);
            }
            return presses;
        }
    }

    /// <summary>
    /// The dodge is put on cooldown first, so its state shows what the lesson did. For a hero who
    /// can dodge, the cooldown is gone after 12 steps. For a stunned hero it is still running.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void LessonAsksOnlyHeroWhoCanDodge(bool isStunned)
    {
        StartBattle("Blade");
        var puffcap = _arena.CreateMonster(PuffcapMonsterId, Hero.GetPosition().fx + 1.3f);
        Run(30);
        puffcap.PandoraController.OpenPandora(puffcap, LessonScriptId);
        Hero.ForceEnterSkillCD(0);
        if (isStunned)
            BuffControl.TryAddBuff(StunBuffId, 0, 1000, Hero, Hero, false, null);
        puffcap.FreeSkillBySkillId(30200, 0, null);
        Run(12);
        Assert.Equal(isStunned, Hero.GetComboSkill(Dodge)!.m_IsCoolDown);
    }

    /// <summary>
    /// Directions are in thousandths of a degree: 0 points along +z and 90_000 along +x. Without a
    /// held direction the vault goes towards -x.
    /// </summary>
    [Theory]
    [InlineData(null, -1, 0)]
    [InlineData(90_000, 1, 0)]
    [InlineData(-90_000, -1, 0)]
    [InlineData(0, 0, 1)]
    public void VaultFollowsHeldDirection(int? degree, int x, int z)
    {
        StartBattle("Lamplighter");
        Hero.SetPosition(new FVector3(15f, 0, 0), true);
        if (degree != null)
            _arena.SendCommand(0, new MoveFrame { Degree = degree.Value, IsRun = true });
        Tap(Dodge);
        Run(10);
        var moved = Hero.GetPosition() - new FVector3(15f, 0, 0);
        // Each axis is reduced to its sign. Movements of less than 5000 position units count as 0,
        // so a small drift sideways does not fail the test.
        Assert.Equal((x, z), (Math.Abs(moved.x) < 5000 ? 0 : Math.Sign(moved.x), Math.Abs(moved.z) < 5000 ? 0 : Math.Sign(moved.z)));
    }

    /// <summary>
    /// The direction is given while the hero is paused or stunned and is not sent again. It has to
    /// be remembered until he can act, so that the dodge goes left.
    /// </summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void DodgeFollowsDirectionPressedWhileHeroCannotMove(bool isPaused)
    {
        StartBattle("Blade");
        if (isPaused)
            BattleManager.Instance.Pause(true);
        else
            BuffControl.TryAddBuff(StunBuffId, 0, 300, Hero, Hero, false, null);
        BattleManager.Instance.ActorMove(new Vec2(-1, 0));
        if (isPaused)
            BattleManager.Instance.Pause(false);
        else
            Assert.True(_arena.RunStepsUntil(() => Hero.StateController.CanAttack(), 20));
        int start = Hero.GetPosition().x;
        BattleManager.Instance.FreeSkill((SKILL_SLOT)Dodge, InputStatus.Down, 0);
        Run(8);
        Assert.Equal("Blade_Step", _playedTimelines[^1]);
        Assert.True(Hero.GetPosition().x < start - 10_000);
    }

    /// <summary>
    /// Both places in the setup get the same hero. After 30 steps of start-up, it waits until he
    /// can cast, because a button pressed earlier would test the start of the battle instead.
    /// </summary>
    private void StartBattle(string hero, int levelId = PveLevelId)
    {
        _arena = new Arena(new ArenaSetup { Heroes = [hero, hero], LevelId = levelId });
        _arena.RunSteps(30);
        Assert.True(_arena.RunStepsUntil(Hero.HasFreeSkillAbility));
    }

    /// <summary>
    /// HP is lowered first so that there is something to heal. The remaining steps go through Run,
    /// so a tea timeline is recorded like any other.
    /// </summary>
    private void DrinkTeaAndCheckHealing(int steps = 40)
    {
        Hero.Attr.SetHp(1000);
        _arena.SendCommand(0, new UseItemFrame { ConfigId = TeaItemId });
        Run(steps);
        Assert.True(Hero.Attr.HP > 1000);
    }

    private static void Tap(int slot)
    {
        Press(slot);
        Release(slot);
    }

    /// <summary>
    /// Sends the long press without a release, so the attack key stays held for the rest of the
    /// test.
    /// </summary>
    private static void HoldAttack()
    {
        Press(Attack);
        BattleManager.Instance.FreeSkill(SKILL_SLOT.Normal, InputStatus.LongPress, 0);
    }

    private static void Press(int slot) => BattleManager.Instance.FreeSkill((SKILL_SLOT)slot, InputStatus.Down, 0);
    private static void Release(int slot) => BattleManager.Instance.FreeSkill((SKILL_SLOT)slot, InputStatus.Up, 0);

    /// <summary>Runs the given number of steps and records which timelines the hero plays.</summary>
    private void Run(int steps)
    {
        for (int step = 0; step < steps; step++)
        {
            // Checked before each step and once more after the last, so a cast started between two
            // calls of Run is seen too. Comparing with the last entry merges a timeline that lasts
            // many steps, but also two casts of it in a row.
            if (Hero.SkillController.GetSkillActionName() is { Length: > 0 } name && name != _playedTimelines.LastOrDefault())
                _playedTimelines.Add(name);
            _arena.RunSteps();
        }
        if (Hero.SkillController.GetSkillActionName() is { Length: > 0 } last && last != _playedTimelines.LastOrDefault())
            _playedTimelines.Add(last);
    }
}
