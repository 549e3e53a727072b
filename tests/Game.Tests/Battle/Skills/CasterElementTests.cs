/*
 * Casts a staged skill whose timeline elements act on the caster itself, and checks where it ends
 * up, how fast it moves, which way it faces and which buffs it carries. Each test passes element
 * JSON to a CasterStage, places dummies or position tags, casts for a number of steps, and may
 * then break the skill. Much of the interest lies in the clean-up: gravity, speed, movement, buffs
 * and pulled victims have to be released whether the element ends, the skill is broken or the
 * caster dies. The caster starts at x 10 facing right, and raw positions count 10000 to a unit.
 */
using static Frameward.Game.Tests.Support.CasterStage;

namespace Frameward.Game.Tests.Battle.Skills;

/// <summary>The elements that move, turn and buff their own caster, its halo, and its suction field.</summary>
public class CasterElementTests
{
    private const int Haste = 1002, Blessing = 1003;
    private const BATTLE_UNIT_EVENT HaloEvent = BATTLE_UNIT_EVENT.SkillHaloEventStart;

    /// <summary>
    /// The sprint covers at most 8 units, and the track makes it stop within 1 unit of the target.
    /// The track lasts 5 frames longer than the sprint, so the caster is still held for a moment
    /// after it has arrived.
    /// </summary>
    private const string Rush = """
        { "type": "Track", "selectTargetType": "NearestTarget", "stopStrackDis": 10000, "endFrame": 25 },
        { "type": "PropModify", "propType": "SprintDistance", "propValue": 8, "endFrame": 20 }
        """;

    /// <summary>
    /// The field opens 2 units ahead of the caster, at x 12, and later flies 3 units on to x 15.
    /// Capturing (300) is over before the flight begins (500), so the flying field catches nobody
    /// new. Its start, prelude, refrain and end all deal the same blow, which lets the tests add
    /// them up.
    /// </summary>
    private static readonly string Field = $$"""
        { "type": "Adsorb", "Time": 1500, "FireOffset": [2, 0, 0], "FireDelay": 500, "FlySpeed": 5, "FlyMaxDist": 3, "CaptureTime": 300, "AdsorbRange": 3,
          "AdsorbSpeed": 6, "GatherRange": 0.3, "StartEffectId": {{Blow}}, "PreludeEffectId": {{Blow}}, "PreludeInterval": 200,
          "RefrainEffectId": {{Blow}}, "RefrainInterval": 500, "EndEffectId": {{Blow}} }
        """;

    /// <summary>
    /// The dummy stands at (16, 3), 6.71 units away. A fixed distance of 2 towards it gives 10 + 2
    /// × 6 / 6.71 = 11.79 and 2 × 3 / 6.71 = 0.89. In the last row the line from "beyond" (x 20) to
    /// "there" (x 14) is carried on by 1 unit, which gives x 13. LocatePos with subType 0 leaves
    /// the caster where it is.
    /// </summary>
    [Theory]
    [InlineData(""" "propType": "SprintDistance", "propValue": 3 """, 13f, 0f)]
    [InlineData(""" "propType": "ZDistance", "propValue": -2 """, 10f, -2f)]
    [InlineData(""" "propType": "LocatePos", "subType": 6 """, 16f, 3f)]
    [InlineData(""" "propType": "LocatePos", "subType": 0 """, 10f, 0f)]
    [InlineData(""" "propType": "LocatePos", "subType": 6, "isFixDist": true, "propValue": 2 """, 11.78f, 0.89f)]
    [InlineData(""" "propType": "TagPos", "tagPosTarget": "there", "tagPosOffset": [0, 0, 10000] """, 14f, 1f)]
    [InlineData(""" "propType": "TagPos", "subType": 1, "tagPosTarget": "there", "tagPosSource": "beyond", "tagPosDistance": 10000 """, 13f, 0f)]
    public void AMoveTakesTheCasterToItsDestination(string move, float x, float z)
    {
        var stage = new CasterStage($$"""{ "type": "PropModify", "endFrame": 15, {{move}} }""");
        stage.Dummy(16, 3);
        // The tags are set with a capital letter and named without one in the JSON, so the lookup
        // must ignore case.
        stage.Caster.SetTagPos("There", new FVector3(14f, 0, 0));
        stage.Caster.SetTagPos("Beyond", new FVector3(20f, 0, 0));
        stage.Cast(steps: 50);
        // The tolerance of 200 is 0.02 units, which leaves room for rounding over the steps of the
        // move.
        Assert.InRange(stage.Caster.GetPosition().Distance2D(new FVector3(x, 0, z)), 0, 200);
        Assert.Empty(stage.Arena.Errors);
    }

