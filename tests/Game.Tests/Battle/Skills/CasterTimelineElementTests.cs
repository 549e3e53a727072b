/*
 * Covers the timeline elements through which a skill acts on its own caster: dashes, leaps, target
 * tracking, turning, buffs, auras and vortices. A SkillFixture is built from element JSON, units
 * and position tags are placed, and CastSkill starts the skill and runs the given number of steps.
 * After that a test may break the skill, move or kill a unit, and run more steps before it looks
 * at the result. The step counts are chosen against the start and end frames in the JSON, so a
 * change to one usually requires a change to the other. Raw positions and distances count 10000 to
 * a unit, and the caster starts at x 10 facing right.
 */
using static Frameward.Game.Tests.Support.SkillFixture;

namespace Frameward.Game.Tests.Battle.Skills;

/// <summary>Tests for timeline elements that move or turn the caster, add buffs, or create auras and vortices.</summary>
public class CasterTimelineElementTests
{
    private const int HasteBuffId = 1002, BlessingBuffId = 1003;
    private const BATTLE_UNIT_EVENT AuraEvent = BATTLE_UNIT_EVENT.SkillHaloEventStart;

    /// <summary>
    /// Tracking turns the dash towards the target and stops it within 1 unit. The dash ends in
    /// frame 20 and the tracking in frame 25, so for the last frames the caster stands still but
    /// cannot move yet.
    /// </summary>
    private const string HomingDashElements = """
        { "type": "Track", "selectTargetType": "NearestTarget", "stopStrackDis": 10000, "endFrame": 25 },
        { "type": "PropModify", "propType": "SprintDistance", "propValue": 8, "endFrame": 20 }
        """;

    /// <summary>
    /// The vortex opens at x 12 and later flies 3 units to x 15. It captures units for 300 but
    /// waits 500 before it flies, so units near the end of its path are not caught. The phases
    /// share one hit effect, so a single counter covers them.
    /// </summary>
    private static readonly string VortexElement = $$"""
        { "type": "Adsorb", "Time": 1500, "FireOffset": [2, 0, 0], "FireDelay": 500, "FlySpeed": 5, "FlyMaxDist": 3, "CaptureTime": 300, "AdsorbRange": 3,
          "AdsorbSpeed": 6, "GatherRange": 0.3, "StartEffectId": {{HitEffectId}}, "PreludeEffectId": {{HitEffectId}}, "PreludeInterval": 200,
          "RefrainEffectId": {{HitEffectId}}, "RefrainInterval": 500, "EndEffectId": {{HitEffectId}} }
        """;

    /// <summary>Creates an aura in front of the caster, with one event for each filter. The event parameter is the name of the filter.</summary>
    private static string CreateAuraJson(params string[] filters) => $$"""
        { "type": "HaloBox", "endFrame": 20, "box": { "Offset": [2, 0.5, 0], "Size": [4, 1, 4] }, "eventItems": [{{string.Join(", ", filters.Select(filter =>
            $$"""{ "eventID": {{(int)AuraEvent}}, "eventParam": "{{filter}}", "haloFilterTargetType": "{{filter}}" }"""))}}] }
        """;

