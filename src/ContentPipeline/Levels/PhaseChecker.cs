using System.Reflection;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.LuaHost;

namespace Frameward.ContentPipeline;

/// <summary>Looks for phases that nobody reaches, for parameters that do not fit, and for what waits for something that cannot come.</summary>
internal sealed class PhaseChecker(ContentIndex content, ScriptChecker scripts)
{
    /// <summary>In ms. A phase with monsters may end by the clock, but not sooner.</summary>
    private const int LeastFight = 3000;

    /// <summary>A condition or an action, with its place in the behaviour.</summary>
    private sealed record Step(string Place, Enum Kind, int[] Ints, string[] Texts);

    /// <summary>A phase, and what has come into the room by then.</summary>
    private sealed record Moment(PhaseList List, LevelScenePhaseDatabase Phase, List<LevelScenePhaseDatabase> Past, HashSet<int> Placed);

    /// <param name="isServers">A server says which entities a phase has.</param>
    public IEnumerable<(string Path, string Text)> Check(PhaseList list, bool isServers, Func<bool> hasBoss, Predicate<LevelSceneMonsterWaveDatabase> bringsBoss)
    {
        var phases = list.Phases;
        for (int i = 0; i < phases.Count; i++)
        {
            string path = $"{list.Path}[{i}]";
            int id = phases[i].GlobalId;
            if (phases.FindIndex(other => other.GlobalId == id) < i)
                yield return ($"{path}.{nameof(LevelScenePhaseDatabase.GlobalId)}", $"{id} is taken by another phase");
            else if (i > 0 && !isServers && list.LeadingTo(id).TrueForAll(other => other.GlobalId == id))
                yield return ($"{path}.{nameof(LevelScenePhaseDatabase.GlobalId)}", $"nobody reaches phase {id}: it is not the first, and no {LevelSceneActionType.GotoDestPhase} leads to it");

            var past = list.UpTo(phases[i]);
            HashSet<int> placed = [.. isServers ? list.Scene.Entitys.Select(entity => entity.Globalid) : past.SelectMany(PhaseList.EntitiesOf)];
            foreach (var fault in Check(new Moment(list, phases[i], past, placed), path, hasBoss, isServers ? static _ => false : bringsBoss))
                yield return fault;
        }
    }

    /// <summary>Whether a condition waits for the end of all monsters.</summary>
    public static bool IsClean(Enum kind) => kind
        is LevelBehaviorEnterConditionType.MonstersClean or LevelBehaviorEnterConditionType.MonstersCleanRightNow or LevelBehaviorEnterConditionType.ConfirmNextSteps
        or LevelScenePhaseConditionType.MonstersClean or LevelScenePhaseConditionType.MonstersCleanRightNow;

    /// <summary>All that a behaviour waits for; custom events have no kind.</summary>
    public static IEnumerable<Enum> AwaitedBy(LevelSceneBehaviorDatabase behavior) =>
        behavior.enterCondition.Where(one => !one.isCustom).Select(one => (Enum)one.enterCondition).Concat(behavior.conditions.Select(one => (Enum)one.conditionType));