    /// <summary>
    /// The second element looks for a summon's place where there is no summon. It must log this
    /// once and leave the sprint running beside it.
    /// </summary>
    [Fact]
    public void ABrokenMoveStopsAndAMissingPlaceIsLogged()
    {
        var stage = new CasterStage("""
            { "type": "PropModify", "propType": "SprintDistance", "propValue": 5, "endFrame": 20 }, { "type": "PropModify", "propType": "SkillSummonLocatePos" }
            """);
        stage.Cast(steps: 5);
        stage.Caster.SkillController.ForceBreak();
        var place = stage.Caster.GetPosition();
        stage.Arena.Steps(20);
        Assert.Equal(place, stage.Caster.GetPosition());
        Assert.Equal([$"no summon tag pos in actor: {stage.Caster.EntityIndex}"], stage.Arena.Errors);
    }

    [Fact]
    public void ASprintGrowsWithTheTimeSinceItsStart()
    {
        var stage = new CasterStage("""{ "type": "PropModify", "propType": "SprintSpeed", "propValue": 5, "propGrow": 2, "endFrame": 20 }""");
        stage.Cast(steps: 17);
        // The speed starts at 5 and grows by 2 per second, so 5.99 stands for 0.495 seconds since
        // the start of the element.
        Assert.Equal(5.99f, stage.Caster.GetMoveSpeed().single);
        stage.Arena.Steps(8);
        Assert.True(stage.Caster.GetMoveSpeed().IsZero);
    }

    /// <summary>
    /// The jump switches gravity off, so each way of ending it has to switch gravity on again: its
    /// own last frame, a break, or the end of the timeline. A caster left without gravity would not
    /// be back at height 0.
    /// </summary>
    [Theory]
    [InlineData("JumpDistance", 10, false)]
    [InlineData("JumpSpeed", 10, true)]
    [InlineData("JumpDistance", 99, false)] // longer than its timeline
    public void AJumpGivesGravityBackHoweverItEnds(string kind, int endFrame, bool isBroken)
    {
        var stage = new CasterStage($$"""{ "type": "PropModify", "propType": "{{kind}}", "propValue": 2, "endFrame": {{endFrame}} }""");
        stage.Cast(steps: 5);
        Assert.True(stage.Caster.StateController.IgnoreGravity());
        if (isBroken)
            stage.Caster.SkillController.ForceBreak();
        stage.Arena.Steps(120);
        Assert.Equal((false, 0), (stage.Caster.StateController.IgnoreGravity(), stage.Caster.GetPosition().y));
    }

    [Theory]
    [InlineData("")]
    [InlineData("Move")] // a root, which lets no speed be set
    public void ADashIsOverWithItsCast(string lost)
    {
        var stage = new CasterStage("""
            { "type": "PropModify", "propType": "SprintSpeed", "propValue": 5, "endFrame": 20 },
            { "type": "PropModify", "propType": "SprintSpeed", "propValue": 9, "startFrame": 2, "endFrame": 99 }
            """);
        // Both sprints are active by now, and the one that started later sets the speed.
        stage.Cast(steps: 5);
        Assert.Equal(9, stage.Caster.GetMoveSpeed().single);
        // The root comes after the dash has begun. The break must therefore bring the speed to
        // zero even while setting a speed is forbidden.
        if (lost != "")
            stage.Caster.StateController.SetAbilityEnable(Enum.Parse<UNIT_ABILITY_TYPE>(lost), false);
        stage.Caster.SkillController.ForceBreak();
        Assert.True(stage.Caster.GetMoveSpeed().IsZero);
    }

    [Theory]
    [InlineData(20)]
    [InlineData(99)] // as long as the timeline
    public void WhoWasToldToRunInItsCastRunsOnAfterTheDash(int endFrame)
    {
        var files = Files("");
        // This replaces the default timeline. The sprint ends in frame 20 of 30 in one row and
        // outlasts the timeline in the other, so both ways of ending it must hand over to the run.
        files["Config/SkillAction/Staged.json"] = $$"""
            { "name": "Staged", "logicTotalFrame": 10, "totalFrame": 30, "elementList": [
                { "type": "PropModify", "propType": "SprintSpeed", "propValue": 5, "endFrame": {{endFrame}} }] }
            """;
        var stage = new CasterStage(new Arena(new ArenaSetup { Files = files }));
        stage.Cast(steps: 5);
        // The command arrives while the sprint controls the speed. It has to be remembered,
        // because the test does not repeat it later.
        stage.Caster.Move(new FFactor(90, 1), true, false);
        stage.Arena.Steps(40);
        Assert.Equal((ACTION_STATE.Run, 2f), (stage.Caster.GetCurActionStateId(), stage.Caster.GetMoveSpeed().single));
    }

