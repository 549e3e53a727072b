using Frameward.Game.SkillFiles;

namespace Frameward.Game.Battle.Skills.Timeline;

/// <summary>What an element plays. Everybody who plays the same file shares it, so nothing changes it after the build.</summary>
public abstract class ISkillActionData
{
    public SkillActionDefinition Owner { get; private set; } = null!;
    public SkillActionElementType actionType { get; private set; }
    public int startFrame { get; private set; }
    /// <summary>The last frame that belongs to the element.</summary>
    public int endFrame { get; private set; }
    public int totalMsTime { get; private set; }
    /// <summary>Bits; the element starts only when it shares one with the play layer.</summary>
    public int layer { get; private set; }
    /// <summary>The span touches a frame of the timeline; otherwise the element never plays.</summary>
    public bool OverlapsTimeline => Math.Max(startFrame, 0) <= Math.Min(endFrame, Owner.framesData.Length - 1);

    internal void BindToTimeline(SkillActionDefinition owner, ISkillActionElement record)
    {
        Owner = owner;
        (actionType, startFrame, endFrame, layer) = (record.type, record.startFrame, record.endFrame, record.layer);
        totalMsTime = (int)FMath.Divide(1000 * ((long)endFrame - startFrame), owner.baseData.fps);
    }

    /// <summary>Names what the element will show, play or lead to, so that it is loaded before the battle and not in it.</summary>
    internal virtual void CollectPreloads(in PreloadList list) { }

    /// <summary>Three numbers of a file as a vector of the battle.</summary>
    protected static FVector3 ToFixedVector(float[] numbers) => new(numbers[0], numbers[1], numbers[2]);
}
