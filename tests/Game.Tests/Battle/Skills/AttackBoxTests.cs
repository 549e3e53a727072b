/*
 * Checks which units an attack box on a skill timeline selects, and what a selected unit then goes
 * through: damage, healing, tagging, a grab or a dodge. A typical test registers a timeline built
 * from box JSON together with a skill that plays it, places dummies, presses the slot and steps to
 * the frame of a box. It then reads the controller's hurt list, hit points or recorded events.
 * Listeners are added before the slot is pressed, because a box in frame 0 acts at once. The range
 * and pool tests cast nothing and question the skill or the factory directly.
 */
using static Frameward.Game.Tests.Battle.Skills.SkillTestBattle;

namespace Frameward.Game.Tests.Battle.Skills;

public sealed class AttackBoxTests
{
    /// <summary>
    /// xUnit constructs the class anew for each test case, so units, listeners and logged errors of
    /// one data row do not reach the next.
    /// </summary>
    private readonly SkillTestBattle _battle = new();

    /// <summary>Dummies 0, 2 and 3 are in front of the hero. Dummy 1 is behind the hero, and dummy 4 is beside the attack box.</summary>
    [Theory]
    [InlineData("", false, new[] { 0, 2, 3 })]
    [InlineData("", true, new[] { 1 })]
    [InlineData("attackNum: 2, sortType: 'PlaneDistanceNearToFar'", false, new[] { 3, 2 })]
    [InlineData("attackNum: 1, sortType: 'HpLowToHigh'", false, new[] { 0 })]
    [InlineData("targetType: 'Hero'", false, new int[0])]
    [InlineData("isSubCheck: true, subCheckRange: 40000", false, new[] { 0, 2, 3, 4 })]
    public void AttackBoxHitsOnlyMatchingTargets(string rules, bool facesLeft, int[] expected)
    {
        _battle.AddTimeline("T", 5, 5, CreateAttackBoxJson(0, rules)).AddSkill(A, timeline: "T");
        // The expected values are indexes into this array, so its order matters. Sorting by
        // distance gives { 3, 2 } because x 7 is nearer than x 8. No dummy is wounded, so the HP
        // sort is a tie that goes to index 0. A sub-check range of 40000 is 4 units: dummy 4 is
        // 3.5 away from dummy 2 and is added, while dummy 1 is 5 away from dummy 3 and stays out.
        BattleUnit[] dummies = [_battle.CreateDummy(14), _battle.CreateDummy(2), _battle.CreateDummy(8), _battle.CreateDummy(7), _battle.CreateDummy(8, 3.5f)];
        int misses = 0;
        _battle.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.AttackBoxHitEmpty, (_, _) => misses++);
        // The hero starts out facing towards higher x. The turn comes before the cast because the
        // box in frame 0 uses the facing of that moment.
        if (facesLeft)
            _battle.Hero.ChangeFaceDirection();
        _battle.PressSlot(_battle.CreateSlot(A));
        _battle.StepToFrame(0);

