/*
 * Plays short battles in an arena and compares what happened with expected timeline names and
 * battle effect ids. A test first calls StartBattle, which creates the arena that everything else
 * uses, then places monsters, sends button commands or frees a monster skill, and advances the
 * arena step by step. Hits arrive through event listeners in one shared list, whoever the recorded
 * victim is. Timelines get into the other list only while StepAndRecordTimelines does the
 * stepping, so steps run directly on the arena leave no names there. Both lists keep growing
 * during a test unless it clears them.
 */
using Newtonsoft.Json.Linq;

namespace Frameward.Game.Tests.Battle.Skills;

/// <summary>Casts the sample game's skills by pressing their buttons, and checks which timelines are played and which hits occur.</summary>
public sealed class SampleGameSkillTests
{
    private const int BarklingMonsterId = 1001, PuffcapMonsterId = 1002, TuskerMonsterId = 1004, ElderMonsterId = 1006, WardenMonsterId = 1101,
        CaptainMonsterId = 1402;
    /// <summary>
    /// Number of steps between press and release. In slot 4 of Blade, 2 steps lead to Blade_Flame
    /// and 30 steps to Blade_FlameFull.
    /// </summary>
    private const int TapSteps = 2, HoldSteps = 30;

    /// <summary>
    /// Names in the order of their start; direct repeats are recorded once.
    /// </summary>
    private readonly List<string> _playedTimelines = [];
    /// <summary>
    /// One entry for each hurt event of a recorded unit, in order and with repeats.
    /// </summary>
    private readonly List<int> _battleEffectIds = [];
    private Arena _arena = null!;

    /// <summary>
    /// Reads the current arena each time, so it stays right when a test starts a second battle.
    /// </summary>
    private BattleHero Hero => _arena.Hero;

    [Theory]
    [InlineData("Blade", 1, TapSteps, 4, "Blade_Rush Blade_RushCross", "10201 10202")]
    [InlineData("Blade", 2, TapSteps, 1.5f, "Blade_Whirl", "10301")]
    [InlineData("Blade", 3, TapSteps, 1.5f, "Blade_Rise Blade_RiseTop", "10402 10401 10403")]
    [InlineData("Blade", 4, TapSteps, 2, "Blade_FlameCharge Blade_Flame", "10501")]
    [InlineData("Blade", 4, HoldSteps, 2, "Blade_FlameCharge Blade_FlameFull", "10503")]
    [InlineData("Lamplighter", 1, TapSteps, 6, "Lamp_Fireflies", "20201")]
    [InlineData("Lamplighter", 2, TapSteps, 1.7f, "Lamp_Ward", "20302")]
    [InlineData("Lamplighter", 3, TapSteps, 4.5f, "Lamp_FrostSing Lamp_Frost", "20401")]
    [InlineData("Lamplighter", 4, TapSteps, 4, "Lamp_Call", "20501 20502")]
    public void SkillHasExpectedTimelinesAndHits(string hero, int slot, int stepsHeld, float distance, string timelines, string hits)
    {
        StartBattle(hero);
        CreateDummy(BarklingMonsterId, distance);
        PressAndReleaseSlot(slot, stepsHeld);
        StepAndRecordTimelines(Hero, 90);

        Assert.Equal(timelines, string.Join(' ', _playedTimelines));
        // Except leaves the expected ids that never occurred. Additional hits, repeats and a
        // different order are accepted.
        Assert.Empty(hits.Split(' ').Select(int.Parse).Except(_battleEffectIds));
        Assert.Equal(ACTION_STATE.Idle, Hero.GetCurActionStateId());
        Assert.Empty(_arena.Errors);
    }

