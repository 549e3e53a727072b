using static Frameward.Game.Tests.Support.SkillFixture;

namespace Frameward.Game.Tests.Battle.Skills;

public class ProjectileTests
{
    private const string HomingFields = """ "trajectoryType": 1, "selectTargetType": "NearestTarget", """;
    private const string GrenadeFields = """ "trajectoryMainType": "Grenade", "flyAngle_V": -45, "flyAcc": [0, -20], "boomBox": { "Size": [4, 2, 4] }, """;

    private static string CreateProjectileJson(string extraFields = "", int time = 2000) => $$"""
        { "type": "Trajectory", "hurtEffectID": {{HitEffectId}}, "flySpeed": 10, "flyMaxDist": 8, "time": {{time}}, {{extraFields}}
          "finialOriginOffset": [0.5, 0.5, 0], "attackBox": { "Size": [0.4, 0.4, 0.4] } }
        """;

    [Theory]
    [InlineData("", 1, 0)]
    [InlineData(""" "isHitOut": true, "hitRate": 1000, """, 1, 1)]
    [InlineData(""" "isHitOut": true, "hitRate": 1000, "canRepeatAttackOne": true, """, 5, 5)]
    [InlineData(""" "isOnlyHitTarget": true, """, 0, 0)]
    [InlineData(""" "trajectoryType": 1, "selectTargetType": "FarestTarget", "isOnlyHitTarget": true, """, 0, 1)]
    public void ProjectileHitsTargetsAllowedByRules(string rules, int nearHits, int farHits)
    {
        var fixture = new SkillFixture(CreateProjectileJson(rules));
        BattleMonster far = fixture.CreateDummy(15), near = fixture.CreateDummy(13);
        fixture.CastSkill(steps: 70);
        Assert.Equal((nearHits, farHits), (fixture.GetHitCount(near), fixture.GetHitCount(far)));
        Assert.Empty(fixture.GetEntities<BattleTrajectory>());
        Assert.Empty(fixture.Arena.Errors);
    }

    [Theory]
    [InlineData(false, 1)]
    [InlineData(true, -1)]
    public void ProjectileReportsEndAtMaxRange(bool isTurned, int side)
    {
        var fixture = new SkillFixture(CreateProjectileJson());
        var ends = RecordEvents(fixture.Caster, BATTLE_UNIT_EVENT.OnLuaMoveEnd);
        if (isTurned)
            fixture.Caster.ChangeFaceDirection();
        fixture.CastSkill(steps: 40);
        var end = Assert.Single(ends);
        Assert.Equal([100_000 + side * (5000 + 25 * 3200), 0, 0, SkillId, HitEffectId, isTurned ? 0 : 1], end[..6].Select(arg => arg.Int));
    }

