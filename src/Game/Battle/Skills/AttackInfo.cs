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
    public BattleSkill? FreeSkill;
    public int SkillId;
    public int SkillHash;
    public int BattleEffectId;
    public BattleEffectConfig EffectConfig = null!;
    public BattleEffectAttrConfig EffectAttrConfig = null!;
    public HIT_SOURCE HitSource;
    public HIT_OUTPUT_TYPE damageOutputType;
    public FVector3 CasterPosition;
    /// <summary>The direction of the hit along the x axis: 1 or -1.</summary>
    public int CasterFaceDirection;
    public bool IsFaceCaster;
    /// <summary>The duration of the hitstop in timeline frames.</summary>
    public int HaltFrame;
    public bool isHitShake;
    public ShakeData? hitShakeData;
    public long ExtraFinalDamage;
    public int ExtraSkillIncreaseRate;

    // Results, set while the hit is processed
    public bool IsBreakHurt;
    public int HardTime;
    public DAMAGE_TYPE damageType;
    public DAMAGE_ELEMENT_TYPE damageElementType;
    public ATTACKRESULT_TYPE damageResult;
    public long damageValue;
    public long extraDamageValue;
    public long attachDamageValue;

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
    None = 0,
    ActorSkill = 1,
    Trajectory = 2,
    Region = 3,
    Buff = 4,
}
