using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Progression.Items;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;

namespace Frameward.Game.Config;

/// <summary>
/// The one record of global battle constants. Times are in milliseconds and whole-number factors and rates in thousandths, unless a
/// comment tells otherwise. Scenes name lists of buff types. All else that no other code mentions has no effect, and stays for the files that have it.
/// </summary>
public sealed class BattleGlobalConfig
{
    // Units and their clips
    public float walkSwitch;
    [Thousandths] public int runSpeedFactor;
    [Thousandths] public int walkSpeedFactor;
    [CommonClip] public string? birthAniName;
    [CommonClip] public string? deathAniName;
    [CommonClip] public string? hitAniName;
    [Thousandths] public int gravityFactor; // below 0: it pulls down
    [Thousandths] public int floatUpGravityRate;
    public int[]? groundingfloatUpGravityRates; // [0] after the first bounce
    public int[]? groundingfloatUpGravityRatePerPulses; // [0] added with every pulse
    public int[]? groundingfloatUpGravityPerPulses; // [0] time between pulses; 0 = none
    public int attackZScale; // not used
    [Milliseconds] public int breakFloatDuration; // not used: a hit that holds in the air says how long
    public int fallHardValue;
    [Thousandths] public int fallBackForceX; // bounce of a hit without effect attributes
    [Thousandths] public int fallBackForceY;
    [Milliseconds] public int[]? getUpDurations; // hurt while lying, crouching, standing up
    [Milliseconds] public int[]? getUpDurationPvps; // the same under PvP protection
    [RefersTo(typeof(BuffConfig))] public int standupAddBuff; // buff id
    [RefersTo(typeof(BuffConfig))] public int standupAddBuffPvp; // buff id in PvP battles
    [CommonClip] public string? idleAniName;
    [CommonClip] public string? runAniName;
    [CommonClip] public string? walkAniName;
    [CommonClip] public string[]? frontHurtAniNames;
    [CommonClip] public string[]? backHurtAniNames;
    [CommonClip] public string? hurtAniName;
    [CommonClip] public string? fallAniName;
    [Milliseconds] public int fallTime;
    [CommonClip] public string? getupAniName;
    [CommonClip] public string? getupAniNamePvp;
    [CommonClip] public string? floatAniName;
    [CommonClip] public string? floatFallAniName;
    [CommonClip] public string? floatGetuptAniName;
    [CommonClip] public string[]? floatHitAniNames;
    [CommonClip] public string[]? grabFloatAniNames;
    [CommonClip] public string[]? grabGroundAniNames;
    [CommonClip] public string[]? lyingHitAniNames;
    [CommonClip] public string? fallHardAniName;
    [CommonClip] public string? sleepAniName;
    [CommonClip] public string? stunAniName;
    [CommonClip] public string? groundHurtAniName;
    [CommonClip] public string? floatUpAniName;
    [CommonClip] public string? floatTopAniName;
    [CommonClip] public string? floatDownAniName;
    [CommonClip] public string? floatLowAniName;
    [CommonClip] public string? airUpAniName;
    [CommonClip] public string? airTopAniName;
    [CommonClip] public string? airDownAniName;
    [CommonClip] public string? airLowAniName;
    [CommonClip] public string? hardEnterAniName;
    [CommonClip] public string? hardloopAniName;
    [CommonClip] public string? hardExitAniName;
    [CommonClip] public string? winAniName;
    public int nowelX; // sideways speed lost in every step in the air

    // Camera
    public float cameraHeight;
    public float cameraDistance;
    public float cameraAngle;
    public bool cameraPersp;
    public float cameraLOSSize;
    public float cameraFOV;
    public float cameraNearClip;
    public float cameraFarClip;
    public float cameraMoveLimitX;

    // Drops, shape shifts and effects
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
    public string? shapeShiftExitEffect; // not used
    public string? actorUpgradeEffect;
    public int mSoulConsumePs;
    public int mSoulConsumePsMin;
    public string? actorTranferInEffect;
    public string? actorTranferOutEffect;
    public string? roleshadow;

