using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;

namespace Frameward.Game.Config.Tables.Skills;

/// <summary>Defines which units a hit affects, and how. In PvP battles, the <c>Pvp</c> fields replace the normal ones.</summary>
public sealed class BattleEffectConfig
{
    public int id;
    [RefersTo(typeof(SkillConfig))] public int skillID;
    [RefersTo(typeof(HIT_OUTPUT_TYPE))] public int hitOutput;
    [RequiredValue, RefersTo(typeof(EFFECT_TARGET_TYPE))] public int effectTargetType;
    public bool hasDamage; // without damage, a hit only triggers scripts, events and buffs
    public int recoverEffect; // attribute that scales healing: 1 = BaseSou, 2 = BaseSpirit
    [RequiredValue(WhenField = nameof(hasDamage))] public DamageEffect? damageEffect;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/*")] public string? hardAniName; // hurt clip; empty = default
    public int forceType; // knockback direction: 0 = direction of the hit, 1 = away from its origin
    public bool canFall;
    public bool hitFloat;
    public bool canContinueFloat;
    public bool canPatGround; // bounces units off the ground
    public bool canSweep; // pushes lying units along the ground
    public bool canFallPvp;
    public bool hitFloatPvp;
    public bool canContinueFloatPvp;
    public bool canPatGroundPvp;
    public bool canSweepPvp;
    public HitEffect? hitEffect;
    [RefersTo(typeof(BuffConfig))] public int[]? buffIds; // used only for preloading; BattleEffectAttrConfig contains the buffs that are added
    [RequiredValue, RefersTo(typeof(BattleEffectAttrConfig))] public int attrId;
    [RefersTo(typeof(BattleFormulaAttrConfig))] public int battleFomulaId;

    /// <summary>The type and the element of the damage.</summary>
    public sealed class DamageEffect
    {
        [RequiredValue, RefersTo(typeof(DAMAGE_TYPE))] public int atkType;
        [RefersTo(typeof(DAMAGE_ELEMENT_TYPE))] public int elementType;
    }

    /// <summary>An effect that is shown with the hit.</summary>
    public sealed class HitEffect
    {
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? res;
        public int lifeTime;
        [RefersTo(typeof(AttachPoint))] public string? bindDot;
    }
}

public sealed class BattleEffectsConfig : KeyedTable<BattleEffectConfig>
{
    protected override bool ShouldCacheMissingIds => true;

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
