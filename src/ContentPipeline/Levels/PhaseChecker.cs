using System.Reflection;
using Frameward.Game.Battle.Levels;
using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.ContentPipeline;

/// <summary>Checks the phases of a scene: references, parameters, and events that are never sent.</summary>
/// <param name="sentEvents">The custom events that actions of levels send.</param>
internal sealed class PhaseChecker(ContentIndex content, IReadOnlySet<string> sentEvents)
{
    private const string Ints = nameof(LevelScenePhaseAction.intParams), Texts = nameof(LevelScenePhaseAction.stringParams);

    /// <summary>A condition or an action of a behaviour.</summary>
    private sealed record Step(string Path, Enum Type, int[] Ints, string[] Texts);

    /// <param name="Placed">The entities that are in the scene while the phase runs.</param>
    private sealed record Place(PhaseList List, LevelScenePhaseDatabase Phase, IReadOnlySet<int> Placed);

    /// <param name="isServers">A server tells the game which entities each phase places.</param>
    public IEnumerable<(string Path, string Text)> Check(PhaseList list, bool isServers)
    {
        for (int i = 0; i < list.Phases.Count; i++)
        {
            var phase = list.Phases[i];
            string path = $"{list.Path}[{i}]";
            if (list.Phases.FindIndex(other => other.GlobalId == phase.GlobalId) < i)
                yield return ($"{path}.{nameof(phase.GlobalId)}", $"another phase has the id {phase.GlobalId}");
            else if (!isServers && !list.IsReached(phase))
                yield return ($"{path}.{nameof(phase.GlobalId)}",
                    $"phase {phase.GlobalId} never begins: it is not the first, and no {LevelSceneActionType.GotoDestPhase} leads to it");
            var entities = isServers ? list.Scene.Entitys.Select(entity => entity.Globalid) : list.UpTo(phase).SelectMany(PhaseList.EntitiesOf);
            foreach (var (field, text) in Check(new Place(list, phase, entities.ToHashSet())))
                yield return ($"{path}.{field}", text);
        }
    }

    private IEnumerable<(string Field, string Text)> Check(Place place)
    {
        var phase = place.Phase;
        for (int i = 0; i < phase.entityIds.Count; i++)
            if (CheckId(place, "entity", phase.entityIds[i]) is { } text)
                yield return ($"{nameof(phase.entityIds)}[{i}]", text);
        for (int i = 0; i < phase.behaviors.Count; i++)
            foreach (var (field, text) in CheckEvents(phase, phase.behaviors[i]).Concat(StepsOf(phase.behaviors[i]).SelectMany(step => CheckStep(place, step))))
                yield return ($"{nameof(phase.behaviors)}[{i}].{field}", text);
    }

    /// <summary>Reports events that a behaviour waits for and that nothing sends.</summary>
    private IEnumerable<(string Field, string Text)> CheckEvents(LevelScenePhaseDatabase phase, LevelSceneBehaviorDatabase behavior)
    {
        for (int i = 0; i < behavior.enterCondition.Count; i++)
        {
            var condition = behavior.enterCondition[i];
            string path = $"{nameof(behavior.enterCondition)}[{i}]";
            if (condition is { isCustom: false, enterCondition: LevelBehaviorEnterConditionType.RunDestBehavior })
            {
                if (!PhaseList.Parameters(phase, LevelSceneActionType.SendBehaviorEvent).Contains(behavior.GlobalId))
                    yield return (path, $"behaviour {behavior.GlobalId} never begins: no {LevelSceneActionType.SendBehaviorEvent} in its phase names it");
            }
            else if (condition.isCustom || condition.enterCondition == LevelBehaviorEnterConditionType.None)
            {
                if (string.IsNullOrEmpty(condition.customEvent))
                    yield return (path, $"a {nameof(condition.customEvent)} is required here");
                else if (!sentEvents.Contains(condition.customEvent) && !content.IsInScripts(condition.customEvent))
                    yield return ($"{path}.{nameof(condition.customEvent)}", $"no script and no action sends the event {condition.customEvent}");
            }
        }
    }

