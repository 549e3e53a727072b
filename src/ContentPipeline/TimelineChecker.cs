/*
 * Goes through the elements of a skill timeline and yields each problem with the path of its
 * field, such as elementList[2].startFrame. Check first works out how many frames are played, then
 * runs the checks of frames, grab tags and summons on each element. The constructor collects tags
 * and summon rows from the records, so these must be complete by then. The checks are iterators
 * and do their work only while the result is enumerated.
 */
using System.Collections;
using System.Reflection;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.SkillFiles;
using Frameward.Game.SkillFiles.CombatElements;

namespace Frameward.ContentPipeline;

/// <summary>Checks skill timelines for frames that are never played and for invalid references between elements.</summary>
internal sealed class TimelineChecker(ContentIndex content, IReadOnlyCollection<object> records)
{
    /// <summary>
    /// A lookup accepts several rows with the same id, and gives an empty group for an id without a
    /// row.
    /// </summary>
    private readonly ILookup<int, SummonConfig> _summonsById = records.OfType<SummonConfig>().ToLookup(summon => summon.id);

    /// <summary>
    /// All grab tags that hitboxes assign in any timeline. Tags are collected across timelines, because a skill can assign a tag in one timeline and use it in
    /// another.
    /// </summary>
    private readonly HashSet<string> _grabTags = new(
        from timeline in records.OfType<SkillActionDataBase>()
        from box in timeline.elementList.OfType<SkillActionAttackBoxItem>().SelectMany(element => element.attackBoxes.Values)
        where box.isSetGrabTag && !string.IsNullOrEmpty(box.grabTag)
        select box.grabTag, StringComparer.OrdinalIgnoreCase);

    public IEnumerable<(string Path, string Text)> Check(SkillActionDataBase timeline)
    {
        bool isLoop = timeline.isLoop && timeline.logicTotalFrame >= 1;
        // A loop starts over after its logic frames: with 30 of them and 40 in total, only frames
        // 0 to 29 count. Without a loop all 40 do. The minimum keeps a logic count that is too
        // large from adding frames that do not exist.
        int frameCount = isLoop ? Math.Min(timeline.logicTotalFrame, timeline.totalFrame) : timeline.totalFrame;
        if (frameCount > 0 && timeline.logicTotalFrame <= 0)
            yield return (nameof(timeline.logicTotalFrame), "a value is required here, because the skill would otherwise end immediately");
        else if (timeline.logicTotalFrame > timeline.totalFrame)
            yield return (nameof(timeline.logicTotalFrame), $"it must not be greater than {nameof(timeline.totalFrame)}, which is {timeline.totalFrame}");
        for (int i = 0; i < timeline.elementList.Count; i++)
            if (timeline.elementList[i] is { } element)
                foreach (var (field, text) in CheckFrames(element, frameCount).Concat(CheckGrabTags(element)).Concat(CheckSummons(element)))
                    yield return ($"{nameof(timeline.elementList)}[{i}].{field}", text);
    }

    private static IEnumerable<(string Field, string Text)> CheckFrames(ISkillActionElement element, int frameCount)
    {
        // The game ignores the start and end frames of elements with hitboxes or hurtboxes, because each box has its own frame number.
        bool hasSpan = element is not (SkillActionAttackBoxItem or SkillActionHurtBoxItem);
        // The end is compared only when the start is in range, so a wrong start gives one message
        // and not two. The end is held against the start alone, not against the frame count.
        if (hasSpan && (element.startFrame < 0 || element.startFrame >= frameCount))
            yield return (nameof(element.startFrame), FormatFrameOutOfRangeMessage(element.startFrame, frameCount));
        else if (hasSpan && element.endFrame < element.startFrame)
            yield return (nameof(element.endFrame), $"it must not be less than {nameof(element.startFrame)}, which is {element.startFrame}");
        // With 30 frames and an element that runs from 5 to 10, frame 30 fails the first test and
        // frame 12 the second. If the timeline has no frames, each number fails the first test.
        foreach (var (frame, field) in GetFrameNumbers(element))
            if (frame < 0 || frame >= frameCount)
                yield return (field, FormatFrameOutOfRangeMessage(frame, frameCount));
            else if (hasSpan && (frame < element.startFrame || frame > element.endFrame))
                yield return (field, $"frame {frame} is never played: the element runs from {element.startFrame} to {element.endFrame}");
    }

    private static string FormatFrameOutOfRangeMessage(int frame, int frameCount) =>
        $"frame {frame} is never played: the timeline has {(frameCount > 0 ? $"frames 0 to {frameCount - 1}" : "no frames")}";

    /// <summary>
    /// Returns all frame numbers in an element. These are the keys of its dictionaries and the values of fields with <see cref="FrameNumberAttribute"/>.
    /// </summary>
    private static IEnumerable<(int Frame, string Field)> GetFrameNumbers(ISkillActionElement element)
    {
        // A 0 in a marked field is skipped, but a dictionary key 0 is returned like other keys.
        foreach (var field in element.GetType().GetFields())
            if (field.FieldType.IsAssignableTo(typeof(IDictionary)))
            {
                // The loop casts each key to int, so a public dictionary field of an element must
                // not be null and must have int keys, or this throws.
                foreach (int frame in ((IDictionary)field.GetValue(element)!).Keys)
                    yield return (frame, $"{field.Name}.{frame}");
            }
            else if (field.IsDefined(typeof(FrameNumberAttribute)) && field.GetValue(element) is int frame and not 0)
                yield return (frame, field.Name);
    }

    private IEnumerable<(string Field, string Text)> CheckGrabTags(ISkillActionElement element)
    {
        // Only elements that look units up by tag matter here: a grab with isGrabTag, and the
        // boxes of an attack whose target type is TagList.
        IEnumerable<(string Field, string? Tag)> usedTags = element switch
        {
            SkillActionFrameGrabItem { isGrabTag: true } grab => [(nameof(grab.grabTag), grab.grabTag)],
            SkillActionAttackBoxItem attack => attack.attackBoxes.Where(box => box.Value.targetType == AttackBoxTargetType.TagList)
                .Select(box => ($"{nameof(attack.attackBoxes)}.{box.Key}.{nameof(box.Value.attackTag)}", box.Value.attackTag)),
            _ => [],
        };
        // The set ignores case, so a tag matches even if the box that assigns it spells it with
        // other capitals.
        foreach (var (field, tag) in usedTags)
            if (!_grabTags.Contains(tag ?? ""))
                yield return (field, $"no attack box stores units under the tag \"{tag}\"");
    }

    /// <summary>Reports summon elements whose entity type does not match the entity in the referenced table row.</summary>
    private IEnumerable<(string Field, string Text)> CheckSummons(ISkillActionElement element)
    {
        // The entity type is turned into the enum field of that name, whose RefersToAttribute
        // gives the expected type. Types without the attribute are passed over, as are rows with a
        // relatedId of 0. An entityId without a row gives an empty group, so nothing is reported
        // for it here.
        foreach (var (frame, data) in (element as SkillActionSummonItem)?.data ?? [])
            if (typeof(SkillSummonType).GetField($"{data.entityType}")?.GetCustomAttribute<RefersToAttribute>()?.TargetType is { } type)
                foreach (var summon in _summonsById[data.entityId])
                    if (summon.relatedId != 0 && content.FindReferenceError($"{summon.relatedId}", type) != null)
                        yield return ($"{nameof(SkillActionSummonItem.data)}.{frame}.{nameof(data.entityId)}",
                            $"the row {summon.id} of {nameof(SummonsConfig)} refers to {summon.relatedId}, which is not a {type.Name}");
    }
}
