namespace Frameward.Game.Config.Tables.Units;

/// <summary>A kind of monster.</summary>
public sealed class MonsterConfig
{
    public int id;
    public int lv;
    public int attrId; // UnitAttrConfig
    public string? name; // language key
    public string? resId;
    public string? monsterIcon;
    public string? aniClipPath;
    public string[]? idleAniNames;
    public string[]? runAniNames;
    public bool canBeAttack; // false keeps it out of the lists of enemies and friends
    public int type; // MONSTER_TYPE
    public int camp; // UNIT_CAMP; summoned monsters take their master's
    public int weight; // thousandths, scales gravity
    public float scale;
    public float moveAniSpeed; // factor on the run clip
    public float walkSpeed;
    public float[]? staticHurtBoxOffsets; // centre and size x, y, z in world units
    public float[]? staticHurtBoxSizes;
    public int attackSkillID;
    public int[]? skillIDs;
    public int weaponLocator; // EquipConfig
    public int aiSight; // raw fixed point
    public string? aiMod; // behaviour tree; empty = "default"
    public int birthAniPlayTime; // ms; 0 = the global value
    public BirthEffect? birthEffect;
    public string? birthAnim; // empty = no birth state
    public string? birthCameraAnim;
    public BirthSoundId? birthSoundId;
    public DeathSoundId? deathSoundId;
    public int hurtSoundId;
    public int deadRemoveTime; // ms from the end of the death state; negative = the body stays
    public string? deadEffect;
    public ShadowOffset? shadowOffset;
    public ShadowScale? shadowScale;
    public int hpNum; // bars of the boss HP display
    public bool isForceLineAttack; // lines up with its target before it attacks
    public float effectScale; // of buff effects
    public int attDis; // attack class that the AI counts attackers by
    public string? shadowRes; // empty = the common shadow
    public string? customShaderEffect;
    public MonsterWeapon? monsterWeapon;
    public int[]? limitAbilitiys; // UNIT_ABILITY_TYPE switched off from the start
    public int deadPlayTime; // ms
    public int[]? passiveSkillIDs;
    public int word; // BattlePrewordConfig of the name's prefix
    public bool isAcrossScene; // survives a change of scene
    public int[]? bornBuffs;
    public int[]? preloadEffectResIds;
    public bool isUseMasterHit; // its hits count as its master's
    public LyingProtect? lyingProtect;
    public float hpHudMaxY;
    public UpProtect? upProtect;
    public HardProtect? hardProtect;
    public StandProtect? standProtect;
    public HpProtect[]? hpProtects;
    public int stateProtect; // thousandths; without effect on monsters, like standProtect and hpProtects
    public int hpLock; // thousandths of max HP that ordinary damage cannot go below; 0 = none
    public bool isHidehud;
    public int hpStyle; // BattleHpStyle
    public int[]? enableAbyDisLists; // UNIT_ABILITY_TYPE whose switching the boss panel shows
    public bool isAlwaysOnHp;
    public bool ragevalueOn;
    public BirthDesc? birthDesc;
    public int unitAttrsId; // MonsterUnitAttrConfig; 0 = none
    public int hurtRadius; // world units
    public int[]? reportHps; // levels in which its HP is reported like a boss's
    public int modelsData; // variant of the model
    public int modelsCorpses; // 1 = the dead body cannot be hit
    public int[]? counterBoxOffsets; // centre and size x, y, z in raw fixed point
    public int[]? counterBoxSizes;

    /// <summary>Effect at the start of the birth state.</summary>
    public sealed class BirthEffect
    {
        public string? effect;
        public int time; // ms; 0 = the effect's own length
    }

    /// <summary>A sound and its delay in ms.</summary>
    public sealed class BirthSoundId
    {
        public int startTime;
        public int id;
    }

    /// <summary>A sound and its delay in ms.</summary>
    public sealed class DeathSoundId
    {
        public int startTime;
        public int id;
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
        public string? desc;
        public int time;
    }
}

public sealed class MonstersConfig : KeyedTable<MonsterConfig>;