    private static IEnumerable<Step> StepsOf(LevelSceneBehaviorDatabase behavior) =>
    [
        .. behavior.enterCondition
            .Select((one, i) => new Step($"{nameof(behavior.enterCondition)}[{i}]", one.enterCondition, one.intParams ?? [], one.stringParams ?? [])),
        .. behavior.conditions
            .Select((one, i) => new Step($"{nameof(behavior.conditions)}[{i}]", one.conditionType, one.intParams ?? [], one.stringParams ?? [])),
        .. behavior.actionList
            .Select((one, i) => new Step($"{nameof(behavior.actionList)}[{i}]", one.actionType, one.intParams ?? [], one.stringParams ?? [])),
    ];

    private IEnumerable<(string Field, string Text)> CheckStep(Place place, Step step)
    {
        if (step.Type.GetType().GetField($"{step.Type}")?.GetCustomAttribute<TakesAttribute>() is not { } takes)
            yield break;
        if (takes.Ints != "" && !Fits(takes.Ints, step.Ints.Length))
            yield return ($"{step.Path}.{Ints}", $"{step.Type} requires the numbers \"{takes.Ints}\", and there are {step.Ints.Length}");
        if (takes.Texts != "" && !Fits(takes.Texts, step.Texts.Length))
            yield return ($"{step.Path}.{Texts}", $"{step.Type} requires the texts \"{takes.Texts}\", and there are {step.Texts.Length}");
        for (int i = 0; i < step.Ints.Length; i++)
            if ((TakesAttribute.Fault(Word(takes.Ints, i), step.Ints[i]) ?? CheckId(place, Word(takes.Ints, i), step.Ints[i])) is { } text)
                yield return ($"{step.Path}.{Ints}[{i}]", text);
        for (int i = 0; i < step.Texts.Length; i++)
            if (CheckText(Word(takes.Texts, i), step.Texts, i) is { } text)
                yield return ($"{step.Path}.{Texts}[{i}]", text);
    }

    private static bool Fits(string words, int count)
    {
        string[] all = words.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        int optional = Array.FindIndex(all, word => word.StartsWith('['));
        return count == all.Length || count == optional || count > all.Length && words.EndsWith("...");
    }

    /// <summary>Returns the word for the parameter at an index. The last word stands for all that follow.</summary>
    private static string Word(string words, int index)
    {
        string[] all = words.Split(' ');
        return all[Math.Min(index, all.Length - 1)].Trim('.', '[', ']');
    }

    /// <summary>Returns an error if a text names a view, a function or a key of the language that does not exist.</summary>
    private string? CheckText(string word, string[] texts, int index)
    {
        string text = texts[index], function = index == 1 ? texts[0] : "";
        if (word == "function")
            return content.Check(text, ContentIndex.BridgeFunction);
        if (word == "view" || function is nameof(GameLuaBridge.ShowView) or nameof(GameLuaBridge.HideView))
            return content.IsInScripts(text) ? null : $"no script has a view {text}";
        // The function shows any other text as it is, and only keys have an underscore.
        bool isKey = text.Contains('_') && text.All(letter => char.IsAsciiLetterOrDigit(letter) || letter == '_');
        return function == nameof(GameLuaBridge.ShowNormalTip) && isKey ? content.Check(text, ContentIndex.Text) : null;
    }

    /// <summary>Returns an error if a number names something that does not exist, or that no phase has placed yet.</summary>
    private string? CheckId(Place place, string word, int id)
    {
        var entities = place.List.Scene.Entitys;
        return word switch
        {
            "phase" => FindMissing(place.List.Phases.Select(phase => phase.GlobalId)),
            "entity" => FindMissing(entities.Select(entity => entity.Globalid)),
            "spawn" => FindMissing(entities.OfType<LevelSceneMonsterDatabase>().Select(spawn => spawn.Globalid)) ?? FindUnplaced(),
            "region" => FindMissing(entities.OfType<LevelSceneRegionDatabase>()
                .Where(region => !LevelScenePhaseData.IsPortal(region.RegionType)).Select(region => region.Globalid)) ?? FindUnplaced(),
            "behaviour" => FindMissing(place.Phase.behaviors.Select(behavior => behavior.GlobalId)),
            ContentIndex.Dialogue or ContentIndex.Tip => content.Check($"{id}", word),
            _ => null,
        };

        string? FindMissing(IEnumerable<int> known) =>
            known.Contains(id) ? null : $"there is no {word} {id} here: there {(known.Any() ? $"are {string.Join(", ", known)}" : "is none")}";

        string? FindUnplaced() => place.Placed.Contains(id) ? null
            : $"{word} {id} is not placed yet: add it to the {nameof(LevelScenePhaseDatabase.entityIds)} of this phase or of one before it";
    }
}
