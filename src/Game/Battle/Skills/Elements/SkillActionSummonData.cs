using Frameward.Game.Battle.Skills.Timeline;
using Frameward.Game.SkillFiles.CombatElements;

namespace Frameward.Game.Battle.Skills.Elements;

/// <summary>The settings of a summon element in a skill timeline. They define what is summoned in each frame.</summary>
public sealed class SkillActionSummonData : ISkillActionData
{
    public readonly Dictionary<int, SkillActionSummonFrameData> summonFrames = [];

    public SkillActionSummonData(SkillActionSummonItem item)
    {
        foreach (var (frame, record) in item.data)
            summonFrames[frame] = new SkillActionSummonFrameData(record);
    }

    internal override void CollectPreloads(in PreloadCollector list)
    {
        foreach (var (_, summon) in summonFrames)
            if (summon.summonType == SkillSummonType.SkillFreeMonster)
                list.AddTimeline(summon.skillJson);
    }
}

/// <summary>Defines which entities are summoned in one frame, where they appear, and how long they live.</summary>
public sealed class SkillActionSummonFrameData(SkillSummonData record)
{
    public readonly SkillSummonType summonType = record.entityType;
    /// <summary>The id of a SummonConfig, or of a MonsterConfig if summonType is SkillFreeMonster.</summary>
    public readonly int configId = record.entityId;
    /// <summary>The number of entities to summon. If isMultiMode is true, the skill's config defines the number instead.</summary>
    public readonly int swapNum = record.swapNum;
    /// <summary>Whether to summon only while the timeline layer of this element is active.</summary>
    public readonly bool isDoActionLayer = record.isDoActionLayer;
    /// <summary>The ids of the buffs that monsters receive when they are summoned. Ignored for other summoned entities.</summary>
    public readonly int[] buffList = [.. record.buffList];
    public readonly bool IsHideAvatar = record.isHideAvatar;

    // Random selection by weight
    public readonly bool isMultiMode = record.isMultiMode;
    public readonly List<(int id, int weight)> multiValueList = record.multiValueList;
    public readonly List<int> weights = record.multiValueList.ConvertAll(pair => pair.weight);

    // Monsters that cast a single skill
    public readonly int invisibleSkillId = record.invisibleSkillId;
    public readonly string? skillJson = record.skillJson;

    // Where the entities appear and which direction they face
    public readonly SkillSummonOffsetType offsetType = record.offsetType;
    /// <summary>Which enemy the entities spawn at (a TRAJECTORY_POS_TYPE). Only used if offsetType is LocatePos.</summary>
    public readonly int offsetSubType = record.offsetSubType;
    /// <summary>The offset from the position selected by offsetType (10000 = 1 m).</summary>
    public readonly FVector3 offset = new(record.offset[0], record.offset[1], record.offset[2]);
    /// <summary>
    /// If the spawn position is blocked, whether to move it back into the room and shift the caster along the x axis by the same distance. Only used if
    /// offsetType is ActorDir.
    /// </summary>
    public readonly bool isOutSceneMoveActor = record.isOutSceneMoveActor;
    public readonly LevelSceneMonsterSwapType swapAreaType = record.swapAreaType;
    public readonly int radius = FMath.Float2Int(record.radius, 1000); // in ten-millionths of a metre
    public readonly FVector2 rect = new(record.rect[0], record.rect[1]);
    public readonly bool isCustomDirection = record.isCustomDirection;
    public readonly SkillSummonDirection direction = record.direction;

    /// <summary>An additional tag for the summon position, or null. The position always has the tag BattlePosTag.SUMMON as well.</summary>
    public readonly string? customTag = record.isCustomTagPos && !string.IsNullOrEmpty(record.customTag) ? record.customTag : null;

    // Lifetime

    /// <summary>Whether summoned monsters die and summoned spawners disappear when the caster dies. Destructibles and regions always remain.</summary>
    public readonly bool isDeadWhenActorDead = record.isDeadWhenActorDead;
    /// <summary>Whether the entities are removed after aliveTime. Ignored for regions, whose own config defines their lifetime.</summary>
    public readonly bool isDeadByTime = record.isDeadByTime;
    public readonly int aliveTime = record.aliveTime;
}