    /// <summary>
    /// A fixed distance of 2 towards the dummy at (16, 3) covers 2 / 6.71 of the way, which gives
    /// (11.79, 0.89). With subType 0 the destination is the caster's own place, so there is no
    /// direction to go in, and even a fixed distance must leave it at x 10. The last row starts
    /// from "beyond" at x 20 and goes 1 unit past "there" at x 14, to x 13.
    /// </summary>
    [Theory]
    [InlineData(""" "propType": "SprintDistance", "propValue": 3 """, 13f, 0f)]
    [InlineData(""" "propType": "ZDistance", "propValue": -2 """, 10f, -2f)]
    [InlineData(""" "propType": "LocatePos", "subType": 6 """, 16f, 3f)]
    [InlineData(""" "propType": "LocatePos", "subType": 0 """, 10f, 0f)]
    [InlineData(""" "propType": "LocatePos", "subType": 6, "isFixDist": true, "propValue": 2 """, 11.78f, 0.89f)]
    [InlineData(""" "propType": "LocatePos", "subType": 0, "isFixDist": true, "propValue": 2 """, 10f, 0f)]
    [InlineData(""" "propType": "TagPos", "tagPosTarget": "there", "tagPosOffset": [0, 0, 10000] """, 14f, 1f)]
    [InlineData(""" "propType": "TagPos", "subType": 1, "tagPosTarget": "there", "tagPosSource": "beyond", "tagPosDistance": 10000 """, 13f, 0f)]
    public void DashMovesCasterToConfiguredDestination(string move, float x, float z)
    {
        var fixture = new SkillFixture($$"""{ "type": "PropModify", "endFrame": 15, {{move}} }""");
        fixture.CreateDummy(16, 3);
        // The JSON names these tags in lower case, so the test also relies on a lookup that
        // ignores case.
        fixture.Caster.SetTagPos("There", new FVector3(14f, 0, 0));
        fixture.Caster.SetTagPos("Beyond", new FVector3(20f, 0, 0));
        fixture.CastSkill(steps: 50);
        Assert.InRange(fixture.Caster.GetPosition().Distance2D(new FVector3(x, 0, z)), 0, 200);
        Assert.Empty(fixture.Arena.Errors);
    }

    /// <summary>
    /// The element starts and ends in frame 3, so there is no time to spread the movement over. The
    /// whole way has to be covered in that one frame, and the result is compared exactly.
    /// </summary>
    [Fact]
    public void MovementInSingleFrameReachesDestination()
    {
        var fixture = new SkillFixture("""{ "type": "PropModify", "propType": "TagPos", "tagPosTarget": "there", "startFrame": 3, "endFrame": 3 }""");
        fixture.Caster.SetTagPos("there", new FVector3(14f, 0, 1));
        fixture.CastSkill(steps: 8);
        Assert.Equal(new FVector3(14f, 0, 1), fixture.Caster.GetPosition());
    }

    /// <summary>
    /// The target at (16, -3) would turn a dash of 2 units to (11.79, -0.89). The forward sprint
    /// and the leap to the tag, which is also 2 units away, both go there. The jump, the sideways
    /// move and the backward sprint keep their own directions.
    /// </summary>
    [Theory]
    [InlineData(""" "propType": "JumpDistance", "propValue": 1 """, 10f, 1f, 0f)]
    [InlineData(""" "propType": "ZDistance", "propValue": 2 """, 10f, 0f, 2f)]
    [InlineData(""" "propType": "SprintDistance", "propValue": -2 """, 8f, 0f, 0f)]
    [InlineData(""" "propType": "SprintDistance", "propValue": 2 """, 11.79f, 0f, -0.89f)]
    [InlineData(""" "propType": "TagPos", "tagPosTarget": "there" """, 11.79f, 0f, -0.89f)]
    public void TrackingRedirectsOnlyForwardDashesAndLeaps(string move, float x, float y, float z)
    {
        var fixture = new SkillFixture($$"""
            { "type": "Track", "selectTargetType": "NearestTarget", "endFrame": 25 }, { "type": "PropModify", "endFrame": 10, {{move}} }
            """);
        fixture.Caster.SetTagPos("there", new FVector3(12f, 0, 0));
        fixture.CreateDummy(16, -3);
        // The position is read just after the last frame of the move. The jump row needs this,
        // because the caster falls again once the jump is over.
        fixture.CastSkill(steps: 11);
        Assert.InRange(fixture.Caster.GetPosition().Distance3D(new FVector3(x, y, z)), 0, 1500);
    }

    /// <summary>
    /// The second element finds no summon to go to. It logs one error and must not disturb the
    /// dash.
    /// </summary>
    [Fact]
    public void DashStopsWhenCastIsInterrupted()
    {
        var fixture = new SkillFixture("""
            { "type": "PropModify", "propType": "SprintDistance", "propValue": 5, "endFrame": 20 }, { "type": "PropModify", "propType": "SkillSummonLocatePos" }
            """);
        fixture.CastSkill(steps: 5);
        fixture.Caster.SkillController.ForceBreak();
        var place = fixture.Caster.GetPosition();
        fixture.Arena.RunSteps(20);
        Assert.Equal(place, fixture.Caster.GetPosition());
        Assert.Equal([$"no summon tag pos in actor: {fixture.Caster.EntityIndex}"], fixture.Arena.Errors);
    }

