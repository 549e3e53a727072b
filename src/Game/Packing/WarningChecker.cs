using Frameward.Game.SkillFiles;
using Frameward.Game.SkillFiles.CombatElements;
using Frameward.Game.SkillFiles.DisplayElements;

namespace Frameward.Game.Packing;

/// <summary>Holds warnings on the floor to the blows that they tell of: players trust that one falls when the mark is full, and only on it.</summary>
internal sealed class WarningChecker
{
    private const float FrameMs = 1000f / 30;
    private const int MostFramesApart = 3;
    private const float MostBeyond = 0.3f;

    /// <summary>What is wrong with the effects, by their paths.</summary>
    private readonly Dictionary<string, string> _effects = [];

    /// <summary>What is wrong with the timelines.</summary>
    private readonly Dictionary<SkillActionDataBase, (string Path, string Text)> _timelines = [];

    public WarningChecker(IEnumerable<SkillActionDataBase> timelines, Func<string, EffectPart?> markOf)
    {
        foreach (var timeline in timelines)
        {
            int marks = timeline.elementList.Count(element => element is SkillActionEffectItem { path: not (null or "") } shown && markOf(shown.path) != null);
            for (int i = 0; marks > 0 && i < timeline.elementList.Count; i++)
                if (timeline.elementList[i] is SkillActionEffectItem { path: not (null or "") } shown && markOf(shown.path) is { } mark)
                {
                    CheckTime(timeline, i, shown, mark.From + mark.Ms);
                    if (marks == 1) // several share the blows
                        CheckReach(timeline, shown, mark);
                }
        }
    }

    public IEnumerable<(string Path, string Text)> Check(SkillActionDataBase timeline) => _timelines.TryGetValue(timeline, out var fault) ? [fault] : [];

    public string? Check(string effect) => _effects.GetValueOrDefault(effect);

    private void CheckTime(SkillActionDataBase timeline, int index, SkillActionEffectItem shown, float ms)
    {
        int[] blows = [.. timeline.elementList.OfType<SkillActionAttackBoxItem>().SelectMany(element => element.attackBoxes.Keys).Where(frame => frame > shown.startFrame).Order()];
        if (blows is not [var first, ..] || TimelineChecker.StrikesFrom(timeline, shown.startFrame)
            || Array.Exists(blows, blow => MathF.Abs((blow - shown.startFrame) * FrameMs - ms) <= MostFramesApart * FrameMs))
            return;
        string text = $"is full after {ms} ms, but the blow of {timeline.name} falls after {(first - shown.startFrame) * FrameMs:0}";
        // The element begins with something else, and ends with the blow that it was written for. Where it still does, the effect is what has changed.
        bool isInTime = shown.startFrame == 0 || timeline.elementList.Exists(other => other != shown && other?.startFrame == shown.startFrame);
        if (isInTime && shown.endFrame == first)
            _effects.TryAdd(shown.path!, $"the mark {text}");
        else
            _timelines.TryAdd(timeline, ($"elementList[{index}].{(isInTime ? nameof(shown.path) : nameof(shown.startFrame))}", $"the mark of {shown.path} {text}"));
    }

    /// <summary>Who moves takes the boxes along, so only blows from where the caster stands can be compared.</summary>
    private void CheckReach(SkillActionDataBase timeline, SkillActionEffectItem shown, EffectPart mark)
    {
        if (mark.Shape is not (EffectShape.Lane or EffectShape.Soft or EffectShape.Disc) || shown.attachType != AttachType.Global || shown.scale is not [1, 1, 1]
            || timeline.elementList.Exists(element => element is SkillActionPropModifyItem or SkillActionTrackItem))
            return;
        float end = shown.position[0] + mark.Size.Y;
        for (int i = 0; i < timeline.elementList.Count; i++)
            foreach (var (frame, box) in (timeline.elementList[i] as SkillActionAttackBoxItem)?.attackBoxes ?? [])
                if (frame > shown.startFrame && box is { isBaseByTag: false, targetType: not AttackBoxTargetType.TagList } && box.Offset[0] + box.Size[0] / 2 - end is > MostBeyond and var beyond)
                    _timelines.TryAdd(timeline, ($"elementList[{i}].{nameof(SkillActionAttackBoxItem.attackBoxes)}.{frame}.{nameof(box.Size)}",
                        $"it reaches {beyond:0.0#} m beyond the mark of {shown.path}"));
    }
}
