using static Frameward.Game.Tests.Support.CasterStage;

namespace Frameward.Game.Tests.Battle.Skills;

public class ProjectileTests
{
    private const string Homing = """ "trajectoryType": 1, "selectTargetType": "NearestTarget", """;
    private const string Grenade = """ "trajectoryMainType": "Grenade", "flyAngle_V": -45, "flyAcc": [0, -20], "boomBox": { "Size": [4, 2, 4] }, """;

    private static string Shot(string more = "", int time = 2000) => $$"""
        { "type": "Trajectory", "hurtEffectID": {{Blow}}, "flySpeed": 10, "flyMaxDist": 8, "time": {{time}}, {{more}}
          "finialOriginOffset": [0.5, 0.5, 0], "attackBox": { "Size": [0.4, 0.4, 0.4] } }
        """;

    [Theory]
    [InlineData("", 1, 0)]
    [InlineData(""" "isHitOut": true, "hitRate": 1000, """, 1, 1)]
    [InlineData(""" "isHitOut": true, "hitRate": 1000, "canRepeatAttackOne": true, """, 5, 5)]
    [InlineData(""" "isOnlyHitTarget": true, """, 0, 0)]
    [InlineData(""" "trajectoryType": 1, "selectTargetType": "FarestTarget", "isOnlyHitTarget": true, """, 0, 1)]
    public void AShotHitsWhomItsRulesLetIt(string rules, int nearBlows, int farBlows)
    {
        var stage = new CasterStage(Shot(rules));
        BattleMonster far = stage.Dummy(15), near = stage.Dummy(13);
        stage.Cast(steps: 70);
        Assert.Equal((nearBlows, farBlows), (stage.Blows(near), stage.Blows(far)));
        Assert.Empty(stage.All<BattleTrajectory>());
        Assert.Empty(stage.Arena.Errors);
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, -1)]
    public void AShotThatMeetsNobodyEndsAtItsRangeAndTellsWhere(bool isTurned, int side)
    {
        var stage = new CasterStage(Shot());
        var ends = Hear(stage.Caster, BATTLE_UNIT_EVENT.OnLuaMoveEnd);
        if (isTurned)
            stage.Caster.ChangeFaceDirection();
        stage.Cast(steps: 40);
        var end = Assert.Single(ends);
        Assert.Equal([100_000 + side * (5000 + 25 * 3200), 0, 0, Skill, Blow, isTurned ? 0 : 1], end[..6].Select(arg => arg.Int));
    }

    [Theory]
    [InlineData(""" "hitForceRemove": false, """, 1)]
    [InlineData(""" "hitForceRemove": true, """, 0)]
    public void WhoCannotBeHitStopsOnlyAShotThatAnythingStops(string rules, int blowsBehind)
    {
        var stage = new CasterStage(Shot(rules));
        stage.Dummy(13).StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BeHit, false);
        var behind = stage.Dummy(15);
        var hits = Hear(stage.Caster, BATTLE_UNIT_EVENT.OnTrajectoryHit);
        stage.Cast(steps: 40);
        Assert.Equal((blowsBehind, blowsBehind), (stage.Blows(behind), hits.Count));
    }

    [Fact]
    public void AHomingShotTurnsNoFasterThanItsRate()
    {
        var stage = new CasterStage(Shot(Homing + """ "adjustAnglePerS_H": 180, """));
        var target = stage.Dummy(14, 3);
        stage.Cast(steps: 1);
        var shot = Assert.Single(stage.All<FlyTrajectory>());
        var from = shot.GetPosition();
        stage.Arena.Steps();
        Assert.Equal(90 - 2 * 5.76, Angles.Yaw((shot.GetPosition() - from).vector3), 0.2);
        stage.Arena.Steps(30);
        Assert.Equal(1, stage.Blows(target));
    }

    [Fact]
    public void AShotAtAPlaceEndsExactlyWhereTheEnemyStood()
    {
        var stage = new CasterStage(Shot(""" "trajectoryType": 2, "selectPosType": "NearestTargetPos", """));
        var target = stage.Dummy(14, 2);
        var ends = Hear(stage.Caster, BATTLE_UNIT_EVENT.OnLuaMoveEnd);
        stage.Cast(steps: 1);
        target.SetPosition(new FVector3(25f, 0, 0), true);
        stage.Arena.Steps(30);
        Assert.Equal((140_000, 20_000), (ends.Single()[0].Int, ends.Single()[2].Int));
    }

    [Fact]
    public void ALockedShotGoesForTheScriptsTargetAndEndsWithoutOne()
    {
        var stage = new CasterStage(Shot(""" "trajectoryType": 1, "selectTargetType": "CasterLockEntityIndex", """));
        var ends = Hear(stage.Caster, BATTLE_UNIT_EVENT.OnLuaMoveEnd);
        stage.Cast(steps: 1);
        Assert.Single(ends);
        Assert.Empty(stage.All<BattleTrajectory>());

        stage.Arena.Steps(40);
        var behind = stage.Dummy(7, 2);
        stage.Caster.SetTrajectLockTargetId(behind.EntityIndex);
        stage.Cast(steps: 20);
        Assert.Equal(1, stage.Blows(behind));
    }

    [Theory]
    [InlineData(16f, 1, true)] // lands on the first
    [InlineData(17.6f, 1, false)] // lies before it until its time is over
    [InlineData(25f, 0, false)]
    public void AGrenadeBurstsAtATouchOrAtItsTimeAndHitsAllAround(float x, int blows, bool isEarly)
    {
        var stage = new CasterStage(Shot(Grenade));
        BattleMonster first = stage.Dummy(x), aside = stage.Dummy(x, 2.5f);
        var ends = Hear(stage.Caster, BATTLE_UNIT_EVENT.OnLuaMoveEnd);
        stage.Cast(steps: 10);
        Assert.True(stage.All<GrenadeTrajectory>().Single().GetPosition().y > 15_000);
        stage.Arena.Steps(30);
        Assert.Equal(isEarly, stage.All<GrenadeTrajectory>().Count == 0);
        stage.Arena.Steps(30);
        Assert.Equal((blows, blows, 1 - blows), (stage.Blows(first), stage.Blows(aside), ends.Count));
    }

    [Theory]
    [InlineData(0, 1024, true, 10f, -2f)]
    [InlineData(0, 1024, false, 10f, 2f)]
    [InlineData(1, 1024, false, 11f, 2f)]
    [InlineData(0, 0, false, 12f, 0f)]
    public void ACirclingShotMakesAQuarterTurnAroundItsCentre(int followsCaster, int round, bool isClockWise, float x, float z)
    {
        var stage = new CasterStage(Shot($$"""
            "trajectoryMainType": "RotateAround", "trajectoryType": {{followsCaster}}, "radius": 2, "secondsPerRound": {{round}},
            "isClockWise": {{(isClockWise ? "true" : "false")}},
            """));
        stage.Cast(steps: 1);
        stage.Caster.SetPosition(new FVector3(11f, 0, 0), true);
        stage.Arena.Steps(7);
        var place = stage.All<RotateTrajectory>().Single().GetPosition();
        Assert.InRange(place.Distance3D(new FVector3(x + 0.5f, 0.5f, z)), 0, 100);
    }

    [Fact]
    public void TheTurningRateIsTheFractionThatAllClientsCompare()
    {
        var stage = new CasterStage(Shot(""" "trajectoryMainType": "RotateAround", "radius": 2, "secondsPerRound": 700, """));
        stage.Cast(steps: 1);
        var rate = stage.All<RotateTrajectory>().Single().GetSyncData().rpm;
        Assert.Equal((16157, 1800000), (rate.nom, rate.den));
    }

    [Fact]
    public void AShotOutlivesItsSkillButHitsNobodyOnceItsCasterIsGone()
    {
        var stage = new CasterStage($"""{Shot()}, {Shot(""" "startFrame": 2, "endFrame": 3, """)}""");
        var target = stage.Dummy(15);
        stage.Cast(steps: 5);
        stage.Caster.SkillController.ForceBreak();
        stage.Arena.StepsUntil(() => stage.Blows(target) > 0);
        stage.Caster.ReadyRemove();
        stage.Arena.Steps(12);
        Assert.Equal(1, stage.Blows(target));
        Assert.True(stage.All<FlyTrajectory>().Single().GetPosition().x > 160_000);
        stage.Arena.Steps(100);
        Assert.Empty(stage.All<FlyTrajectory>());
    }

    [Fact]
    public void AShotCountsAsOneHitOnADestructible()
    {
        var stage = new CasterStage(Shot(), ("Destructs", """{ "id": 9, "type": 1, "destructHitCount": 5 }"""));
        var crate = stage.Scene.SummonDestructible(9, new FVector3(13f, 0, 0), FVector3.zero)!;
        crate.SetCamp(UNIT_CAMP.Enemy);
        stage.Cast(steps: 15);
        Assert.Equal((1, 0), (crate.CurHitCount, stage.All<BattleTrajectory>().Count));
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(500, 16)]
    public void ABodyStaysWhereItsShotEndedForTheDelay(int delay, int steps)
    {
        var stage = new CasterStage(Shot($$""" "res": "Spark", "delayDestroyTime": {{delay}}, """));
        var (nobody, effects) = (new NoBattleView(), new OneEffect());
        BattleView.Install(nobody, nobody, effects, nobody, nobody);
        stage.Dummy(13);
        stage.Cast(steps: 1);
        stage.Arena.StepsUntil(() => stage.All<BattleTrajectory>().Count == 0);
        int ended = stage.Arena.StepsRun;
        stage.Arena.StepsUntil(() => effects.ReleasedAt != null);
        Assert.Equal((steps, new FVector3(13f, 0.5f, 0)), (stage.Arena.StepsRun - ended, new FVector3(effects.ReleasedAt!.Value)));
    }

    [Fact]
    public void AChangeServesAsManyShotsAsItHasCharges()
    {
        string change = $$"""{ "id": 7, "count": 2, "skills": [{{Skill}}], "effectIds": [{ "sourceEffectId": {{Blow}}, "targetEffectId": {{OtherBlow}} }] }""";
        var stage = new CasterStage($"{Shot()}, {Shot()}, {Shot()}", ("TrajectoryChanges", change));
        stage.Caster.TrajectoryChangeControl.AddTrajectoryChange(7);
        stage.Caster.TrajectoryChangeControl.AddTrajectoryChange(8);
        stage.Cast(steps: 1);
        Assert.Equal([OtherBlow, OtherBlow, Blow], stage.All<FlyTrajectory>().Select(shot => shot.hurtEffectId));
        Assert.Equal(["TrajectoryChangeConfig 8 not found!"], stage.Arena.Errors);
    }

    [Fact]
    public void TheSnapshotTellsEveryKindAndAShotUsedAgainHasANewIdAndNoPast()
    {
        var stage = new CasterStage($"""{Shot(Homing, 100)}, {Shot(Grenade, 100)}, {Shot(""" "trajectoryMainType": 1, "radius": 2, """, 100)}""");
        stage.Dummy(20, 3);
        var (firstIds, first) = Fire();
        var (secondIds, second) = Fire();
        Assert.Empty(firstIds.Intersect(secondIds));
        Assert.Equal(first, second);
        Assert.Contains(""" "range":"80000","fm":"3200","fs":"10","fa":"(0,0,0)","fp":"(200000,5000,30000)","isc":true""".Trim(), first);
        Assert.Contains(""" "rad":"20000","cr":"0:1800000","rt":"AroundWorldPoint","ic":false""".Trim(), first);
        Assert.Contains(""" "fs":"10","fa":"(0,-200000,0)","bY":0,"ih":false""".Trim(), first);

        (int[], string) Fire()
        {
            stage.Cast(steps: 2);
            string text = stage.Scene.GetSnapshotText(0);
            int[] ids = [.. stage.All<BattleTrajectory>().Select(shot => shot.EntityIndex)];
            stage.Arena.Steps(40);
            return (ids, text[text.IndexOf("\"fts\"")..text.IndexOf("\"regions\"")]);
        }
    }

    [Fact]
    public void ShotsTracksAndDashesAllocateNothingOnceWarm()
    {
        var stage = new CasterStage($$"""
            {{Shot(Homing, 600)}}, {{Shot(Grenade, 600)}}, {{Shot(""" "trajectoryMainType": 1, "radius": 2, "secondsPerRound": 500, """, 600)}},
            { "type": "Track", "selectTargetType": "NearestTarget", "horDetectionAngle": 60, "stopStrackDis": 15000, "endFrame": 20 },
            { "type": "PropModify", "propType": "SprintDistance", "propValue": 1, "endFrame": 20 }
            """);
        var target = stage.Dummy(14);
        target.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BeFaceHurt, false); // how it flinches is not the shots' affair
        for (int i = 0; i < 5; i++)
            stage.Cast(steps: 35);
        int blows = stage.Blows(target);
        Assert.Equal(0, Garbage.Of(() => stage.Cast(steps: 35)));
        Assert.True(stage.Blows(target) > blows);
    }

    private sealed class OneEffect : IEffectManager
    {
        public Vec3? ReleasedAt { get; private set; }

        public SceneObject? SpawnEffect(int entityId, string name, bool controlLife, bool isForceShow) => name == "Spark" ? new SceneObject(name) : null;
        public void Release(SceneObject? effect) => ReleasedAt = effect!.WorldPosition;
    }
}
