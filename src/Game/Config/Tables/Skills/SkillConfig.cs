using Frameward.Game.Config.Tables.Progression.Equipment;
using Frameward.Game.Config.Tables.Progression.Items;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;

namespace Frameward.Game.Config.Tables.Skills;

/// <summary>A skill at a certain level. In PvP battles, the <c>Pvp</c> fields replace the normal ones. Times are in ms and rates in thousandths.</summary>
public sealed class SkillConfig
{
    public int id;
    /// <summary>
    /// The id that all levels of the skill share. The row with this id also defines some fields for all levels, such as the name, preConditions and isCharge.
    /// </summary>
    [RequiredValue, RefersTo(typeof(SkillConfig), IsBaseSkillId = true)]
    public int initialId;
    /// <summary>The level of the skill. The id of the row is initialId + level.</summary>
    public int level;
    public SkillProp[]? skillProps;
    public SkillPropPvp[]? skillPropPvps;
    [RefersTo(typeof(LanguageConfig))] public string? name;
    public string? atlasType;
    /// <summary>The icon on the skill button.</summary>
    [RefersTo(typeof(Sprite), ResourceDefine.DYNAMIC_ATLAS + "/" + ResourceDefine.ATLAS_SKILL_ICON + "{atlasType}")]
    public string? icon;
    public WeaponShapeTypeId[]? weaponShapeTypeIds; // weapon form that the caster uses during the skill
    public int useGridNum;
    /// <summary>Whether the skill is a basic attack. Battle scripts can react to basic attacks only. 0 = basic attack, 1 or more = other skill.</summary>
    public int skillHotkeyType;
    public int skillFreeBtnState; // 1 = releasing the button casts the next phase of the combo
    /// <summary>The skill's timeline. The path is relative to the Config/SkillAction folder.</summary>
    [RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_SKILL_JSON)]
    public string? skillActon;
    [RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_SKILL_JSON)] public string? skillActonPvp;
    /// <summary>The type of the skill.</summary>
    [RefersTo(typeof(SKILL_TYPE))]
    public int skillType;
    [RefersTo(typeof(SKILL_CATEGORY))] public int skillCategory;
    public int skillPandora; // number by which battle scripts identify skills
    /// <summary>The states in which the skill can be cast. A skill without preConditions can only be cast during another skill.</summary>
    [RefersTo(typeof(SKILL_FREE_PRE_CONDITION))]
    public int[]? preConditions;
    [RefersTo(typeof(SKILL_FREE_PRE_CONDITION))] public int[]? preConditionPvps;
    public int hightLimit; // minimum height for a cast in the air; 0 = cannot be cast in the air
    public int passiveTriggerRate;
    /// <summary>The battle script that starts when the skill is cast.</summary>
    [RefersTo(typeof(BattlePandoraConfig))]
    public int pandoraId;
    /// <summary>The base ids (<c>initialId</c>) of the skills that this skill can interrupt.</summary>
    [RefersTo(typeof(SkillConfig), IsBaseSkillId = true)]
    public int[]? interruptSkills;
    [RefersTo(typeof(SkillConfig), IsBaseSkillId = true)] public int[]? interruptSkillPvps;
    public bool canBeBreak;
    public bool canBeBreakPvp;
    /// <summary>
    /// Whether the caster can walk while a DirJoystick element of the skill's timeline is active. Also requires a walkSpeedRate in the rows of the skill's levels.
    /// </summary>
    [RefersTo(typeof(SKILL_WALK_MODE))]
    public int walkMode;
    [RefersTo(typeof(SKILL_WALK_MODE))] public int walkModePvp;
    /// <summary>The caster's walking speed during the skill, relative to its normal speed. If it is 0, the caster runs on the spot.</summary>
    [Thousandths]
    public int walkSpeedRate;
    [Thousandths] public int walkSpeedRatePvp;
    public Cost? cost;
    public CostItem? costItem;
    /// <summary>The cooldown: the time until the skill can be cast again.</summary>
    [Milliseconds]
    public int cdTime;
    [Milliseconds] public int cdTimePvp;
    [AtMost(nameof(cdTime)), Milliseconds] public int minCD; // minimum cooldown after all reductions
    [AtMost(nameof(cdTimePvp)), Milliseconds] public int minCDPvp;
    public bool notRefreshCD; // the cooldown continues while the hero is dead
    [RefersTo(typeof(SKILL_TARGET_TYPE))] public int skillTarget;
    public int atkAniBeforeTime;
    /// <summary>
    /// The length of the input buffer window. A skill button pressed within this window is remembered, and its skill is cast as soon as possible.
    /// </summary>
    [Milliseconds]
    public int preInputDetectTime;
    [Milliseconds] public int preInputDetectTimePvp;
    [Milliseconds] public int comboPreDetectTime; // time before the end of the action in which other skills can follow
    [Milliseconds] public int comboPreDetectTimePvp;
    [RefersTo(typeof(SkillConfig), IsBaseSkillId = true)] public int[]? enterPreIdss; // if not empty, only these skills can follow, but at any time
    /// <summary>How long the player can still cast the next skill on the same key after the caster can act again.</summary>
    [Milliseconds]
    public int comboAftDetectTime;
    [Milliseconds] public int softPreInputDetectTime; // preInputDetectTime with soft control
    [Milliseconds] public int softPreInputDetectTimePvp;
    [Milliseconds] public int softComboPreDetectTime;
    [Milliseconds] public int softComboPreDetectTimePvp;
    [RefersTo(typeof(SkillConfig), IsBaseSkillId = true)] public int[]? softEnterPreIdss;
    [Milliseconds] public int simpleSoftComboPreDetectTime; // comboPreDetectTime with simple soft control
    [Milliseconds] public int simpleSoftComboPreDetectTimePvp;
    public bool breakSkillComboGroup;
    public bool breakQteSkillComboGroup;
    public bool isSingEffect;
    public bool isSingUi;
    /// <summary>The cast time before the timeline starts.</summary>
    [Milliseconds]
    public int singTime;
    [Milliseconds] public int singTimePvp;
    [RefersTo(typeof(SKILL_BREAK_CONDITION))] public int[]? breakSingConditions;
    [Milliseconds] public int delSingTimeOnHurt;
    public bool isBreakSingCd; // an interrupted cast still starts the cooldown
    [RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_SKILL_JSON)] public string? singSkillAction; // skill timeline during the cast time
    public bool isChargeEffect;
    public bool isChargeUi;
    /// <summary>Whether players charge the skill by holding its button.</summary>
    public bool isCharge;
    [RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_SKILL_JSON)] public string? chargingSA; // skill timeline during charging
    [Ascending(nameof(ChargeStage.time))] public ChargeStage[]? chargeStages;
    [Ascending(nameof(ChargeStage.time))] public ChargeStage[]? chargeStagePvps;
    [Milliseconds] public int maxChargeFreeTime; // time after which a charged skill is released automatically
    [Milliseconds] public int maxChargeFreeTimePvp;
    /// <summary>Whether the skill is channelled.</summary>
    public bool isGuideSkill;
    /// <summary>The duration of a channelled skill.</summary>
    [RequiresField(nameof(isGuideSkill)), Milliseconds]
    public int guideTime;
    [RefersTo(typeof(SKILL_BREAK_CONDITION))] public int[]? breakGuideConditions;
    [Milliseconds] public int delGuideTimeOnHurt;
    public bool isJoystick; // the skill is aimed with the joystick
    public bool isSkillWake2; // second awakening skill, whose effects quality settings can hide
    public bool isSkillWake;
    public bool stopAudio;
    public bool shapeDropSkill; // unused by the battle
    public int hatred;
    /// <summary>The range of the skill for AI-controlled heroes. Monsters use the skill's hitboxes instead.</summary>
    [TenThousandthsOfAMetre]
    public int attackDistance;
    [RefersTo(typeof(EffectConfig))] public int[]? preloadEffectResIds;
    /// <summary>The bonus effects of a passive skill (EquipRandConfig ids).</summary>
    [RefersTo(typeof(EquipRandConfig))]
    public int[]? equipRandIds;
    public bool isQteSkill;
    [RefersTo(typeof(SkillConfig), IsBaseSkillId = true)] public int qteSkillId; // initialId of the follow-up skill; 0 = none
    [RefersTo(typeof(BattlePandoraConfig))] public int qtePandoraId;
    public bool isImpactCd;
    /// <summary>The maximum number of living monsters summoned by this skill. The skill cannot be cast once this limit is reached. 0 = no limit.</summary>
    public int summonMaxCount;
    public int summonMaxCountPvp;
    public int summonPerCount;
    public int summonPerCountPvp;
    public bool isKeepOnClick; // holding the button continues the combo
    /// <summary>The skill's weight when AI-controlled heroes select a random skill. 0 = never selected. Has no effect on monsters.</summary>
    public int aiWeight;
    [Milliseconds] public int unavailableTimePvp; // initial cooldown in PvP battles
    public bool isChangeSkillSpeed; // cast speed and attack speed affect the skill
    public int skillSpeed; // 0 = default
    [RefersTo(typeof(SkillFeatureType))] public int featType;
    public int[]? featTypeParms; // for GuiXiSkill: HP limit in thousandths, and priority

    /// <summary>An attribute that menus display.</summary>
    public sealed class SkillProp
    {
        public int propId;
        public string? param1;
        public string? param2;
        public string? param3;
        public string? param4;
    }

    /// <summary>An attribute that menus display for PvP.</summary>
    public sealed class SkillPropPvp
    {
        public int propId;
        public string? param1;
        public string? param2;
        public string? param3;
        public string? param4;
    }

    /// <summary>The weapon form that heroes of a given job use during the skill. Jobs without an entry use the first entry.</summary>
    public sealed class WeaponShapeTypeId
    {
        [RefersTo(typeof(WeaponShapeTypeConfig))] public int typeId;
        [RefersTo(typeof(Units.JobConfig))] public int jobId;
    }

    /// <summary>The costs of a cast.</summary>
    public sealed class Cost
    {
        public int hp;
        public int mp;
        public int fury;
    }

    /// <summary>An item that a cast consumes.</summary>
    public sealed class CostItem
    {
        [RefersTo(typeof(ItemConfig))] public int itemId;
        public int num;
    }

    /// <summary>The timeline that a skill uses after it has been charged for at least <c>time</c> ms.</summary>
    public sealed class ChargeStage
    {
        [Milliseconds] public int time;
        [RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_SKILL_JSON)] public string? sa;
    }

    /// <summary>Unused. The chargeStagePvps field uses <c>ChargeStage</c> instead.</summary>
    public sealed class ChargeStagePvp
    {
        [Milliseconds] public int time;
        public string? sa;
    }
}

