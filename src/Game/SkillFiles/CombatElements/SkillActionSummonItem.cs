using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;
using System.ComponentModel.DataAnnotations;

namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Summons entities at the frames listed in <c>data</c>. Frames outside the element's frame range are ignored.</summary>
public sealed class SkillActionSummonItem() : ISkillActionElement(SkillActionElementType.Summon, "Summon")
{
    [RequiredValue] public Dictionary<int, SkillSummonData> data = []; // summons by frame
}

/// <summary>Defines what is summoned, where, and for how long. All distances except <see cref="radius"/> are in metres.</summary>
public sealed class SkillSummonData
{
    public SkillSummonType entityType; // NPC and BOX are not supported
    [RefersTo(typeof(SummonConfig))]
    [RefersTo(typeof(MonsterConfig), WhenField = nameof(entityType), WhenValue = SkillSummonType.SkillFreeMonster)]
    public int entityId; // SummonConfig id; for SkillFreeMonster a MonsterConfig id, where 0 means 1
    // Overrides the skill action file of the monster's skill. Only used for SkillFreeMonster.
    [RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_SKILL_JSON)]
    public string? skillJson;
    [Range(int.MinValue, 10_000)] public int swapNum = 1; // number of entities
    public bool isMultiMode; // summons random entries from multiValueList; the number is defined by the skill's config instead of swapNum
    public List<(int id, int weight)> multiValueList = []; // SummonConfig id and random weight; named "Item1" and "Item2" in JSON
    public SkillSummonOffsetType offsetType = SkillSummonOffsetType.ActorDir;
    public int offsetSubType; // for LocatePos: TRAJECTORY_POS_TYPE, starting with NearestTargetPos
    [Metres] public float[] offset = [0, 0, 0];
    public bool isOutSceneMoveActor; // for ActorDir: moves the caster back if the position is outside the scene
    public LevelSceneMonsterSwapType swapAreaType;
    // The radius of the spawn area in ten-thousandths of a metre. The default is effectively a single point.
    [TenThousandthsOfAMetre, RequiresField(nameof(swapAreaType), LevelSceneMonsterSwapType.CIRCLE_SWAP)]
    public float radius = 1;
    [Metres] public float[] rect = [1, 1]; // for RECT_SWAP: width and depth
    public bool isDeadWhenActorDead = true;
    public bool isStopWhenActorDead; // not used
    public bool isDeadByTime; // the entity is removed after aliveTime
    [Milliseconds, RequiresField(nameof(isDeadByTime))] public int aliveTime;
    [RefersTo(typeof(SkillConfig))] public int invisibleSkillId; // for SkillFreeMonster: id of its skill; 0 = default skill
    public bool isCustomDirection; // the entity faces in the given direction instead of the caster's direction
    [RequiresField(nameof(isCustomDirection))] public SkillSummonDirection direction;
    public bool isHideAvatar;
    public bool isCustomTagPos; // the caster stores the position under customTag
    [RequiresField(nameof(isCustomTagPos))] public string? customTag;
    public bool isDoActionLayer; // only if the layer of the element is active
    [JsonOnly][RefersTo(typeof(BuffConfig))] public List<int> buffList = []; // BuffConfig ids of the buffs that summoned monsters start with
}

public enum SkillSummonOffsetType
{
    ActorDir = 1,
    ScenePos = 2,
    TargetPos = 3,
    LocatePos = 4,
    JoyAppointPos = 5,
}

public enum SkillSummonDirection
{
    Right = 0,
    Left = 1,
}
