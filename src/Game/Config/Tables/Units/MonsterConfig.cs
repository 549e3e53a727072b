using Frameward.Game.Config.Database;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Units;

/// <summary>A type of monster.</summary>
public sealed class MonsterConfig
{
    public int id;
    public int lv;
    [RequiredValue, RefersTo(typeof(UnitAttrConfig))] public int attrId;
    [RefersTo(typeof(LanguageConfig))] public string? name;
    [RequiredValue, RefersTo(typeof(Prefab), ResourceDefine.MODEL_MONSTER)] public string? resId;
    [RefersTo(typeof(Sprite), ResourceDefine.DYNAMIC_ATLAS + "/" + ResourceDefine.ATLAS_MONSTER_ICON)] public string? monsterIcon;
    [RequiredValue, ClipFamily] public string? aniClipPath;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")] public string[]? idleAniNames;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")] public string[]? runAniNames;
    public bool canBeAttack; // if false, other units do not find it as an enemy or ally
    [RefersTo(typeof(MONSTER_TYPE))] public int type;
    [RefersTo(typeof(UNIT_CAMP))] public int camp; // summoned monsters belong to the team of their master
    [Thousandths] public int weight; // gravity factor in thousandths
    [Factor, RequiredValue] public float scale;
    [Factor] public float moveAniSpeed; // speed factor for the run clip
    [Metres] public float walkSpeed;
    [Metres, MinCount(3)] public float[]? staticHurtBoxOffsets; // centre and size (x, y, z) in metres
    [RequiredValue(WhenField = nameof(canBeAttack)), Metres, MinCount(3)] public float[]? staticHurtBoxSizes;
    [RefersTo(typeof(SkillConfig))] public int attackSkillID;
    [RefersTo(typeof(SkillConfig))] public int[]? skillIDs;
    [RefersTo(typeof(EquipConfig))] public int weaponLocator;
    [TenThousandthMetres] public int aiSight;
    [RefersTo(typeof(TextAsset), "Ai")] public string? aiMod; // behaviour tree; empty = "default"
    public int birthAniPlayTime; // in ms; 0 = global default, so use 1 for none
    public BirthEffect? birthEffect;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")] public string? birthAnim; // empty = the monster skips the birth state
    public string? birthCameraAnim;
    public BirthSoundId? birthSoundId;
    public DeathSoundId? deathSoundId;
    [RefersTo(typeof(AudioConfig))] public int hurtSoundId;
    [Milliseconds] public int deadRemoveTime; // delay after the death state, in ms; negative = the body is not removed
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? deadEffect;
    public ShadowOffset? shadowOffset;
    public ShadowScale? shadowScale;
    [RequiredValue(WhenField = nameof(hpStyle))] public int hpNum; // number of health bars in the boss display
    public bool isForceLineAttack; // moves to the depth of its target before it attacks
    [Factor] public float effectScale; // scale of buff effects
    public int attDis; // attacker type, which the AI uses to count attackers
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? shadowRes; // empty = default shadow
    [RefersTo(typeof(ShaderEffectProfile), ResourceDefine.SHADER_EFFECT_PROFILE)] public string? customShaderEffect;
    public MonsterWeapon? monsterWeapon;
    [RefersTo(typeof(UNIT_ABILITY_TYPE))] public int[]? limitAbilitiys; // abilities that are always disabled
    [Milliseconds] public int deadPlayTime;
    [RefersTo(typeof(SkillConfig))] public int[]? passiveSkillIDs;
    [RefersTo(typeof(BattlePrewordConfig))] public int word; // BattlePrewordConfig id of the name prefix
    public bool isAcrossScene; // kept when the scene changes
    [RefersTo(typeof(BuffConfig))] public int[]? bornBuffs;
    [RefersTo(typeof(EffectConfig))] public int[]? preloadEffectResIds;
    public bool isUseMasterHit; // hits count as hits by the master
    public LyingProtect? lyingProtect;
    [Metres] public float hpHudMaxY;
    public UpProtect? upProtect;
    public HardProtect? hardProtect;
    public StandProtect? standProtect;
    public HpProtect[]? hpProtects;
    [Thousandths] public int stateProtect; // in thousandths; no effect on monsters, like standProtect and hpProtects
    [Thousandths] public int hpLock; // limit below which normal damage cannot reduce the HP, in thousandths of the maximum HP; 0 = none
    public bool isHidehud;
    [RefersTo(typeof(BattleHpStyle))] public int hpStyle;
    [RefersTo(typeof(UNIT_ABILITY_TYPE))] public int[]? enableAbyDisLists; // abilities whose changes the boss panel shows
    public bool isAlwaysOnHp;
    public bool ragevalueOn;
    public BirthDesc? birthDesc;
    [RefersTo(typeof(MonsterUnitAttrConfig))] public int unitAttrsId;
    [TenThousandthMetres] public int hurtRadius; // added to the search radius when scripts search for monsters in a sector
    public int[]? reportHps; // levels in which the monster's HP is reported like that of a boss
    public int modelsData; // model variant
    public int modelsCorpses; // 1 = the body cannot be hit
    [TenThousandthMetres, MinCount(3)] public int[]? counterBoxOffsets; // centre and size (x, y, z) in fixed point
    [TenThousandthMetres, MinCount(3)] public int[]? counterBoxSizes;

    /// <summary>The effect that is played when a monster spawns. Requires a spawn animation (birthAnim).</summary>
    public sealed class BirthEffect
    {
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? effect;
        [Milliseconds] public int time; // in ms; 0 = duration of the effect
    }

    /// <summary>A sound and its delay in ms.</summary>
    public sealed class BirthSoundId
    {
        [Milliseconds] public int startTime;
        [RefersTo(typeof(AudioConfig))] public int id;
    }

    /// <summary>A sound and its delay in ms.</summary>
    public sealed class DeathSoundId
    {
        [Milliseconds] public int startTime;
        [RefersTo(typeof(AudioConfig))] public int id;
    }

    public sealed class ShadowOffset
    {
        public float x, y, z;
    }

    public sealed class ShadowScale
    {
        public float x, y, z;
    }

    public sealed class MonsterWeapon
    {
        public int bindType;
        public string? weaponName;
    }

    /// <summary>A tip that players see when the monster appears.</summary>
    public sealed class BirthDesc
    {
        public int type;
        [RefersTo(typeof(LanguageConfig))] public string? desc;
        [Milliseconds] public int time;
    }
}

public sealed class MonstersConfig : KeyedTable<MonsterConfig>;