    [Fact]
    public void SprintSpeedGrowsOverTime()
    {
        var fixture = new SkillFixture("""{ "type": "PropModify", "propType": "SprintSpeed", "propValue": 5, "propGrow": 2, "endFrame": 20 }""");
        fixture.CastSkill(steps: 17);
        // A base of 5 and a growth of 2 per second reach 5.99 after 0.495 seconds.
        Assert.Equal(5.99f, fixture.Caster.GetMoveSpeed().single);
        // This takes the cast past frame 20, where the element has to take its speed back.
        fixture.Arena.RunSteps(8);
        Assert.True(fixture.Caster.GetMoveSpeed().IsZero);
    }

    /// <summary>
    /// A jump turns gravity off for the caster. The rows end it by its own last frame, by a break
    /// and by the end of the timeline, and gravity has to return in all of them.
    /// </summary>
    [Theory]
    [InlineData("JumpDistance", 10, false)]
    [InlineData("JumpSpeed", 10, true)]
    [InlineData("JumpDistance", 99, false)] // longer than its timeline
    public void GravityIsRestoredAfterJumpEnds(string kind, int endFrame, bool isBroken)
    {
        var fixture = new SkillFixture($$"""{ "type": "PropModify", "propType": "{{kind}}", "propValue": 2, "endFrame": {{endFrame}} }""");
        fixture.CastSkill(steps: 5);
        Assert.True(fixture.Caster.StateController.IgnoreGravity());
        if (isBroken)
            fixture.Caster.SkillController.ForceBreak();
        // The steps leave ample time to fall, so a height other than 0 means that gravity is still
        // off.
        fixture.Arena.RunSteps(120);
        Assert.Equal((false, 0), (fixture.Caster.StateController.IgnoreGravity(), fixture.Caster.GetPosition().y));
    }

    /// <summary>
    /// Two dashes overlap when the break comes. Stopping one must not bring back the speed of the
    /// other.
    /// </summary>
    [Theory]
    [InlineData("")]
    [InlineData("Move")] // a rooted caster, whose speed cannot be set
    public void OverlappingDashesStopWhenCastIsInterrupted(string disabledAbility)
    {
        var fixture = new SkillFixture("""
            { "type": "PropModify", "propType": "SprintSpeed", "propValue": 5, "endFrame": 20 },
            { "type": "PropModify", "propType": "SprintSpeed", "propValue": 9, "startFrame": 2, "endFrame": 99 }
            """);
        fixture.CastSkill(steps: 5);
        Assert.Equal(9, fixture.Caster.GetMoveSpeed().single);
        // The ability is taken away while the dash is running. Stopping must work all the same, or
        // the rooted caster would slide on at speed 9.
        if (disabledAbility != "")
            fixture.Caster.StateController.SetAbilityEnable(Enum.Parse<UNIT_ABILITY_TYPE>(disabledAbility), false);
        fixture.Caster.SkillController.ForceBreak();
        Assert.True(fixture.Caster.GetMoveSpeed().IsZero);
    }

    [Theory]
    [InlineData(20)]
    [InlineData(99)] // until the end of the timeline
    public void MoveCommandDuringDashTakesEffectAfterwards(int endFrame)
    {
        var files = CreateFiles("");
        // This timeline replaces the default one, so that the dash can end either inside it, in
        // frame 20 of 30, or together with it.
        files["Config/SkillAction/Staged.json"] = $$"""
            { "name": "Staged", "logicTotalFrame": 10, "totalFrame": 30, "elementList": [
                { "type": "PropModify", "propType": "SprintSpeed", "propValue": 5, "endFrame": {{endFrame}} }] }
            """;
        var fixture = new SkillFixture(new Arena(new ArenaSetup { Files = files }));
        fixture.CastSkill(steps: 5);
        fixture.Caster.Move(new FFactor(90, 1), true, false);
        fixture.Arena.RunSteps(40);
        // The command was given during the dash and is not repeated. The caster must run at its
        // own speed of 2, not at the dash speed of 5.
        Assert.Equal((ACTION_STATE.Run, 2f), (fixture.Caster.GetCurActionStateId(), fixture.Caster.GetMoveSpeed().single));
    }