    private IEnumerable<(string Path, string Text)> Check(Moment now, string path, Func<bool> hasBoss, Predicate<LevelSceneMonsterWaveDatabase> bringsBoss)
    {
        var phase = now.Phase;
        for (int i = 0; i < phase.entityIds.Count; i++)
            if ((Miss(now, "entity", phase.entityIds[i]) ?? WhyIdle(now, phase.entityIds[i])) is { } text)
                yield return ($"{path}.{nameof(phase.entityIds)}[{i}]", text);
        for (int i = 0; i < phase.behaviors.Count; i++)
        {
            var behavior = phase.behaviors[i];
            string place = $"{path}.{nameof(phase.behaviors)}[{i}]";
            for (int at = 0; at < behavior.enterCondition.Count; at++)
                if (WhyUnheard(behavior.enterCondition[at]) is { } unheard)
                    yield return ($"{place}.{nameof(behavior.enterCondition)}[{at}].{nameof(LevelBehaviorEnterConditionData.customEvent)}", unheard);
            if (WhyHasty(now, behavior) is { } hasty)
                yield return ($"{place}.{nameof(behavior.actionList)}", hasty);
            foreach (var step in StepsOf(behavior))
            {
                if (IsBossDead(step.Kind) && (hasBoss() ? WhyTooSoon(now, behavior, bringsBoss) : $"no monster here has the {nameof(MonsterConfig.type)} {(int)MONSTER_TYPE.Boss}") is { } soon)
                    yield return ($"{place}.{step.Place}", $"{step.Kind} holds at once: {soon}");
                if (IsClean(step.Kind) && !now.List.Scene.Entitys.Exists(entity => entity is LevelSceneMonsterDatabase { IgnoreMonsterClean: false } && now.Placed.Contains(entity.Globalid)))
                    yield return ($"{place}.{step.Place}", $"{step.Kind} holds at once: neither this phase nor one before it has a spawn point that counts");
                var field = step.Kind.GetType().GetField(step.Kind.ToString());
                if (field?.GetCustomAttribute<ComesByAttribute>() is { } comes && WhyNever(now, behavior, step, comes.Actions) is { } never)
                    yield return ($"{place}.{step.Place}", never);
                if (field?.GetCustomAttribute<UndoneByAttribute>() is { } undone && WhyLasting(now, step, undone.Action) is { } lasting)
                    yield return ($"{place}.{step.Place}", lasting);
                if (field?.GetCustomAttribute<TakesAttribute>() is { } takes)
                    foreach (var (parameter, text) in Check(now, step, takes))
                        yield return ($"{place}.{step.Place}.{parameter}", text);
            }
        }
    }

    /// <summary>Why nobody sends the event that a condition waits for, or null.</summary>
    private string? WhyUnheard(LevelBehaviorEnterConditionData condition)
    {
        if (condition is { isCustom: false, enterCondition: not LevelBehaviorEnterConditionType.None })
            return null;
        return string.IsNullOrEmpty(condition.customEvent) ? "it waits for nothing that could come: it names no event"
            : content.Miss(condition.customEvent, ContentIndex.EventSender) is { } unsent && !scripts.Says(condition.customEvent) ? unsent : null;
    }

    /// <summary>Whether a condition comes true as soon as the phase runs and can be seen.</summary>
    private static bool IsBeginning(Enum kind) => kind is LevelBehaviorEnterConditionType.PhaseEnter or LevelScenePhaseConditionType.PhaseEnter
        or LevelScenePhaseConditionType.FinishSceneTransform or LevelScenePhaseConditionType.FinishBattleBlackScreen;

    private static bool IsBossDead(Enum kind) => kind is LevelBehaviorEnterConditionType.SceneBossDead or LevelScenePhaseConditionType.SceneBossDead;

    /// <summary>Why nothing makes a behaviour wait for a boss who is still to come, or null.</summary>
    private static string? WhyTooSoon(Moment now, LevelSceneBehaviorDatabase behavior, Predicate<LevelSceneMonsterWaveDatabase> bringsBoss) =>
        behavior.enterCondition.TrueForAll(condition => !condition.isCustom) && AwaitedBy(behavior).All(kind => IsBossDead(kind) || IsBeginning(kind))
        && now.List.Scene.Entitys.OfType<LevelSceneMonsterDatabase>().FirstOrDefault(spawn => now.Placed.Contains(spawn.Globalid) && spawn.Waves.Skip(1).Any(wave => bringsBoss(wave))) is { } late
            ? $"the boss of {late.Globalid} does not come with its first wave. Wait for {LevelScenePhaseConditionType.MonsterDead} {late.Globalid}" : null;

