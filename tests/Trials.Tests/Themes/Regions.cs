namespace Frameward.Trials.Tests.Themes;

/// <summary>What lies about in a room: regions of all kinds, crates, suction fields, and those who go on sending in monsters.</summary>
public sealed class Regions : ITheme
{
    public const int OfTheLevel = 40, FirstCrate = 1;

    private const int Script = 60;
    private const int Kinds = 6, Crates = 2, Creators = 3, MostAtOnce = 60;

    public void Write(TrialContent content, RandomSource dice)
    {
        for (int id = 1; id <= Kinds; id++)
            content.Add(Region(id, content, dice));
        var watched = Region(OfTheLevel, content, dice);
        (watched.type, watched.timeLife, watched.validTimeLife) = ((int)LevelSceneRegionConfigType.RegionTrigger, -1, -1);
        content.Add(watched);

        content.Add(new BattlePandoraConfig { id = Script, scriptId = Script });
        content.Add(new BattlePandoraScriptConfig { id = Script, scriptName = "Area" });
        content["Lua/pandora/Area.lua"] = $$"""
            Area = {}
            Area.__index = Area
            function Area:new() return setmetatable({}, self) end
            function Area:OnInit(o, uid)
              self.owner = o
              PandoraSystem.RegisterUnitEvent(o, {{(int)BATTLE_UNIT_EVENT.OnEnterBattleRegion}}, self, function(_, _, a)
                PandoraSystem.AddBuffWithUnit(a[1], a[1], {{content.AnyId<BuffConfig>(dice)}}, 0, {})
              end)
            end
            function Area:OnDispose() PandoraSystem.RemoveUnitEvents(self.owner, self) end
            """;

        content["Config/ModelBlock/Crate.json"] = """{ "AreaSize": [1, 1], "GridSize": [0.5, 0.5], "Blocks": [[1, 1], [1, 1]] }""";
        for (int id = FirstCrate; id < FirstCrate + Crates; id++)
            content.Add(new DestructConfig
            {
                id = id,
                type = 1,
                camp = dice.Between(1, 2),
                destructHitCount = dice.Between(1, 3),
                isDestruct = true,
                ModelBlock = dice.Percent(70) ? "Crate" : null,
            });
        for (int id = 1; id <= Creators; id++)
        {
            bool isCrate = dice.Percent(25);
            content.Add(new UnitCreaterConfig
            {
                id = id,
                entityType = (int)(isCrate ? SkillSummonType.DESTRUCTIBLE : SkillSummonType.MONSTER),
                entityConfigId = isCrate ? FirstCrate : Crowd.First + dice.Below(Crowd.Kinds),
                swapType = (int)dice.OneOf<LevelSceneMonsterSwapType>(),
                radius = 30000,
                rect = new() { width = 60000, height = 40000 },
                startDelay = dice.Below(300),
                swapNum = dice.Between(1, 2),
                batchNum = dice.Between(1, 3),
                batchDelay = dice.Between(100, 600),
                batchLimit = dice.Below(4),
                aliveTime = dice.Between(500, 2500),
                isDeadWhenActorDead = dice.Percent(50),
            });
        }
    }

    public void Act(TrialBattle battle, RandomSource dice)
    {
        if (!dice.Percent(6) || battle.AnyFighter(dice) is not { } fighter || battle.Arena.Scene.GetGlobalEntityList().Count > MostAtOnce)
            return;
        var scene = battle.Arena.Scene;
        var place = fighter.GetPosition() + new FVector3(dice.Between(-30000, 30000), 0, dice.Between(-20000, 20000));
        switch (dice.Below(6))
        {
            case 0 or 1:
                int id = dice.Between(1, Kinds);
                scene.CheckDestorySameRegion(id, fighter.EntityIndex);
                var region = scene.CreateRegion(id, place, default);
                if (dice.Percent(70))
                    region?.SetMasterId(fighter.EntityIndex, fighter.Type);
                break;
            case 2:
                var creator = scene.CreateUnitCreater(dice.Between(1, Creators), place, default);
                if (dice.Percent(70))
                    creator?.SetMasterActor(fighter);
                break;
            case 3:
                scene.SummonDestructible(dice.Between(FirstCrate, Crates), place, default);
                break;
            case 4:
                if (fighter.SkillController.m_CurFreeSkill is { } skill)
                    scene.CreateAdsorb(fighter, skill, new SkillActionAdsorbData(Timelines.Suction(battle.Content, dice)));
                break;
            default:
                scene.KillAllDestructible();
                break;
        }
    }

    private static SceneRegionConfig Region(int id, TrialContent content, RandomSource dice)
    {
        bool isRound = dice.Percent(50);
        return new SceneRegionConfig
        {
            id = id,
            type = (int)dice.OneOf(LevelSceneRegionConfigType.Buff, LevelSceneRegionConfigType.Trap, LevelSceneRegionConfigType.Halo),
            isSingle = dice.Below(2),
            effectId = content.AnyId<BattleEffectConfig>(dice),
            repeatCount = dice.OneOf(-1, 0, 3),
            repeatTime = dice.Between(100, 600),
            regionTargetType = (int)dice.OneOf<RegionTargetType>(),
            regionType = (int)dice.OneOf<RegionActiveType>(),
            regionTypeParams = [dice.Between(50, 500)],
            validTimeLife = dice.OneOf(-1, 500),
            timeLifeType = (int)RegionLifeType.CreateStart,
            timeLife = dice.Between(300, 4000),
            shapeType = (int)(isRound ? LevelSceneRegionType.Circle : LevelSceneRegionType.Rectangle),
            shapeParams = isRound ? [25000] : [60000, 40000],
            shapeSpeed = isRound ? dice.Below(2) * 10 : 0,
            pandoraId = dice.Percent(50) ? Script : 0,
            regionNum = dice.Below(3),
        };
    }
}