    /// <summary>
    /// The tag lies at x 8, to the left of the caster, and matters only for "LookTagPos". "Right"
    /// is the facing that the caster already has.
    /// </summary>
    [Theory]
    [InlineData("Right", 1)]
    [InlineData("Left", -1)]
    [InlineData("Different", -1)]
    [InlineData("LookTagPos", -1)]
    public void ChangeDirTurnsCaster(string direction, int facing)
    {
        var fixture = new SkillFixture($$"""{ "type": "ChangeDir", "direction": "{{direction}}", "posTag": "back" }""");
        fixture.Caster.SetTagPos("back", new FVector3(8f, 0, 1));
        fixture.CastSkill(steps: 3);
        Assert.Equal(facing, fixture.Caster.GetFaceDirection());
    }

    /// <summary>
    /// Each rule covers one way of ending. In the second row the skill is broken although the buff
    /// is to be removed at the end, so the haste stays and the blessing is added to it. Despite its
    /// name, IsExitIdBuff tells whether the unit has the buff.
    /// </summary>
    [Theory]
    [InlineData("willDeleteBuffOnEnd", false, false, false)]
    [InlineData("willDeleteBuffOnEnd", true, true, true)]
    [InlineData("willDeletaBuffOnBreak", false, true, false)]
    [InlineData("willDeletaBuffOnBreak", true, false, true)]
    public void TimelineBuffIsRemovedOnEndOrInterruptionIfConfigured(string rule, bool isBroken, bool isHasted, bool isBlessed)
    {
        var fixture = new SkillFixture($$"""
            { "type": "Buff", "effectID": {{HasteBuffId}}, "{{rule}}": true, "isBreakAddBuff": true, "breakAddBuffId": {{BlessingBuffId}}, "endFrame": 10 }
            """);
        fixture.CastSkill(steps: 3);
        Assert.True(fixture.Caster.BuffController.IsExitIdBuff(HasteBuffId));
        if (isBroken)
            fixture.Caster.SkillController.ForceBreak();
        fixture.Arena.RunSteps(12);
        Assert.Equal((isHasted, isBlessed), (fixture.Caster.BuffController.IsExitIdBuff(HasteBuffId),
            fixture.Caster.BuffController.IsExitIdBuff(BlessingBuffId)));
    }

    /// <summary>
    /// The element belongs to layer 2, which this cast does not play. It must add nothing at its
    /// start and, although isBreakAddBuff is set, nothing on the break either.
    /// </summary>
    [Fact]
    public void InterruptedBuffElementOfInactiveLayerAddsNoBuff()
    {
        var fixture = new SkillFixture($$"""{ "type": "Buff", "effectID": {{HasteBuffId}}, "isBreakAddBuff": true, "breakAddBuffId": {{BlessingBuffId}}, "layer": 2, "endFrame": 10 }""");
        fixture.CastSkill(steps: 3);
        fixture.Caster.SkillController.ForceBreak();
        Assert.Empty(fixture.Caster.BuffController.GetAllBuffs());
    }

    /// <summary>
    /// A pass lasts 5 frames, so the element does not reach its end frame 99 before the timeline
    /// starts again. The restart has to count as its end, or each pass would leave a buff behind.
    /// </summary>
    [Fact]
    public void LoopingTimelineDoesNotDuplicateItsBuff()
    {
        var files = CreateFiles("");
        files["Config/SkillAction/Staged.json"] = $$"""
            { "name": "Staged", "isLoop": true, "logicTotalFrame": 5, "totalFrame": 5, "elementList": [
                { "type": "Buff", "effectID": {{HasteBuffId}}, "willDeleteBuffOnEnd": true, "endFrame": 99 }] }
            """;
        var fixture = new SkillFixture(new Arena(new ArenaSetup { Files = files }));
        fixture.CastSkill(steps: 40);
        // The list can still hold dead buffs, so the check looks for a single living one.
        Assert.Single(fixture.Caster.BuffController.GetAllBuffs(), buff => !buff.IsDead);
        fixture.Caster.SkillController.ForceFinish();
        Assert.DoesNotContain(fixture.Caster.BuffController.GetAllBuffs(), buff => !buff.IsDead);
    }