/// <summary>The table of skills. Its getters return the PvP values in PvP battles.</summary>
public sealed class SkillsConfig : KeyedTable<SkillConfig>
{
    private readonly Dictionary<int, List<SkillConfig>> m_DatasByInitialId = []; // an empty list means that the skill does not exist

    protected override bool ShouldCacheMissingIds => true;

    public override void SetDbHeaders() => DbHeaders = ["id", "initialId", "level"];

    public override void Init()
    {
        base.Init();
        for (int i = 1; i <= 6; i++)
            AllJsons.Add($"Skill{i}sConfig");
    }

    /// <summary>Returns the row with the settings that all levels of a skill share. If there is none, returns the skill's own row.</summary>
    public SkillConfig? GetInitialConfig(int id) => GetData(id) is { } row ? GetData(row.initialId) ?? row : null;

    public SkillConfig? GetDataByInitialIdAndLevel(int initialId, int level)
    {
        var skillLevels = GetOrQuerySkillLevels(initialId);
        for (int i = skillLevels.Count - 1; i >= 0; i--)
            if (skillLevels[i].level == level)
                return skillLevels[i];
        return null;
    }

    public int GetSkillMaxLevelByInitialId(int initialId)
    {
        int highest = 0;
        foreach (var row in GetOrQuerySkillLevels(initialId))
            highest = Math.Max(highest, row.level);
        return highest;
    }