    /// <summary>The player presses another button again and again, from the given frame of the skill on.</summary>
    [Theory]
    [InlineData(1, 0, 0)]
    [InlineData(1, 2, 0)]
    [InlineData(1, 8, 13)]
    [InlineData(3, 0, 0)]
    [InlineData(3, 2, 0)]
    [InlineData(3, 8, 11)]
    [InlineData(4, 0, 0)]
    [InlineData(4, 2, 0)]
    [InlineData(4, 8, 9)]
    public void FollowUpDoesNotPreventHits(int slot, int nextSlot, int firstFrame)
    {
        // The undisturbed cast is the yardstick. It must have hits, as two empty strings would be
        // equal and prove nothing.
        var expectedHits = CastAndCountHits(null);
        Assert.NotEmpty(expectedHits);
        Assert.Equal(expectedHits, CastAndCountHits(nextSlot));

        string CastAndCountHits(int? pressedSlot)
        {
            // This runs twice within one test, so the previous battle and its hits have to go
            // first.
            BattleManager.Instance.ClearBattle();
            _battleEffectIds.Clear();
            StartBattle("Lamplighter");
            CreateDummy(BarklingMonsterId, 4.5f);
            PressAndReleaseSlot(slot, TapSteps);
            for (int step = 0; step < 90; step++)
            {
                // Presses in every step in which the skill is in its Free step and has reached the
                // given frame. Without a pressed slot the pattern does not match, which gives the
                // undisturbed cast.
                if (pressedSlot is { } next && Hero.SkillController is { Step: SKILL_STEP.Free } control && control.m_CurLogicFrame >= firstFrame)
                    PressAndReleaseSlot(next, 0);
                _arena.RunSteps();
            }
            // Keeps the hits of the tested skill and drops those of the follow-up. For slot 3 the
            // group is 204, so 20401 / 100 = 204 stays, while 20201 / 100 = 202 is dropped.
            return string.Join(' ', _battleEffectIds.Where(id => id / 100 == 201 + slot));
        }
    }

    [Fact]
    public void VortexDamagesBossButDoesNotMoveIt()
    {
        StartBattle("Lamplighter");
        var boss = CreateDummy(WardenMonsterId, 4.5f);
        var place = boss.GetPosition();
        PressAndReleaseSlot(4, TapSteps);
        _arena.RunSteps(60);
        // Both ids must be present, because a boss that was missed would not have moved either.
        Assert.Equal((place, true, true), (boss.GetPosition(), _battleEffectIds.Contains(20501), _battleEffectIds.Contains(20502)));
    }

    /// <summary>
    /// Heroes can run out of the Captain's whirl. It pulls them for two seconds, even if he stands close to a wall or is being attacked, and ends when he dies.
    /// </summary>
    [Theory]
    [InlineData(3f, "", "32201 32201 32202")]
    [InlineData(1f, "", "32201 32201 32202")]
    [InlineData(3f, "hero runs", "")]
    [InlineData(3f, "captain dies", "32201")]
    [InlineData(3f, "hero attacks", "32201 32201 32202")]
    public void WhirlHitsOnlyHeroesWhoStay(float captainX, string action, string hits)
    {
        StartBattle("Blade");
        // The hero starts 0.8 in front of the Captain, so at x = 0.2 in the case close to the
        // wall.
        Hero.SetPosition(new FVector3(captainX - 0.8f, 0, 0), true);
        TestHit.SetMaxAndCurrentHp(Hero, 100_000);
        // CreateDummy would also record the hits that the Captain takes, and these would mix with
        // the expected hits on the hero.
        var captain = _arena.CreateMonster(CaptainMonsterId, captainX);
        _arena.RunStepsUntil(() => captain.GetCurActionStateId() == ACTION_STATE.Idle);
        RecordHits(Hero);
        captain.FreeSkillBySkillId(32200, 0, null);
        _arena.RunSteps(20);
        // Degree counts thousandths of a degree, so this is 90 degrees. One command is enough for
        // the whole run.
        if (action == "hero runs")
            _arena.SendCommand(0, new MoveFrame { Degree = 90_000, IsRun = true });
        for (int step = 0; step < 30; step++)
        {
            // A blow in each of these 30 steps tries to break the whirl; it deals little damage
            // but has a high HardValue.
            if (action == "hero attacks")
                new TestHit(1, (BATTLE_EFFECT_ATTR_TYPE.HardValue, 800)).Apply(Hero, captain);
            _arena.RunSteps();
        }
        // The Captain dies after 20 + 30 = 50 steps, between the first hit and the second. The
        // remaining 80 steps show that no other hit follows.
        if (action == "captain dies")
            captain.ForceKill();
        _arena.RunSteps(80);
        Assert.Equal(hits, string.Join(' ', _battleEffectIds));
    }