    /// <summary>
    /// The caster starts facing right, so "Different" turns it left. "LookTagPos" also turns it
    /// left, because the tag at x 8 lies behind its place at x 10. The other directions make no use
    /// of the tag.
    /// </summary>
    [Theory]
    [InlineData("Right", 1)]
    [InlineData("Left", -1)]
    [InlineData("Different", -1)]
    [InlineData("LookTagPos", -1)]
    public void TheCasterIsTurned(string direction, int facing)
    {
        var stage = new CasterStage($$"""{ "type": "ChangeDir", "direction": "{{direction}}", "posTag": "back" }""");
        stage.Caster.SetTagPos("back", new FVector3(8f, 0, 1));
        stage.Cast(steps: 3);
        Assert.Equal(facing, stage.Caster.GetFaceDirection());
    }

    /// <summary>
    /// The two rules are independent: a buff to be deleted at the end survives a break, and one to
    /// be deleted on a break survives the end. The second buff is added on a break under either
    /// rule. The odd spelling of the break key is what the file format uses.
    /// </summary>
    [Theory]
    [InlineData("willDeleteBuffOnEnd", false, false, false)]
    [InlineData("willDeleteBuffOnEnd", true, true, true)]
    [InlineData("willDeletaBuffOnBreak", false, true, false)]
    [InlineData("willDeletaBuffOnBreak", true, false, true)]
    public void ABuffEndsWithItsElementWhereTheFileSaysSo(string rule, bool isBroken, bool isHasted, bool isBlessed)
    {
        var stage = new CasterStage($$"""
            { "type": "Buff", "effectID": {{Haste}}, "{{rule}}": true, "isBreakAddBuff": true, "breakAddBuffId": {{Blessing}}, "endFrame": 10 }
            """);
        stage.Cast(steps: 3);
        Assert.True(stage.Caster.BuffController.IsExitIdBuff(Haste));
        if (isBroken)
            stage.Caster.SkillController.ForceBreak();
        stage.Arena.Steps(12);
        Assert.Equal((isHasted, isBlessed), (stage.Caster.BuffController.IsExitIdBuff(Haste), stage.Caster.BuffController.IsExitIdBuff(Blessing)));
    }

    /// <summary>
    /// The element would end in frame 99 but the timeline restarts after 5 frames, so its end frame
    /// is not reached. Each pass must still drop the buff of the pass before, or 40 steps would
    /// pile up several.
    /// </summary>
    [Fact]
    public void ALoopLeavesNoBuffBehindThatWasToEndWithItsElement()
    {
        var files = Files("");
        files["Config/SkillAction/Staged.json"] = $$"""
            { "name": "Staged", "isLoop": true, "logicTotalFrame": 5, "totalFrame": 5, "elementList": [
                { "type": "Buff", "effectID": {{Haste}}, "willDeleteBuffOnEnd": true, "endFrame": 99 }] }
            """;
        var stage = new CasterStage(new Arena(new ArenaSetup { Files = files }));
        stage.Cast(steps: 40);
        // Dead buffs can still be in the list, so the living ones are counted.
        Assert.Single(stage.Caster.BuffController.GetAllBuffs(), buff => !buff.IsDead);
        stage.Caster.SkillController.ForceFinish();
        Assert.DoesNotContain(stage.Caster.BuffController.GetAllBuffs(), buff => !buff.IsDead);
    }

    [Theory]
    [InlineData(13f, 3f, 1)]
    [InlineData(7f, -2f, -1)]
    public void ATrackedRushStopsBeforeItsTarget(float x, float z, int facing)
    {
        var stage = new CasterStage(Rush);
        var target = stage.Dummy(x, z);
        stage.Cast(steps: 20);
        // The target is 4.2 or 3.6 units away, well within the 8 units of the sprint, so the
        // stopping distance decides where the caster halts: 0.5 to 1 unit from the target.
        Assert.InRange(stage.Caster.GetPosition().Distance3D(target.GetPosition()), 5000, 10_000);
        Assert.Equal((facing, false), (stage.Caster.GetFaceDirection(), stage.Caster.StateController.CanMove()));
        // Thirty steps in all take the cast past frame 25, where the track lets the caster move
        // again.
        stage.Arena.Steps(10);
        Assert.True(stage.Caster.StateController.CanMove());
    }