    public static string GetSkillAction(SkillConfig? config) => (IsPvp ? config?.skillActonPvp : config?.skillActon) ?? "";
    public static int[]? GetInterruptSkill(SkillConfig? config) => IsPvp ? config?.interruptSkillPvps : config?.interruptSkills;
    public static bool GetCanBeBreak(SkillConfig? config) => (IsPvp ? config?.canBeBreakPvp : config?.canBeBreak) ?? false;
    public static int GetWalkSpeedRate(SkillConfig? config) => (IsPvp ? config?.walkSpeedRatePvp : config?.walkSpeedRate) ?? 0;
    public static int GetCdTime(SkillConfig? config) => (IsPvp ? config?.cdTimePvp : config?.cdTime) ?? 0;
    public static int GetMinCD(SkillConfig? config) => (IsPvp ? config?.minCDPvp : config?.minCD) ?? 0;
    public static int GetPreInputDetectTime(SkillConfig? config) => (IsPvp ? config?.preInputDetectTimePvp : config?.preInputDetectTime) ?? 0;
    public static int GetPreInputDetectSoftTime(SkillConfig? config) =>
        (IsPvp ? config?.softPreInputDetectTimePvp : config?.softPreInputDetectTime) ?? 0;
    public static int GetComboPreDetectTime(SkillConfig? config) => (IsPvp ? config?.comboPreDetectTimePvp : config?.comboPreDetectTime) ?? 0;
    public static int GetSoftComboPreDetectTime(SkillConfig? config) =>
        (IsPvp ? config?.softComboPreDetectTimePvp : config?.softComboPreDetectTime) ?? 0;
    public static int GetSimpleSoftComboPreDetectTime(SkillConfig? config) =>
        (IsPvp ? config?.simpleSoftComboPreDetectTimePvp : config?.simpleSoftComboPreDetectTime) ?? 0;
    public static int GetSingTime(SkillConfig? config) => (IsPvp ? config?.singTimePvp : config?.singTime) ?? 0;
    public static SkillConfig.ChargeStage[]? GetChargeStages(SkillConfig? config) => IsPvp ? config?.chargeStagePvps : config?.chargeStages;
    public static int GetMaxChargeFreeTime(SkillConfig? config) => (IsPvp ? config?.maxChargeFreeTimePvp : config?.maxChargeFreeTime) ?? 0;
    public static int GetSummonMaxCount(SkillConfig? config) => (IsPvp ? config?.summonMaxCountPvp : config?.summonMaxCount) ?? 0;
    public static int GetSummonPerCount(SkillConfig? config) => (IsPvp ? config?.summonPerCountPvp : config?.summonPerCount) ?? 0;
    public static int GetWalkMode(SkillConfig? config) => config == null ? 0 : SkillCommonConfig.GetWalkMode(config);
    public static int[]? GetSkillPreCondition(SkillConfig? config) => config == null ? null : SkillCommonConfig.GetSkillPreCondition(config);

