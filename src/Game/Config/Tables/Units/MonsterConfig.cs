using Frameward.Game.Config.Database;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Units;

/// <summary>A kind of monster.</summary>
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
    public bool canBeAttack; // false keeps it out of the lists of enemies and friends
    [RefersTo(typeof(MONSTER_TYPE))] public int type;
    [RefersTo(typeof(UNIT_CAMP))] public int camp; // summoned monsters take their master's
    [Thousandths] public int weight; // thousandths, scales gravity
    [Factor, RequiredValue] public float scale;
    [Factor] public float moveAniSpeed; // factor on the run clip
    [Metres] public float walkSpeed;
    [Metres, MinCount(3)] public float[]? staticHurtBoxOffsets; // centre and size x, y, z in world units
    [RequiredValue(WhenField = nameof(canBeAttack)), Metres, MinCount(3)] public float[]? staticHurtBoxSizes;
    [RefersTo(typeof(SkillConfig))] public int attackSkillID;
    [RefersTo(typeof(SkillConfig))] public int[]? skillIDs;
    [RefersTo(typeof(EquipConfig))] public int weaponLocator;
    [TenThousandthMetres] public int aiSight;
    [RefersTo(typeof(TextAsset), "Ai")] public string? aiMod; // behaviour tree; empty = "default"
    public int birthAniPlayTime; // ms; 0 = the global value, so 1 is none
    public BirthEffect? birthEffect;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")] public string? birthAnim; // empty = no birth state
    public string? birthCameraAnim;
    public BirthSoundId? birthSoundId;
    public DeathSoundId? deathSoundId;
    [RefersTo(typeof(AudioConfig))] public int hurtSoundId;
    [Milliseconds] public int deadRemoveTime; // ms from the end of the death state; negative = the body stays
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? deadEffect;
    public ShadowOffset? shadowOffset;
    public ShadowScale? shadowScale;
    [RequiredValue(WhenField = nameof(hpStyle))] public int hpNum; // bars of the boss HP display
    public bool isForceLineAttack; // lines up with its target before it attacks
    [Factor] public float effectScale; // of buff effects
    public int attDis; // attack class that the AI counts attackers by
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? shadowRes; // empty = the common shadow
    [RefersTo(typeof(ShaderEffectProfile), ResourceDefine.SHADER_EFFECT_PROFILE)] public string? customShaderEffect;
    public MonsterWeapon? monsterWeapon;
    [RefersTo(typeof(UNIT_ABILITY_TYPE))] public int[]? limitAbilitiys; // switched off from the start
    [Milliseconds] public int deadPlayTime;
    [RefersTo(typeof(SkillConfig))] public int[]? passiveSkillIDs;
    [RefersTo(typeof(BattlePrewordConfig))] public int word; // BattlePrewordConfig of the name's prefix
    public bool isAcrossScene; // survives a change of scene
    [RefersTo(typeof(BuffConfig))] public int[]? bornBuffs;
    [RefersTo(typeof(EffectConfig))] public int[]? preloadEffectResIds;
    public bool isUseMasterHit; // its hits count as its master's
    public LyingProtect? lyingProtect;
    [Metres] public float hpHudMaxY;
    public UpProtect? upProtect;
    public HardProtect? hardProtect;
    public StandProtect? standProtect;
    public HpProtect[]? hpProtects;
    [Thousandths] public int stateProtect; // thousandths; without effect on monsters, like standProtect and hpProtects
    [Thousandths] public int hpLock; // thousandths of max HP that ordinary damage cannot go below; 0 = none
    public bool isHidehud;
    [RefersTo(typeof(BattleHpStyle))] public int hpStyle;
    [RefersTo(typeof(UNIT_ABILITY_TYPE))] public int[]? enableAbyDisLists; // whose switching the boss panel shows
    public bool isAlwaysOnHp;
    public bool ragevalueOn;
    public BirthDesc? birthDesc;
    [RefersTo(typeof(MonsterUnitAttrConfig))] public int unitAttrsId;
    [TenThousandthMetres] public int hurtRadius; // a script that looks for units in a sector finds it from so much farther
    public int[]? reportHps; // levels in which its HP is reported like a boss's
    public int modelsData; // variant of the model
    public int modelsCorpses; // 1 = the dead body cannot be hit
    [TenThousandthMetres, MinCount(3)] public int[]? counterBoxOffsets; // centre and size x, y, z in raw fixed point
    [TenThousandthMetres, MinCount(3)] public int[]? counterBoxSizes;

    /// <summary>Effect at the start of the birth state.</summary>
    public sealed class BirthEffect
    {
        [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? effect;
        [Milliseconds] public int time; // ms; 0 = the effect's own length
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

    /// <summary>A tip for the player when the monster appears.</summary>
    public sealed class BirthDesc
    {
        public int type;
        [RefersTo(typeof(LanguageConfig))] public string? desc;
        [Milliseconds] public int time;
    }
}

public sealed class MonstersConfig : KeyedTable<MonsterConfig>;
