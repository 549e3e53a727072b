/*
 * Finds what in a skill timeline can have no effect: elements and dated entries in frames that do
 * not run, spans that end before they begin, and tags that no attack box notes. Check first works
 * out how many frames run, then holds the span and the entries of each element to that number, and
 * its tags to a set gathered from all timelines at construction. Findings are yielded while the
 * caller enumerates, each with its path inside the timeline.
 */
using System.Collections;
using System.Reflection;
using Frameward.Game.SkillFiles;
using Frameward.Game.SkillFiles.CombatElements;

namespace Frameward.Game.Packing;

/// <summary>Looks for what a timeline holds but never plays.</summary>
internal sealed class TimelineChecker(IEnumerable<SkillActionDataBase> all)
{
    /// <summary>
    /// The public dictionary fields of each element type, found by reflection when KeyFrames first
    /// meets the type and kept for later elements.
    /// </summary>
    private readonly Dictionary<Type, FieldInfo[]> _byFrame = [];

    /// <summary>The tags under which boxes note whom they hit. A skill can go from one timeline to another, and keeps them.</summary>
    private readonly HashSet<string> _grabTags = new(
        from timeline in all
        from box in timeline.elementList.OfType<SkillActionAttackBoxItem>().SelectMany(element => element.attackBoxes.Values)
        where box.isSetGrabTag && !string.IsNullOrEmpty(box.grabTag)
        select box.grabTag, StringComparer.OrdinalIgnoreCase);

    public IEnumerable<(string Path, string Text)> Check(SkillActionDataBase file)
    {
        // A loop runs only as far as the shorter of its two lengths: with 20 logic frames of 30,
        // frame 25 is reported, while without isLoop it passes. A loop with no logic frames is
        // treated as no loop, since frames would otherwise be 0 and the message about its length
        // would be skipped.
        bool isLoop = file.isLoop && file.logicTotalFrame >= 1;
        int frames = isLoop ? Math.Min(file.logicTotalFrame, file.totalFrame) : file.totalFrame;
        if (frames > 0 && file.logicTotalFrame <= 0)
            yield return (nameof(file.logicTotalFrame), "the skill is over before it does anything");
        else if (file.logicTotalFrame > file.totalFrame)
            yield return (nameof(file.logicTotalFrame), $"the skill ends with its timeline, after {file.totalFrame} frames");
        for (int i = 0; i < file.elementList.Count; i++)
        {
            // An empty slot is passed over but still counted by i, so that paths keep to the
            // positions in the list.
            if (file.elementList[i] is not { } element)
                continue;
            string path = $"elementList[{i}]";
            // Boxes are judged by the frames of their entries alone, other elements by their start
            // and end too.
            bool hasSpan = element is not (SkillActionAttackBoxItem or SkillActionHurtBoxItem);
            if (hasSpan && element.startFrame >= frames)
                yield return ($"{path}.{nameof(element.startFrame)}", Never(element.startFrame, frames));
            else if (hasSpan && element.endFrame < element.startFrame)
                yield return ($"{path}.{nameof(element.endFrame)}", $"it ends in frame {element.endFrame}, before it begins in frame {element.startFrame}");
            // Each entry must lie in a frame that runs: of 30 frames, 29 passes and 30 is
            // reported. Those of a summon must also lie within its element, both ends included.
            foreach (var (frame, place) in KeyFrames(element, path))
                if (frame < 0 || frame >= frames)
                    yield return (place, Never(frame, frames));
                else if (element is SkillActionSummonItem && (frame < element.startFrame || frame > element.endFrame))
                    yield return (place, $"frame {frame} lies outside of the element, which lasts from {element.startFrame} to {element.endFrame}");
            // Case is ignored here. A box that aims by tag but has none yields "", which the set
            // never holds, so it is reported.
            foreach (var (tag, place) in TagsOf(element, path))
                if (!_grabTags.Contains(tag))
                    yield return (place, $"no attack box notes anybody under \"{tag}\"{Hints.Nearest(tag, _grabTags)}");
        }
    }

    /// <summary>The tags by which an element finds those whom the skill has hit before.</summary>
    private static IEnumerable<(string Tag, string Place)> TagsOf(ISkillActionElement element, string path) => element switch
    {
        SkillActionFrameGrabItem { isGrabTag: true, grabTag: not (null or "") } grab => [(grab.grabTag, $"{path}.{nameof(grab.grabTag)}")],
        SkillActionAttackBoxItem attack => attack.attackBoxes.Where(box => box.Value is { targetType: AttackBoxTargetType.TagList })
            .Select(box => (box.Value.attackTag ?? "", $"{path}.{nameof(attack.attackBoxes)}.{box.Key}.{nameof(box.Value.attackTag)}")),
        _ => [],
    };

    private static string Never(int frame, int frames) =>
        frames > 0 ? $"frame {frame} never comes: the timeline has frames 0 to {frames - 1}" : $"frame {frame} never comes: the timeline has no frames";

    /// <summary>In elements, every dictionary by numbers is one by frames.</summary>
    private IEnumerable<(int Frame, string Place)> KeyFrames(ISkillActionElement element, string path)
    {
        if (!_byFrame.TryGetValue(element.GetType(), out var fields))
            _byFrame.Add(element.GetType(), fields = Array.FindAll(element.GetType().GetFields(), field => field.FieldType.IsAssignableTo(typeof(IDictionary))));
        // Keys are unboxed as int, so a public dictionary of an element must not be null or have
        // keys of text, or this throws.
        foreach (var field in fields)
            foreach (int frame in ((IDictionary)field.GetValue(element)!).Keys)
                yield return (frame, $"{path}.{field.Name}.{frame}");
    }
}