    private static string? WhyIdle(Moment now, int entity) =>
        now.List.Scene.Entitys.Exists(one => one.Globalid == entity && one.Type == LevelSceneEntityType.NPC) ? $"{entity} is an NPC, and those belong to every phase" : null;

    /// <summary>Why a phase is over before its monsters have come, or null.</summary>
    private static string? WhyHasty(Moment now, LevelSceneBehaviorDatabase behavior) =>
        AwaitedBy(behavior).All(IsBeginning) && behavior.enterCondition.TrueForAll(condition => !condition.isCustom)
        && behavior.actionList.Exists(action => action is { actionType: LevelSceneActionType.GotoDestPhase or LevelSceneActionType.BulletTime, delayTime: < LeastFight })
        && now.List.Scene.Entitys.Exists(entity => entity is LevelSceneMonsterDatabase && now.Phase.entityIds.Contains(entity.Globalid))
            ? "the phase is left at once, without its monsters: no condition waits for their end" : null;

    /// <summary>Why the player does not get back what an action takes, or null. In a last phase nobody needs it.</summary>
    private static string? WhyLasting(Moment now, Step step, LevelSceneActionType counterpart)
    {
        bool isSwitch = step.Kind.Equals(counterpart);
        return isSwitch && step.Ints is not [0, ..] || !PhaseList.Parameters(now.Phase, LevelSceneActionType.GotoDestPhase).Any()
            || now.List.Phases.SelectMany(phase => phase.behaviors).SelectMany(behavior => behavior.actionList).Any(action => action.actionType == counterpart && (!isSwitch || action.intParams is [1, ..]))
            ? null : $"it stays so: no {counterpart}{(isSwitch ? " with 1" : "")} follows";
    }

    private static IEnumerable<Step> StepsOf(LevelSceneBehaviorDatabase behavior)
    {
        for (int i = 0; i < behavior.enterCondition.Count; i++)
            if (behavior.enterCondition[i] is { isCustom: false } one)
                yield return new($"{nameof(behavior.enterCondition)}[{i}]", one.enterCondition, one.intParams ?? [], one.stringParams ?? []);
        for (int i = 0; i < behavior.conditions.Count; i++)
            if (behavior.conditions[i] is var one)
                yield return new($"{nameof(behavior.conditions)}[{i}]", one.conditionType, one.intParams ?? [], one.stringParams ?? []);
        for (int i = 0; i < behavior.actionList.Count; i++)
            if (behavior.actionList[i] is var one)
                yield return new($"{nameof(behavior.actionList)}[{i}]", one.actionType, one.intParams ?? [], one.stringParams ?? []);
    }

    /// <summary>Why a condition never comes true; null when an action brings it.</summary>
    private static string? WhyNever(Moment now, LevelSceneBehaviorDatabase behavior, Step step, LevelSceneActionType[] bringers)
    {
        if (bringers.Length == 0)
            return $"{step.Kind} never comes: nothing in the game tells of it";
        // An event of behaviours is heard only in the phase that sends it; what the player ends may have begun before.
        bool isOwn = step.Kind is LevelBehaviorEnterConditionType.RunDestBehavior;
        int? wanted = isOwn ? behavior.GlobalId : step.Ints is [var id, ..] ? id : null;
        var actions = (isOwn ? [now.Phase] : now.Past).SelectMany(phase => phase.behaviors).SelectMany(one => one.actionList);
        return actions.Any(one => bringers.Contains(one.actionType) && (wanted == null || one.intParams is [.., var last] && last == wanted)) ? null
            : $"{step.Kind}{(wanted == null ? "" : $" {wanted}")} never comes: no {string.Join(" or ", bringers)} brings it";
    }

