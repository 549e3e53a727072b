using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Progression.Items;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;

namespace Frameward.Game.Config;

/// <summary>
/// The global battle constants. Unless marked otherwise, times are in milliseconds, and integer factors and rates are in thousandths. Do not rename the buff
/// type lists, because scene files refer to them by name. Unused fields exist only for compatibility with existing files.
/// </summary>
public sealed class BattleGlobalConfig
{
    // Unit and animation settings
    public float walkSwitch;
    [Thousandths] public int runSpeedFactor;
    [Thousandths] public int walkSpeedFactor;
    [RequiredClip] public string? birthAniName;
    [RequiredClip] public string? deathAniName;
    [RequiredClip] public string? hitAniName;
    [Thousandths] public int gravityFactor; // negative, because it pulls units down
    [Thousandths] public int floatUpGravityRate;
    public int[]? groundingfloatUpGravityRates; // the first value applies after the first bounce
    public int[]? groundingfloatUpGravityRatePerPulses; // the first value is added with every pulse
    public int[]? groundingfloatUpGravityPerPulses; // the first value is the time between two pulses; 0 = no pulses
    public int attackZScale; // unused
    [Milliseconds] public int breakFloatDuration; // unused; the effect attributes define the duration
    public int fallHardValue;
    [Thousandths] public int fallBackForceX; // bounce force for hits without effect attributes
    [Thousandths] public int fallBackForceY;
    [Milliseconds] public int[]? getUpDurations; // duration of lying, crouching and standing up
    [Milliseconds] public int[]? getUpDurationPvps; // the same durations with PvP protection
    [RefersTo(typeof(BuffConfig))] public int standupAddBuff; // buff that a unit gets when it stands up
    [RefersTo(typeof(BuffConfig))] public int standupAddBuffPvp; // the same buff in PvP battles
    [RequiredClip] public string? idleAniName;
    [RequiredClip] public string? runAniName;
    [RequiredClip] public string? walkAniName;
    [RequiredClip] public string[]? frontHurtAniNames;
    [RequiredClip] public string[]? backHurtAniNames;
    [RequiredClip] public string? hurtAniName;
    [RequiredClip] public string? fallAniName;
    [Milliseconds] public int fallTime;
    [RequiredClip] public string? getupAniName;
    [RequiredClip] public string? getupAniNamePvp;
    [RequiredClip] public string? floatAniName;
    [RequiredClip] public string? floatFallAniName;
    [RequiredClip] public string? floatGetuptAniName;
    [RequiredClip] public string[]? floatHitAniNames;
    [RequiredClip] public string[]? grabFloatAniNames;
    [RequiredClip] public string[]? grabGroundAniNames;
    [RequiredClip] public string[]? lyingHitAniNames;
    [RequiredClip] public string? fallHardAniName;
    [RequiredClip] public string? sleepAniName;
    [RequiredClip] public string? stunAniName;
    [RequiredClip] public string? groundHurtAniName;
    [RequiredClip] public string? floatUpAniName;
    [RequiredClip] public string? floatTopAniName;
    [RequiredClip] public string? floatDownAniName;
    [RequiredClip] public string? floatLowAniName;
    [RequiredClip] public string? airUpAniName;
    [RequiredClip] public string? airTopAniName;
    [RequiredClip] public string? airDownAniName;
    [RequiredClip] public string? airLowAniName;
    [RequiredClip] public string? hardEnterAniName;
    [RequiredClip] public string? hardloopAniName;
    [RequiredClip] public string? hardExitAniName;
    [RequiredClip] public string? winAniName;
    public int nowelX; // horizontal deceleration in the air

    // Settings for the camera
    public float cameraHeight;
    public float cameraDistance;
    public float cameraAngle;
    public bool cameraPersp;
    public float cameraLOSSize;
    public float cameraFOV;
    public float cameraNearClip;
    public float cameraFarClip;
    public float cameraMoveLimitX;

    // Settings for drops, transformations and effects
    public string? dropRes;
    public string? qualityEffect_1;
    public string? qualityEffect_2;
    public string? qualityEffect_3;
    public string? qualityEffect_4;
    public string? qualityEffect_5;
    public string? qualityEffect_6;
    public string? npcCommodityPricePath;
    public int shapeShiftCDTime;
    public string? shapeShiftEffect;
    public string? shapeShiftExitEffect; // unused
    public string? actorUpgradeEffect;
    public int mSoulConsumePs;
    public int mSoulConsumePsMin;
    public string? actorTranferInEffect;
    public string? actorTranferOutEffect;
    public string? roleshadow;