    [Theory]
    [InlineData("Lamplighter", 3, "Lamp_FrostSing Lamp_Frost")]
    [InlineData("Blade", 4, "Blade_FlameCharge Blade_FlameFull")]
    public void AiDoesNotInterruptSkillWhileButtonIsHeld(string hero, int slot, string timelines)
    {
        StartBattle(hero);
        CreateDummy(BarklingMonsterId, 1.5f);
        // The AI is switched on before the press, so it could act during all 30 steps of holding.
        _arena.SendCommand(0, new ToggleAIFrame { IsToggle = true });
        PressAndReleaseSlot(slot, HoldSteps);
        StepAndRecordTimelines(Hero, 5);
        // Only the first two names count, since the AI may start something else once the button is
        // released.
        Assert.Equal(timelines, string.Join(' ', _playedTimelines.Take(2)));
    }

    [Fact]
    public void AwakeningSkillCanFollowFlameSkill()
    {
        StartBattle("Blade");
        CreateDummy(WardenMonsterId, 3);
        PressAndReleaseSlot(4, TapSteps);
        StepAndRecordTimelines(Hero, 30);
        // The same button is pressed again 30 steps after its release, and this time it has to
        // lead to Blade_Daybreak.
        PressAndReleaseSlot(4, TapSteps);
        StepAndRecordTimelines(Hero, 90);
        Assert.Equal("Blade_Daybreak", _playedTimelines[^1]);
        Assert.Contains(10702, _battleEffectIds);
    }

    [Theory]
    [InlineData("Blade")]
    [InlineData("Lamplighter")]
    public void PressDuringAttackContinuesCombo(string hero)
    {
        StartBattle(hero);
        // Each round sends the third press one step later than the round before, which covers
        // delays of 0 to 9 steps after the second attack was seen.
        for (int step = 0; step < 10; step++)
        {
            _playedTimelines.Clear();
            PressAndReleaseSlot(0, TapSteps);
            PressAndReleaseSlot(0, 0);
            // Stepping singly stops right at the start of the second attack, so that the delay
            // below is counted from there. If it never starts, the wait ends after 30 steps and
            // the count fails.
            for (int waited = 0; _playedTimelines.Count < 2 && waited < 30; waited++)
                StepAndRecordTimelines(Hero, 1);
            StepAndRecordTimelines(Hero, step);
            PressAndReleaseSlot(0, 0);
            // These steps let the combo run out, so the next round begins with a first attack
            // again.
            StepAndRecordTimelines(Hero, 60);
            Assert.Equal((step, 3), (step, _playedTimelines.Count));
        }
    }

    /// <summary>
    /// A dodge after 4 steps is too early and the cleave goes on; after 17 steps it is parried and
    /// the Warden changes to Warden_Parried.
    /// </summary>
    [Theory]
    [InlineData(4, "Warden_Cleave")]
    [InlineData(17, "Warden_Cleave Warden_Parried")]
    public void DodgeParriesWardenCleaveOnlyInParryWindow(int step, string timelines)
    {
        StartBattle("Blade");
        var warden = CreateDummy(WardenMonsterId, 3);
        warden.FreeSkillBySkillId(31100, 0, null);
        StepAndRecordTimelines(warden, step);
        _arena.SendCommand(0, new FreeSkillFrame { SkillSlotId = 8, Action = FREE_SKILL_ACTION.Press });
        StepAndRecordTimelines(warden, 30);
        Assert.Equal(timelines, string.Join(' ', _playedTimelines));
    }

