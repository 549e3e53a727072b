using Frameward.Game.Config;
using Frameward.Game.Config.Database;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.Shell.Resources;
using System.ComponentModel.DataAnnotations;

namespace Frameward.Game.SkillFiles.CombatElements;

/// <summary>Summons units on single frames. Frames outside the element summon nothing.</summary>
public sealed class SkillActionSummonItem() : ISkillActionElement(SkillActionElementType.Summon, "Summon")
{
    [RequiredValue] public Dictionary<int, SkillSummonData> data = []; // by frame
}

/// <summary>What is summoned, where, and how long it stays. Distances in world units, but for the radius.</summary>
public sealed class SkillSummonData
{
    public SkillSummonType entityType; // NPC and BOX cannot be summoned
    [RefersTo(typeof(SummonConfig))]
    [RefersTo(typeof(MonsterConfig), WhenField = nameof(entityType), WhenValue = SkillSummonType.SkillFreeMonster)]
    public int entityId; // SummonConfig; for SkillFreeMonster MonsterConfig, 0 = 1
    [RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_SKILL_JSON)]
    [RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_SKILL_JSON)] public string? skillJson; // for SkillFreeMonster: skill action that it plays; empty = that of its skill
    [Range(int.MinValue, 10_000)] public int swapNum = 1; // how many
    public bool isMultiMode; // picks from multiValueList, as many as the skill summons
    public List<(int id, int weight)> multiValueList = []; // SummonConfig and its weight: "Item1" and "Item2" in JSON
    public SkillSummonOffsetType offsetType = SkillSummonOffsetType.ActorDir;
    public int offsetSubType; // for LocatePos: TRAJECTORY_POS_TYPE from NearestTargetPos on
    [Metres] public float[] offset = [0, 0, 0];
    public bool isOutSceneMoveActor; // for ActorDir: a place outside the scene pushes the caster back
    public LevelSceneMonsterSwapType swapAreaType;
    // nearly a point, unless the file has another
    [TenThousandthMetres, RequiresField(nameof(swapAreaType), LevelSceneMonsterSwapType.CIRCLE_SWAP)] public float radius = 1;
    [Metres] public float[] rect = [1, 1]; // for RECT_SWAP: width and depth
    public bool isDeadWhenActorDead = true;
    public bool isStopWhenActorDead; // not used
    public bool isDeadByTime; // lives for aliveTime
    [Milliseconds, RequiresField(nameof(isDeadByTime))] public int aliveTime;
    [RefersTo(typeof(SkillConfig))] public int invisibleSkillId; // for SkillFreeMonster: its skill; 0 = the common one
    public bool isCustomDirection; // faces direction, not as the caster does
    [RequiresField(nameof(isCustomDirection))] public SkillSummonDirection direction;
    public bool isHideAvatar;
    public bool isCustomTagPos; // the caster notes the place under customTag
    [RequiresField(nameof(isCustomTagPos))] public string? customTag;
    public bool isDoActionLayer; // only when the layer of the element plays
    [JsonOnly][RefersTo(typeof(BuffConfig))] public List<int> buffList = []; // BuffConfig that summoned monsters start with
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
