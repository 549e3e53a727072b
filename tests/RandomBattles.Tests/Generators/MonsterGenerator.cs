/*
 * Defines a small set of monster types and keeps the room populated with them. AddContent creates
 * rows with consecutive ids, and TriggerRandomEvents later picks from the same id range to spawn
 * monsters with AI, up to a limit of living ones. StopRandomEvents kills those that remain.
 */
namespace Frameward.RandomBattles.Tests.Generators;

/// <summary>Adds several types of monsters and keeps spawning them, so that there are always enemies in the room.</summary>
public sealed class MonsterGenerator : IRandomBattlePartGenerator
{
    public string RandomStreamName => "Crowd";

    /// <summary>
    /// Other generators use these values too: behaviour trees pass monster ids as arguments, and
    /// partner rows point to the unit attributes. With four types, the ids run from 100 to 103.
    /// </summary>
    public const int UnitAttributesId = 2, FirstMonsterId = 100, MonsterTypeCount = 4;

    private const int MaxLivingMonsters = 4;

    public void AddContent(RandomBattleContent content, RandomSource random)
    {
        for (int i = 0; i < MonsterTypeCount; i++)
        {
            // Repeated values in a choice act as weights, so a weight of 1000 and a scale of 1 are
            // each twice as likely as the alternative. The two protection blocks are null in about
            // 70% of the rows.
            content.Add(new MonsterConfig
            {
                id = FirstMonsterId + i,
                lv = random.NextInRange(1, 30),
                attrId = UnitAttributesId,
                name = $"Monster {i}",
                resId = "Barkling",
                aniClipPath = BasicContentGenerator.ClipSetName,
                idleAniNames = ["idle"],
                runAniNames = ["run"],
                canBeAttack = true,
                type = (int)random.Choose(MONSTER_TYPE.Common, MONSTER_TYPE.Elite, MONSTER_TYPE.Boss),
                camp = (int)UNIT_CAMP.Enemy,
                weight = random.Choose(1000, 1000, 700),
                scale = random.Choose(1, 1, 1.5f),
                moveAniSpeed = 1,
                walkSpeed = random.NextFloat(2, 4),
                staticHurtBoxOffsets = [0, 0.6f, 0],
                staticHurtBoxSizes = [1, 1.2f, 0.8f],
                counterBoxOffsets = [0, 5000, 0],
                counterBoxSizes = [10000, 10000, 10000],
                aiSight = 300000,
                aiMod = "Monster",
                birthAniPlayTime = 200,
                birthAnim = random.Choose("", "birth"),
                deadPlayTime = 200,
                deadRemoveTime = random.NextInRange(0, 600),
                effectScale = 1,
                hpNum = 1,
                attackSkillID = content.ChooseId<SkillConfig>(random),
                skillIDs = random.CreateArray(0, 3, () => content.ChooseId<SkillConfig>(random)),
                hpLock = random.RollPercentChance(10) ? 100 : 0,
                isUseMasterHit = random.RollPercentChance(20),
                lyingProtect = random.RollPercentChance(30) ? new() { hpPercent = 300 } : null,
                upProtect = random.RollPercentChance(30) ? new() { hpPercent = 300, changePercent = 50, addPercent = 300 } : null,
            });
        }
    }

    public void TriggerRandomEvents(RandomBattleRun battle, RandomSource random)
    {
        var scene = battle.Arena.Scene;
        // Dead monsters that are still in the scene do not count. The 20% roll is only made while
        // there is room, so a full room uses no random number here.
        if (scene.GetAllMonster().Count(monster => monster.IsAlive()) >= MaxLivingMonsters || !random.RollPercentChance(20))
            return;
        var (kind, x, z) = (FirstMonsterId + random.NextBelow(MonsterTypeCount), random.NextInRange(1, 29), random.NextInRange(1, 9));
        // Block data is divided by 10000 to get the units that CreateMonster takes, and the
        // offsets are added afterwards. With a minimum X of 50000 and an offset of 12, the monster
        // appears at 17.
        battle.Arena.CreateMonster(kind, scene.BlockData.GetMinX() / 10000f + x, scene.BlockData.GetMinZ() / 10000f + z, isAiEnabled: true);
    }

    public void StopRandomEvents(RandomBattleRun battle)
    {
        // The copy keeps the loop valid even if killing a monster changes the scene's collection.
        foreach (var monster in battle.Arena.Scene.GetAllMonster().ToArray())
            monster.ForceKill();
    }
}