    [Fact]
    public void HeroSeesWhenDodgeWouldParryWardenCleave()
    {
        const int courageBuffId = 1025, openingBuffId = 1031;
        StartBattle("Blade");
        var warden = CreateDummy(WardenMonsterId, 3);
        BuffControl.TryAddBuff(courageBuffId, 0, 0, Hero, Hero, false, null);
        warden.FreeSkillBySkillId(31100, 0, null);
        // The opening is still missing after 10 steps and present after 17, the step at which the
        // parry succeeds in DodgeParriesWardenCleaveOnlyInParryWindow.
        _arena.RunSteps(10);
        Assert.False(Hero.BuffController.IsExitIdBuff(openingBuffId));
        _arena.RunSteps(7);
        Assert.True(Hero.BuffController.IsExitIdBuff(openingBuffId));
        Assert.True(Hero.BuffController.IsExitIdBuff(courageBuffId));
        // Moving the hero during the window must take the opening buff away again.
        Hero.SetPosition(Hero.GetPosition() with { x = 10_000 }, true);
        _arena.RunSteps(2);
        Assert.False(Hero.BuffController.IsExitIdBuff(openingBuffId));
    }

    /// <summary>The hero runs along the z axis when it starts the dash.</summary>
    [Theory]
    [InlineData(0)]
    [InlineData(180)]
    public void DashOfRunningHeroReachesTarget(int moveDirection)
    {
        StartBattle("Blade");
        var target = CreateDummy(BarklingMonsterId, 4);
        _arena.SendCommand(0, new MoveFrame { Degree = moveDirection * 1000, IsRun = true });
        _arena.RunSteps(3);
        // The position is relative to where the hero has run to by now. The target is 3 ahead on
        // the x axis and 1 further in the running direction, so the dash has to leave the line of
        // the run.
        target.SetPosition(Hero.GetPosition() + new FVector3(3f, 0, moveDirection == 0 ? 1 : -1), true);
        PressAndReleaseSlot(1, TapSteps);
        StepAndRecordTimelines(Hero, 25);
        Assert.Contains(10201, _battleEffectIds);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void DashDoesNotMoveHeroWhoHasAlreadyReachedTarget(bool isOtherUnitDying)
    {
        new SceneObject("Application").Add<TestScriptHost>();
        StartBattle("Blade");
        CreateDummy(BarklingMonsterId, 1);
        // This unit is far behind the target. Its death must not make the dash leave the target
        // already reached.
        var other = CreateDummy(BarklingMonsterId, 12);
        var start = Hero.GetPosition();
        // The five steps get the dash under way before the other unit dies.
        PressAndReleaseSlot(1, 5);
        if (isOtherUnitDying)
            other.ForceKill();
        // The position is compared as soon as the second timeline starts, so it shows what the
        // dash itself did.
        Assert.True(_arena.RunStepsUntil(() => Hero.SkillController.GetSkillActionName() == "Blade_RushCross"));
        Assert.Equal(start, Hero.GetPosition());
    }

    [Fact]
    public void DashContinuesToNextEnemyWhenTargetDies()
    {
        new SceneObject("Application").Add<TestScriptHost>();
        StartBattle("Blade");
        BattleMonster target = CreateDummy(BarklingMonsterId, 1), next = CreateDummy(BarklingMonsterId, 3);
        // The second enemy also stands 1 aside on the z axis, so continuing straight ahead does
        // not lead exactly to it.
        next.SetPosition(next.GetPosition() + new FVector3(0, 0, 1f), true);
        PressAndReleaseSlot(1, 5);
        target.ForceKill();
        Assert.True(_arena.RunStepsUntil(() => Hero.SkillController.GetSkillActionName() == "Blade_RushCross"));
        Assert.InRange(Hero.GetPosition().Distance2D(next.GetPosition()), 0, 20_000);
    }

    /// <summary>
    /// The distances lie on both sides of each border. The puffcap misses at 2.3 and 6.1 but hits
    /// at 2.7 and 5.7, so its area has an inner border as well. The grab of the Elder reaches 1.5
    /// but not 4.
    /// </summary>
    [Theory]
    [InlineData(ElderMonsterId, 30610, 1.5f, "30611 30612")]
    [InlineData(ElderMonsterId, 30610, 4, "")]
    [InlineData(PuffcapMonsterId, 30210, 2.3f, "")]
    [InlineData(PuffcapMonsterId, 30210, 2.7f, "30211")]
    [InlineData(PuffcapMonsterId, 30210, 5.7f, "30211")]
    [InlineData(PuffcapMonsterId, 30210, 6.1f, "")]
    public void AttackHitsOnlyInsideWarningArea(int kind, int skill, float distance, string hits)
    {
        StartBattle("Blade");
        var monster = CreateDummy(kind, distance);
        RecordHits(Hero);
        monster.FreeSkillBySkillId(skill, 0, null);
        StepAndRecordTimelines(monster, 140);
        // The hero must also be Idle at the end, so 140 steps have to suffice for the attack and
        // his recovery.
        Assert.Equal((hits, ACTION_STATE.Idle), (string.Join(' ', _battleEffectIds), Hero.GetCurActionStateId()));
    }

    /// <summary>The tutorial pauses when the hero stands in the red area of the grenade. The script of the puffcap then ends.</summary>
    [Theory]
    [InlineData(2.8f, false)]
    [InlineData(3.1f, true)]
    [InlineData(5.3f, true)]
    [InlineData(5.6f, false)]
    public void TutorialWarnsHeroOnlyInWarningAreaOfGrenade(float distance, bool isWarned)
    {
        const int tutorialPuffcapId = 1007;
        new SceneObject("Application").Add<TestScriptHost>();
        StartBattle("Blade");
        var puffcap = CreateDummy(tutorialPuffcapId, distance);
        // There must be exactly one script at the start, otherwise its absence below would look
        // like a warning.
        Assert.Single(puffcap.PandoraController.GetAllPandoraScripts());
        puffcap.FreeSkillBySkillId(30210, 0, null);
        _arena.RunSteps(40);
        // The hero counts as warned when no living script is left, whether it ended or was removed
        // from the list. The warned distances, 3.1 to 5.3, lie inside those where the same skill
        // hits, 2.7 to 5.7.
        Assert.Equal(isWarned, !puffcap.PandoraController.GetAllPandoraScripts().Exists(static script => script.IsAlive));
    }

    /// <summary>The tutorial only continues after this warning. The puffcap stands at the end of the room, and the hero in front of it.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(1.8f)]
    [InlineData(2.8f)]
    public void CorneredTutorialPuffcapWarnsWaitingHero(float distance)
    {
        const int tutorialPuffcapId = 1007;
        new SceneObject("Application").Add<TestScriptHost>();
        StartBattle("Blade");
        // The AI stays enabled because the puffcap has to choose its attack by itself; no skill is
        // freed here.
        var puffcap = _arena.CreateMonster(tutorialPuffcapId, 29.5f, isAiEnabled: true);
        Hero.ForceSetPosition(puffcap.GetPosition() - new FVector3(distance, 0, 0), true);
        Assert.True(_arena.RunStepsUntil(() => !puffcap.PandoraController.GetAllPandoraScripts().Exists(static script => script.IsAlive), 400));
    }

    [Fact]
    public void ElderStumblesIfHeroDodgesGrab()
    {
        const int MirageBuffId = 1027;
        StartBattle("Blade");
        // At 1.5 the grab hits a hero without the buff, as AttackHitsOnlyInsideWarningArea shows,
        // so the stumble here is due to the buff and not to the distance.
        var elder = CreateDummy(ElderMonsterId, 1.5f);
        BuffControl.TryAddBuff(MirageBuffId, 0, 0, Hero, Hero, false, null);
        elder.FreeSkillBySkillId(30610, 0, null);
        StepAndRecordTimelines(elder, 140);
        Assert.Equal("Elder_Throw Elder_Stumble", string.Join(' ', _playedTimelines));
    }

    /// <summary>The opening after a parry or a missed grab must not end with the first blow.</summary>
    [Theory]
    [InlineData(WardenMonsterId, 31100, "Warden_Parried", 50)]
    [InlineData(ElderMonsterId, 30610, "Elder_Stumble", 18)]
    public void HitsDoNotEndStaggerOfBoss(int kind, int skill, string timeline, int steps)
    {
        StartBattle("Blade");
        var boss = CreateDummy(kind, 3);
        boss.FreeSkillBySkillId(skill, 0, null);
        StepAndRecordTimelines(boss, 17);
        // Each boss is staggered in its own way: the Warden by a dodge 17 steps into the cleave,
        // the Elder by a grab that misses because the hero moves from 3 to 6 units away.
        if (kind == WardenMonsterId)
            _arena.SendCommand(0, new FreeSkillFrame { SkillSlotId = 8, Action = FREE_SKILL_ACTION.Press });
        else
            Hero.SetPosition(Hero.GetPosition() + new FVector3(-3f, 0, 0), true);
        Assert.True(_arena.RunStepsUntil(() => boss.SkillController.GetSkillActionName() == timeline));
        for (int i = 0; i < steps; i++)
        {
            _arena.RunSteps();
            // One blow follows every step, and the name is checked right after it, so the first
            // blow that ends the stagger is the one that fails.
            new TestHit(1, (BATTLE_EFFECT_ATTR_TYPE.HardValue, 800)).Apply(Hero, boss);
            Assert.Equal(timeline, boss.SkillController.GetSkillActionName());
        }
    }

    [Theory]
    [InlineData(WardenMonsterId, 31200, 2.5f, ACTION_STATE.Float)]
    [InlineData(WardenMonsterId, 31300, 3, ACTION_STATE.Fall)]
    [InlineData(TuskerMonsterId, 30400, 5, ACTION_STATE.Fall)]
    public void HeavyMonsterAttackInterruptsAttackingHero(int kind, int skill, float distance, ACTION_STATE expected)
    {
        StartBattle("Blade");
        var monster = CreateDummy(kind, distance);
        bool wasAttacking = false, wasHit = false;
        // The skill state is read inside the event, at the moment of the hit. After the step it
        // would be too late, because the hit is expected to end the attack.
        Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnHurted, (_, _) => (wasAttacking, wasHit) = (Hero.SkillController.IsInSkillState(), true));
        monster.FreeSkillBySkillId(skill, 0, null);
        for (int i = 0; i < 120 && !wasHit; i++)
        {
            // Starts a new attack whenever the last one is over, so that the hero is attacking
            // when the blow lands.
            if (!Hero.SkillController.IsInSkillState())
                Hero.FreeSkillBySlotId(0, 0, null);
            _arena.RunSteps();
        }
        Assert.Equal((true, expected), (wasAttacking, Hero.GetCurActionStateId()));
    }

