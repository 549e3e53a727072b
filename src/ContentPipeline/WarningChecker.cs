using Frameward.Game.SkillFiles;
using Frameward.Game.SkillFiles.CombatElements;
using Frameward.Game.SkillFiles.DisplayElements;

namespace Frameward.ContentPipeline;

/// <summary>Holds warnings on the floor to the blows that they tell of: players trust that one falls when the mark is full, and only on it.</summary>
/// <param name="markOf">The mark that an effect draws on the floor, if it has one.</param>
internal sealed class WarningChecker(Func<string, EffectPart?> markOf)
{
    private const float FrameMs = 1000f / 30;
    private const int MostFramesApart = 3;
    private const float MostBeyond = 0.3f;

    public IEnumerable<(string Path, string Text)> Check(SkillActionDataBase timeline)
    {
        var marks = new List<(int Index, SkillActionEffectItem Shown, EffectPart Mark)>();
        for (int i = 0; i < timeline.elementList.Count; i++)
            if (timeline.elementList[i] is SkillActionEffectItem { path: not (null or "") } shown && markOf(shown.path) is { } mark)
                marks.Add((i, shown, mark));
        foreach (var one in marks)
            if (WhyUntimely(timeline, one.Shown, one.Mark.From + one.Mark.Ms) is { } text)
                yield return ($"{nameof(timeline.elementList)}[{one.Index}].{nameof(one.Shown.startFrame)}", text);
        if (marks is [var only]) // several share the blows
            foreach (var fault in CheckReach(timeline, only.Shown, only.Mark))
                yield return fault;
    }

    private static string? WhyUntimely(SkillActionDataBase timeline, SkillActionEffectItem shown, float ms)
    {
        int[] blows = [.. timeline.elementList.OfType<SkillActionAttackBoxItem>().SelectMany(element => element.attackBoxes.Keys).Where(frame => frame > shown.startFrame).Order()];
        return blows is not [var first, ..] || TimelineChecker.StrikesFrom(timeline, shown.startFrame)
            || Array.Exists(blows, blow => MathF.Abs((blow - shown.startFrame) * FrameMs - ms) <= MostFramesApart * FrameMs)
            ? null : $"the mark of {shown.path} is full after {ms} ms, but the blow falls after {(first - shown.startFrame) * FrameMs:0}";
    }

    /// <summary>Who moves takes the boxes along, so only blows from where the caster stands can be compared.</summary>
    private static IEnumerable<(string Path, string Text)> CheckReach(SkillActionDataBase timeline, SkillActionEffectItem shown, EffectPart mark)
    {
        if (mark.Shape is not (EffectShape.Lane or EffectShape.Soft or EffectShape.Disc) || shown.attachType != AttachType.Global || shown.scale is not [1, 1, 1]
            || timeline.elementList.Exists(element => element is SkillActionPropModifyItem or SkillActionTrackItem))
            yield break;
        float end = shown.position[0] + mark.Size.Y;
        for (int i = 0; i < timeline.elementList.Count; i++)
            foreach (var (frame, box) in (timeline.elementList[i] as SkillActionAttackBoxItem)?.attackBoxes ?? [])
                if (frame > shown.startFrame && box is { isBaseByTag: false, targetType: not AttackBoxTargetType.TagList } && box.Offset[0] + box.Size[0] / 2 - end is > MostBeyond and var beyond)
                    yield return ($"{nameof(timeline.elementList)}[{i}].{nameof(SkillActionAttackBoxItem.attackBoxes)}.{frame}.{nameof(box.Size)}",
                        $"it reaches {beyond:0.0#} m beyond the mark of {shown.path}");
    }
}
