namespace Frameward.Trials.Tests.Themes;

/// <summary>Monsters of a few kinds, so many at a time that there is always somebody to fight.</summary>
public sealed class Crowd : ITheme
{
    public const int Attributes = 2, First = 100, Kinds = 4;

    private const int AtOnce = 4;

    public void Write(TrialContent content, RandomSource dice)
    {
        for (int i = 0; i < Kinds; i++)
        {
            content.Add(new MonsterConfig
            {
                id = First + i,
                lv = dice.Between(1, 30),
                attrId = Attributes,
                name = $"Monster {i}",
                resId = "Barkling",
                aniClipPath = Ground.Family,
                idleAniNames = ["idle"],
                runAniNames = ["run"],
                canBeAttack = true,
                type = (int)dice.OneOf(MONSTER_TYPE.Common, MONSTER_TYPE.Elite, MONSTER_TYPE.Boss),
                camp = (int)UNIT_CAMP.Enemy,
                weight = dice.OneOf(1000, 1000, 700),
                scale = dice.OneOf(1, 1, 1.5f),
                moveAniSpeed = 1,
                walkSpeed = dice.Fraction(2, 4),
                staticHurtBoxOffsets = [0, 0.6f, 0],
                staticHurtBoxSizes = [1, 1.2f, 0.8f],
                counterBoxOffsets = [0, 5000, 0],
                counterBoxSizes = [10000, 10000, 10000],
                aiSight = 300000,
                aiMod = "Monster",
                birthAniPlayTime = 200,
                birthAnim = dice.OneOf("", "birth"),
                deadPlayTime = 200,
                deadRemoveTime = dice.Between(0, 600),
                effectScale = 1,
                hpNum = 1,
                attackSkillID = content.AnyId<SkillConfig>(dice),
                skillIDs = dice.Some(0, 3, () => content.AnyId<SkillConfig>(dice)),
                hpLock = dice.Percent(10) ? 100 : 0,
                isUseMasterHit = dice.Percent(20),
                lyingProtect = dice.Percent(30) ? new() { hpPercent = 300 } : null,
                upProtect = dice.Percent(30) ? new() { hpPercent = 300, changePercent = 50, addPercent = 300 } : null,
            });
        }
    }

    public void Act(TrialBattle battle, RandomSource dice)
    {
        var scene = battle.Arena.Scene;
        if (scene.GetAllMonster().Count(monster => monster.IsAlive()) >= AtOnce || !dice.Percent(20))
            return;
        var (kind, x, z) = (First + dice.Below(Kinds), dice.Between(1, 29), dice.Between(1, 9));
        battle.Arena.Monster(kind, scene.BlockData.GetMinX() / 10000f + x, scene.BlockData.GetMinZ() / 10000f + z, thinks: true);
    }

    public void Calm(TrialBattle battle)
    {
        foreach (var monster in battle.Arena.Scene.GetAllMonster().ToArray())
            monster.ForceKill();
    }
}
