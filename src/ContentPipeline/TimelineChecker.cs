using System.Collections;
using System.Reflection;
using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;
using Frameward.Game.SkillFiles;
using Frameward.Game.SkillFiles.CombatElements;
using Frameward.Game.SkillFiles.DisplayElements;

namespace Frameward.ContentPipeline;

/// <summary>Looks for what a timeline holds but never plays.</summary>
internal sealed class TimelineChecker(ContentIndex content, IReadOnlyCollection<SkillActionDataBase> all, IEnumerable<SummonConfig> summons)
{
    /// <summary>The folder of the effects that show where a blow will fall.</summary>
    private const string Warnings = "Warn/";

    private readonly Dictionary<Type, FieldInfo[]> _byFrame = [];
    private readonly ILookup<int, SummonConfig> _summons = summons.ToLookup(summon => summon.id);

    /// <summary>The tags under which boxes note whom they hit. A skill can go from one timeline to another, and keeps them.</summary>
    private readonly HashSet<string> _grabTags = new(
        from timeline in all
        from box in timeline.elementList.OfType<SkillActionAttackBoxItem>().SelectMany(element => element.attackBoxes.Values)
        where box.isSetGrabTag && !string.IsNullOrEmpty(box.grabTag)
        select box.grabTag, StringComparer.OrdinalIgnoreCase);

    public IEnumerable<(string Path, string Text)> Check(SkillActionDataBase file, string name)
    {
        if (file.name is not (null or "") && file.name != name && content.Miss($"{ResourceDefine.CONFIG_SKILL_JSON}/{file.name}", typeof(TextAsset)) == null)
            yield return (nameof(file.name), $"{name} belongs here: the log would speak of another file");
        bool isLoop = file.isLoop && file.logicTotalFrame >= 1;
        int frames = isLoop ? Math.Min(file.logicTotalFrame, file.totalFrame) : file.totalFrame;
        if (frames > 0 && file.logicTotalFrame <= 0)
            yield return (nameof(file.logicTotalFrame), "the skill is over before it does anything");
        else if (file.logicTotalFrame > file.totalFrame)
            yield return (nameof(file.logicTotalFrame), $"the skill ends with its timeline, after {file.totalFrame} frames");
        int lastBlow = -1;
        foreach (var element in file.elementList)
            foreach (int frame in (element as SkillActionAttackBoxItem)?.attackBoxes.Keys.ToArray() ?? [])
                lastBlow = Math.Max(lastBlow, frame);
        for (int i = 0; i < file.elementList.Count; i++)
        {
            if (file.elementList[i] is not { } element)
                continue;
            string path = $"elementList[{i}]";
            bool hasSpan = element is not (SkillActionAttackBoxItem or SkillActionHurtBoxItem);
            if (hasSpan && element.startFrame >= frames)
                yield return ($"{path}.{nameof(element.startFrame)}", Never(element.startFrame, frames));
            else if (hasSpan && element.endFrame < element.startFrame)
                yield return ($"{path}.{nameof(element.endFrame)}", $"it ends in frame {element.endFrame}, before it begins in frame {element.startFrame}");
            if (element is SkillActionEffectItem effect && effect.path?.StartsWith(Warnings) == true && lastBlow >= 0 && element.startFrame >= lastBlow && !StrikesFrom(file, element.startFrame))
                yield return ($"{path}.{nameof(element.startFrame)}", $"it warns too late: the blow has fallen in frame {lastBlow}");
            foreach (var (frame, place) in KeyFrames(element, path))
                if (frame < 0 || frame >= frames)
                    yield return (place, Never(frame, frames));
                else if ((hasSpan || HasFrames(element)) && (frame < element.startFrame || frame > element.endFrame))
                    yield return (place, $"frame {frame} lies outside of the element, which lasts from {element.startFrame} to {element.endFrame}");
            foreach (var (frame, summoned) in (element as SkillActionSummonItem)?.data ?? [])
                if (Miss(summoned) is { } text)
                    yield return ($"{path}.{nameof(SkillActionSummonItem.data)}.{frame}.{nameof(summoned.entityType)}", text);
            foreach (var (tag, place) in TagsOf(element, path))
                if (!_grabTags.Contains(tag))
                    yield return (place, $"no attack box notes anybody under \"{tag}\"{Hints.Nearest(tag, _grabTags)}");
        }
    }