    /// <summary>The first hit of the skill is meant for targets on the ground, but also reaches a target that flies low.</summary>
    [Fact]
    public void RisingCutLaunchesTargetThatFliesLow()
    {
        StartBattle("Blade");
        var dummy = CreateDummy(BarklingMonsterId, 1.5f);
        TestHit.CreateLaunchHit(1, 5000).Apply(Hero, dummy);
        // Four steps after the launch the target is off the ground but still low.
        _arena.RunSteps(4);
        PressAndReleaseSlot(3, TapSteps);
        // Rising above 1 shows that the cut has launched the target, and the effect id below that
        // its first hit took part.
        Assert.True(_arena.RunStepsUntil(() => dummy.GetPosition().fy > 1, 40));
        Assert.Contains(10402, _battleEffectIds); // the first hit
    }

    [Theory]
    [InlineData(BUFF_TYPE.Stun)]
    [InlineData(BUFF_TYPE.Stone)]
    public void HitThatTriggersLastStandCannotStunHero(BUFF_TYPE buff)
    {
        StartBattle("Blade");
        var monster = CreateDummy(BarklingMonsterId, 1.5f);
        // With 1000 as maximum, the hero has 150 and each hit is for 100. The first hit leaves him
        // close to death, and the next one would kill him if the last stand did not start.
        Hero.Attr.SetHp(Hero.Attr.GetMaxHp() * 15 / 100);
        var hit = new TestHit(Hero.Attr.GetMaxHp() * 10 / 100) { EffectAttributes = { buffIds = [1000 + (int)buff] } };
        hit.Apply(monster, Hero);
        // The hits go on in each of 60 steps, so both the buff and the damage are tried throughout
        // the skill.
        for (int i = 0; i < 60; i++)
        {
            hit.Apply(monster, Hero);
            StepAndRecordTimelines(Hero, 1);
        }
        // A stun that broke the skill, or any other skill after it, would change this list or the
        // state below.
        Assert.Equal("Blade_Daybreak", string.Join(' ', _playedTimelines));
        Assert.True(Hero.SkillController.IsInSkillAction() && Hero.IsAlive());
    }

