using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;

namespace Frameward.Game.Config.Tables.Skills;

/// <summary>A hit: whom it may meet and what it does to them. Fields ending in <c>Pvp</c> take their twin's place in PvP battles.</summary>
public sealed class BattleEffectConfig
{
    public int id;
    [RefersTo(typeof(SkillConfig))] public int skillID;
    [RefersTo(typeof(HIT_OUTPUT_TYPE))] public int hitOutput;
    [RequiredValue, RefersTo(typeof(EFFECT_TARGET_TYPE))] public int effectTargetType;
    public bool hasDamage; // false = only scripts, events and buffs
    public int recoverEffect; // attribute that healing scales with: 1 BaseSou, 2 BaseSpirit
    [RequiredValue(WhenField = nameof(hasDamage))] public DamageEffect? damageEffect;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/*")] public string? hardAniName; // hurt clip; empty = the usual one
    public int forceType; // direction of the push: 0 as the hit faces, 1 away from its origin
    public bool canFall;
    public bool hitFloat;
    public bool canContinueFloat;
    public bool canPatGround; // bounces units off the ground
    public bool canSweep; // sweeps lying units along
    public bool canFallPvp;
    public bool hitFloatPvp;
    public bool canContinueFloatPvp;
    public bool canPatGroundPvp;
    public bool canSweepPvp;
    public HitEffect? hitEffect;
    [RefersTo(typeof(BuffConfig))] public int[]? buffIds; // preloaded only; buffs to add stand in the attribute row
    [RequiredValue, RefersTo(typeof(BattleEffectAttrConfig))] public int attrId;
    [RefersTo(typeof(BattleFormulaAttrConfig))] public int battleFomulaId;

    /// <summary>Kind and element of the damage.</summary>
    public sealed class DamageEffect
    {
        [RequiredValue, RefersTo(typeof(DAMAGE_TYPE))] public int atkType;
        [RefersTo(typeof(DAMAGE_ELEMENT_TYPE))] public int elementType;
    }

    /// <summary>Effect shown with the hit.</summary>
    public sealed class HitEffect
    {
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? res;
        public int lifeTime;
        [RefersTo(typeof(AttachPoint))] public string? bindDot;
    }
}

public sealed class BattleEffectsConfig : KeyedTable<BattleEffectConfig>
{
    protected override bool CachesMissingIds => true;

    public static bool GetCanFall(BattleEffectConfig? config) => (IsPvp ? config?.canFallPvp : config?.canFall) ?? false;
    public static bool GetHitFloat(BattleEffectConfig? config) => (IsPvp ? config?.hitFloatPvp : config?.hitFloat) ?? false;
    public static bool GetCanContinueFloat(BattleEffectConfig? config) =>
        (IsPvp ? config?.canContinueFloatPvp : config?.canContinueFloat) ?? false;
    public static bool GetCanPatGround(BattleEffectConfig? config) => (IsPvp ? config?.canPatGroundPvp : config?.canPatGround) ?? false;
    public static bool GetCanSweep(BattleEffectConfig? config) => (IsPvp ? config?.canSweepPvp : config?.canSweep) ?? false;
}

public enum HIT_OUTPUT_TYPE
{
    DAMAGE = 0,
    REINFORCE = 1,
}

public enum EFFECT_TARGET_TYPE
{
    None = 0,
    Enmey = 1,
    Friend = 2,
    AllFriend = 3,
    FriendWithoutMaster = 4,
    EnemyOnlyMaster = 5,
}