    [Theory]
    [InlineData(13f, 3f, 1)]
    [InlineData(7f, -2f, -1)]
    public void HomingDashStopsShortOfTarget(float x, float z, int facing)
    {
        var fixture = new SkillFixture(HomingDashElements);
        var target = fixture.CreateDummy(x, z);
        fixture.CastSkill(steps: 20);
        // Both targets are nearer than the 8 units of the dash, so it is the tracking that stops
        // the caster, between 0.5 and 1 unit away.
        Assert.InRange(fixture.Caster.GetPosition().Distance3D(target.GetPosition()), 5000, 10_000);
        Assert.Equal((facing, false), (fixture.Caster.GetFaceDirection(), fixture.Caster.StateController.CanMove()));
        fixture.Arena.RunSteps(10);
        Assert.True(fixture.Caster.StateController.CanMove());
    }

    /// <summary>
    /// The target is out of reach: 8 of the 13 units along (12, 5) lead to about (17.4, 3.1). The
    /// dash must end there and not stretch to the target.
    /// </summary>
    [Fact]
    public void HomingDashEndsAtMaxDistance()
    {
        var fixture = new SkillFixture(HomingDashElements);
        fixture.CreateDummy(22, 5); // at a distance of 13
        fixture.CastSkill(steps: 40);
        Assert.InRange(fixture.Caster.GetPosition().Distance2D(new FVector3(10 + 12 * 8 / 13f, 0, 5 * 8 / 13f)), 0, 200);
    }

    [Fact]
    public void HomingDashDoesNotBlockMovementAfterRevival()
    {
        var fixture = new SkillFixture(HomingDashElements);
        fixture.CreateDummy(12);
        fixture.CastSkill(steps: 10);
        // The tracking would block movement until frame 25. Death comes after 10 steps, so the
        // block has to be lifted by the end of the cast and not by that frame.
        fixture.Caster.ForceKill();
        fixture.Caster.Rebirth();
        Assert.True(fixture.Caster.StateController.CanMove());
    }

    /// <summary>The dash neither turns to another enemy nor back to the body.</summary>
    [Theory]
    [InlineData("NearestTarget", 5)]
    [InlineData("CasterLockEntityIndex", 12)]
    public void DashKeepsItsDirectionWhenTrackedTargetDies(string targetType, int stepsUntilDeath)
    {
        var fixture = new SkillFixture($$"""
            { "type": "Track", "selectTargetType": "{{targetType}}", "endFrame": 25 }, { "type": "PropModify", "propType": "SprintDistance", "propValue": 5, "endFrame": 20 }
            """);
        var target = fixture.CreateDummy(13);
        // This enemy is 4 units away and the target 3, so the target is chosen first. Once it is
        // dead, a new search for the nearest unit would turn the dash sideways to this one.
        fixture.CreateDummy(10, 4);
        // The lock supplies the target for "CasterLockEntityIndex". The other row finds the same
        // unit by distance.
        fixture.Caster.SetTrajectLockTargetId(target.EntityIndex);
        fixture.CastSkill(steps: stepsUntilDeath);
        target.ForceKill();
        fixture.Arena.RunSteps(25);
        // The dash covers its full 5 units from x 10 to x 15. It passes the body at x 13, where a
        // dash that still followed the body would turn around.
        Assert.InRange(fixture.Caster.GetPosition().Distance2D(new FVector3(15f, 0, 0)), 0, 200);
    }

