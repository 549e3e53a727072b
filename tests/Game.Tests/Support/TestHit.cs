namespace Frameward.Game.Tests.Support;

/// <summary>A hit with custom damage and attributes, which does not require a skill or config tables.</summary>
public sealed class TestHit
{
    /// <param name="damage">The damage dealt, regardless of defence and critical hits. Must be at least 1.</param>
    /// <param name="numbers">Additional effect attributes.</param>
    public TestHit(int damage, params (BATTLE_EFFECT_ATTR_TYPE Type, int Value)[] numbers)
    {
        // Every hit has a base damage of 1.
        EffectAttributes.Attrs = EffectAttributes.AttrPvps =
        [
            new() { type = (int)BATTLE_EFFECT_ATTR_TYPE.TrueFixDamage, value = damage - 1 },
            .. numbers.Select(number => new BattleEffectAttrConfig.Attr { type = (int)number.Type, value = number.Value }),
        ];
    }

    public BattleEffectConfig Effect { get; } = new() { hasDamage = true, damageEffect = new() { atkType = (int)DAMAGE_TYPE.Physics } };
    public BattleEffectAttrConfig EffectAttributes { get; } = new();
    public int HaltFrame { get; init; }
    public bool TurnTargetTowardsAttacker { get; init; }
    public BattleSkill? Skill { get; init; }

    /// <summary>Creates a hit that launches its target, except in PvP battles. The speed is in thousandths of a unit per second.</summary>
    public static TestHit CreateLaunchHit(int damage, int speed, params (BATTLE_EFFECT_ATTR_TYPE, int)[] numbers) =>
        new(damage, [.. numbers, (BATTLE_EFFECT_ATTR_TYPE.HitFloatYForce, speed), (BATTLE_EFFECT_ATTR_TYPE.HitFloatYForce2, speed)])
        {
            Effect = { hitFloat = true, canContinueFloat = true },
        };

    /// <summary>Creates a monster with 10,000 HP. Its spawn animation has already ended.</summary>
    public static BattleMonster CreateDummy(Arena arena, float x, float z = 0)
    {
        const int barklingMonsterId = 1001;
        var dummy = arena.CreateMonster(barklingMonsterId, x, z);
        dummy.ActionStateController.EnterState(ACTION_STATE.Idle, [], true);
        SetMaxAndCurrentHp(dummy, 10_000);
        return dummy;
    }

    public static void SetMaxAndCurrentHp(BattleActor actor, int hp)
    {
        var attributes = actor.UnitData.Attr!;
        attributes.ClearAttr((int)BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.MaxHp);
        attributes.SetOriginProperty((int)BATTLE_ATTR_TYPE.HighAttr, (int)BATTLE_HIGH_ATTR.MaxHp, new FFactor(hp * 1000L));
        attributes.ResetHpAndMp();
    }

    /// <summary>Returns whether the hit landed.</summary>
    public bool Apply(BattleUnit caster, BattleUnit target)
    {
        var hit = AttackInfoFactory.CreateAttackInfo();
        (hit.Caster, hit.Target, hit.EffectConfig, hit.EffectAttrConfig) = (caster, target, Effect, EffectAttributes);
        (hit.HitSource, hit.damageOutputType, hit.HaltFrame, hit.FreeSkill) = (HIT_SOURCE.ActorSkill, (HIT_OUTPUT_TYPE)Effect.hitOutput, HaltFrame, Skill);
        hit.IsFaceCaster = TurnTargetTowardsAttacker;
        hit.Init();
        return caster.OnHitTarget(hit);
    }
}