    [Fact]
    public void ATrackedRushThatFallsShortEndsOnItsWay()
    {
        var stage = new CasterStage(Rush);
        stage.Dummy(22, 5); // 13 away
        stage.Cast(steps: 40);
        // The way to the target is (12, 5) with a length of 13, and the sprint covers 8 of it. The
        // caster ends at about (17.4, 3.1).
        Assert.InRange(stage.Caster.GetPosition().Distance2D(new FVector3(10 + 12 * 8 / 13f, 0, 5 * 8 / 13f)), 0, 200);
    }

    /// <summary>
    /// The track blocks movement until frame 25 and the caster dies after 10 steps. The block must
    /// not outlive the cast, or the revived unit could not walk.
    /// </summary>
    [Fact]
    public void WhoDiesAtTheEndOfItsTrackCanMoveInItsNextLife()
    {
        var stage = new CasterStage(Rush);
        stage.Dummy(12);
        stage.Cast(steps: 10);
        stage.Caster.ForceKill();
        stage.Caster.Rebirth();
        Assert.True(stage.Caster.StateController.CanMove());
    }

    [Theory]
    [InlineData("FILTERS", false, true)]
    [InlineData("SELF", true, false)]
    [InlineData("ALL", true, true)]
    public void AHaloTellsOfWhoFacesItOnceAndOfTheEnd(string receivers, bool tellsCaster, bool tellsEnemy)
    {
        var stage = new CasterStage($$"""
            { "type": "HaloBox", "endFrame": 20, "box": { "Offset": [2, 0.5, 0], "Size": [3, 1, 3] }, "eventItems": [
              { "eventID": {{(int)HaloEvent}}, "eventParam": "parry", "haloFilterTargetType": "ENEMYS", "haloEffectiveTargetType": "{{receivers}}" }] }
            """);
        BattleMonster facing = stage.Dummy(12), averted = stage.Dummy(12, 1);
        averted.ChangeFaceDirection();
        // ToArray is needed because Select is lazy. Without it the listeners would first be added
        // in the assertion, after the events had been sent.
        var heard = new[] { stage.Caster, facing, averted }.Select(unit => Hear(unit, HaloEvent)).ToArray();
        stage.Cast(steps: 5);
        Assert.True(stage.Caster.GetSkill(Skill)!.IsHaloState);
        stage.Caster.SkillController.ForceBreak();
        // True marks the start and False the end, which the break brings about. The dummy that
        // looks away stands inside the box as well but hears nothing under any setting.
        Assert.Equal([tellsCaster ? "True False" : "", tellsEnemy ? "True False" : "", ""], heard.Select(all => string.Join(' ', all.Select(args => args[1]))));
    }

    [Fact]
    public void AFieldGathersItsVictimsCarriesThemOffAndLetsThemGo()
    {
        var stage = new CasterStage(Field);
        BattleMonster near = stage.Dummy(13, 2), far = stage.Dummy(16);
        stage.Cast(steps: 15);
        Assert.InRange(near.GetPosition().Distance3D(new FVector3(12f, 0, 0)), 0, 3000);
        Assert.Equal((3, true), (stage.Blows(near), near.StateController.HasState(UNIT_S_STATE.BeAttracted)));

        // By now the field is on its way, and breaking the skill no longer stops it. The victim is
        // still carried to about x 15 and takes two more blows, for a total of 5.
        stage.Arena.Steps(2);
        stage.Caster.SkillController.ForceBreak();
        stage.Arena.Steps(40);
        Assert.InRange(near.GetPosition().x, 148_000, 155_000);
        Assert.Equal((5, 0, false), (stage.Blows(near), stage.Blows(far), near.StateController.HasState(UNIT_S_STATE.BeAttracted)));
        Assert.Empty(stage.All<BattleAdsorb>());
    }

    /// <summary>
    /// A break after 3 steps ends the field, unlike a break after 17. At that later time the field
    /// depends on its caster still being there, so removing the caster ends it. In both cases the
    /// victim is released and takes no further blow.
    /// </summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void AFieldEndsWithoutItsLastHitWhenItsSkillBreaksEarlyOrItsCasterGoes(bool isBroken)
    {
        var stage = new CasterStage(Field);
        var victim = stage.Dummy(13);
        stage.Cast(steps: isBroken ? 3 : 17);
        int blows = stage.Blows(victim);
        if (isBroken)
            stage.Caster.SkillController.ForceBreak();
        else
            stage.Caster.ReadyRemove();
        stage.Arena.Steps(50);
        Assert.Equal((blows, false), (stage.Blows(victim), victim.StateController.HasState(UNIT_S_STATE.BeAttracted)));
    }
}
