using Netprotocol;

namespace Frameward.Trials.Tests.Themes;

/// <summary>Who fights beside a hero: pets and summons, and the helper who comes with a rebirth.</summary>
public sealed class Company : ITheme
{
    public const int RebirthHelper = 90, First = 80, Kinds = 3;

    public void Write(TrialContent content, RandomSource dice)
    {
        content.Add(Servant(RebirthHelper, dice));
        for (int i = 0; i < Kinds; i++)
        {
            content.Add(Servant(First + i, dice));
            content.Add(new SummonConfig
            {
                id = i + 1,
                relatedId = First + i,
                lvSource = dice.Between(0, 2),
                iniLv = 1,
                lvSourceRate = 500,
                skillLvSource = dice.Between(0, 2),
                lifetime = dice.Between(300, 2000),
                scale = 100,
                ownerAttrRates = dice.Some(0, 2,
                    () => new SummonConfig.OwnerAttrRate { mainType = (int)BATTLE_ATTR_TYPE.HighAttr, subType = dice.Below(6), rate = dice.Between(100, 900) }),
            });
        }
        content["Config/SkillAction/Cheer.json"] = $$"""
            {
              "name": "Cheer", "logicTotalFrame": 20, "totalFrame": 20,
              "elementList": [{ "type": "Buff", "effectID": {{content.AnyId<BuffConfig>(dice)}}, "startFrame": 2, "endFrame": 4 }]
            }
            """;
        content.Add(new PetConfig
        {
            id = 1,
            skillAction = "Cheer",
            works = [1, 2],
            resId = "Wisp",
            aniClipPath = Ground.Family,
            idleAniNames = ["idle"],
            runAniNames = ["run"]
        });
        foreach (var hero in content.Heroes.Where(_ => dice.Percent(60)))
        {
            hero.Pets.Add(new PetBaseInfo { Uid = 1, ConfigID = 1, Lv = 1 });
            (hero.MainPet, hero.FollowPet) = (1, 1);
        }
    }

    public void Act(TrialBattle battle, RandomSource dice)
    {
        if (dice.Percent(1))
            battle.Heroes[dice.Below(battle.Heroes.Count)].BattlePet?.FreeSkill();
    }

    private static MonsterConfig Servant(int id, RandomSource dice) => new()
    {
        id = id,
        lv = 1,
        attrId = Crowd.Attributes,
        name = $"Servant {id}",
        resId = "Wisp",
        aniClipPath = Ground.Family,
        idleAniNames = ["idle"],
        runAniNames = ["run"],
        canBeAttack = dice.Percent(70),
        type = (int)dice.OneOf(MONSTER_TYPE.Summon, MONSTER_TYPE.JobSummon),
        weight = 1000,
        scale = 1,
        moveAniSpeed = 1,
        walkSpeed = 3,
        staticHurtBoxOffsets = [0, 0.6f, 0],
        staticHurtBoxSizes = [1, 1, 1],
        attackSkillID = Skills.Plain,
        aiSight = 300000,
        aiMod = "Monster",
        deadPlayTime = 100,
        deadRemoveTime = 100,
        effectScale = 1,
    };
}
