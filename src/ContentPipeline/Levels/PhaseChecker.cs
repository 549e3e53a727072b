/*
 * Walks the phases of one list in a scene and yields the path and text of each finding. The public
 * Check tests the id of a phase and whether it can start, then works out which entities exist by
 * then and hands them on in a PhaseContext. The private Check uses that context for entity ids,
 * awaited events, delays and parameters. Each level puts its own part in front of the path it gets
 * from below. Parameters are tested by the names that an attribute gives them on the enum member,
 * so a new condition or action needs that attribute to be covered.
 */
using System.Reflection;
using Frameward.Game.Battle.Levels;
using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.ContentPipeline;

/// <summary>Checks the phases of a scene for broken references, invalid parameters, and events that are never raised.</summary>
/// <param name="sentEvents">The custom events that level actions raise.</param>
internal sealed class PhaseChecker(ContentIndex content, IReadOnlySet<string> sentEvents)
{
    /// <summary>
    /// Conditions and actions both have lists with these names, so one pair of constants serves the
    /// paths of both.
    /// </summary>
    private const string IntParametersFieldName = nameof(LevelScenePhaseAction.intParams),
        StringParametersFieldName = nameof(LevelScenePhaseAction.stringParams);

    /// <summary>A condition or action in a scene phase, with its parameters.</summary>
    private sealed record ConditionOrAction(string Path, Enum Type, int[] IntValues, string[] StringValues);

    /// <param name="SpawnedEntityIds">The ids of the entities that exist while the phase is running.</param>
    private sealed record PhaseContext(PhaseList PhaseList, LevelScenePhaseDatabase Phase, IReadOnlySet<int> SpawnedEntityIds);

    /// <param name="isServerDefined">Whether a server decides which entities each phase spawns.</param>
    public IEnumerable<(string Path, string Text)> Check(PhaseList list, bool isServerDefined)
    {
        for (int i = 0; i < list.Phases.Count; i++)
        {
            var phase = list.Phases[i];
            string path = $"{list.Path}[{i}]";
            // FindIndex stops at the first phase with this id, at the latest at the phase itself.
            // For the ids 1, 2, 1 the third phase finds index 0, which is less than 2, so the
            // later one is reported and the first is not. A duplicate is not tested for
            // reachability as well.
            if (list.Phases.FindIndex(other => other.GlobalId == phase.GlobalId) < i)
                yield return ($"{path}.{nameof(phase.GlobalId)}", $"another phase has the id {phase.GlobalId}");
            else if (!isServerDefined && !list.IsReachable(phase))
                yield return ($"{path}.{nameof(phase.GlobalId)}",
                    $"phase {phase.GlobalId} never starts: no {LevelSceneActionType.GotoDestPhase} leads to it from the first phase");
            // If a server decides, any entity of the scene may be there, so all of them count as
            // spawned. Otherwise it takes this phase or one that leads to it to spawn an entity.
            var entities = isServerDefined ? list.Scene.Entitys.Select(entity => entity.Globalid)
                : list.GetPhaseAndPredecessors(phase).SelectMany(PhaseList.GetSpawnedEntityIds);
            foreach (var (field, text) in Check(new PhaseContext(list, phase, entities.ToHashSet())))
                yield return ($"{path}.{field}", text);
            // With a server in charge, the entityIds do not tell what stands in the room, so the
            // marker is not tested.
            if (!isServerDefined && FindMarkerError(list, phase) is { } error)
                yield return ($"{path}.{nameof(phase.entityIds)}", error);
        }
    }

    /// <summary>
    /// Returns an error if the phase adds a marker for AI-controlled heroes to a room that has another marker or a portal. The heroes then ignore the marker. The
    /// regions of earlier phases stay in the room.
    /// </summary>
    private static string? FindMarkerError(PhaseList list, LevelScenePhaseDatabase phase)
    {
        // The phase itself adds just its entityIds, while the phases before it add whatever
        // GetSpawnedEntityIds gives for them. Without the exclusion the phase would be counted in
        // both ways.
        var present = phase.entityIds.Concat(list.GetPhaseAndPredecessors(phase).Where(other => other != phase).SelectMany(PhaseList.GetSpawnedEntityIds)).ToHashSet();
        var destinations = list.Scene.Entitys.OfType<LevelSceneRegionDatabase>().Where(region => present.Contains(region.Globalid)
            && region.RegionType is LevelSceneRegionConfigType.HangupPortal or LevelSceneRegionConfigType.BattlePortal).ToList();
        // The marker must be placed by this phase, so the finding appears where the marker is
        // added and not again in each later phase. The second region may come from this phase or
        // an earlier one.
        var marker = destinations.Find(region => region.RegionType == LevelSceneRegionConfigType.HangupPortal && phase.entityIds.Contains(region.Globalid));
        return marker != null && destinations.Find(region => region != marker) is { } other
            ? $"heroes controlled by the computer do not walk to the marker {marker.Globalid}, because the room also has the {other.RegionType} {other.Globalid}" : null;
    }