    /// <summary>
    /// The destination is not fixed when the leap starts. The target moves after 3 steps, and the
    /// caster has to land within half a unit of its new place.
    /// </summary>
    [Fact]
    public void LeapToPositionFollowsTrackedTarget()
    {
        var fixture = new SkillFixture("""
            { "type": "Track", "selectTargetType": "NearestTarget", "endFrame": 25 }, { "type": "PropModify", "propType": "LocatePos", "subType": 6, "endFrame": 20 }
            """);
        var target = fixture.CreateDummy(16);
        fixture.CastSkill(steps: 3);
        target.SetPosition(new FVector3(15f, 0, 3), true);
        fixture.Arena.RunSteps(25);
        Assert.InRange(fixture.Caster.GetPosition().Distance2D(target.GetPosition()), 0, 5000);
    }

    /// <summary>Afterwards, the caster obeys its last movement command again.</summary>
    [Theory]
    [InlineData(0, 0)]
    [InlineData(720, 0)]
    [InlineData(720, 90)]
    public void SprintFollowsMovingTargetAndKeepsMoveCommand(int turnRate, int moveCommand)
    {
        var fixture = new SkillFixture($$"""
            { "type": "Track", "selectTargetType": "NearestTarget", "adjustAnglePerS_H": {{turnRate}}, "endFrame": 25 },
            { "type": "PropModify", "propType": "SprintSpeed", "propValue": 4, "endFrame": 24 }
            """);
        var target = fixture.CreateDummy(4);
        fixture.Caster.Move(new FFactor(moveCommand, 1), true, false);
        // One step lets the movement command take effect before the cast, so the sprint interrupts
        // a run that has already begun.
        fixture.Arena.RunSteps();
        fixture.CastSkill(steps: 5);
        Assert.Equal((-1, (-1, 0)), (fixture.Caster.GetFaceDirection(), GetStepDirection()));
        target.SetPosition(new FVector3(4f, 0, 4), true);
        fixture.Arena.RunSteps(10);
        // The target is now to the left and at a higher z. The row with a turn rate of 0 expects
        // the same change of direction, so 0 does not mean that the sprint cannot turn.
        Assert.Equal((-1, 1), GetStepDirection());
        fixture.Arena.RunSteps(20);
        // The cast is over by now and the old command applies again: an angle of 0 leads towards
        // higher z, and 90 towards higher x.
        Assert.Equal(moveCommand == 0 ? (0, 1) : (1, 0), GetStepDirection());

        (int, int) GetStepDirection()
        {
            var place = fixture.Caster.GetPosition();
            fixture.Arena.RunSteps();
            var step = fixture.Caster.GetPosition() - place;
            return (Math.Sign(step.x), Math.Sign(step.z));
        }
    }

    /// <summary>
    /// The target stands to the left and the tracking starts in frame 10. The caster is put into
    /// the run state before that, so the tracking must leave its facing alone.
    /// </summary>
    [Fact]
    public void TrackingDoesNotTurnCasterThatIsAlreadyRunning()
    {
        var fixture = new SkillFixture("""{ "type": "Track", "selectTargetType": "NearestTarget", "startFrame": 10, "endFrame": 25 }""");
        fixture.CreateDummy(4);
        fixture.Caster.Move(new FFactor(90, 1), true, false);
        fixture.CastSkill(steps: 5);
        fixture.Caster.ActionStateController.EnterState(ACTION_STATE.Run, [], true);
        fixture.Arena.RunSteps(10);
        Assert.Equal((ACTION_STATE.Run, 1), (fixture.Caster.GetCurActionStateId(), fixture.Caster.GetFaceDirection()));
    }

