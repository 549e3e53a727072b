using Netprotocol;

namespace Frameward.RandomBattles.Tests.Generators;

/// <summary>Adds pets, summons, and the monster that spawns when a hero is revived.</summary>
public sealed class SummonGenerator : IRandomBattlePartGenerator
{
    public string RandomStreamName => "Company";

    public const int RevivalSummonMonsterId = 90, FirstSummonMonsterId = 80, SummonTypeCount = 3;

    public void AddContent(RandomBattleContent content, RandomSource random)
    {
        content.Add(CreateSummonedMonsterConfig(RevivalSummonMonsterId, random));
        for (int i = 0; i < SummonTypeCount; i++)
        {
            content.Add(CreateSummonedMonsterConfig(FirstSummonMonsterId + i, random));
            content.Add(new SummonConfig
            {
                id = i + 1,
                relatedId = FirstSummonMonsterId + i,
                lvSource = random.NextInRange(0, 2),
                iniLv = 1,
                lvSourceRate = 500,
                skillLvSource = random.NextInRange(0, 2),
                lifetime = random.NextInRange(300, 2000),
                scale = 100,
                ownerAttrRates = random.CreateArray(0, 2,
                    () => new SummonConfig.OwnerAttrRate
                    {
                        mainType = (int)BATTLE_ATTR_TYPE.HighAttr,
                        subType = random.NextBelow(6),
                        rate = random.NextInRange(100, 900)
                    }),
            });
        }
        content["Config/SkillAction/Cheer.json"] = $$"""
            {
              "name": "Cheer", "logicTotalFrame": 20, "totalFrame": 20,
              "elementList": [{ "type": "Buff", "effectID": {{content.ChooseId<BuffConfig>(random)}}, "startFrame": 2, "endFrame": 4 }]
            }
            """;
        content.Add(new PetConfig
        {
            id = 1,
            skillAction = "Cheer",
            works = [1, 2],
            resId = "Wisp",
            aniClipPath = BasicContentGenerator.ClipSetName,
            idleAniNames = ["idle"],
            runAniNames = ["run"]
        });
        foreach (var hero in content.Heroes.Where(_ => random.RollPercentChance(60)))
        {
            hero.Pets.Add(new PetBaseInfo { Uid = 1, ConfigID = 1, Lv = 1 });
            (hero.MainPet, hero.FollowPet) = (1, 1);
        }
    }

    public void TriggerRandomEvents(RandomBattleRun battle, RandomSource random)
    {
        if (random.RollPercentChance(1))
            battle.Heroes[random.NextBelow(battle.Heroes.Count)].BattlePet?.FreeSkill();
    }

    private static MonsterConfig CreateSummonedMonsterConfig(int id, RandomSource random) => new()
    {
        id = id,
        lv = 1,
        attrId = MonsterGenerator.UnitAttributesId,
        name = $"Servant {id}",
        resId = "Wisp",
        aniClipPath = BasicContentGenerator.ClipSetName,
        idleAniNames = ["idle"],
        runAniNames = ["run"],
        canBeAttack = random.RollPercentChance(70),
        type = (int)random.Choose(MONSTER_TYPE.Summon, MONSTER_TYPE.JobSummon),
        weight = 1000,
        scale = 1,
        moveAniSpeed = 1,
        walkSpeed = 3,
        staticHurtBoxOffsets = [0, 0.6f, 0],
        staticHurtBoxSizes = [1, 1, 1],
        attackSkillID = SkillGenerator.SummonedMonsterAttackSkillId,
        aiSight = 300000,
        aiMod = "Monster",
        deadPlayTime = 100,
        deadRemoveTime = 100,
        effectScale = 1,
    };
}