    /// <summary>
    /// Tests the content of one phase; the paths it yields start below that phase.
    /// </summary>
    private IEnumerable<(string Field, string Text)> Check(PhaseContext context)
    {
        var phase = context.Phase;
        // The ids go through the same lookup as parameters named "entity", so a missing id gets
        // the same text in both places.
        for (int i = 0; i < phase.entityIds.Count; i++)
            if (FindIdParameterError(context, "entity", phase.entityIds[i]) is { } text)
                yield return ($"{nameof(phase.entityIds)}[{i}]", text);
        // Events and delays are tested on the behaviour as a whole, parameters on each condition
        // and action by itself.
        for (int i = 0; i < phase.behaviors.Count; i++)
            foreach (var (field, text) in CheckEvents(phase, phase.behaviors[i])
                .Concat(CheckDelays(context, phase.behaviors[i]))
                .Concat(GetConditionsAndActions(phase.behaviors[i]).SelectMany(entry => CheckParameters(context, entry))))
                yield return ($"{nameof(phase.behaviors)}[{i}].{field}", text);
    }

    /// <summary>Reports behaviours that wait for an event that is never raised.</summary>
    private IEnumerable<(string Field, string Text)> CheckEvents(LevelScenePhaseDatabase phase, LevelSceneBehaviorDatabase behavior)
    {
        for (int i = 0; i < behavior.enterCondition.Count; i++)
        {
            var condition = behavior.enterCondition[i];
            string path = $"{nameof(behavior.enterCondition)}[{i}]";
            // This condition waits for a call from within the phase, so a SendBehaviorEvent in
            // another phase does not help.
            if (condition is { isCustom: false, enterCondition: LevelBehaviorEnterConditionType.RunDestBehavior })
            {
                if (!PhaseList.GetIntParameters(phase, LevelSceneActionType.SendBehaviorEvent).Contains(behavior.GlobalId))
                    yield return (path, $"behaviour {behavior.GlobalId} never starts: no {LevelSceneActionType.SendBehaviorEvent} in its phase starts it");
            }
            else if (condition.isCustom || condition.enterCondition == LevelBehaviorEnterConditionType.None)
            {
                // A condition marked as custom and one of the type None both depend on the event
                // name. Other built-in conditions are not tested here. The name may come from a
                // level action or just appear in a script, which is enough to accept it.
                if (string.IsNullOrEmpty(condition.customEvent))
                    yield return (path, $"a {nameof(condition.customEvent)} is required here");
                else if (!sentEvents.Contains(condition.customEvent) && !content.IsNameUsedInScripts(condition.customEvent))
                    yield return ($"{path}.{nameof(condition.customEvent)}", $"no script and no action sends the event {condition.customEvent}");
            }
        }
    }

    /// <summary>
    /// Reports actions that never run, because an action of the same behaviour starts another phase before their delay is over. If that phase can lead back to this
    /// one, the actions continue then, so they are not reported.
    /// </summary>
    private static IEnumerable<(string Field, string Text)> CheckDelays(PhaseContext context, LevelSceneBehaviorDatabase behavior)
    {
        // The result includes the phase itself, so a jump to the same phase counts as one that
        // returns.
        var phasesLeadingHere = context.PhaseList.GetPhaseAndPredecessors(context.Phase).Select(phase => phase.GlobalId);
        // For phases that run 1, 2, 3 without a way back, phase 1 gets the set 2 and 3. If phase 2
        // can jump to 1, it leads here and drops out of the set.
        var phasesWithoutReturn = context.PhaseList.Phases.Select(phase => phase.GlobalId).Except(phasesLeadingHere).ToHashSet();
        // The earliest jump without return decides. The list pattern skips a jump whose parameters
        // are null or empty, and MinBy gives null when no jump is left, which keeps the loop below
        // from running.
        var phaseChange = behavior.actionList
            .Where(action => action is { actionType: LevelSceneActionType.GotoDestPhase, intParams: [var next, ..] } && phasesWithoutReturn.Contains(next))
            .MinBy(action => action.delayTime);
        // Only a longer delay is reported: with a jump at 500 ms, an action at 800 ms is lost,
        // while one at 500 ms passes. The pattern above has made sure that intParams has a first
        // value.
        for (int i = 0; phaseChange != null && i < behavior.actionList.Count; i++)
            if (behavior.actionList[i].delayTime > phaseChange.delayTime)
                yield return ($"{nameof(behavior.actionList)}[{i}].{nameof(phaseChange.delayTime)}",
                    $"the action does not run, because phase {phaseChange.intParams![0]} starts after {phaseChange.delayTime} ms");
    }