    /// <summary>Whether it sends something out, from a frame on, whose blows have no frame: shots, summons, scripts.</summary>
    public static bool StrikesFrom(SkillActionDataBase file, int frame) =>
        file.elementList.Exists(element => element is SkillActionTrajectoryItem or SkillActionSummonItem or SkillActionPandoraItem && element.startFrame >= frame);

    /// <summary>The hits of a timeline, by the place that names each.</summary>
    public static IEnumerable<(string Path, int Hit)> HitsOf(SkillActionDataBase file)
    {
        for (int i = 0; i < file.elementList.Count; i++)
            if (file.elementList[i] is SkillActionAttackBoxItem boxes)
                foreach (var (frame, box) in boxes.attackBoxes)
                    yield return ($"{nameof(file.elementList)}[{i}].{nameof(boxes.attackBoxes)}.{frame}.{nameof(box.EffectID)}", box.EffectID);
            else if (file.elementList[i] is SkillActionTrajectoryItem shot)
                yield return ($"{nameof(file.elementList)}[{i}].{nameof(shot.hurtEffectID)}", shot.hurtEffectID);
    }

    /// <summary>The tags by which an element finds those whom the skill has hit before.</summary>
    private static IEnumerable<(string Tag, string Place)> TagsOf(ISkillActionElement element, string path) => element switch
    {
        SkillActionFrameGrabItem { isGrabTag: true, grabTag: not (null or "") } grab => [(grab.grabTag, $"{path}.{nameof(grab.grabTag)}")],
        SkillActionAttackBoxItem attack => attack.attackBoxes.Where(box => box.Value is { targetType: AttackBoxTargetType.TagList })
            .Select(box => (box.Value.attackTag ?? "", $"{path}.{nameof(attack.attackBoxes)}.{box.Key}.{nameof(box.Value.attackTag)}")),
        _ => [],
    };

    /// <summary>Boxes strike whatever the frames of their element, but where the file tells these, they are meant to agree.</summary>
    private static bool HasFrames(ISkillActionElement element) => (element.startFrame, element.endFrame) != (0, 1);

    /// <summary>A row of the summons names something of the kind that the timeline asks for.</summary>
    private string? Miss(SkillSummonData summoned) =>
        typeof(SkillSummonType).GetField($"{summoned.entityType}")?.GetCustomAttribute<NamesAttribute>()?.Kind is { } kind
            && _summons[summoned.entityId].FirstOrDefault(summon => summon.relatedId != 0 && content.Miss($"{summon.relatedId}", kind) != null) is { } lost
            ? $"the row {summoned.entityId} of {nameof(SummonsConfig)} names {lost.relatedId}, which is no {kind.Name}" : null;

    private static string Never(int frame, int frames) =>
        frames > 0 ? $"frame {frame} never comes: the timeline has frames 0 to {frames - 1}" : $"frame {frame} never comes: the timeline has no frames";

    /// <summary>In elements, every dictionary by numbers is one by frames. Other fields say so.</summary>
    private IEnumerable<(int Frame, string Place)> KeyFrames(ISkillActionElement element, string path)
    {
        if (!_byFrame.TryGetValue(element.GetType(), out var fields))
            _byFrame.Add(element.GetType(), fields = Array.FindAll(element.GetType().GetFields(), field => field.FieldType.IsAssignableTo(typeof(IDictionary)) || field.IsDefined(typeof(FrameAttribute))));
        foreach (var field in fields)
            if (field.FieldType == typeof(int))
            {
                if (field.GetValue(element) is int single and not 0)
                    yield return (single, $"{path}.{field.Name}");
            }
            else
                foreach (int frame in ((IDictionary)field.GetValue(element)!).Keys)
                    yield return (frame, $"{path}.{field.Name}.{frame}");
    }
}
