using Frameward.Game.Config.Database;
using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Units;

/// <summary>A job, which is the class of a hero.</summary>
public sealed class JobConfig
{
    public int id;
    [RefersTo(typeof(LanguageConfig))] public string? name;
    [RefersTo(typeof(Sex))] public int sex;
    [ClipSet(IsSuffix = true)] public string? aniClipPathType; // appended to the clipPath of the job's timelines
    public int jobType; // attribute type, copied to the unit data
    [RequiredValue, RefersTo(typeof(Prefab), ResourceDefine.MODEL_ACTOR)] public string? modelResId;
    public int birthAniPlayTime; // in ms; 0 = global default, 1 = no wait
    [RefersTo(typeof(EquipConfig))] public int weaponEquipId; // default equipment of heroes without a weapon
    [RequiredValue, ClipSet] public string? aniClipPath;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")] public string[]? idleAniNames;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")] public string[]? idlePeaceAniNames;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")] public string[]? pkIdleAniNames;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")] public string[]? idleFlyAniNames;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")] public string[]? walkAniNames;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/{aniClipPath}")] public string[]? runAniNames;
    [Thousandths, RequiredValue] public int weight; // gravity factor in thousandths
    [RefersTo(typeof(SkillConfig), IsBaseSkillId = true)] public int normalSkil; // skill for basic attacks
    public TavrenSkills[]? tavrenSkillss;
    [RequiredValue, RefersTo(typeof(UnitAttrConfig))] public int jobAttrId; // selected by JobsConfig.GetJobAttrId
    [RefersTo(typeof(UnitAttrConfig))] public int jobAttrIdPvp;
    [RefersTo(typeof(UnitAttrConfig))] public int towerClimbJobAttrId;
    [RefersTo(typeof(UnitAttrConfig))] public int kingTowerClimbJobAttrId;
    [RefersTo(typeof(UnitAttrConfig))] public int SpeedContestJobAttrId;
    [RefersTo(typeof(UnitAttrConfig))] public int[]? commClimbJobAttrIds; // index defined by BattleGlobalConfig.commFoundations for each level type
    [RefersTo(typeof(UnitAttrLvIntervalConfig))] public int attriGrowth;
    public int jobEquipType; // armour type (equipNail) in which the job is proficient
    [RequiredValue, Metres] public float runSpeed;
    [Metres] public float airRunSpeed;
    [Metres, MinCount(3)] public float[]? staticHurtBoxOffsets; // centre and size (x, y, z) in metres
    [RequiredValue, Metres, MinCount(3)] public float[]? staticHurtBoxSizes;
    [TenThousandthsOfAMetre, MinCount(3)] public int[]? staticLyingBoxOffsets; // centre and size (x, y, z) in fixed point, like the counter box
    [TenThousandthsOfAMetre, MinCount(3)] public int[]? staticLyingBoxSizes;
    [TenThousandthsOfAMetre, MinCount(3)] public int[]? counterBoxOffsets;
    [TenThousandthsOfAMetre, MinCount(3)] public int[]? counterBoxSizes;
    public SkillSetKey[]? skillSetKeys;
    [RefersTo(typeof(TextAsset), "Ai/Player")] public string? autoFightAI; // behaviour tree from the folder "Player/"
    public RebirthSoundId? rebirthSoundId;
    public DeathSoundId? deathSoundId;
    public LyingProtect? lyingProtect;
    public UpProtect? upProtect;
    public HardProtect? hardProtect;
    public StandProtect? standProtect;
    public HpProtect[]? hpProtects;
    [Thousandths] public int stateProtect; // fraction of the damage taken in the air, in thousandths; 0 = full damage
    public string? SkillConfigName;
    public int[]? attrOrders;

    /// <summary>A skill that is only available in TavrenPvp levels. Each cast costs the team <c>beanCost</c> energy charges.</summary>
    public sealed class TavrenSkills
    {
        public int slotId;
        [RefersTo(typeof(SkillConfig))] public int skill1;
        [Milliseconds] public int cd;
        public int beanCost;
    }

    /// <summary>A bonus effect that applies to the hero if the player has enabled the corresponding skill setting.</summary>
    public sealed class SkillSetKey
    {
        public int id;
        [RefersTo(typeof(EquipRandConfig))] public int equipRandId;
    }

    /// <summary>A sound and its delay in ms.</summary>
    public sealed class RebirthSoundId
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
}

/// <summary>The table of jobs.</summary>
public sealed class JobsConfig : KeyedTable<JobConfig>
{
    /// <summary>Returns the UnitAttrConfig id for heroes with the given job in levels of the given type.</summary>
    public static int GetJobAttrId(JobConfig? config, BATTLE_LEVEL_TYPE levelType)
    {
        if (config == null)
            return 0;
        var columns = config.commClimbJobAttrIds ?? [];
        foreach (var foundation in DataManager.GetContainer<BattleGlobalsConfig>().Global.commFoundations ?? [])
            if (foundation.type == (int)levelType && (uint)foundation.index < (uint)columns.Length)
                return columns[foundation.index];
        if (IsPvp)
            return config.jobAttrIdPvp;
        return levelType switch
        {
            BATTLE_LEVEL_TYPE.TowerClimbing => config.towerClimbJobAttrId,
            BATTLE_LEVEL_TYPE.KingTowerClimbing => config.kingTowerClimbJobAttrId,
            _ => config.jobAttrId,
        };
    }
}
