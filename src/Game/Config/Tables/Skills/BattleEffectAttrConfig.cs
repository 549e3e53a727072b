namespace Frameward.Game.Config.Tables.Skills;

/// <summary>The numbers of a hit, for one skill or (skill 0) any other. Several rows share an id.</summary>
public sealed class BattleEffectAttrConfig
{
    public int id;
    public int skillId;
    public int vicPandoraId; // battle scripts opened on the victim and on the caster; 0 = none
    public int casterPandoraId;
    public int casterSelectPandoraId; // opened on the caster when the target is chosen
    public Expression[]? expressions;
    public string[]? acs; // "type:value" texts; the table turns them into Attrs and drops them
    public Attr[]? Attrs;
    public int[]? buffIds;
    public string[]? acPvps;
    public Attr[]? AttrPvps;
    public int[]? buffIdPvps;

    /// <summary>A way the victim shows the hit.</summary>
    public sealed class Expression
    {
        public int id; // BattleExpressionConfig
        public int type; // BattleExpressionType
    }

    /// <summary>A number of the hit.</summary>
    public sealed class Attr
    {
        public int type; // BATTLE_EFFECT_ATTR_TYPE
        public int value;
    }

    /// <summary>Shaped like <c>Attr</c>, which the PvP numbers use too.</summary>
    public sealed class AttrPvp
    {
        public int type;
        public int value;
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