    /// <summary>
    /// Brings three kinds of entries into one shape, so CheckParameters needs no case for each.
    /// Null lists become empty and then count as zero parameters.
    /// </summary>
    private static IEnumerable<ConditionOrAction> GetConditionsAndActions(LevelSceneBehaviorDatabase behavior) =>
    [
        .. behavior.enterCondition
            .Select((one, i) => new ConditionOrAction($"{nameof(behavior.enterCondition)}[{i}]", one.enterCondition, one.intParams ?? [], one.stringParams
                ?? [])),
        .. behavior.conditions
            .Select((one, i) => new ConditionOrAction($"{nameof(behavior.conditions)}[{i}]", one.conditionType, one.intParams ?? [], one.stringParams ?? [])),
        .. behavior.actionList
            .Select((one, i) => new ConditionOrAction($"{nameof(behavior.actionList)}[{i}]", one.actionType, one.intParams ?? [], one.stringParams ?? [])),
    ];

    private IEnumerable<(string Field, string Text)> CheckParameters(PhaseContext context, ConditionOrAction entry)
    {
        // The names stand in an attribute on the enum member. Without it nothing is known about
        // the parameters, and the entry is passed over.
        if (entry.Type.GetType().GetField($"{entry.Type}")?.GetCustomAttribute<ParameterNamesAttribute>() is not { } parameterNames)
            yield break;
        // Empty names turn off the test of the count. Names that end in "..." allow more values,
        // but for anything except AddEntity a second value gets a finding, placed at index 1 as
        // the first without effect.
        if (parameterNames.IntParameterNames != "" && !IsValidParameterCount(parameterNames.IntParameterNames, entry.IntValues.Length))
            yield return ($"{entry.Path}.{IntParametersFieldName}",
                $"{entry.Type} requires the integers \"{parameterNames.IntParameterNames}\", but the list has {entry.IntValues.Length}");
        else if (parameterNames.IntParameterNames.EndsWith("...") && entry.IntValues.Length > 1 && entry.Type is not LevelSceneActionType.AddEntity)
            yield return ($"{entry.Path}.{IntParametersFieldName}[1]",
                $"only the first value has an effect{(entry.Type is LevelSceneActionType ? "" : ": write one condition for each id")}");
        if (parameterNames.StringParameterNames != "" && !IsValidParameterCount(parameterNames.StringParameterNames, entry.StringValues.Length))
            yield return ($"{entry.Path}.{StringParametersFieldName}",
                $"{entry.Type} requires the strings \"{parameterNames.StringParameterNames}\", but the list has {entry.StringValues.Length}");
        // The test of the plain value comes first, and the id is looked up if that finds nothing,
        // so each value has one finding at most.
        for (int i = 0; i < entry.IntValues.Length; i++)
            if ((ParameterNamesAttribute.FindParameterValueError(GetParameterName(parameterNames.IntParameterNames, i), entry.IntValues[i])
                ?? FindIdParameterError(context, GetParameterName(parameterNames.IntParameterNames, i), entry.IntValues[i])) is { } text)
                yield return ($"{entry.Path}.{IntParametersFieldName}[{i}]", text);
        // The whole list is passed on with the index, because the meaning of the second string can
        // depend on the first.
        for (int i = 0; i < entry.StringValues.Length; i++)
            if (FindStringParameterError(GetParameterName(parameterNames.StringParameterNames, i), entry.StringValues, i) is { } text)
                yield return ($"{entry.Path}.{StringParametersFieldName}[{i}]", text);
    }