    [Theory]
    [InlineData("FILTERS", false, true)]
    [InlineData("SELF", true, false)]
    [InlineData("ALL", true, true)]
    public void AuraSendsEnterAndExitEventsToReceivers(string receivers, bool notifiesCaster, bool notifiesEnemy)
    {
        var fixture = new SkillFixture($$"""
            { "type": "HaloBox", "endFrame": 20, "box": { "Offset": [2, 0.5, 0], "Size": [3, 1, 3] }, "eventItems": [
              { "eventID": {{(int)AuraEvent}}, "eventParam": "parry", "haloFilterTargetType": "ENEMYS", "haloEffectiveTargetType": "{{receivers}}" }] }
            """);
        BattleMonster facing = fixture.CreateDummy(12), averted = fixture.CreateDummy(12, 1);
        averted.ChangeFaceDirection();
        // ToArray adds the listeners now. A lazy Select would add them in the assertion, when the
        // events are long over.
        var receivedEvents = new[] { fixture.Caster, facing, averted }.Select(unit => RecordEvents(unit, AuraEvent)).ToArray();
        fixture.CastSkill(steps: 5);
        Assert.True(fixture.Caster.GetSkill(SkillId)!.IsHaloState);
        fixture.Caster.SkillController.ForceBreak();
        // Receivers get True when a unit enters and False when the break ends the aura. The
        // averted dummy stands within the box too, but a unit that looks away does not count.
        Assert.Equal([notifiesCaster ? "True False" : "", notifiesEnemy ? "True False" : "", ""],
            receivedEvents.Select(all => string.Join(' ', all.Select(args => args[1]))));
    }

    [Fact]
    public void SkillCanBeCounteredUntilAuraIsEmpty()
    {
        var fixture = new SkillFixture($$"""
            {{CreateAuraJson("HERO", "ENEMYS")}}, { "type": "Combo", "triggerCondition": "PressButton", "comboAction": "Staged", "startFrame": 2, "endFrame": 4 }
            """);
        BattleMonster first = fixture.CreateDummy(12), second = fixture.CreateDummy(12, 1);
        var hero = fixture.Arena.Hero;
        hero.SetPosition(new FVector3(13f, 0, 0), true);
        // The hero has to face the caster to be counted by the aura. The dummies do so from the
        // start.
        hero.ChangeFaceDirection();
        var receivedEvents = new BattleUnit[] { hero, first, second }.Select(unit => RecordEvents(unit, AuraEvent)).ToArray();
        // The combo window closes after frame 4. Its closing must not end the counter state, which
        // belongs to the aura.
        fixture.CastSkill(steps: 8); // the combo window has closed
        var skill = fixture.Caster.GetSkill(SkillId)!;
        Assert.True(skill.IsHaloState);

        // One unit walks out and one dies. The second dummy is still inside, so the state has to
        // stay.
        first.SetPosition(new FVector3(20f, 0, 0), true);
        hero.ForceKill();
        fixture.Arena.RunSteps(3);
        Assert.True(skill.IsHaloState);
        second.SetPosition(new FVector3(20f, 0, 0), true);
        fixture.Arena.RunSteps(3);
        // Only 14 of the 20 frames of the aura have passed, so the state ends because the aura is
        // empty and not because it has expired.
        Assert.False(skill.IsHaloState);
        // Each unit gets the events of the filter that it matches, one on entering and one on
        // leaving. For the hero, death counts as leaving.
        Assert.Equal(["HERO True, HERO False", "ENEMYS True, ENEMYS False", "ENEMYS True, ENEMYS False"],
            receivedEvents.Select(all => string.Join(", ", all.Select(args => $"{args[0]} {args[1]}"))));
    }

    /// <summary>
    /// The auras cover x 10.5 to 13.5 and x 6.5 to 9.5, so the enemy stands in just one of them.
    /// The empty aura must not clear the state that the other one has set. No event ID is given, so
    /// the state does not depend on an event being sent.
    /// </summary>
    [Theory]
    [InlineData(12f)]
    [InlineData(8f)]
    public void SkillCanBeCounteredInEachOfItsAuras(float x)
    {
        static string CreateAura(int offset) => $$"""
            { "type": "HaloBox", "endFrame": 20, "box": { "Offset": [{{offset}}, 0.5, 0], "Size": [3, 1, 3] }, "eventItems": [{ "haloFilterTargetType": "ENEMYS" }] }
            """;
        var fixture = new SkillFixture($"{CreateAura(2)}, {CreateAura(-2)}");
        var enemy = fixture.CreateDummy(x);
        var skill = fixture.Caster.GetSkill(SkillId)!;
        fixture.CastSkill(steps: 5);
        Assert.True(skill.IsHaloState);
        enemy.SetPosition(new FVector3(20f, 0, 0), true);
        fixture.Arena.RunSteps(2);
        Assert.False(skill.IsHaloState);
    }