    private IEnumerable<(string Field, string Text)> Check(Moment now, Step step, TakesAttribute takes)
    {
        const string intParams = nameof(LevelScenePhaseAction.intParams), stringParams = nameof(LevelScenePhaseAction.stringParams);
        var (kind, ints, texts) = (step.Kind, step.Ints, step.Texts);
        if (takes.Ints != "" && !Fits(takes.Ints, ints.Length))
            yield return (intParams, $"{kind} takes the numbers \"{takes.Ints}\", not {ints.Length}");
        if (takes.Texts != "" && !Fits(takes.Texts, texts.Length))
            yield return (stringParams, $"{kind} takes the texts \"{takes.Texts}\", not {texts.Length}");
        for (int i = 0; i < ints.Length; i++)
            if ((TakesAttribute.Fault(Word(takes.Ints, i), ints[i]) ?? Miss(now, Word(takes.Ints, i), ints[i])) is { } text)
                yield return ($"{intParams}[{i}]", text);
        if (takes.Texts == "field" && texts is [var name, ..] && content.Miss(name, ContentIndex.AiField) is { } unread && !scripts.Says(name))
            yield return ($"{stringParams}[0]", unread);
        int at = texts is [nameof(GameLuaBridge.ShowView) or nameof(GameLuaBridge.HideView), ..] ? 1 : 0;
        if ((takes.Texts == "view" || at == 1) && texts.ElementAtOrDefault(at) is { } view && !scripts.Says(view))
            yield return ($"{stringParams}[{at}]", $"no script knows a view {view}");
        if (takes.Texts.StartsWith("function") && texts.Length > 0 && content.Miss(texts[0], ContentIndex.BridgeFunction) is { } lost)
            yield return ($"{stringParams}[0]", lost);
        if (takes.Texts.StartsWith("function") && texts.ElementAtOrDefault(1) is { } argument && IsTextKey(argument) && content.Miss(argument, ContentIndex.Text) is { } untold)
            yield return ($"{stringParams}[1]", untold);
    }

    private static bool IsTextKey(string text) => text.Contains('_') && !text.Contains(' ');

    private static bool Fits(string words, int count)
    {
        string[] all = words.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        int optional = Array.FindIndex(all, word => word.StartsWith('['));
        return count == all.Length || count == optional || count > all.Length && words.EndsWith("...");
    }

    private static string Word(string words, int place)
    {
        string[] all = words.Split(' ');
        return all[Math.Min(place, all.Length - 1)].Trim('.', '[', ']');
    }

    /// <summary>What is wrong with a number that stands for something; null when nothing is.</summary>
    private string? Miss(Moment now, string word, int id)
    {
        var entities = now.List.Scene.Entitys;
        return word switch
        {
            "phase" => Miss(word, id, now.List.Phases.Select(one => one.GlobalId)),
            "entity" => Miss(word, id, entities.Select(one => one.Globalid)),
            "spawn" => Miss("spawn point", id, entities.OfType<LevelSceneMonsterDatabase>().Select(one => one.Globalid)) ?? Absent(now, "spawn point", id),
            "region" => Miss(word, id, entities.OfType<LevelSceneRegionDatabase>().Where(one => !LevelScenePhaseData.IsPortal(one.RegionType)).Select(one => one.Globalid)) ?? Absent(now, word, id),
            "behaviour" => Miss($"{word} for {LevelBehaviorEnterConditionType.RunDestBehavior}", id, now.Phase.behaviors
                .Where(one => one.enterCondition.Exists(condition => condition.enterCondition == LevelBehaviorEnterConditionType.RunDestBehavior)).Select(one => one.GlobalId)),
            ContentIndex.Dialogue or ContentIndex.Tip => content.Miss($"{id}", word),
            _ => null,
        };
    }

    private static string? Absent(Moment now, string word, int id) => now.Placed.Contains(id) ? null
        : $"{word} {id} is not there yet: neither this phase nor one before it has it";

    private static string? Miss(string word, int id, IEnumerable<int> known)
    {
        int[] all = [.. known];
        if (all.Contains(id))
            return null;
        return all.Length == 0 ? $"there is no {word} {id}, nor any other" : $"there is no {word} {id} here: there are {string.Join(", ", all)}";
    }
}