    /// <summary>
    /// For the names "a b [c]" the valid counts are 3, with everything, and 2, the index of the
    /// first optional name. For "a [b] [c]" they are 3 and 1, but not 2: optional parameters come
    /// together or not at all. For "a..." any count from 1 is valid.
    /// </summary>
    private static bool IsValidParameterCount(string names, int count)
    {
        string[] splitNames = names.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // Without an optional name this is -1, which no count equals.
        int optional = Array.FindIndex(splitNames, parameterName => parameterName.StartsWith('['));
        return count == splitNames.Length || count == optional || count > splitNames.Length && names.EndsWith("...");
    }

    /// <summary>
    /// Returns the name of the parameter at the given index. If there are more parameters than names, the last name applies to all remaining parameters.
    /// </summary>
    private static string GetParameterName(string names, int index)
    {
        // Empty entries are kept here, unlike in the count: empty names give one empty string,
        // whereas an empty array would make the index below -1.
        string[] splitNames = names.Split(' ');
        // For "entity..." and index 2, Min gives 0, and trimming the dots leaves "entity", the
        // form that the lookups compare with.
        return splitNames[Math.Min(index, splitNames.Length - 1)].Trim('.', '[', ']');
    }

    /// <summary>Returns an error if a string parameter refers to a missing view, function or localization key.</summary>
    private string? FindStringParameterError(string parameterName, string[] texts, int index)
    {
        // The second string is read as the argument of the function that the first one names. At
        // other indexes the function is empty, so the tests by function do not apply.
        string text = texts[index], function = index == 1 ? texts[0] : "";
        if (parameterName == "function")
            return content.FindReferenceError(text, ContentIndex.BridgeFunctionCategory);
        // The argument of ShowView or HideView is a view even if the parameter has another name.
        // It is enough that some script uses the name.
        if (parameterName == "view" || function is nameof(GameLuaBridge.ShowView) or nameof(GameLuaBridge.HideView))
            return content.IsNameUsedInScripts(text) ? null : $"no script defines a view {text}";
        // The tip may also be literal text, so a missing key is reported only when the text looks
        // like a key.
        return function == nameof(GameLuaBridge.ShowNormalTip) && ContentIndex.LooksLikeLocalizationKey(text)
            ? content.FindReferenceError(text, ContentIndex.TextCategory) : null;
    }

    /// <summary>Returns an error if the id does not exist or its entity has not been spawned yet.</summary>
    private string? FindIdParameterError(PhaseContext context, string parameterName, int id)
    {
        var entities = context.PhaseList.Scene.Entitys;
        // The parameter name tells what kind of id it is, and names not listed here are not
        // tested. "spawn" and "region" ask for more than "entity": the id must be of the right
        // type, and the entity must exist by the time of this phase. Portals do not count as
        // regions. A "behaviour" is looked up within the same phase.
        return parameterName switch
        {
            "phase" => FindMissing(context.PhaseList.Phases.Select(phase => phase.GlobalId)),
            "entity" => FindMissing(entities.Select(entity => entity.Globalid)),
            "spawn" => FindMissing(entities.OfType<LevelSceneMonsterDatabase>().Select(spawn => spawn.Globalid)) ?? FindUnplaced(),
            "region" => FindMissing(entities.OfType<LevelSceneRegionDatabase>()
                .Where(region => !LevelScenePhaseData.IsPortal(region.RegionType)).Select(region => region.Globalid)) ?? FindUnplaced(),
            "behaviour" => FindMissing(context.Phase.behaviors.Select(behavior => behavior.GlobalId)),
            ContentIndex.DialogueCategory or ContentIndex.TipCategory => content.FindReferenceError($"{id}", parameterName),
            _ => null,
        };

        // The text lists the ids of the right kind, so an id that exists as another type of entity
        // is also called missing.
        string? FindMissing(IEnumerable<int> known) =>
            known.Contains(id) ? null
                : $"there is no {parameterName} {id} here: {(known.Any() ? $"the existing ids are {string.Join(", ", known)}" : "none exists")}";

        // Runs after FindMissing has returned null, so the id is known to the scene and the
        // question left is whether it has been spawned.
        string? FindUnplaced() => context.SpawnedEntityIds.Contains(id) ? null
            : $"{parameterName} {id} does not exist yet: add it to the {nameof(LevelScenePhaseDatabase.entityIds)} of this phase or an earlier one";
    }
}
