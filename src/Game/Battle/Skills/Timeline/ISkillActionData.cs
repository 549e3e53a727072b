using Frameward.Game.SkillFiles;

namespace Frameward.Game.Battle.Skills.Timeline;

/// <summary>The settings of a timeline element. They are shared by all actors that play the same timeline, so they must not change after loading.</summary>
public abstract class ISkillActionData
{
    public TimelineDefinition Owner { get; private set; } = null!;
    /// <summary>Unused. The type of the element.</summary>
    public SkillActionElementType actionType { get; private set; }
    /// <summary>The first frame of the element. If it is negative, the element is never started.</summary>
    public int startFrame { get; private set; }
    /// <summary>The last frame of the element (inclusive).</summary>
    public int endFrame { get; private set; }
    public int totalMsTime { get; private set; }
    /// <summary>A bit mask of layers. The element is started only if one of its layers is active.</summary>
    public int layer { get; private set; }
    /// <summary>Whether the element covers at least one frame of the timeline. Otherwise it is never played.</summary>
    public bool OverlapsTimeline => Math.Max(startFrame, 0) <= Math.Min(endFrame, Owner.framesData.Length - 1);

    internal void InitFromRecord(TimelineDefinition owner, ISkillActionElement record)
    {
        Owner = owner;
        (actionType, startFrame, endFrame, layer) = (record.type, record.startFrame, record.endFrame, record.layer);
        totalMsTime = GetRemainingMs(startFrame);
    }

    /// <summary>Returns the time in ms from the given frame to the last frame of the element.</summary>
    public int GetRemainingMs(int frame) => (int)FMath.Divide(1000 * ((long)endFrame - frame), Owner.baseData.fps);

    /// <summary>Adds the assets and timelines used by the element to the preload list.</summary>
    internal virtual void CollectPreloads(in PreloadCollector list) { }

    /// <summary>Converts an array of three numbers from a skill file to a fixed-point vector.</summary>
    protected static FVector3 ToFVector3(float[] numbers) => new(numbers[0], numbers[1], numbers[2]);
}
