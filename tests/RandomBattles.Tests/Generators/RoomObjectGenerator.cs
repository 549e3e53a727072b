/*
 * Supplies configs for regions, crates and spawners, and places such objects near living fighters
 * during the battle. AddContent registers the configs under small consecutive ids, and
 * TriggerRandomEvents draws from the same ranges, so the counts must match on both sides.
 * RoomGenerator uses the public ids for the trigger region and the crate in its rooms. Buffs,
 * effects and monsters are only referenced by id here and have to come from other generators.
 */
namespace Frameward.RandomBattles.Tests.Generators;

/// <summary>Adds regions, crates, vortices and spawners to the room.</summary>
public sealed class RoomObjectGenerator : IRandomBattlePartGenerator
{
    public string RandomStreamName => "Regions";

    /// <summary>
    /// TriggerRegionId lies outside 1 to RegionTypeCount, so TriggerRandomEvents never creates this
    /// region next to a fighter.
    /// </summary>
    public const int TriggerRegionId = 40, FirstCrateId = 1;

    private const int ScriptId = 60;
    private const int RegionTypeCount = 6, CrateTypeCount = 2, SpawnerTypeCount = 3, MaxEntities = 60;

    public void AddContent(RandomBattleContent content, RandomSource random)
    {
        for (int id = 1; id <= RegionTypeCount; id++)
            content.Add(CreateRegion(id, content, random));
        // Starts from a random region and then overrides the type and both lifetimes, so that a
        // region placed in a room does not expire like the short-lived random ones.
        var levelRegion = CreateRegion(TriggerRegionId, content, random);
        (levelRegion.type, levelRegion.timeLife, levelRegion.validTimeLife) = ((int)LevelSceneRegionConfigType.RegionTrigger, -1, -1);
        content.Add(levelRegion);

        // The name Area connects the script config, the file name and the Lua table, so all of
        // them have to be renamed together.
        content.Add(new BattlePandoraConfig { id = ScriptId, scriptId = ScriptId });
        content.Add(new BattlePandoraScriptConfig { id = ScriptId, scriptName = "Area" });
        // The buff id is inserted when the text is built, so all regions with this script add the
        // same buff during a battle. OnDispose removes the handler again, because otherwise it
        // would stay registered for an owner that is gone.
        content["Lua/pandora/Area.lua"] = $$"""
            Area = {}
            Area.__index = Area
            function Area:new() return setmetatable({}, self) end
            function Area:OnInit(o, uid)
              self.owner = o
              PandoraSystem.RegisterUnitEvent(o, {{(int)BATTLE_UNIT_EVENT.OnEnterBattleRegion}}, self, function(_, _, a)
                PandoraSystem.AddBuffWithUnit(a[1], a[1], {{content.ChooseId<BuffConfig>(random)}}, 0, {})
              end)
            end
            function Area:OnDispose() PandoraSystem.RemoveUnitEvents(self.owner, self) end
            """;

        // The 2 x 2 blocks of size 0.5 fill the area of 1 x 1 exactly. The sizes and the block
        // table have to be changed together.
        content["Config/ModelBlock/Crate.json"] = """{ "AreaSize": [1, 1], "GridSize": [0.5, 0.5], "Blocks": [[1, 1], [1, 1]] }""";
        for (int id = FirstCrateId; id < FirstCrateId + CrateTypeCount; id++)
            content.Add(new DestructConfig
            {
                id = id,
                type = 1,
                camp = random.NextInRange(1, 2),
                destructHitCount = random.NextInRange(1, 3),
                isDestruct = true,
                ModelBlock = random.RollPercentChance(70) ? "Crate" : null,
            });
        for (int id = 1; id <= SpawnerTypeCount; id++)
        {
            // Decides both the entity type and the table that the config id belongs to. Crate ids
            // and monster ids are separate, so the two fields must agree.
            bool isCrate = random.RollPercentChance(25);
            content.Add(new UnitCreaterConfig
            {
                id = id,
                entityType = (int)(isCrate ? SkillSummonType.DESTRUCTIBLE : SkillSummonType.MONSTER),
                entityConfigId = isCrate ? FirstCrateId : MonsterGenerator.FirstMonsterId + random.NextBelow(MonsterGenerator.MonsterTypeCount),
                swapType = (int)random.Choose<LevelSceneMonsterSwapType>(),
                radius = 30000,
                rect = new() { width = 60000, height = 40000 },
                startDelay = random.NextBelow(300),
                swapNum = random.NextInRange(1, 2),
                batchNum = random.NextInRange(1, 3),
                batchDelay = random.NextInRange(100, 600),
                batchLimit = random.NextBelow(4),
                aliveTime = random.NextInRange(500, 2500),
                isDeadWhenActorDead = random.RollPercentChance(50),
            });
        }
    }