    public override void Dispose()
    {
        base.Dispose();
        m_DatasByInitialId.Clear();
    }

    protected override void AddRow(SkillConfig row)
    {
        base.AddRow(row);
        if (IsStepsQueryMode())
            GetOrQuerySkillLevels(row.initialId);
        else if (m_DatasByInitialId.TryGetValue(row.initialId, out var skillLevels))
            skillLevels.Add(row);
        else
            m_DatasByInitialId.Add(row.initialId, [row]);
    }

    private List<SkillConfig> GetOrQuerySkillLevels(int initialId)
    {
        if (m_DatasByInitialId.TryGetValue(initialId, out var skillLevels))
            return skillLevels;
        skillLevels = [];
        m_DatasByInitialId.Add(initialId, skillLevels);
        if (!IsStepsQueryMode() || !QuerySqliteList<SkillConfig>($"select {content}  from {ConfigName} where initialId = {initialId}", out var rows))
            return skillLevels;
        foreach (var row in rows!)
        {
            m_Datas.TryAdd(row.id, row);
            skillLevels.Add(m_Datas[row.id]);
        }
        return skillLevels;
    }
}

/// <summary>Reads the settings that all levels of a skill share. They are stored in the row whose id equals the skill's initialId.</summary>
public static class SkillCommonConfig
{
    public static string GetName(SkillConfig config) => FindBaseConfig(config)?.name ?? "";
    public static string GetAtlasType(SkillConfig config) => FindBaseConfig(config)?.atlasType ?? "";
    public static string GetIcon(SkillConfig config) => FindBaseConfig(config)?.icon ?? "";
    public static int GetSkillHotkeyType(SkillConfig config) => FindBaseConfig(config)?.skillHotkeyType ?? 0;
    public static int GetUseGridNum(SkillConfig config) => FindBaseConfig(config)?.useGridNum ?? 0;
    public static int GetSkillType(SkillConfig config) => FindBaseConfig(config)?.skillType ?? 0;
    public static int GetSkillCategory(SkillConfig config) => FindBaseConfig(config)?.skillCategory ?? 0;
    public static int GetSkillPandora(SkillConfig config) => FindBaseConfig(config)?.skillPandora ?? 0;
    public static int GetWalkMode(SkillConfig config) => (ConfigContainer.IsPvp ? FindBaseConfig(config)?.walkModePvp : FindBaseConfig(config)?.walkMode)
        ?? 0;
    public static int GetSkillTarget(SkillConfig config) => FindBaseConfig(config)?.skillTarget ?? 0;
    public static bool GetIsChargeUi(SkillConfig config) => FindBaseConfig(config)?.isChargeUi ?? false;
    public static bool GetIsCharge(SkillConfig config) => FindBaseConfig(config)?.isCharge ?? false;
    public static bool GetShapeDropSkill(SkillConfig config) => FindBaseConfig(config)?.shapeDropSkill ?? false;
    public static int GetAiWeight(SkillConfig config) => FindBaseConfig(config)?.aiWeight ?? 0;
    public static SkillConfig.WeaponShapeTypeId[]? GetWeaponShapeTypeId(SkillConfig config) => FindBaseConfig(config)?.weaponShapeTypeIds;
    public static int[]? GetSkillPreCondition(SkillConfig config) =>
        ConfigContainer.IsPvp ? FindBaseConfig(config)?.preConditionPvps : FindBaseConfig(config)?.preConditions;

    private static SkillConfig? FindBaseConfig(SkillConfig config) => DataManager.GetContainer<SkillsConfig>().GetInitialConfig(config.id);
}