    [Fact]
    public void MonsterAttackBoxesMatchWarningEffects()
    {
        StartBattle("Blade");
        int warned = 0;
        foreach (var row in DataManager.GetContainer<SkillsConfig>().GetDatas().Values.Where(row => row.id is >= 30000 and < 40000))
        {
            var elements = RecordFile.Read<SkillActionDataBase>(ReadContentFile($"Config/SkillAction/{row.skillActon}.json")).elementList;
            // The key of each box is its frame. Boxes that aim at a tag list are left out, and a
            // skill without other boxes needs no warning.
            var boxes = elements.OfType<SkillActionAttackBoxItem>().SelectMany(element => element.attackBoxes)
                .Where(box => box.Value.targetType != AttackBoxTargetType.TagList).ToList();
            if (boxes.Count == 0)
                continue;
            var warnings = elements.OfType<SkillActionEffectItem>().Where(effect => effect.path!.StartsWith("Warn/")).ToList();
            Assert.True(warnings.Count == 1, $"{row.skillActon} has {warnings.Count} effects from Warn/, expected exactly 1");
            var warning = warnings[0];
            var mark = JObject.Parse(ReadContentFile($"Effect/{warning.path}.effect.json"))["parts"]![0]!;
            float size = (float)mark["mark"]![0]!, x = warning.position[0];
            // A mark with a width is a strip that starts at x; one without is centred on x with
            // size as radius. With x = 3 and size = 2, the strip covers 3 to 5 and the other mark
            // 1 to 5 with a depth of 4.
            var (near, far, depth) = mark["width"] is { } width ? (x, x + size, (float)width[0]!) : (x - size, x + size, 2 * size);
            // Only a move that starts with the warning or later shifts the boxes relative to it.
            // SingleOrDefault throws if there are two such moves.
            var dash = elements.OfType<SkillActionPropModifyItem>().SingleOrDefault(move => move.startFrame >= warning.startFrame);
            // The distance grows evenly and stays constant outside the move. With propValue 4 from
            // frame 10 to 20, it is 0 at frame 10, 2 at frame 15 and 4 from frame 20 on.
            float GetDashDistance(int frame) =>
                dash == null ? 0 : dash.propValue * Math.Clamp((frame - dash.startFrame) / (float)(dash.endFrame - dash.startFrame), 0, 1);

            Assert.True(boxes.Min(box => box.Key) - warning.startFrame > 12,
                $"{row.skillActon}: the first attack box is {boxes.Min(box => box.Key) - warning.startFrame} frames after the warning, expected at least 13");
            // A positive excess means that the boxes reach beyond the mark, which is hardly
            // tolerated, while they may fall short by up to 0.25. If the mark begins at 1 and the
            // boxes at 1.2, the excess is -0.2 and passes; boxes that begin at 0.9 give 0.1 and
            // fail.
            AssertExcess("behind", near - boxes.Min(box => GetDashDistance(box.Key) + box.Value.Offset[0] - box.Value.Size[0] / 2), -0.25f, 0.01f);
            AssertExcess("ahead", boxes.Max(box => GetDashDistance(box.Key) + box.Value.Offset[0] + box.Value.Size[0] / 2) - far, -0.25f, 0.01f);
            // In depth the limits scale with the mark: for a depth of 4, the boxes may be 0.4
            // smaller or 0.04 larger.
            AssertExcess("in depth", boxes.Max(box => box.Value.Size[2]) - depth, -0.1f * depth, 0.01f * depth);

            void AssertExcess(string side, float excess, float minExcess, float maxExcess) => Assert.True(excess >= minExcess && excess <= maxExcess,
                $"{row.skillActon}: the attack boxes are {MathF.Abs(excess):0.00} {(excess > 0 ? "larger" : "smaller")} than {warning.path} ({side})");
            warned++;
        }
        // Without this, the test would pass if the filters above skipped all skills.
        Assert.True(warned > 10);
    }

