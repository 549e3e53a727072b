using Frameward.Game.SkillFiles;

namespace Frameward.Game.Battle.Skills.Timeline;

/// <summary>A timeline that one holder plays: elements of its own over the layout that all players of the file share.</summary>
public sealed class SkillActionData
{
    /// <summary>The encoding of the skill action files, set by the load-mode file.</summary>
    public static SkillActionSerializeType SerializeType;

    public readonly SkillActionBaseData baseData;
    /// <summary>A slot for each frame.</summary>
    public readonly SkillActionFrameData[] framesData;
    /// <summary>The elements, in the order of the file.</summary>
    public readonly SkillAction[] actionData;

    public SkillActionData(SkillActionDataBase data) : this(new SkillActionDefinition(data))
    {
    }

    public SkillActionData(SkillActionDefinition definition)
    {
        baseData = definition.baseData;
        framesData = definition.framesData;
        actionData = definition.CreateElements();
    }

    /// <summary>A box from its full extent and its centre, in world units.</summary>
    public static FBoxImp CreateFBoxImp(float[] size, float[] offset)
    {
        var rectangle = new FBox();
        rectangle.Set(new FVector2(Min(0), Min(1)), new FVector2(Max(0), Max(1)));
        return new FBoxImp(rectangle, Min(2), Max(2));

        int Min(int axis) => FInt.Float2VIntValue(offset[axis] - size[axis] / 2);
        int Max(int axis) => FInt.Float2VIntValue(offset[axis] + size[axis] / 2);
    }

    /// <summary>Whether a frame holds an element of that class.</summary>
    public bool HasElement<TElement>() where TElement : SkillAction
    {
        foreach (var slot in framesData)
            if (FindFirstElement<TElement>(slot) != null)
                return true;
        return false;
    }

    public TElement? FindFirstElement<TElement>(SkillActionFrameData slot) where TElement : SkillAction
    {
        foreach (int index in slot.actions)
            if (actionData[index] is TElement element)
                return element;
        return null;
    }

    /// <summary>Has every element that was ever played let go of what it holds.</summary>
    public void Release()
    {
        foreach (var element in actionData)
        {
            if (element.GetActor() == null)
                continue;
            element.Stop(ElementStopMode.ResetOnly, 0);
            element.Clear();
        }
    }
}