    // Combos, levels of test battles, rooms
    [Milliseconds] public int battleComboInterval;
    [Milliseconds] public int levelOverShowTime;
    public int levelOverTimeScale;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? pickUpEffect;
    [RefersTo(typeof(AttachPoint))] public string? pickUpEffectBinding;
    [RefersTo(typeof(LevelConfig))] public int battleEditorLevelId;
    public int battleEditorSceneId;
    [RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_SCENE)] public string? battleEditorSceneConfig;
    [RefersTo(typeof(JobConfig))] public int battleEditorJobId;
    [Milliseconds] public int[]? sceneTranss; // fade in, hold, fade out; any other length = no transition
    public float stoneBuffCoefficient; // fraction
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

    // Flashes, drops and their labels
    [Milliseconds] public int idlePeaceDuration; // not used
    public MainActorFlashColor? mainActorFlashColor;
    public OtherActorFlashColor? otherActorFlashColor;
    [Milliseconds] public int flashTime;
    public float invincibleAlpha;
    public int maxHurtSound;
    [Milliseconds] public int battleEnterBlackTime;
    public int[]? battkeEquips;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? chargeEffect;
    public int[]? buffDeadPlayEffs; // BUFF_TYPE whose effect still plays at the death of a unit
    public int footArrowMaxLen;
    public float footArrowMinLen;
    public int footArrowChangeLen;
    public float animBlending;
    [Milliseconds] public int floatAniChangeTime;
    [Milliseconds] public int floatLowAniChangeTime;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string[]? qualityLists; // effects of drops by equipment quality, from 1
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string[]? itemqualityLists; // the same by item quality
    public ItemShowEffect[]? itemShowEffects;
    public string[]? qualityLanguages; // name colours by quality, from 1: "#rrggbb"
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

    // Runes, heads-up displays, rebirth
    public int runeMaxNum;
    [Milliseconds] public int[]? runeLifeTimes; // by RUNE_TYPE, from 1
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
    public int screenShockSynMinLv; // lowest priority of a shake that others see too
    [RefersTo(typeof(MonsterConfig))] public int heroRebirthMonster;
    [RefersTo(typeof(SkillConfig))] public int CommonCasterSkill;

    // Skills, guild battles, frame rate, protection
    [RefersTo(typeof(ItemConfig))] public int[]? skillCostItems; // item ids
    [RefersTo(typeof(MonsterConfig))] public int[]? shenyuanMonsters; // monsters that mark the abyss scene of a level
    public int skillSet2012;
    public ZhsDamageRate[]? zhsDamageRates; // the last entry up to the level difference counts
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string[]? commonPreloadEffs;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? commonDeathEffect;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? skillSingEffect;
    [RefersTo(typeof(Prefab), ResourceDefine.EFFECT)] public string? skillChargeEffect;
    public int guildAttackCityBT;
    public int guildAttackCityPar1;
    public int guildAttackCityPar2;
    public int guildAttackCityBossHP;
    public string? immuneDirectDamage;
    public int guildAttackCityHPline; // a boss above it ends no lower
    public int aiPortalOffset;
    public int aiPortalOffsetStep;
    public int pushSetMonitor; // frames a second that count as low
    public float pushSetMonitorPer; // share of low samples, fraction
    public int pushSetMonitorTime;
    public PushSet? pushSet;
    [Milliseconds] public int birthAniPlayTime;
    public int protectDelayQuitTime;
    [Thousandths] public int standProtectDistance;
    [Thousandths] public int standProtectSpeed;
    public int[]? sceneRoomShowTypes; // level types
    [TenThousandthMetres] public int heroHurtRadius; // as a monster's hurtRadius

    // 3v3 mode
    public ScuffleScroe[]? scuffleScroes; // by kind of result
    [Milliseconds] public int scuffleBuffBegin;
    [Milliseconds] public int scuffleBuffStart;
    [Milliseconds] public int scuffleBuff;
    [Milliseconds] public int scuffleBuffWait;
    [Milliseconds] public int scuffleBuffEnd;
    public ScuffleRandomBuff[]? scuffleRandomBuffs;
    public int scuffleClickVal;
    public int scuffleFullVal;
    [Thousandths] public int scuffleHpRcover; // share of the most HP that comes back between two rounds
    public string? hudCountDownDefine;
    [Seconds] public int scuffleSingleTime;
    [Seconds] public int brawlcrestTime; // seconds, dragon conference

    // Tavren PvP mode
    [Thousandths] public int normalRate;
    [Thousandths] public int skillRate;
    [RefersTo(typeof(SkillConfig))] public int[]? normalSkillIDs; // skills that count as normal attacks
    public int tavrenEnergyLineMax;
    public int tavrenEnergyBeanMax;
    [Thousandths] public int hitRate;
    [Seconds] public int tavrenSingleTime;

    // Boss bars, rebirth, links, tower climbing
    public float[]? bossHpColor1s; // red, green, blue, alpha as fractions
    public float[]? bossHpColor2s;
    public float[]? bossHpColor3s;
    public float[]? bossHpColor4s;
    [RefersTo(typeof(BuffConfig))] public int rebirthBuffId;
    [Milliseconds] public int rebirthNoHurtTime;
    public int linkageLevel; // level of heroes in soul link levels
    public int linkageSkillLevel;
    [Milliseconds] public int linkageEffectTime;
    [Thousandths] public int towerClimbWinHpRate; // share of the full HP
    [Thousandths] public int towerClimbWinHpRate01;
    [RefersTo(typeof(DestructConfig))] public int towerDestructID;
    public int[]? battleShowEquips; // drops that others see too
    public int maxHurtValue;
    [Milliseconds] public int healthUpdate;

    // Catching up while watching
    public bool BattleEffResetLayer; // an effect leaves the layer of its last use when it ends
    public int LoadingFrameChasingMax; // frames behind
    public int InBattleFrameChasingMax; // frames behind
    public int LoadingFrameChasingSpeed; // times normal speed
    public int InBattleFrameChasingSpeed; // times normal speed

    // Rules by level type
    public int[]? OpenWeekAttrLevels; // level types, like all lists up to cantUseRebornCoinInBattles
    public CommDiscount[]? commDiscounts; // column of the common attribute discounts by level type
    public CommFoundation[]? commFoundations; // column of a job's attribute sets by level type
    public int[]? cantUseMedicineInBattles;
    public int[]? cantUseRebornCoinInBattles;
    public ArtifactMarkLevelAttr[]? artifactMarkLevelAttrs;
    public int mainAttrValueAdded1;
    public int[]? Pandora60200LevelTypes; // level types
    public bool IsSkillPropertyCache;
    public CommDiscount2[]? commDiscount2s; // level types with the second highest skill level
    public int[]? commDiscount3s; // level types with the second script of equipment
    public int[]? commDiscount4s; // level types with the first default skill level
    public Skillcdspecial01[]? skillcdspecial01s;
    public Itemspecial01[]? itemspecial01s;
    public int[]? cultivateItems;

    // Endless mode, abnormal states, the rest
    [Seconds] public int greedIntervalTime;
    public GreedIntervalTime1[]? greedIntervalTime1s;
    public int[]? AbnormalElectricitys; // beats, duration; the same for the next five
    public int[]? AbnormalBleedings; // also a factor in percent
    public int[]? AbnormalBanes;
    public int[]? AbnormalBurns;
    public int[]? AbnormalTears;
    public int[]? AbnormalPlagues;
    [Milliseconds] public int AbnormalBeHitCD;
    [Milliseconds] public int AbnormalInterval;
    [Milliseconds] public int AbnormalInterval2; // not used: AbnormalInterval serves all abnormal states
    public int[]? sourceofAnger1s;
    public int[]? sourceofAnger2s;
    public bool isSceneLayerReborn;
    public CommFoundation2[]? commFoundation2s;
    public CommFoundation3[]? commFoundation3s; // attributes that are told to the scripts
    public int anniversaryTime001; // lost with every death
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

/// <summary>Holds the global constants, which are read from JSON in every load mode.</summary>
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
