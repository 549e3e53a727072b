namespace Frameward.Game.Config.Tables.Skills;

public partial class BattleEffectAttrConfig
{
    public partial class Attr
    {
    }
    public partial class AttrPvp
    {
    }
    public partial class Expression
    {
    }
}

public partial class BattleEffectAttrsConfig : ConfigContainer
{
}

public enum BATTLE_EFFECT_ATTR_TYPE
{
    DamageRate = 0,
    DamageFixedValue = 1,
    HardValue = 2,
    NewHardValue = 3,
    ForceDist = 4,
    ForceSpeed = 5,
    HitFloatYForce = 6,
    HitFloatXForce = 7,
    HitFloatYForce2 = 8,
    HitFloatXForce2 = 9,
    BreakFloatDuration = 10,
    HitFloatYForce3 = 11,
    HitFloatXForce3 = 12,
    SweepFloorYForce = 13,
    SweepFloorXForce = 14,
    FallBackBounceForceX = 15,
    FallBackBounceForceY = 16,
    FallBackBounceForceX2 = 17,
    FallBackBounceForceY2 = 18,
    FallBackBounceGravityRate = 19,
    TrueDamageRate = 20,
    TrueFixDamage = 21,
    RecoverRate = 22,
    RecoverFixedValue = 23,
}

public enum BattleExpressionType
{
    None = 0,
    BodyShake = 1,
}
