using Frameward.Game.Battle.Attributes;
using Frameward.Game.Battle.Skills.Projectiles;
using Frameward.Game.Battle.Units;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.SkillFiles;

namespace Frameward.Game.Battle.Skills;

/// <summary>Holds all data of a single hit, from hit detection to damage calculation. Instances are pooled, so do not keep references to them.</summary>
public sealed class AttackInfo
{
    public BattleUnit Caster = null!;
    public BattleUnit Target = null!;
    /// <summary>The projectile or region that caused the hit. For damage dealt by a buff, the actor that applied the buff.</summary>
    public BattleEntity? Creator;
    /// <summary>The skill that caused the hit, or null if a buff, a region or a passive skill caused it.</summary>
    public BattleSkill? FreeSkill;
    public int SkillId;
    /// <summary>
    /// The runtime id of the skill that caused the hit. All casts of the skill share this id. For direct hits by an invisible helper monster, this is instead
    /// the id of the cast that summoned the monster.
    /// </summary>
    public int SkillHash;
    public int BattleEffectId;
    public BattleEffectConfig EffectConfig = null!;
    /// <summary>The parameters of the hit, such as its damage, hit stun and launch force.</summary>
    public BattleEffectAttrConfig EffectAttrConfig = null!;
    public HIT_SOURCE HitSource;
    /// <summary>Whether the hit deals damage or supports its target, for example by healing it.</summary>
    public HIT_OUTPUT_TYPE damageOutputType;
    public FVector3 CasterPosition;
    /// <summary>The direction of the hit along the x axis: 1 or -1. The knockback can have the opposite direction (see BattleEffectConfig.forceType).</summary>
    public int CasterFaceDirection;
    /// <summary>Whether the target turns towards the caster.</summary>
    public bool IsFaceCaster;
    /// <summary>The duration of the hitstop in timeline frames.</summary>
    public int HaltFrame;
    /// <summary>Whether the hit can shake the camera.</summary>
    public bool isHitShake;
    /// <summary>The settings of the camera shake.</summary>
    public ShakeData? hitShakeData;
    /// <summary>The percentage that is added to the final damage multiplier.</summary>
    public long ExtraFinalDamage;
    /// <summary>The percentage that is added to the skill damage multiplier.</summary>
    public int ExtraSkillIncreaseRate;

    // The fields below hold the results of the hit.

    /// <summary>Whether the hit counts as a counter hit.</summary>
    public bool IsBreakHurt;
    /// <summary>Never set, so always 0.</summary>
    public int HardTime;
    public DAMAGE_TYPE damageType;
    public DAMAGE_ELEMENT_TYPE damageElementType;
    public ATTACKRESULT_TYPE damageResult;
    /// <summary>The damage of the hit, or the amount of healing, in internal HP units.</summary>
    public long damageValue;
    /// <summary>The bonus damage that scripts have added to the hit. Not included in damageValue.</summary>
    public long extraDamageValue;
    /// <summary>Bonus damage: damageValue multiplied by the attacker's AddDamageRate attribute.</summary>
    public long attachDamageValue;

    /// <summary>Unused. Returns the damage of the hit, including all bonus damage.</summary>
    public long GetTotalDamage() => damageValue + extraDamageValue + attachDamageValue;

    /// <summary>Sets the origin and the direction of the hit.</summary>
    public void Init() => (CasterPosition, CasterFaceDirection) = (HitSource, Creator) switch
    {
        (HIT_SOURCE.ActorSkill, _) => (Caster.GetPosition(), Caster.GetFaceDirection()),
        (HIT_SOURCE.Buff, _) => (Target.GetPosition(), Target.GetFaceDirection()),
        (HIT_SOURCE.None, _) or (_, null) => (CasterPosition, CasterFaceDirection),
        (HIT_SOURCE.Trajectory, BattleTrajectory projectile) => (projectile.GetPosition(), projectile.GetHitDirection()),
        (_, var region) => (region.GetPosition(), region.GetPosition().x < Target.GetPosition().x ? 1 : -1),
    };

    internal void Clear()
    {
        Caster = Target = null!;
        (Creator, FreeSkill, EffectConfig, EffectAttrConfig, hitShakeData) = (null, null, null!, null!, null);
        SkillId = SkillHash = BattleEffectId = CasterFaceDirection = HaltFrame = HardTime = ExtraSkillIncreaseRate = 0;
        damageValue = extraDamageValue = attachDamageValue = ExtraFinalDamage = 0;
        IsFaceCaster = IsBreakHurt = isHitShake = false;
        (HitSource, damageOutputType, damageType, damageElementType, damageResult) = (0, 0, 0, 0, 0);
        CasterPosition = FVector3.zero;
    }
}

public enum HIT_SOURCE
{
    /// <summary>Unused. Every hit has one of the other sources.</summary>
    None = 0,
    ActorSkill = 1,
    Trajectory = 2,
    Region = 3,
    Buff = 4,
}