    [Fact]
    public void UnitsLeaveAuraThatIsInterruptedByItsEnterEvent()
    {
        var fixture = new SkillFixture(CreateAuraJson("ENEMYS"));
        var dummy = fixture.CreateDummy(12);
        var receivedEvents = RecordEvents(dummy, AuraEvent);
        dummy.EventDispatcher.AddListener(AuraEvent, (_, args) =>
        {
            // The break itself sends the exit event to this listener, so it reacts only to
            // entering. The unit must get that exit event although the aura was still handling its
            // entry.
            if (args[1].Bool)
                fixture.Caster.SkillController.ForceBreak();
        });
        fixture.CastSkill(steps: 5);
        Assert.Equal([true, false], receivedEvents.Select(args => args[1].Bool));
    }

    /// <summary>
    /// The near dummy is 2.2 units from the vortex at x 12 and within its range of 3. The far one
    /// is 4 units away and is not caught, although the vortex later ends 1 unit from it.
    /// </summary>
    [Fact]
    public void VortexPullsAndReleasesTargets()
    {
        var fixture = new SkillFixture(VortexElement);
        BattleMonster near = fixture.CreateDummy(13, 2), far = fixture.CreateDummy(16);
        fixture.CastSkill(steps: 15);
        Assert.InRange(near.GetPosition().Distance3D(new FVector3(12f, 0, 0)), 0, 3000);
        Assert.Equal((3, true), (fixture.GetHitCount(near), near.StateController.HasState(UNIT_S_STATE.BeAttracted)));

        fixture.Arena.RunSteps(2);
        // The vortex is already flying, so it outlives the broken skill. It carries the victim to
        // about x 15 and hits it twice more before it disappears.
        fixture.Caster.SkillController.ForceBreak();
        fixture.Arena.RunSteps(40);
        Assert.InRange(near.GetPosition().x, 148_000, 155_000);
        Assert.Equal((5, 0, false), (fixture.GetHitCount(near), fixture.GetHitCount(far), near.StateController.HasState(UNIT_S_STATE.BeAttracted)));
        Assert.Empty(fixture.GetEntities<BattleAdsorb>());
    }

    /// <summary>
    /// After 3 steps a break is enough to end the vortex. After 17 steps it would go on, so the
    /// other row removes the caster instead. Comparing the hits before and after shows that neither
    /// case deals a final one.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void EndingVortexEarlySkipsFinalHit(bool isBroken)
    {
        var fixture = new SkillFixture(VortexElement);
        var victim = fixture.CreateDummy(13);
        fixture.CastSkill(steps: isBroken ? 3 : 17);
        int blows = fixture.GetHitCount(victim);
        if (isBroken)
            fixture.Caster.SkillController.ForceBreak();
        else
            fixture.Caster.ReadyRemove();
        fixture.Arena.RunSteps(50);
        Assert.Equal((blows, false), (fixture.GetHitCount(victim), victim.StateController.HasState(UNIT_S_STATE.BeAttracted)));
    }

    /// <summary>
    /// The delay is as long as the whole life of the vortex, so it stays in place, and capturing
    /// lasts just as long. The start hit is the only effect given, so the counter shows nothing
    /// else.
    /// </summary>
    [Fact]
    public void VortexDealsStartHitOnceToUnitThatReturns()
    {
        var fixture = new SkillFixture($$"""
            { "type": "Adsorb", "Time": 2000, "FireOffset": [2, 0, 0], "FireDelay": 2000, "CaptureTime": 2000, "AdsorbRange": 3, "StartEffectId": {{HitEffectId}} }
            """);
        var victim = fixture.CreateDummy(13);
        fixture.CastSkill(steps: 5);
        // The victim is taken out of range to x 20 and then back to x 13. It must be pulled again
        // on its return, but the vortex has to remember that it was already hit.
        foreach (float x in (float[])[20, 13])
        {
            victim.SetPosition(new FVector3(x, 0, 0), true);
            fixture.Arena.RunSteps(5);
        }
        Assert.Equal((1, true), (fixture.GetHitCount(victim), victim.StateController.HasState(UNIT_S_STATE.BeAttracted)));
    }
}