    [Fact]
    public void BondOfWardEndsWithWisp()
    {
        const int BondBuffId = 1029;
        StartBattle("Lamplighter");
        // The wisp has to be called before the ward, since the ward's damage target is the unit
        // killed below.
        PressAndReleaseSlot(4, 45);
        PressAndReleaseSlot(2, 30);
        ((BattleActor)Hero.BuffController.GetDamageJumpTarget()!).ForceKill();
        var attacker = CreateDummy(BarklingMonsterId, 4);
        new TestHit(100).Apply(attacker, Hero);
        _arena.RunSteps();
        Assert.False(Hero.BuffController.IsExitIdBuff(BondBuffId)); // otherwise, only half of the damage would reach the hero
    }

    private static string ReadContentFile(string path) => File.ReadAllText($"{ContentPackage.FindContentSourceFolder()}/{path}");

    /// <summary>
    /// The 30 steps let the battle get going before a test gives commands. Hits and timelines
    /// recorded earlier are kept.
    /// </summary>
    private void StartBattle(string hero)
    {
        _arena = new Arena(new ArenaSetup { Heroes = [hero] });
        _arena.RunSteps(30);
    }

    /// <summary>
    /// The distance is measured along the x axis from where the hero is now. High health keeps the
    /// monster alive through the hits, and waiting for Idle ensures that it can be given a skill
    /// right away.
    /// </summary>
    private BattleMonster CreateDummy(int kind, float distance)
    {
        var monster = _arena.CreateMonster(kind, Hero.GetPosition().fx + distance);
        TestHit.SetMaxAndCurrentHp(monster, 100_000);
        _arena.RunStepsUntil(() => monster.GetCurActionStateId() == ACTION_STATE.Idle);
        RecordHits(monster);
        return monster;
    }

