using Frameward.Game.SkillFiles;

namespace Frameward.Game.Battle.Skills.Timeline;

/// <summary>A timeline instance for one skill or actor. Instances created from the same file share all data except the elements.</summary>
public sealed class SkillActionData
{
    /// <summary>The format of the skill action files.</summary>
    public static SkillActionSerializeType SerializeType;

    public readonly SkillActionBaseData baseData;
    /// <summary>The hitboxes, hurtbox and elements of each frame. An element is listed in every frame from its start to its end.</summary>
    public readonly SkillActionFrameData[] framesData;
    /// <summary>The elements of the timeline, in the same order as in the file.</summary>
    public readonly SkillAction[] actionData;

    public SkillActionData(SkillActionDataBase data) : this(new TimelineDefinition(data))
    {
    }

    public SkillActionData(TimelineDefinition definition)
    {
        baseData = definition.baseData;
        framesData = definition.framesData;
        actionData = definition.CreateTimelineElements();
    }

    /// <summary>Creates a box from its size and centre in world units.</summary>
    public static FBoxImp CreateFBoxImp(float[] size, float[] offset)
    {
        var rectangle = new FBox();
        rectangle.Set(new FVector2(Min(0), Min(1)), new FVector2(Max(0), Max(1)));
        return new FBoxImp(rectangle, Min(2), Max(2));

        int Min(int axis) => FInt.Float2VIntValue(offset[axis] - size[axis] / 2);
        int Max(int axis) => FInt.Float2VIntValue(offset[axis] + size[axis] / 2);
    }

    /// <summary>Returns whether the timeline has an element of the given type.</summary>
    public bool HasTimelineElement<TElement>() where TElement : SkillAction
    {
        foreach (var frameData in framesData)
            if (FindFirstTimelineElement<TElement>(frameData) != null)
                return true;
        return false;
    }

    public TElement? FindFirstTimelineElement<TElement>(SkillActionFrameData frameData) where TElement : SkillAction
    {
        foreach (int index in frameData.actions)
            if (actionData[index] is TElement element)
                return element;
        return null;
    }

    /// <summary>Stops all elements that have been started and releases their resources.</summary>
    public void Release()
    {
        foreach (var element in actionData)
        {
            if (element.GetActor() == null)
                continue;
            element.Stop(TimelineElementStopMode.ResetOnly, 0);
            element.Clear();
        }
    }
}
