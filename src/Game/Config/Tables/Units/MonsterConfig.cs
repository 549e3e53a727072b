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
    /// <summary>The id of the UnitAttrsConfig row that contains the initial attributes.</summary>
    [RequiredValue, RefersTo(typeof(UnitAttrConfig))]
    public int attrId;
    /// <summary>The key of the monster's name in the language files. The name is usually not displayed above common enemies.</summary>
    [RefersTo(typeof(LanguageConfig))]
    public string? name;
    /// <summary>The monster's model in the Models/Monster folder.</summary>
    [RequiredValue, RefersTo(typeof(Prefab), ResourceDefine.MODEL_MONSTER)]
    public string? resId;
    [RefersTo(typeof(Sprite), ResourceDefine.DYNAMIC_ATLAS + "/" + ResourceDefine.ATLAS_MONSTER_ICON)] public string? monsterIcon;
    /// <summary>The file in the Animation folder that contains the monster's animation clips.</summary>
    [RequiredValue, ClipSet]
    public string? aniClipPath;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")] public string[]? idleAniNames;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")] public string[]? runAniNames;
    /// <summary>Whether other units can target the monster, as an enemy or as an ally.</summary>
    public bool canBeAttack;
    /// <summary>The type of the monster.</summary>
    [RefersTo(typeof(MONSTER_TYPE))]
    public int type;
    /// <summary>The side on which the monster fights. Summoned monsters fight for their master instead.</summary>
    [RefersTo(typeof(UNIT_CAMP))]
    public int camp;
    /// <summary>The gravity multiplier. Hits do not launch heavier monsters as high.</summary>
    [Thousandths, RequiredValue(WhenField = nameof(canBeAttack))]
    public int weight;
    /// <summary>The scale of the model. Does not change the size of its hitboxes.</summary>
    [Factor, RequiredValue]
    public float scale;
    [Factor, RequiredValue(WhenField = nameof(canBeAttack))] public float moveAniSpeed; // speed factor for the run clip
    /// <summary>The movement speed in metres per second.</summary>
    [Metres]
    public float walkSpeed;
    /// <summary>The centre of the hurtbox: x (forward), y (up) and z (sideways).</summary>
    [Metres, MinCount(3)]
    public float[]? staticHurtBoxOffsets;
    /// <summary>The size of the hurtbox along x, y and z.</summary>
    [RequiredValue(WhenField = nameof(canBeAttack)), Metres, MinCount(3)]
    public float[]? staticHurtBoxSizes;
    /// <summary>The basic attack. Behaviour trees refer to it as skill 0.</summary>
    [RefersTo(typeof(SkillConfig))]
    public int attackSkillID;
    /// <summary>The other skills of the monster.</summary>
    [RefersTo(typeof(SkillConfig))]
    public int[]? skillIDs;
    /// <summary>The id of the monster's weapon in EquipsConfig.</summary>
    [RefersTo(typeof(EquipConfig))]
    public int weaponLocator;
    /// <summary>The maximum distance at which the monster can see its target.</summary>
    [TenThousandthsOfAMetre]
    public int aiSight;
    /// <summary>The name of the behaviour tree file in the Ai folder, without the extension. Defaults to "default".</summary>
    [RefersTo(typeof(TextAsset), "Ai")]
    public string? aiMod;
    /// <summary>
    /// The duration of the spawn animation in ms. The monster cannot act during this time. 0 = the default in BattleGlobalConfig, 1 = no delay.
    /// </summary>
    public int birthAniPlayTime;
    public BirthEffect? birthEffect;
    /// <summary>The animation that is played when the monster appears. Without it, the monster acts immediately.</summary>
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")]
    public string? birthAnim;
    public string? birthCameraAnim;
    public BirthSoundId? birthSoundId;
    public DeathSoundId? deathSoundId;
    [RefersTo(typeof(AudioConfig))] public int hurtSoundId;
    /// <summary>
    /// The time between the end of the death animation and the removal of the body. If the value is negative, the body is never removed. The bodies of bosses
    /// are only removed in training battles.
    /// </summary>
    [Milliseconds]
    public int deadRemoveTime;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? deadEffect;
    public ShadowOffset? shadowOffset;
    public ShadowScale? shadowScale;
    /// <summary>The number of layers in the large health bar of a boss.</summary>
    [RequiredValue(WhenField = nameof(hpStyle))]
    public int hpNum;
    /// <summary>Whether the monster moves to the same depth (z) as its target before it attacks.</summary>
    public bool isForceLineAttack;
    [Factor, RequiredValue(WhenField = nameof(canBeAttack))] public float effectScale; // scale of buff effects
    /// <summary>
    /// The attacker type, for example 0 = melee, 1 = ranged. Behaviour trees can limit the number of attackers of each type (Condition_TargetAttackerCount).
    /// </summary>
    public int attDis;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? shadowRes; // empty = default shadow
    [RefersTo(typeof(ShaderEffectProfile), ResourceDefine.SHADER_EFFECT_PROFILE)] public string? customShaderEffect;
    public MonsterWeapon? monsterWeapon;
    /// <summary>
    /// The actions and reactions that are permanently disabled for the monster. For example, if the list contains FloatUp (4), hits cannot launch the monster.
    /// </summary>
    [RefersTo(typeof(UNIT_ABILITY_TYPE))]
    public int[]? limitAbilitiys;
    /// <summary>The duration of the death animation.</summary>
    [Milliseconds]
    public int deadPlayTime;
    [RefersTo(typeof(SkillConfig))] public int[]? passiveSkillIDs;
    [RefersTo(typeof(BattlePrewordConfig))] public int word; // BattlePrewordConfig id of the name prefix
    public bool isAcrossScene; // kept when the scene changes
    /// <summary>The buffs that the monster spawns with.</summary>
    [RefersTo(typeof(BuffConfig))]
    public int[]? bornBuffs;
    [RefersTo(typeof(EffectConfig))] public int[]? preloadEffectResIds;
    public bool isUseMasterHit; // hits count as hits by the master
    public LyingProtect? lyingProtect;
    [Metres] public float hpHudMaxY;
    public UpProtect? upProtect;
    public HardProtect? hardProtect;
    public StandProtect? standProtect;
    public HpProtect[]? hpProtects;
    [Thousandths] public int stateProtect; // in thousandths; no effect on monsters, like standProtect and hpProtects
    /// <summary>Damage cannot reduce the HP below this fraction of the maximum HP. Forced kills ignore this limit. 0 = no limit.</summary>
    [Thousandths]
    public int hpLock;
    /// <summary>Whether the name and the health bar above the monster are hidden.</summary>
    public bool isHidehud;
    /// <summary>The health bar style. The "Boss" style is a large bar at the top of the screen.</summary>
    [RefersTo(typeof(BattleHpStyle))]
    public int hpStyle;
    [RefersTo(typeof(UNIT_ABILITY_TYPE))] public int[]? enableAbyDisLists; // abilities whose changes the boss panel shows
    public bool isAlwaysOnHp;
    public bool ragevalueOn;
    public BirthDesc? birthDesc;
    /// <summary>The id of the MonsterUnitAttrsConfig row to use instead of attrId. 0 = none.</summary>
    [RefersTo(typeof(MonsterUnitAttrConfig))]
    public int unitAttrsId;
    [TenThousandthsOfAMetre] public int hurtRadius; // added to the search radius when scripts search for monsters in a sector
    public int[]? reportHps; // levels in which the monster's HP is reported like that of a boss
    public int modelsData; // model variant
    public int modelsCorpses; // 1 = the body cannot be hit
    [TenThousandthsOfAMetre, MinCount(3)] public int[]? counterBoxOffsets; // centre and size (x, y, z) in fixed point
    [TenThousandthsOfAMetre, MinCount(3)] public int[]? counterBoxSizes;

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