        // This compares sequences, so the order of the hits is checked along with the selection.
        Assert.Equal(expected, _battle.SkillController.m_HurtTargetList.Select(unit => Array.IndexOf(dummies, unit)));
        // A box without a target reports this once, and a box with targets does not report it.
        Assert.Equal(expected.Length == 0 ? 1 : 0, misses);
    }

    /// <summary>The area heal also reaches the allies around each healed ally, but it must heal each ally only once.</summary>
    [Fact]
    public void AreaHealHitsEachAllyOnce()
    {
        const int Heal = 20301;
        // The allies stand within 2 units of each other and the sub-check reaches 4, so the area
        // around one healed ally also covers the others. Without a check for duplicates, the same
        // unit would be healed again from each neighbour.
        _battle.AddTimeline("T", 5, 5, CreateAttackBoxJson(0, $"EffectID: {Heal}, isSubCheck: true, subCheckRange: 40000")).AddSkill(A, timeline: "T");
        foreach (float x in (float[])[6, 7, 8])
            _battle.CreateDummy(x).SetCamp(_battle.Hero.Camp);
        var healed = new List<int>();
        _battle.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaNotDamageAttackHit, (_, args) => healed.Add(args[0].Int));
        _battle.PressSlot(_battle.CreateSlot(A));
        _battle.StepToFrame(0);

        // The three allies and the hero himself make four. The count alone could hide one unit
        // healed twice and another missed, so the entity indexes must also differ.
        Assert.Equal(4, healed.Count);
        Assert.Distinct(healed);
    }

    /// <summary>The group of a healing box must not heal an invulnerable ally in each frame.</summary>
    [Fact]
    public void HealingGroupHealsInvulnerableAllyOnce()
    {
        const string Heal = "EffectID: 20301, isGroup: true, GroupId: 7";
        // Both boxes share group 7, so a heal in frame 0 has to use up the group for frame 1
        // although the ally cannot be hit.
        _battle.AddTimeline("T", 5, 5, $"{CreateAttackBoxJson(0, Heal)}, {CreateAttackBoxJson(1, Heal)}").AddSkill(A, timeline: "T");
        var ally = _battle.CreateDummy(6);
        ally.SetCamp(_battle.Hero.Camp);
        ally.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BeHit, false);
        int heals = 0;
        // The healing box can also reach the hero, so the listener counts just the events that
        // carry the ally's entity index.
        _battle.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaNotDamageAttackHit, (_, args) => heals += args[0].Int == ally.EntityIndex ? 1 : 0);
        _battle.PressSlot(_battle.CreateSlot(A));
        _battle.StepToFrame(1);
        Assert.Equal(1, heals);
    }

    /// <summary>A dodged hit uses up the hitbox group, but grabs do not count the unit. Later healing does not reset the number of hits.</summary>
    [Fact]
    public void DodgedHitIsNotCounted()
    {
        const string Group = "isGroup: true, GroupId: 7";
        // Frames 0 and 1 share a group and test the dodge. The box in frame 2 is outside the group
        // and heals, which must leave the hit count of the earlier boxes alone.
        _battle.AddTimeline("T", 5, 5, $"{CreateAttackBoxJson(0, Group)}, {CreateAttackBoxJson(1, Group)}, {CreateAttackBoxJson(2, "EffectID: 20301")}")
            .AddSkill(A, timeline: "T");
        BattleMonster dodging = _battle.CreateDummy(7), other = _battle.CreateDummy(8);
        dodging.StateController.SetDisableAbility(UNIT_ABILITY_TYPE.BeDamage, true);
        _battle.PressSlot(_battle.CreateSlot(A));
        _battle.StepToFrame(0);
        Assert.Equal([other], _battle.SkillController.m_HurtTargetList);
        // The unit can be damaged again before frame 1. Its full HP at the end therefore shows
        // that the dodged hit had used up the group, and not that the unit dodged a second time.
        dodging.StateController.SetDisableAbility(UNIT_ABILITY_TYPE.BeDamage, false);
        _battle.StepToFrame(2);
        // The count is 1 because only the other dummy was really hit. It keeps that value through
        // the empty group box in frame 1 and the heal in frame 2.
        Assert.Equal((dodging.Attr.GetMaxHp(), 1), (dodging.Attr.HP, _battle.SkillController.m_LastHurtCount));
    }

    /// <summary>The skill continues as after a hit, but a grab does not seize the unit.</summary>
    [Theory]
    [InlineData("")]
    [InlineData("{ type: 'FrameGrab', op: 'GRAB_TOPOS', GrabLevel: 9, GrabSpeed: 9, grabNum: 0, endFrame: 5 },")]
    [InlineData("{ type: 'FrameGrab', op: 'GRAB_TOPOS', GrabLevel: 9, GrabSpeed: 9, grabNum: 0, endFrame: 5, isGrabTag: true, grabTag: 'Prey' },")]
    public void DodgingUnitCountsAsHitExceptForGrabs(string grab)
    {
        // The grab text brings its own trailing comma, so the row without a grab still gives a
        // valid element list. The box in frame 2 looks for the tag set in frame 0, so it finds the
        // unit only if a dodged hit still sets tags.
        _battle.AddTimeline("T", 9, 9, $$"""
            {{CreateAttackBoxJson(0, "isSetGrabTag: true, grabTag: 'Prey', isSetTagPos: true, tagPos: 'Spot'")}},
            {{grab}} {{CreateAttackBoxJson(2, "targetType: 'TagList', attackTag: 'Prey'")}}
            """).AddSkill(A, timeline: "T");
        var dodging = _battle.CreateDummy(7);
        dodging.StateController.SetDisableAbility(UNIT_ABILITY_TYPE.BeDamage, true);
        List<EventArg[]> misses = SkillFixture.RecordEvents(_battle.Hero, BATTLE_UNIT_EVENT.AttackBoxHitEmpty),
            hits = SkillFixture.RecordEvents(dodging, BATTLE_UNIT_EVENT.OnSelectedToHit);
        _battle.PressSlot(_battle.CreateSlot(A));
        _battle.StepToFrame(3);
        // The unit is selected in frames 0 and 2, which makes two hits, and neither box reports a
        // miss.
        Assert.Equal((0, 2), (misses.Count, hits.Count));
        Assert.True(_battle.Hero.GetTagPos("Spot", out var place));
        Assert.Equal(dodging.GetPosition(), place);
        // Idle rules out two things: the unit was not seized, and the dodged hits did not put it
        // into a hurt state.
        Assert.Equal(ACTION_STATE.Idle, dodging.GetCurActionStateId());
    }

    /// <summary>The skill hits the unit twice, and the unit dodges one of these hits. The grab only takes units that were hit with the tag "Prey".</summary>
    [Theory]
    [InlineData("Prey", "Prey", 1, 1, true)]
    [InlineData("Prey", "Other", 1, 1, true)]
    [InlineData("Prey", "Other", 1, 0, false)]
    [InlineData("Other", "Prey", 0, 1, false)]
    public void DodgedHitDoesNotAffectOtherTags(string firstTag, string secondTag, int secondFrame, int dodgedHit, bool isGrabbed)
    {
        // The grab starts in frame 3, after both boxes have acted, so it judges the tags of both
        // hits together. In the last row both boxes share frame 0, which shows that tags are kept
        // apart even within one frame.
        _battle.AddTimeline("T", 9, 9, $$"""
            {{CreateAttackBoxJson(0, $"isSetGrabTag: true, grabTag: '{firstTag}'")}},
            {{CreateAttackBoxJson(secondFrame, $"isSetGrabTag: true, grabTag: '{secondTag}'")}},
            { type: 'FrameGrab', op: 'GRAB_TOPOS', GrabLevel: 9, GrabSpeed: 9, grabNum: 0, startFrame: 3, endFrame: 6, isGrabTag: true, grabTag: 'Prey' }
            """).AddSkill(A, timeline: "T");
        var unit = _battle.CreateDummy(7);
        int hits = 0;
        // The event is raised before the hit is resolved, so the listener can still decide whether
        // this hit is dodged. With dodgedHit 1, the first call compares 0 with 1 and lets the hit
        // land, and the second compares 1 with 1 and dodges. The unit then still dodges when the
        // grab starts, yet the first two rows expect a grab, so what counts is the earlier hit
        // that landed.
        unit.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnSelectedToHit,
            (_, _) => unit.StateController.SetDisableAbility(UNIT_ABILITY_TYPE.BeDamage, hits++ == dodgedHit));
        _battle.PressSlot(_battle.CreateSlot(A));
        _battle.StepToFrame(4);
        Assert.Equal((2, isGrabbed), (hits, unit.GetCurActionStateId() == ACTION_STATE.BeGrabbed));
    }

    /// <summary>
    /// A unit that cannot be hit does not use up the group, unlike a unit that dodges. The dummy is
    /// therefore missed in frame 0, hit in frame 1 and spared in frame 2.
    /// </summary>
    [Fact]
    public void AttackBoxGroupHitsUnitOncePerCast()
    {
        const string Group = "isGroup: true, GroupId: 7";
        _battle.AddTimeline("T", 5, 5, $"{CreateAttackBoxJson(0, Group)}, {CreateAttackBoxJson(1, Group)}, {CreateAttackBoxJson(2, Group)}")
            .AddSkill(A, timeline: "T");
        var dummy = _battle.CreateDummy(7);
        var slot = _battle.CreateSlot(A);

        dummy.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BeHit, false);
        _battle.PressSlot(slot);
        Assert.Equal(0, StepToFrameAndCountHits(0));
        dummy.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BeHit, true);
        // Tuple elements are evaluated from left to right, so frame 1 is played before frame 2.
        // Swapping them would break the test.
        Assert.Equal((1, 0), (StepToFrameAndCountHits(1), StepToFrameAndCountHits(2)));

        // Ten steps let the timeline of 5 frames run out. The next press is then a new cast, in
        // which the group may hit the unit again.
        _battle.Arena.RunSteps(10);
        _battle.PressSlot(slot);
        Assert.Equal(1, StepToFrameAndCountHits(0));
    }

    /// <summary>
    /// Tags are matched without regard to case: 'PREY' finds 'Prey', and 'spot' finds 'Spot'.
    /// </summary>
    [Fact]
    public void AttackBoxUsesTagsSetByEarlierBox()
    {
        string marks = CreateAttackBoxJson(0, "attackNum: 1, isSetGrabTag: true, grabTag: 'Prey', isSetTagPos: true, tagPos: 'Spot'");
        _battle.AddTimeline("T", 5, 5,
            $"{marks}, {CreateAttackBoxJson(1, "targetType: 'TagList', attackTag: 'PREY'")}, {CreateAttackBoxJson(2, "isBaseByTag: true, boxTag: 'spot'")}");
        _battle.AddSkill(A, timeline: "T");
        // With attackNum 1 and no sorting, the first box takes the dummy created first, at x 12,
        // although another stands nearer at x 7. The last box starts from the marked place at x
        // 12, so it reaches x 20 but not x 7.
        BattleUnit first = _battle.CreateDummy(12), near = _battle.CreateDummy(7), far = _battle.CreateDummy(20);
        _battle.PressSlot(_battle.CreateSlot(A));

        _battle.StepToFrame(1);
        Assert.Equal([first], _battle.SkillController.m_HurtTargetList);
        _battle.StepToFrame(2);
        Assert.Equal([first, far], _battle.SkillController.m_HurtTargetList);
        Assert.DoesNotContain(near, _battle.SkillController.m_HurtTargetList);
    }

    /// <summary>
    /// Both boxes act in the same frame, so the skill is broken while hits are still being dealt
    /// out. Neither the rest of the first box nor the second box may reach the other dummy.
    /// </summary>
    [Fact]
    public void HitThatInterruptsSkillStopsFurtherHits()
    {
        _battle.AddTimeline("T", 5, 5, $"{CreateAttackBoxJson(0)}, {CreateAttackBoxJson(0)}").AddSkill(A, timeline: "T");
        BattleMonster first = _battle.CreateDummy(7), second = _battle.CreateDummy(8);
        first.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnLuaEnterActionState, (_, args) =>
        {
            if (args[0].Int == (int)ACTION_STATE.Hurt)
                _battle.SkillController.ForceBreak();
        });
        _battle.PressSlot(_battle.CreateSlot(A));
        _battle.Arena.RunSteps(20);

        Assert.True(first.Attr.HP < first.Attr.GetMaxHp());
        Assert.Equal(second.Attr.GetMaxHp(), second.Attr.HP);
        _battle.AssertIdleWithoutErrors();
    }

    /// <summary>
    /// The skill is not cast here. Its range comes from the box in frame 3 of its timeline,
    /// mirrored by the facing that is passed in, so x 14 is in range for facing 1 and out of range
    /// for -1.
    /// </summary>
    [Theory]
    [InlineData(14, 1, true)]
    [InlineData(17, 1, false)]
    [InlineData(14, -1, false)]
    [InlineData(2, -1, true)]
    public void SkillRangeMatchesAttackBoxes(float targetX, int facing, bool expected)
    {
        var skill = _battle.AddTimeline("T", 5, 5, CreateAttackBoxJson(3)).AddSkill(A, timeline: "T").CreateSlot(A).GetAllSkills()[0];
        Assert.Equal(expected, skill.IsInSkillRange(_battle.Hero.GetPosition(), facing, _battle.CreateDummy(targetX).GetWorldHurtBox()));
    }

    [Fact]
    public void PooledAttackInfoIsReset()
    {
        var skill = _battle.AddSkill(A).CreateSlot(A).GetAllSkills()[0];
        var hit = AttackInfoFactory.TrajectoryAttack(_battle.Hero, _battle.CreateDummy(7), null, skill, DamageEffectId, 3, 4)!;
        Assert.Equal((A + 1, skill.m_HashCode, 3L), (hit.SkillId, hit.SkillHash, hit.ExtraFinalDamage));
        // Each public field of a primitive or enum type is set to 1, or true for a bool, so that a
        // field forgotten by the reset shows up below. A new field of these types is covered
        // without a change here.
        foreach (var field in typeof(AttackInfo).GetFields().Where(field => field.FieldType.IsPrimitive || field.FieldType.IsEnum))
            field.SetValue(hit, field.FieldType.IsEnum ? Enum.ToObject(field.FieldType, 1) : Convert.ChangeType(1, field.FieldType));
        AttackInfoFactory.ReleaseAttack(hit);

        // The pool must hand out the same object again, or the comparison with a new AttackInfo
        // would prove nothing about the reset.
        Assert.Same(hit, AttackInfoFactory.CreateAttackInfo());
        Assert.All(typeof(AttackInfo).GetFields(), field => Assert.Equal(field.GetValue(new AttackInfo()), field.GetValue(hit)));
        // An effect ID without a configuration gives no attack info and logs one error.
        Assert.Null(AttackInfoFactory.BuffAttack(_battle.Hero, _battle.Hero, null, 0, 77));
        Assert.Equal(["BattleEffectConfig is not exist! effectId: 77"], _battle.Arena.Errors);
    }

    /// <summary>
    /// Plays up to the frame and returns the size of the hurt list. The list does not add up over
    /// the cast: a box that hits nobody leaves it at 0.
    /// </summary>
    private int StepToFrameAndCountHits(int frame)
    {
        _battle.StepToFrame(frame);
        return _battle.SkillController.m_HurtTargetList.Count;
    }
}