    [Theory]
    [InlineData(""" "hitForceRemove": false, """, 1)]
    [InlineData(""" "hitForceRemove": true, """, 0)]
    public void InvulnerableUnitStopsProjectileOnlyWhenConfigured(string rules, int hitsBehind)
    {
        var fixture = new SkillFixture(CreateProjectileJson(rules));
        fixture.CreateDummy(13).StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BeHit, false);
        var behind = fixture.CreateDummy(15);
        var hits = RecordEvents(fixture.Caster, BATTLE_UNIT_EVENT.OnTrajectoryHit);
        fixture.CastSkill(steps: 40);
        Assert.Equal((hitsBehind, hitsBehind), (fixture.GetHitCount(behind), hits.Count));
    }

    [Fact]
    public void HomingProjectileRespectsTurnRate()
    {
        var fixture = new SkillFixture(CreateProjectileJson(HomingFields + """ "adjustAnglePerS_H": 180, """));
        var target = fixture.CreateDummy(14, 3);
        fixture.CastSkill(steps: 1);
        var shot = Assert.Single(fixture.GetEntities<FlyTrajectory>());
        var from = shot.GetPosition();
        fixture.Arena.RunSteps();
        Assert.Equal(90 - 2 * 5.76, Angles.Yaw((shot.GetPosition() - from).vector3), 0.2);
        fixture.Arena.RunSteps(30);
        Assert.Equal(1, fixture.GetHitCount(target));
    }

    /// <summary>The projectile is launched at an angle to its target, or flies below it.</summary>
    [Theory]
    [InlineData(60, 14f, 0.4f, 0f)]
    [InlineData(-60, 14f, -0.4f, 0f)]
    [InlineData(0, 15f, 0f, 0.4f)]
    public void TurnRateLimitedProjectileTurnsTowardsTarget(int launchAngle, float x, float z, float height)
    {
        var fixture = new SkillFixture(CreateProjectileJson(HomingFields + $""" "adjustAnglePerS_H": 360, "flyAngle_H": {launchAngle}, """));
        var target = fixture.CreateDummy(x, z);
        target.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.Gravity, false);
        target.ForceSetPosition(new FVector3(x, height, z), true);
        fixture.CastSkill(steps: 1);
        var shot = Assert.Single(fixture.GetEntities<FlyTrajectory>());
        for (int step = 0; step < 9; step++)
        {
            float previousAngle = GetAngleToTarget();
            fixture.Arena.RunSteps();
            Assert.InRange(GetAngleToTarget(), 0, Math.Max(previousAngle, 0.5f));
        }

        float GetAngleToTarget()
        {
            var (direction, way) = (shot.GetSyncData().dir, target.GetPosition() - shot.GetPosition());
            return Angles.GetAngleBetween(new Vec2(direction.x, direction.z), new Vec2(way.x, way.z));
        }
    }

    /// <summary>One projectile is launched in each frame, so some of them are in flight when the first one kills the target, and one has just been launched.</summary>
    [Theory]
    [InlineData("")]
    [InlineData(""" "adjustAnglePerS_H": 360, """)]
    public void HomingProjectilesEndWhereTheirTargetDied(string turnRate)
    {
        var fixture = new SkillFixture(string.Join(", ", Enumerable.Range(0, 8).Select(frame =>
            CreateProjectileJson($$""" {{HomingFields}} {{turnRate}} "startFrame": {{frame}}, "endFrame": {{frame}}, """))));
        var target = fixture.CreateDummy(13, 1);
        TestHit.SetMaxAndCurrentHp(target, 1);
        var ends = RecordEvents(fixture.Caster, BATTLE_UNIT_EVENT.OnLuaMoveEnd);
        Assert.True(fixture.Arena.RunStepsUntil(() => fixture.GetHitCount(target) > 0 || Cast()));
        int inFlight = fixture.GetEntities<FlyTrajectory>().Count(shot => shot.IsAlive());
        Assert.True(inFlight > 3);
        fixture.Arena.RunSteps(14);
        Assert.Equal(inFlight, ends.Count);
        Assert.All(ends, end => Assert.InRange(new FVector3(end[0].Int, 0, end[2].Int).Distance2D(new FVector3(13f, 0, 1)), 0, 3200));

        bool Cast()
        {
            if (!fixture.Caster.SkillController.IsPlaySkillAction())
                fixture.CastSkill();
            return false;
        }
    }

    [Fact]
    public void HomingProjectileFliesPastInvulnerableTarget()
    {
        var fixture = new SkillFixture(CreateProjectileJson(HomingFields));
        fixture.CreateDummy(12).StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BeHit, false);
        var behind = fixture.CreateDummy(15);
        fixture.CastSkill(steps: 20);
        Assert.Equal(1, fixture.GetHitCount(behind));
    }

    /// <summary>The target can be targeted again shortly after the projectile has reached it.</summary>
    [Theory]
    [InlineData("")]
    [InlineData(""" "adjustAnglePerS_H": 360, """)]
    public void HomingProjectileFliesPastUntargetableTarget(string turnRate)
    {
        var fixture = new SkillFixture(CreateProjectileJson(HomingFields + turnRate));
        BattleMonster target = fixture.CreateDummy(12), behind = fixture.CreateDummy(15);
        target.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BeTargeted, false);
        fixture.CastSkill(steps: 14);
        target.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BeTargeted, true);
        fixture.Arena.RunSteps(20);
        Assert.Equal((0, 1), (fixture.GetHitCount(target), fixture.GetHitCount(behind)));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void PiercingProjectileKeepsFollowingTargetThatItHasTouched(bool canBeTargeted)
    {
        var fixture = new SkillFixture(CreateProjectileJson(HomingFields + """ "isHitOut": true, "hitRate": 1000, """));
        var target = fixture.CreateDummy(12);
        if (!canBeTargeted)
            target.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BeTargeted, false);
        fixture.CastSkill(steps: 7);
        Assert.Equal(canBeTargeted ? 1 : 0, fixture.GetHitCount(target));
        target.SetPosition(new FVector3(13f, 0, 3), true);
        fixture.Arena.RunSteps(12);
        Assert.InRange(fixture.GetEntities<FlyTrajectory>().Single().GetPosition().Distance2D(target.GetPosition()), 0, 5000);
    }

    [Theory]
    [InlineData("")]
    [InlineData(""" "trajectoryType": 1, "selectTargetType": "FaceNearestTarget", """)]
    public void AccelerationIsMirroredWithLaunchDirection(string fields)
    {
        var fixture = new SkillFixture(CreateProjectileJson(fields + """ "flyAcc": [10, 0], """));
        fixture.CreateDummy(18);
        fixture.CreateDummy(2);
        Assert.Equal(GetDistanceAfterTenSteps(), GetDistanceAfterTenSteps());

        int GetDistanceAfterTenSteps()
        {
            fixture.CastSkill(steps: 10);
            int distance = Math.Abs(fixture.GetEntities<FlyTrajectory>().Single().GetPosition().x - 100_000);
            fixture.Arena.RunSteps(40);
            fixture.Caster.ChangeFaceDirection();
            return distance;
        }
    }

    [Fact]
    public void ProjectileKeepsSkillIdAfterLevelChange()
    {
        var battle = new SkillTestBattle().AddTimeline("T", 5, 5, CreateProjectileJson().Replace($"{HitEffectId}", $"{SkillTestBattle.DamageEffectId}"))
            .AddSkill(SkillTestBattle.A, timeline: "T");
        var (slot, target) = (battle.CreateSlot(SkillTestBattle.A), battle.CreateDummy(9));
        var ids = new List<int>();
        target.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnHurted, (_, args) => ids.Add(args[0].As<AttackInfo>()!.SkillId));
        battle.Hero.EventDispatcher.AddListener(BATTLE_UNIT_EVENT.OnTrajectoryHit, (_, args) => ids.Add(args[3].Int));
        battle.PressSlot(slot);
        battle.Arena.RunSteps(3);
        slot.GetAllSkills()[0].ChangeSkillLv(2);
        battle.Arena.RunSteps(20);
        Assert.Equal([SkillTestBattle.A + 1, SkillTestBattle.A + 1], ids);
    }

    [Fact]
    public void ProjectileAimedAtPositionStopsAtThatPosition()
    {
        var fixture = new SkillFixture(CreateProjectileJson(""" "trajectoryType": 2, "selectPosType": "NearestTargetPos", """));
        var target = fixture.CreateDummy(14, 2);
        var ends = RecordEvents(fixture.Caster, BATTLE_UNIT_EVENT.OnLuaMoveEnd);
        fixture.CastSkill(steps: 1);
        target.SetPosition(new FVector3(25f, 0, 0), true);
        fixture.Arena.RunSteps(30);
        Assert.Equal((140_000, 20_000), (ends.Single()[0].Int, ends.Single()[2].Int));
    }

    [Fact]
    public void LockOnProjectileRequiresTarget()
    {
        var fixture = new SkillFixture(CreateProjectileJson(""" "trajectoryType": 1, "selectTargetType": "CasterLockEntityIndex", """));
        var ends = RecordEvents(fixture.Caster, BATTLE_UNIT_EVENT.OnLuaMoveEnd);
        fixture.CastSkill(steps: 1);
        Assert.Single(ends);
        Assert.Empty(fixture.GetEntities<BattleTrajectory>());

        fixture.Arena.RunSteps(40);
        var behind = fixture.CreateDummy(7, 2);
        fixture.Caster.SetTrajectLockTargetId(behind.EntityIndex);
        fixture.CastSkill(steps: 20);
        Assert.Equal(1, fixture.GetHitCount(behind));
    }

    /// <summary>Scripts can lock a target as soon as the caster can act again, while the end of the previous timeline is still playing.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void TargetLockedAfterCastHasFinishedIsUsedByNextCast(bool hasPreviousTarget)
    {
        var files = CreateFiles("");
        files["Config/SkillAction/Staged.json"] = $$"""
            { "name": "Staged", "logicTotalFrame": 10, "totalFrame": 30, "elementList": [
                {{CreateProjectileJson(""" "trajectoryType": 1, "selectTargetType": "CasterLockEntityIndex", """)}}] }
            """;
        var fixture = new SkillFixture(new Arena(new ArenaSetup { Files = files }));
        BattleMonster first = fixture.CreateDummy(12), second = fixture.CreateDummy(12, 3);
        if (hasPreviousTarget)
            fixture.Caster.SetTrajectLockTargetId(first.EntityIndex);
        fixture.CastSkill(steps: 15);
        fixture.Caster.SetTrajectLockTargetId(second.EntityIndex);
        fixture.CastSkill(steps: 20);
        Assert.Equal((hasPreviousTarget ? 1 : 0, 1), (fixture.GetHitCount(first), fixture.GetHitCount(second)));
    }

    [Theory]
    [InlineData(16f, 1, true)] // lands on the first target
    [InlineData(17.6f, 1, false)] // lands in front of the target and explodes when its lifetime ends
    [InlineData(25f, 0, false)]
    public void GrenadeExplodesOnContactOrTimeout(float x, int expectedHits, bool isEarly)
    {
        var fixture = new SkillFixture(CreateProjectileJson(GrenadeFields));
        BattleMonster first = fixture.CreateDummy(x), aside = fixture.CreateDummy(x, 2.5f);
        var ends = RecordEvents(fixture.Caster, BATTLE_UNIT_EVENT.OnLuaMoveEnd);
        fixture.CastSkill(steps: 10);
        Assert.True(fixture.GetEntities<GrenadeTrajectory>().Single().GetPosition().y > 15_000);
        fixture.Arena.RunSteps(30);
        Assert.Equal(isEarly, fixture.GetEntities<GrenadeTrajectory>().Count == 0);
        fixture.Arena.RunSteps(30);
        Assert.Equal((expectedHits, expectedHits, 1 - expectedHits), (fixture.GetHitCount(first), fixture.GetHitCount(aside), ends.Count));
    }

    [Theory]
    [InlineData(0, 1024, true, 10f, -2f)]
    [InlineData(0, 1024, false, 10f, 2f)]
    [InlineData(1, 1024, false, 11f, 2f)]
    [InlineData(0, 0, false, 12f, 0f)]
    public void OrbitingProjectileMovesAroundCenter(int followsCaster, int round, bool isClockWise, float x, float z)
    {
        var fixture = new SkillFixture(CreateProjectileJson($$"""
            "trajectoryMainType": "RotateAround", "trajectoryType": {{followsCaster}}, "radius": 2, "secondsPerRound": {{round}},
            "isClockWise": {{(isClockWise ? "true" : "false")}},
            """));
        fixture.CastSkill(steps: 1);
        fixture.Caster.SetPosition(new FVector3(11f, 0, 0), true);
        fixture.Arena.RunSteps(7);
        var place = fixture.GetEntities<RotateTrajectory>().Single().GetPosition();
        Assert.InRange(place.Distance3D(new FVector3(x + 0.5f, 0.5f, z)), 0, 100);
    }

    [Fact]
    public void OrbitSpeedIsExactFraction()
    {
        var fixture = new SkillFixture(CreateProjectileJson(""" "trajectoryMainType": "RotateAround", "radius": 2, "secondsPerRound": 700, """));
        fixture.CastSkill(steps: 1);
        var rate = fixture.GetEntities<RotateTrajectory>().Single().GetSyncData().rpm;
        Assert.Equal((16157, 1800000), (rate.nom, rate.den));
    }

    [Fact]
    public void ProjectileOutlivesSkillButCannotHitWithoutCaster()
    {
        var fixture = new SkillFixture($"""{CreateProjectileJson()}, {CreateProjectileJson(""" "startFrame": 2, "endFrame": 3, """)}""");
        var target = fixture.CreateDummy(15);
        fixture.CastSkill(steps: 5);
        fixture.Caster.SkillController.ForceBreak();
        fixture.Arena.RunStepsUntil(() => fixture.GetHitCount(target) > 0);
        fixture.Caster.ReadyRemove();
        fixture.Arena.RunSteps(12);
        Assert.Equal(1, fixture.GetHitCount(target));
        Assert.True(fixture.GetEntities<FlyTrajectory>().Single().GetPosition().x > 160_000);
        fixture.Arena.RunSteps(100);
        Assert.Empty(fixture.GetEntities<FlyTrajectory>());
    }

    [Fact]
    public void ProjectileCountsAsOneHitOnDestructible()
    {
        var fixture = new SkillFixture(CreateProjectileJson(), ("Destructs", """{ "id": 9, "type": 1, "destructHitCount": 5 }"""));
        var crate = fixture.Scene.CreateNeutralDestructible(9, new FVector3(13f, 0, 0), FVector3.zero)!;
        crate.SetCamp(UNIT_CAMP.Enemy);
        fixture.CastSkill(steps: 15);
        Assert.Equal((1, 0), (crate.CurHitCount, fixture.GetEntities<BattleTrajectory>().Count));
    }

    [Theory]
    [InlineData(0, 0)]
    [InlineData(500, 16)]
    public void ProjectileEffectIsReleasedAfterDestroyDelay(int delay, int steps)
    {
        var fixture = new SkillFixture(CreateProjectileJson($$""" "res": "Spark", "delayDestroyTime": {{delay}}, """));
        var (noView, effects) = (new NoBattleView(), new FakeEffectManager());
        BattleView.Install(noView, noView, effects, noView, noView);
        fixture.CreateDummy(13);
        fixture.CastSkill(steps: 1);
        fixture.Arena.RunStepsUntil(() => fixture.GetEntities<BattleTrajectory>().Count == 0);
        int ended = fixture.Arena.StepCount;
        fixture.Arena.RunStepsUntil(() => effects.ReleasedEffectPosition != null);
        Assert.Equal((steps, new FVector3(13f, 0.5f, 0)), (fixture.Arena.StepCount - ended, new FVector3(effects.ReleasedEffectPosition!.Value)));
    }

    [Fact]
    public void HitEffectIsReplacedForConfiguredNumberOfProjectiles()
    {
        string change = $$"""{ "id": 7, "count": 2, "skills": [{{SkillId}}], "effectIds": [{ "sourceEffectId": {{HitEffectId}}, "targetEffectId": {{OtherHitEffectId}} }] }""";
        var fixture = new SkillFixture($"{CreateProjectileJson()}, {CreateProjectileJson()}, {CreateProjectileJson()}", ("TrajectoryChanges", change));
        fixture.Caster.TrajectoryChangeControl.AddTrajectoryChange(7);
        fixture.Caster.TrajectoryChangeControl.AddTrajectoryChange(8);
        fixture.CastSkill(steps: 1);
        Assert.Equal([OtherHitEffectId, OtherHitEffectId, HitEffectId], fixture.GetEntities<FlyTrajectory>().Select(shot => shot.hurtEffectId));
        Assert.Equal(["TrajectoryChangeConfig 8 not found!"], fixture.Arena.Errors);
    }

    [Fact]
    public void ReusedProjectilesGetNewIdsAndInitialState()
    {
        var fixture = new SkillFixture(
            $"""{CreateProjectileJson(HomingFields, 100)}, {CreateProjectileJson(GrenadeFields, 100)}, {CreateProjectileJson(""" "trajectoryMainType": 1, "radius": 2, """, 100)}""");
        fixture.CreateDummy(20, 3);
        var (firstIds, first) = Fire();
        var (secondIds, second) = Fire();
        Assert.Empty(firstIds.Intersect(secondIds));
        Assert.Equal(first, second);
        Assert.Contains(""" "range":"80000","fm":"3200","fs":"10","fa":"(0,0,0)","fp":"(200000,5000,30000)","isc":true""".Trim(), first);
        Assert.Contains(""" "rad":"20000","cr":"0:1800000","rt":"AroundWorldPoint","ic":false""".Trim(), first);
        Assert.Contains(""" "fs":"10","fa":"(0,-200000,0)","bY":0,"ih":false""".Trim(), first);

        (int[], string) Fire()
        {
            fixture.CastSkill(steps: 2);
            string text = fixture.Scene.TakeSnapshotAsText(0);
            int[] ids = [.. fixture.GetEntities<BattleTrajectory>().Select(shot => shot.EntityIndex)];
            fixture.Arena.RunSteps(40);
            return (ids, text[text.IndexOf("\"fts\"")..text.IndexOf("\"regions\"")]);
        }
    }

    [Fact]
    public void ProjectilesAndDashesDoNotAllocateAfterWarmUp()
    {
        var fixture = new SkillFixture($$"""
            {{CreateProjectileJson(HomingFields, 600)}}, {{CreateProjectileJson(GrenadeFields, 600)}}, {{CreateProjectileJson(""" "trajectoryMainType": 1, "radius": 2, "secondsPerRound": 500, """, 600)}},
            { "type": "Track", "selectTargetType": "NearestTarget", "horDetectionAngle": 60, "stopStrackDis": 15000, "endFrame": 20 },
            { "type": "PropModify", "propType": "SprintDistance", "propValue": 1, "endFrame": 20 }
            """);
        var target = fixture.CreateDummy(14);
        target.StateController.SetAbilityEnable(UNIT_ABILITY_TYPE.BeFaceHurt, false); // otherwise hit reactions may allocate
        for (int i = 0; i < 5; i++)
            fixture.CastSkill(steps: 35);
        int expectedHits = fixture.GetHitCount(target);
        Assert.Equal(0, AllocationCounter.CountAllocatedBytes(() => fixture.CastSkill(steps: 35)));
        Assert.True(fixture.GetHitCount(target) > expectedHits);
    }

    private sealed class FakeEffectManager : IEffectManager
    {
        public Vec3? ReleasedEffectPosition { get; private set; }

        public SceneObject? SpawnEffect(int entityId, string name, bool controlLife, bool isForceShow) => name == "Spark" ? new SceneObject(name) : null;
        public void Release(SceneObject? effect) => ReleasedEffectPosition = effect!.WorldPosition;
    }
}
