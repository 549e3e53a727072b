/*
 * Casts a skill whose timeline spawns projectiles, an adsorbing object and summons, and checks
 * that the battle runs the same each time. The JSON strings feed the setup's config files, and
 * SkillFixture casts the skill and counts hits on the dummies.
 */
using static Frameward.Game.Tests.Support.SkillFixture;

namespace Frameward.Presentation.Tests.Battle;

public class SpawnedEntityDeterminismTests
{
    /// <summary>
    /// Has no braces of its own, because it is inserted into the first three elements, which add
    /// their own fields to it.
    /// </summary>
    private static readonly string ProjectileFieldsJson =
        $$""" "type": "Trajectory", "res": "Firefly", "hurtEffectID": {{HitEffectId}}, "flySpeed": 9, "flyMaxDist": 9, "time": 900 """;

    /// <summary>
    /// With two dollar signs only double braces insert values, so the single braces stay plain
    /// JSON.
    /// </summary>
    private static readonly string TimelineElementsJson = $$"""
        { {{ProjectileFieldsJson}}, "trajectoryType": 1, "selectTargetType": "RandomTarget", "adjustAnglePerS_H": 360,
          "isHitOut": true, "hitRate": 500, "delayDestroyTime": 200 },
        { {{ProjectileFieldsJson}}, "trajectoryMainType": "Grenade", "flyAngle_V": -50, "flyAcc": [0, -25], "finialOriginOffset": [0, 1, 0] },
        { {{ProjectileFieldsJson}}, "trajectoryMainType": "RotateAround", "trajectoryType": 1, "radius": 2, "secondsPerRound": 700 },
        { "type": "Adsorb", "PrefabName": "Firefly", "Time": 600, "FireOffset": [2, 0, 0], "FireDelay": 200, "FlySpeed": 2, "FlyMaxDist": 9, "CaptureTime": 300,
          "AdsorbRange": 4, "AdsorbSpeed": 3, "EndEffectId": {{HitEffectId}} },
        { "type": "Track", "selectTargetType": "FarestTarget", "adjustAnglePerS_H": 200, "stopStrackDis": 15000, "endFrame": 20 },
        { "type": "PropModify", "propType": "SprintDistance", "propValue": 2, "endFrame": 20 },
        { "type": "Summon", "endFrame": 9, "data": {
          "2": { "entityType": "MONSTER", "entityId": 901, "swapAreaType": "RECT_SWAP", "isDeadByTime": true, "aliveTime": 700 },
          "4": { "entityType": "SummonPoint", "entityId": 902, "offset": [1, 0, 1] } } }
        """;

    /// <summary>
    /// The ids form a chain. Summon 901 leads to the dummy monster, while summon point 902 leads to
    /// unit creator 902, which in turn names entity config 902 in Destructs.
    /// </summary>
    private static readonly ArenaSetup Setup = new()
    {
        Heroes = ["Blade", "Blade"],
        Files = CreateFiles(TimelineElementsJson,
            ("Summons", $$"""{ "id": 901, "relatedId": {{DummyId}} }, { "id": 902, "relatedId": 902 }"""),
            ("UnitCreaters", """{ "id": 902, "entityType": 2, "entityConfigId": 902, "swapNum": 1, "batchNum": 2, "batchDelay": 200, "aliveTime": 400 }"""),
            ("Destructs", """{ "id": 902, "isDestruct": true }""")),
    };

    [Fact]
    public void SpawnedEntitiesAreDeterministic() => BattleDeterminismAssert.AssertSameResults(Setup, arena =>
    {
        var fixture = new SkillFixture(arena);
        BattleMonster[] dummies = [fixture.CreateDummy(14, 1), fixture.CreateDummy(16, -2), fixture.CreateDummy(19)];
        // Six casts repeat the random target choice and let spawned objects of different ages
        // exist together.
        for (int i = 0; i < 6; i++)
        {
            fixture.CastSkill(steps: 40);
            // Changes the caster's display between casts, so that this is covered by the
            // comparison as well.
            fixture.Caster.ChangeDisplay(DummyId, 300, true);
        }
        // Without this check, runs in which nothing was hit could also agree.
        Assert.All(dummies, dummy => Assert.NotEqual(0, fixture.GetHitCount(dummy)));
    });
}