    // Settings for combos, room transitions and test battles
    [Milliseconds]
    public int battleComboInterval;
    [Milliseconds] public int levelOverShowTime;
    public int levelOverTimeScale;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? pickUpEffect;
    [RefersTo(typeof(AttachPoint))] public string? pickUpEffectBinding;
    [RefersTo(typeof(LevelConfig))] public int battleEditorLevelId;
    public int battleEditorSceneId;
    [RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_SCENE)] public string? battleEditorSceneConfig;
    [RefersTo(typeof(JobConfig))] public int battleEditorJobId;
    [Milliseconds] public int[]? sceneTranss; // durations of fade-in, hold and fade-out; a list of another length turns off the transition
    public float stoneBuffCoefficient; // number of clicks that free a petrified unit, per second of the effect
    [RefersTo(typeof(BattleEffectConfig))] public int stoneBattleEffectId;
    [RefersTo(typeof(LevelConfig))] public int battlePraticeLevelId;
    [RefersTo(typeof(LevelConfig))] public int battleBOSSLevelId;
    public int demoHangUpLevelId;
    [RefersTo(typeof(JobConfig))] public int battlePraticeJobId;
    public DemoRoleSkillGroup1[]? demoRoleSkillGroup1s;
    public DemoRoleSkillGroup2[]? demoRoleSkillGroup2s;
    public DemoRoleSkillGroup3[]? demoRoleSkillGroup3s;
    public int hangupSceneRunTime;
    public int fastHangupSceneRunTime;
    public int fastCreateTime;
    public int hangupSceneDistance;
    [Milliseconds]
    public int idlePeaceDuration; // unused

    // Settings for hit flashes, item drops and drop labels
    public MainActorFlashColor? mainActorFlashColor;
    public OtherActorFlashColor? otherActorFlashColor;
    [Milliseconds] public int flashTime;
    public float invincibleAlpha;
    public int maxHurtSound;
    [Milliseconds] public int battleEnterBlackTime;
    public int[]? battkeEquips;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? chargeEffect;
    public int[]? buffDeadPlayEffs; // buff types (BUFF_TYPE) whose effects are still played when a unit dies
    public int footArrowMaxLen;
    public float footArrowMinLen;
    public int footArrowChangeLen;
    public float animBlending;
    [Milliseconds] public int floatAniChangeTime;
    [Milliseconds] public int floatLowAniChangeTime;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string[]? qualityLists; // effects for dropped equipment by quality, starting at 1
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string[]? itemqualityLists; // effects for dropped items by quality, starting at 1
    public ItemShowEffect[]? itemShowEffects;
    public string[]? qualityLanguages; // name colours by quality, starting at 1, as "#rrggbb"
    [RefersTo(typeof(Prefab), ResourceDefine.BATTLE_DROP)] public string? dropItemModel;
    public DropItemRotation? dropItemRotation;
    public DropItemOffset? dropItemOffset;
    public DropItemRotationOffset? dropItemRotationOffset;
    public DropModelscale? dropModelscale;
    public float dropNameOffset;
    [RefersTo(typeof(Prefab), ResourceDefine.BATTLE_DROP)] public string? dropCoinModel;
    public DropCoinRotation? dropCoinRotation;
    public DropCoinOffset? dropCoinOffset;
    public DropCoinRotationOffset? dropCoinRotationOffset;
    public DropCoinscale? dropCoinscale;
    public float dropCoinNameOffset;

    // Settings for runes, name labels, shader effects and revival
    public int runeMaxNum;
    [Milliseconds] public int[]? runeLifeTimes; // by RUNE_TYPE, starting at 1
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/*")] public string? battleIdle1Name;
    [RefersTo(typeof(AnimationClip), ResourceDefine.ANI + "/*")] public string? battleIdle2Name;
    public float warnMarkY;
    public float warnChargeY;
    [Thousandths] public int zSpeedFactor;
    public string? bossNameColor;
    public string? eliteNameColor;
    public string? friendlyNameColor;
    public float hudMaxY;
    [RefersTo(typeof(ShaderEffectProfile), ResourceDefine.SHADER_EFFECT_PROFILE)] public string? bossDeadShader;
    [RefersTo(typeof(ShaderEffectProfile), ResourceDefine.SHADER_EFFECT_PROFILE)] public string? commonHitShader;
    [Seconds] public int rebirthTime;
    public int screenShockSynMinLv; // minimum priority of a camera shake that other players also see
    [RefersTo(typeof(MonsterConfig))] public int heroRebirthMonster;
    [RefersTo(typeof(SkillConfig))] public int CommonCasterSkill;

    // Settings for skills, guild battles, frame rate monitoring and hit protection
    [RefersTo(typeof(ItemConfig))]
    public int[]? skillCostItems; // ids of the items that skills can cost
    [RefersTo(typeof(MonsterConfig))] public int[]? shenyuanMonsters; // monsters that identify the abyss room of a level
    public int skillSet2012;
    public ZhsDamageRate[]? zhsDamageRates; // the last entry whose level difference is reached applies
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string[]? commonPreloadEffs;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? commonDeathEffect;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? skillSingEffect;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? skillChargeEffect;
    public int guildAttackCityBT;
    public int guildAttackCityPar1;
    public int guildAttackCityPar2;
    public int guildAttackCityBossHP;
    public string? immuneDirectDamage;
    public int guildAttackCityHPline; // HP limit of guild bosses in thousandths: a boss that starts above it never drops below it
    public int aiPortalOffset;
    public int aiPortalOffsetStep;
    public int pushSetMonitor; // a frame rate up to this value counts as low
    public float pushSetMonitorPer; // fraction of low samples at which the frame rate is reported as low
    public int pushSetMonitorTime;
    public PushSet? pushSet;
    [Milliseconds] public int birthAniPlayTime;
    public int protectDelayQuitTime;
    [Thousandths] public int standProtectDistance;
    [Thousandths] public int standProtectSpeed;
    public int[]? sceneRoomShowTypes; // level types in which the boss marker names the room
    [TenThousandthsOfAMetre] public int heroHurtRadius; // same as MonsterConfig.hurtRadius

    // Settings for the 3v3 mode
    public ScuffleScroe[]? scuffleScroes; // score by type of result
    [Milliseconds] public int scuffleBuffBegin;
    [Milliseconds] public int scuffleBuffStart;
    [Milliseconds] public int scuffleBuff;
    [Milliseconds] public int scuffleBuffWait;
    [Milliseconds] public int scuffleBuffEnd;
    public ScuffleRandomBuff[]? scuffleRandomBuffs;
    public int scuffleClickVal;
    public int scuffleFullVal;
    [Thousandths] public int scuffleHpRcover; // fraction of the maximum HP that is restored between two rounds
    public string? hudCountDownDefine;
    [Seconds] public int scuffleSingleTime;
    [Seconds] public int brawlcrestTime; // for the dragon conference mode

    // Settings for the Tavren PvP mode
    [Thousandths]
    public int normalRate;
    [Thousandths] public int skillRate;
    [RefersTo(typeof(SkillConfig))] public int[]? normalSkillIDs; // skills that count as basic attacks
    public int tavrenEnergyLineMax;
    public int tavrenEnergyBeanMax;
    [Thousandths] public int hitRate;
    [Seconds] public int tavrenSingleTime;

    // Settings for boss health bars, revival, soul links and tower climbing
    public float[]? bossHpColor1s; // red, green, blue and alpha from 0 to 1
    public float[]? bossHpColor2s;
    public float[]? bossHpColor3s;
    public float[]? bossHpColor4s;
    [RefersTo(typeof(BuffConfig))] public int rebirthBuffId;
    [Milliseconds] public int rebirthNoHurtTime;
    public int linkageLevel; // hero level in soul link levels
    public int linkageSkillLevel;
    [Milliseconds] public int linkageEffectTime;
    [Thousandths] public int towerClimbWinHpRate; // fraction of the maximum HP
    [Thousandths] public int towerClimbWinHpRate01;
    [RefersTo(typeof(DestructConfig))] public int towerDestructID;
    public int[]? battleShowEquips; // equipment qualities whose drops are also shown to other players
    public int maxHurtValue;
    [Milliseconds] public int healthUpdate;

    // Settings for effects and for spectators of live battles
    public bool BattleEffResetLayer; // whether effects reset their render layer when they end
    public int LoadingFrameChasingMax; // maximum delay in frames before the spectator's client starts to catch up
    public int InBattleFrameChasingMax; // maximum delay in frames before the spectator's client starts to catch up
    public int LoadingFrameChasingSpeed; // playback speed while catching up, as a multiple of the normal speed
    public int InBattleFrameChasingSpeed; // playback speed while catching up, as a multiple of the normal speed

    // Settings for certain level types
    public int[]? OpenWeekAttrLevels; // level types
    public CommDiscount[]? commDiscounts; // index into AttributeListingConfig.commDiscounts by level type
    public CommFoundation[]? commFoundations; // index into JobConfig.commClimbJobAttrIds by level type
    public int[]? cantUseMedicineInBattles; // level types
    public int[]? cantUseRebornCoinInBattles; // level types
    public ArtifactMarkLevelAttr[]? artifactMarkLevelAttrs;
    public int mainAttrValueAdded1;
    public int[]? Pandora60200LevelTypes; // level types
    public bool IsSkillPropertyCache;
    public CommDiscount2[]? commDiscount2s; // level types that use JobSkillConfig.skillMaxLv2
    public int[]? commDiscount3s; // level types in which equipment uses its second battle script
    public int[]? commDiscount4s; // level types that use JobSkillConfig.skillDefaultLv1
    public Skillcdspecial01[]? skillcdspecial01s;
    public Itemspecial01[]? itemspecial01s;
    public int[]? cultivateItems;

    // Miscellaneous settings, including those for endless levels and damage over time
    [Seconds]
    public int greedIntervalTime;
    public GreedIntervalTime1[]? greedIntervalTime1s;
    public int[]? AbnormalElectricitys; // number of ticks, then total duration; the next five fields use the same format
    public int[]? AbnormalBleedings; // the third value is a damage factor in percent
    public int[]? AbnormalBanes;
    public int[]? AbnormalBurns;
    public int[]? AbnormalTears;
    public int[]? AbnormalPlagues;
    [Milliseconds] public int AbnormalBeHitCD;
    [Milliseconds] public int AbnormalInterval;
    [Milliseconds] public int AbnormalInterval2; // unused; AbnormalInterval applies to all damage over time
    public int[]? sourceofAnger1s;
    public int[]? sourceofAnger2s;
    public bool isSceneLayerReborn;
    public CommFoundation2[]? commFoundation2s;
    public CommFoundation3[]? commFoundation3s; // attributes that the heart source discount does not reduce
    [Milliseconds] public int anniversaryTime001; // added to the battle time for every death, in levels of type 88
    public int[]? anniversaryTime002s;

    public sealed class DemoRoleSkillGroup1
    {
        public int slotId;
        public int skill1;
        public int skill2;
        public int skill3;
        public int skill4;
    }

    public sealed class DemoRoleSkillGroup2
    {
        public int slotId;
        public int skill1;
        public int skill2;
        public int skill3;
        public int skill4;
    }

    public sealed class DemoRoleSkillGroup3
    {
        public int slotId;
        public int skill1;
        public int skill2;
        public int skill3;
        public int skill4;
    }

    public sealed class MainActorFlashColor
    {
        public float r;
        public float g;
        public float b;
        public float range;
    }

    public sealed class OtherActorFlashColor
    {
        public float r;
        public float g;
        public float b;
        public float range;
    }

    public sealed class ItemShowEffect
    {
        public int quality;
        public string? effect;
    }

    public sealed class DropItemRotation
    {
        public float x;
        public float y;
        public float z;
    }

    public sealed class DropItemOffset
    {
        public float x;
        public float y;
        public float z;
    }

    public sealed class DropItemRotationOffset
    {
        public float x;
        public float y;
        public float z;
    }

    public sealed class DropModelscale
    {
        public float x;
        public float y;
        public float z;
    }

    public sealed class DropCoinRotation
    {
        public float x;
        public float y;
        public float z;
    }

    public sealed class DropCoinOffset
    {
        public float x;
        public float y;
        public float z;
    }

    public sealed class DropCoinRotationOffset
    {
        public float x;
        public float y;
        public float z;
    }

    public sealed class DropCoinscale
    {
        public float x;
        public float y;
        public float z;
    }

    public sealed class ZhsDamageRate
    {
        public int level;
        public float rate;
    }

    public sealed class PushSet
    {
        public int level;
        public int qualityLv;
    }

    public sealed class ScuffleScroe
    {
        [RefersTo(typeof(RANK_CONDITION))] public int type;
        public int score;
    }

    public sealed class ScuffleRandomBuff
    {
        [RefersTo(typeof(BuffConfig))] public int buff;
        public int weight;
    }

    public sealed class CommDiscount
    {
        public int type;
        public int index;
    }

    public sealed class CommFoundation
    {
        public int type;
        public int index;
    }

    public sealed class CommDiscount2
    {
        public int type;
        public int index;
    }

    public sealed class ArtifactMarkLevelAttr
    {
        public int job;
        public int attr;
        public int count;
    }

    public sealed class Skillcdspecial01
    {
        public int time;
        public int type;
    }

    public sealed class Itemspecial01
    {
        public int id;
        public int type;
    }

    public sealed class GreedIntervalTime1
    {
        public int type;
        [RefersTo(typeof(BuffConfig))] public int buffId;
        public int value;
    }

    public sealed class CommFoundation2
    {
        public int minType;
        public int subType;
        public int type;
        public int velue;
        public int levelType;
    }

    public sealed class CommFoundation3
    {
        public int minType;
        public int subType;
    }
}

/// <summary>The table of global constants. It is always read from JSON.</summary>
public sealed class BattleGlobalsConfig : ConfigContainer
{
    private BattleGlobalConfig? _config;

    public BattleGlobalConfig Global => _config!;

    public override Type? GetRowType() => null;

    public override void Load()
    {
        _config = ParseConstConfig<BattleGlobalConfig>();
        if (_config == null)
            GameLog.LogWarning("Error loading configuration file [BattleGlobalConfig] ");
    }

    public override void Dispose() => _config = null;
}