    public void TriggerRandomEvents(RandomBattleRun battle, RandomSource random)
    {
        // The roll comes first, so a fighter is drawn in only about 6 of 100 calls. The entity
        // limit keeps long battles from filling up. It is checked before adding, so a scene with
        // exactly 60 entities can still grow.
        if (!random.RollPercentChance(6) || battle.ChooseLivingFighter(random) is not { } fighter
            || battle.Arena.Scene.GetGlobalEntityList().Count > MaxEntities)
            return;
        var scene = battle.Arena.Scene;
        // Drawn before the case is chosen, although the last two cases do not use it. This way the
        // choice of the case does not depend on whether a place is needed.
        var place = fighter.GetPosition() + new FVector3(random.NextInRange(-30000, 30000), 0, random.NextInRange(-20000, 20000));
        switch (random.NextBelow(6))
        {
            // Regions get two of the six numbers, so they are twice as likely as the other events.
            case 0 or 1:
                int id = random.NextInRange(1, RegionTypeCount);
                // Has to run before the new region is created, since afterwards the check could
                // also find the new one.
                scene.CheckDestorySameRegion(id, fighter.EntityIndex);
                var region = scene.CreateRegion(id, place, default);
                // The remaining 30 percent stay without a master, so that this path is tested too.
                // The result can be null, in which case there is nothing to assign.
                if (random.RollPercentChance(70))
                    region?.SetMasterId(fighter.EntityIndex, fighter.Type);
                break;
            case 2:
                var creator = scene.CreateUnitCreater(random.NextInRange(1, SpawnerTypeCount), place, default);
                if (random.RollPercentChance(70))
                    creator?.SetMasterActor(fighter);
                break;
            case 3:
                scene.CreateNeutralDestructible(random.NextInRange(FirstCrateId, CrateTypeCount), place, default);
                break;
            case 4:
                // An adsorb needs a skill in progress. If the fighter is not using one, this event
                // does nothing.
                if (fighter.SkillController.m_CurFreeSkill is { } skill)
                    scene.CreateAdsorb(fighter, skill, new SkillActionAdsorbData(TimelineGenerator.CreateAdsorb(battle.Content, random)));
                break;
            default:
                scene.KillAllDestructible();
                break;
        }
    }

    private static SceneRegionConfig CreateRegion(int id, RandomBattleContent content, RandomSource random)
    {
        // Controls the shape type, its parameters and its speed together: a circle has one number,
        // a rectangle has two. Only circles draw a speed, which is 0 or 10.
        bool isRound = random.RollPercentChance(50);
        return new SceneRegionConfig
        {
            id = id,
            type = (int)random.Choose(LevelSceneRegionConfigType.Buff, LevelSceneRegionConfigType.Trap, LevelSceneRegionConfigType.Halo),
            isSingle = random.NextBelow(2),
            effectId = content.ChooseId<BattleEffectConfig>(random),
            repeatCount = random.Choose(-1, 0, 3),
            repeatTime = random.NextInRange(100, 600),
            regionTargetType = (int)random.Choose<RegionTargetType>(),
            regionType = (int)random.Choose<RegionActiveType>(),
            regionTypeParams = [random.NextInRange(50, 500)],
            validTimeLife = random.Choose(-1, 500),
            timeLifeType = (int)RegionLifeType.CreateStart,
            timeLife = random.NextInRange(300, 4000),
            shapeType = (int)(isRound ? LevelSceneRegionType.Circle : LevelSceneRegionType.Rectangle),
            shapeParams = isRound ? [25000] : [60000, 40000],
            shapeSpeed = isRound ? random.NextBelow(2) * 10 : 0,
            pandoraId = random.RollPercentChance(50) ? ScriptId : 0,
            regionNum = random.NextBelow(3),
        };
    }
}
