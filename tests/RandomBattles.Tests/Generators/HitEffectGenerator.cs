/*
 * Creates pairs of rows that describe what a hit does. For each id, one row holds the target, the
 * output and the switches for reactions such as floating or sweeping, and the other holds the
 * strengths, buffs and scripts. The two are linked by the shared id, so both must be added in the
 * same pass of the loop.
 */
namespace Frameward.RandomBattles.Tests.Generators;

/// <summary>Adds hit effects that damage, push, launch or heal their targets, or add buffs to them.</summary>
public sealed class HitEffectGenerator : IRandomBattlePartGenerator
{
    public string RandomStreamName => "Hits";

    private const int Count = 12;

    public void AddContent(RandomBattleContent content, RandomSource random)
    {
        for (int id = 1; id <= Count; id++)
        {
            // One roll sets both the target and the output, so that reinforcing effects go to
            // friends and damaging ones to enemies. At 15%, about two of the 12 effects are
            // support. Enmey is listed twice, which makes it twice as likely as EnemyOnlyMaster.
            bool isSupport = random.RollPercentChance(15);
            content.Add(new BattleEffectConfig
            {
                id = id,
                attrId = id,
                effectTargetType = (int)(isSupport ? random.Choose(EFFECT_TARGET_TYPE.Friend, EFFECT_TARGET_TYPE.AllFriend,
                    EFFECT_TARGET_TYPE.FriendWithoutMaster) : random.Choose(EFFECT_TARGET_TYPE.Enmey, EFFECT_TARGET_TYPE.Enmey,
                    EFFECT_TARGET_TYPE.EnemyOnlyMaster)),
                hitOutput = (int)(isSupport ? HIT_OUTPUT_TYPE.REINFORCE : HIT_OUTPUT_TYPE.DAMAGE),
                recoverEffect = random.NextInRange(1, 2),
                hasDamage = random.RollPercentChance(90),
                damageEffect = new() { atkType = random.NextInRange(1, 2), elementType = random.NextBelow(5) },
                forceType = random.NextBelow(2),
                canFall = random.RollPercentChance(30),
                hitFloat = random.RollPercentChance(30),
                canContinueFloat = random.RollPercentChance(50),
                canPatGround = random.RollPercentChance(30),
                canSweep = random.RollPercentChance(30),
            });
            // The id must match the attrId of the row above. Buffs are null in about 70% of the
            // rows, and each script id is 0 in about 90%, so most hits only use the attributes
            // below.
            content.Add(new BattleEffectAttrConfig
            {
                id = id,
                buffIds = random.RollPercentChance(30) ? random.CreateArray(1, 2, () => content.ChooseId<BuffConfig>(random)) : null,
                vicPandoraId = random.RollPercentChance(10) ? ScriptGenerator.ChooseId(random) : 0,
                casterPandoraId = random.RollPercentChance(10) ? ScriptGenerator.ChooseId(random) : 0,
                Attrs =
                [
                    CreateAttribute(BATTLE_EFFECT_ATTR_TYPE.DamageRate, 100, 900), CreateAttribute(BATTLE_EFFECT_ATTR_TYPE.HardValue, 50, 500),
                    CreateAttribute(BATTLE_EFFECT_ATTR_TYPE.ForceDist, 0, 3000),
                    CreateAttribute(BATTLE_EFFECT_ATTR_TYPE.ForceSpeed, 1000, 9000), CreateAttribute(BATTLE_EFFECT_ATTR_TYPE.HitFloatYForce, 3000, 9000),
                    CreateAttribute(BATTLE_EFFECT_ATTR_TYPE.HitFloatXForce, 0, 4000),
                    CreateAttribute(BATTLE_EFFECT_ATTR_TYPE.HitFloatYForce2, 3000, 8000), CreateAttribute(BATTLE_EFFECT_ATTR_TYPE.SweepFloorXForce, 500, 3000),
                    CreateAttribute(BATTLE_EFFECT_ATTR_TYPE.SweepFloorYForce, 500, 3000),
                    CreateAttribute(BATTLE_EFFECT_ATTR_TYPE.RecoverRate, 100, 400),
                ],
            });
        }

        // Draws one value per attribute and row. All ten attributes are present even if the
        // matching switch is off: a row with hitFloat false still has float forces. The list order
        // is also the order of the draws, so moving an entry changes the values that a given seed
        // produces.
        BattleEffectAttrConfig.Attr CreateAttribute(BATTLE_EFFECT_ATTR_TYPE type, int min, int max) =>
            new() { type = (int)type, value = random.NextInRange(min, max) };
    }
}