    /// <summary>
    /// Adds a listener on each call, so recording the same unit twice would enter its hits twice.
    /// </summary>
    private void RecordHits(BattleActor victim) =>
        victim.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnHurted, (_, args) => _battleEffectIds.Add(args[0].As<AttackInfo>()!.BattleEffectId));

    /// <summary>
    /// With 0 steps, press and release are sent without a step between them. No step follows the
    /// release, so the caller has to continue the battle.
    /// </summary>
    private void PressAndReleaseSlot(int slot, int steps)
    {
        _arena.SendCommand(0, new FreeSkillFrame { SkillSlotId = slot, Action = FREE_SKILL_ACTION.Press });
        StepAndRecordTimelines(Hero, steps);
        _arena.SendCommand(0, new FreeSkillFrame { SkillSlotId = slot, Action = FREE_SKILL_ACTION.Up });
    }

    /// <summary>
    /// A name is added when it differs from the last one in the list, whoever cast it. The sequence
    /// A, A, B, A becomes A, B, A, so casting one timeline twice in a row counts once. Steps
    /// without a skill add nothing.
    /// </summary>
    private void StepAndRecordTimelines(BattleActor caster, int steps)
    {
        for (int step = 0; step < steps; step++)
        {
            _arena.RunSteps();
            if (caster.SkillController.GetSkillActionName() is { Length: > 0 } name && name != _playedTimelines.LastOrDefault())
                _playedTimelines.Add(name);
        }
    }
}
