namespace Frameward.Trials.Tests.Themes;

/// <summary>Blows that hurt, push, throw, heal and bring buffs.</summary>
public sealed class Hits : ITheme
{
    private const int Count = 12;

    public void Write(TrialContent content, RandomSource dice)
    {
        for (int id = 1; id <= Count; id++)
        {
            bool isHelp = dice.Percent(15);
            content.Add(new BattleEffectConfig
            {
                id = id,
                attrId = id,
                effectTargetType = (int)(isHelp ? dice.OneOf(EFFECT_TARGET_TYPE.Friend, EFFECT_TARGET_TYPE.AllFriend,
                    EFFECT_TARGET_TYPE.FriendWithoutMaster) : dice.OneOf(EFFECT_TARGET_TYPE.Enmey, EFFECT_TARGET_TYPE.Enmey,
                    EFFECT_TARGET_TYPE.EnemyOnlyMaster)),
                hitOutput = (int)(isHelp ? HIT_OUTPUT_TYPE.REINFORCE : HIT_OUTPUT_TYPE.DAMAGE),
                recoverEffect = dice.Between(1, 2),
                hasDamage = dice.Percent(90),
                damageEffect = new() { atkType = dice.Between(1, 2), elementType = dice.Below(5) },
                forceType = dice.Below(2),
                canFall = dice.Percent(30),
                hitFloat = dice.Percent(30),
                canContinueFloat = dice.Percent(50),
                canPatGround = dice.Percent(30),
                canSweep = dice.Percent(30),
            });
            content.Add(new BattleEffectAttrConfig
            {
                id = id,
                buffIds = dice.Percent(30) ? dice.Some(1, 2, () => content.AnyId<BuffConfig>(dice)) : null,
                vicPandoraId = dice.Percent(10) ? Scripts.Any(dice) : 0,
                casterPandoraId = dice.Percent(10) ? Scripts.Any(dice) : 0,
                Attrs =
                [
                    Number(BATTLE_EFFECT_ATTR_TYPE.DamageRate, 100, 900), Number(BATTLE_EFFECT_ATTR_TYPE.HardValue, 50, 500),
                    Number(BATTLE_EFFECT_ATTR_TYPE.ForceDist, 0, 3000),
                    Number(BATTLE_EFFECT_ATTR_TYPE.ForceSpeed, 1000, 9000), Number(BATTLE_EFFECT_ATTR_TYPE.HitFloatYForce, 3000, 9000),
                    Number(BATTLE_EFFECT_ATTR_TYPE.HitFloatXForce, 0, 4000),
                    Number(BATTLE_EFFECT_ATTR_TYPE.HitFloatYForce2, 3000, 8000), Number(BATTLE_EFFECT_ATTR_TYPE.SweepFloorXForce, 500, 3000),
                    Number(BATTLE_EFFECT_ATTR_TYPE.SweepFloorYForce, 500, 3000),
                    Number(BATTLE_EFFECT_ATTR_TYPE.RecoverRate, 100, 400),
                ],
            });
        }

        BattleEffectAttrConfig.Attr Number(BATTLE_EFFECT_ATTR_TYPE type, int least, int most) => new() { type = (int)type, value = dice.Between(least, most) };
    }
}
