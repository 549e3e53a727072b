using System.Reflection;
using Frameward.Game.Battle.Flow;
using Frameward.Game.Battle.Scripts;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.LevelFiles;

namespace Frameward.Game.Packing;

/// <summary>Looks for what the files of a level say to no effect: phases, entities and rooms that are not there, parameters that do not fit.</summary>
internal sealed class LevelChecker(ContentIndex content, ScriptChecker scripts, IReadOnlyDictionary<string, LevelSceneDatabase> scenes, IReadOnlyCollection<object> records)
{
    /// <summary>In thousandths of a world unit, as it counts for spawn points alone: a smaller circle is meant in world units.</summary>
    private const float LeastRadius = 50;

    private readonly BattleSetup[] _setups = [.. records.OfType<BattleSetup>()];
    private readonly HashSet<int> _bosses = [.. records.OfType<MonsterConfig>().Where(monster => monster.type == (int)MONSTER_TYPE.Boss).Select(monster => monster.id)];
    private readonly Dictionary<int, int[]> _groups = records.OfType<MonsterGroupConfig>().DistinctBy(group => group.id).ToDictionary(group => group.id, group => group.monsters ?? []);
    private readonly HashSet<int> _summoned = [.. records.OfType<SummonConfig>().Select(summon => summon.relatedId)];
    private readonly HashSet<int> _scriptedRegions = [.. records.OfType<SceneRegionConfig>().Where(region => region.pandoraId != 0).Select(region => region.id)];
    private readonly HashSet<int> _fights = [.. records.OfType<LevelConfig>().Where(level => level.battleType == (int)BATTLE_TYPE.PVE).Select(level => level.id)];

    /// <summary>The phases of a scene that can follow each other.</summary>
    private sealed record Phases(LevelSceneDatabase Scene, string Path, List<LevelScenePhaseDatabase> List);

    public IEnumerable<(string Path, string Text)> Check(LevelSceneDatabase scene)
    {
        List<Phases> lists = [new(scene, nameof(scene.BossPhases), scene.BossPhases), new(scene, nameof(scene.ShopPhases), scene.ShopPhases)];
        for (int i = 0; i < scene.PhaseGroups.Count; i++)
            lists.Add(new(scene, $"{nameof(scene.PhaseGroups)}[{i}].{nameof(LevelScenePhaseGroupDataBase.Phases)}", scene.PhaseGroups[i].Phases));

        bool isServers = IsServers(scene);
        int[] added = [.. lists.SelectMany(phases => phases.List).SelectMany(phase => Parameters(phase, LevelSceneActionType.AddEntity))];
        int[] placed = [.. added, .. lists.SelectMany(phases => phases.List).SelectMany(phase => phase.entityIds)];
        for (int i = 0; i < scene.Entitys.Count; i++)
        {
            var entity = scene.Entitys[i];
            string path = $"{nameof(scene.Entitys)}[{i}]";
            if (scene.Entitys.FindIndex(other => other.Globalid == entity.Globalid) < i)
                yield return ($"{path}.{nameof(entity.Globalid)}", $"{entity.Globalid} is taken by another entity, which is found in its place");
            else if (entity.Type != LevelSceneEntityType.NPC && !isServers && !placed.Contains(entity.Globalid))
                yield return ($"{path}.{nameof(entity.Globalid)}", $"it never appears: no phase has {entity.Globalid} among its {nameof(LevelScenePhaseDatabase.entityIds)}, and no action adds it");
            if (!isServers && entity is { Resid: 0 } and not LevelSceneMonsterDatabase)
                yield return ($"{path}.{nameof(entity.Resid)}", "without a value here it is left out");
            foreach (var (field, text) in Check(scene, entity, added.Contains(entity.Globalid)))
                yield return (path + field, text);
        }
        if (scene.CameraXRange[0] > scene.Origin[0] + scene.XSize[1] || scene.CameraXRange.Max() < scene.Origin[0] + scene.XSize[0])
            yield return (nameof(scene.CameraXRange), "the camera stays beside the room: it lies outside of XSize");
        foreach (var (field, births) in BirthsOf(scene))
            for (int i = 0; i < births.Count; i++)
                if (!scene.HasRoomAt(births[i].Position))
                    yield return ($"{field}[{i}]", "heroes appear elsewhere: this cell is blocked, or lies outside of XSize and YSize");
        foreach (var phases in lists)
        {
            for (int i = 0; i < phases.List.Count; i++)
            {
                string path = $"{phases.Path}[{i}]";
                int id = phases.List[i].GlobalId;
                if (phases.List.FindIndex(other => other.GlobalId == id) < i)
                    yield return ($"{path}.{nameof(LevelScenePhaseDatabase.GlobalId)}", $"{id} is taken by another phase");
                else if (i > 0 && !isServers && !phases.List.Exists(other => other.GlobalId != id && Parameters(other, LevelSceneActionType.GotoDestPhase).Contains(id)))
                    yield return ($"{path}.{nameof(LevelScenePhaseDatabase.GlobalId)}", $"nobody reaches phase {id}: it is not the first, and no {LevelSceneActionType.GotoDestPhase} leads to it");
                foreach (var fault in Check(phases, phases.List[i], path))
                    yield return fault;
            }
        }
    }

    /// <summary>What an entity says to no effect.</summary>
    /// <param name="isAdded">An action brings it, which can do less than a phase.</param>
    private IEnumerable<(string Field, string Text)> Check(LevelSceneDatabase scene, LevelSceneEntityDatabase entity, bool isAdded)
    {
        const string position = $".{nameof(entity.Position)}";
        switch (entity)
        {
            case LevelSceneMonsterDatabase spawn:
                if (!scene.HasRoomAt(spawn.Position))
                    yield return (position, "its monsters appear elsewhere: this cell is blocked, or lies outside of XSize and YSize");
                if (isAdded && spawn.Waves.Exists(wave => wave.Groups.Count != 1))
                    yield return ($".{nameof(spawn.Waves)}", $"{LevelSceneActionType.AddEntity} brings it only with exactly one group in each wave");
                if (spawn is { SwapType: LevelSceneMonsterSwapType.CIRCLE_SWAP, Radius: < LeastRadius } && !spawn.Waves.TrueForAll(BringsOne))
                    yield return ($".{nameof(spawn.Radius)}", $"its monsters appear all in one place: {spawn.Radius * 1000:0} is the radius of a circle of {spawn.Radius}");
                break;
            case LevelSceneRegionDatabase region:
                var (width, depth) = region.RegionShape == LevelSceneRegionType.Rectangle ? (region.Rect[0], region.Rect[1]) : (region.Radius * 2, region.Radius * 2);
                if (!scene.HasRoomAt(region.Position, width, depth) && !IsMoved(region))
                    yield return (position, "nobody can reach it: its cells are blocked, or lie outside of XSize and YSize");
                break;
            case LevelSceneDestructibleDatabase when isAdded:
                yield return ("", $"{LevelSceneActionType.AddEntity} brings no destructibles");
                break;
        }
    }

    /// <summary>Whether a set-up describes the room as a server does, which then says what appears in it.</summary>
    private bool IsServers(LevelSceneDatabase scene) =>
        _setups.Any(setup => setup.LevelInfo.RoomInfos.Any(room => scenes.GetValueOrDefault(room.SceneInfo?.SceneConfig ?? "") == scene));

    private bool BringsOne(LevelSceneMonsterWaveDatabase wave) => wave.Groups.Sum(group => _groups.GetValueOrDefault(group.ID)?.Length ?? 0) == 1;

    /// <summary>Whether the region has a script that may take it elsewhere.</summary>
    private bool IsMoved(LevelSceneRegionDatabase region) =>
        _scriptedRegions.Contains(region.Resid) && scripts.Uses(nameof(PandoraSystem.ForceSetPosition), ScriptChecker.BattleScripts);

    /// <summary>Whether something in a scene happens only once its monsters are dead, and no action kills them.</summary>
    public static bool AwaitsDeaths(LevelSceneDatabase scene) =>
        BehaviorsOf(scene).Any(static behavior => behavior.enterCondition.Exists(IsClean) || behavior.conditions.Exists(IsClean))
        && !ActionsOf(scene).Any(static action => action.actionType == LevelSceneActionType.KillAllSceneMonster);

    private static bool IsClean(LevelBehaviorEnterConditionData condition) => !condition.isCustom && condition.enterCondition
        is LevelBehaviorEnterConditionType.MonstersClean or LevelBehaviorEnterConditionType.MonstersCleanRightNow or LevelBehaviorEnterConditionType.ConfirmNextSteps;

    private static bool IsClean(LevelScenePhaseCondition condition) =>
        condition.conditionType is LevelScenePhaseConditionType.MonstersClean or LevelScenePhaseConditionType.MonstersCleanRightNow;

    /// <summary>Whether a boss stands in a scene, or may be called into it by a script or a skill.</summary>
    private bool HasBoss(LevelSceneDatabase scene) =>
        IsServers(scene) || scene.Entitys.OfType<LevelSceneMonsterDatabase>().SelectMany(spawn => spawn.Waves).SelectMany(wave => wave.Groups)
            .Any(group => !_groups.TryGetValue(group.ID, out int[]? monsters) || monsters.Any(_bosses.Contains))
        || _bosses.Any(boss => _summoned.Contains(boss) || scripts.Uses($"{boss}", ScriptChecker.BattleScripts));

    /// <summary>The custom events that the phases of a scene send.</summary>
    public static IEnumerable<string> EventsOf(LevelSceneDatabase scene) =>
        from action in ActionsOf(scene)
        where action.actionType == LevelSceneActionType.SendCustomBehaviorEvent
        from name in action.stringParams ?? []
        select name;

    private static IEnumerable<LevelScenePhaseAction> ActionsOf(LevelSceneDatabase scene) => BehaviorsOf(scene).SelectMany(behavior => behavior.actionList);

    private static IEnumerable<LevelSceneBehaviorDatabase> BehaviorsOf(LevelSceneDatabase scene) =>
        scene.BossPhases.Concat(scene.ShopPhases).Concat(scene.PhaseGroups.SelectMany(one => one.Phases)).SelectMany(phase => phase.behaviors);

    /// <summary>The rooms of a level: each neighbour is there, portals lead to one, and whoever comes through them has a place to appear.</summary>
    public IEnumerable<(string Path, string Text)> Check(LevelRoomsDatabase level)
    {
        for (int i = 0; i < level.Rooms.Count; i++)
        {
            var room = level.Rooms[i];
            string path = $"{nameof(level.Rooms)}[{i}]";
            if (level.Rooms.FindIndex(other => other.GlobalId == room.GlobalId) < i)
                yield return ($"{path}.{nameof(room.GlobalId)}", $"{room.GlobalId} is taken by another room");
            if (scenes.TryGetValue(room.SceneJson ?? "", out var scene) && LostPhases(room.RoomType, scene) is { } text)
                yield return ($"{path}.{nameof(room.RoomType)}", $"a {room.RoomType} {text} of {room.SceneJson}, which are missing there");
            foreach (var side in Sides(room))
            {
                var neighbour = level.Rooms.Find(other => other.GlobalId == side.Neighbour);
                if (side.Neighbour != 0 && neighbour == null)
                    yield return ($"{path}.{side.Field}", $"there is no room {side.Neighbour}: there are {string.Join(", ", level.Rooms.Select(other => other.GlobalId))}");
                else if (neighbour == null && HasPortal(room, side.Dir))
                    yield return ($"{path}.{nameof(room.SceneJson)}", $"the portal of {room.SceneJson} to the {side.Dir} leads nowhere: {side.Field} names no room");
                else if (neighbour != null && IsEntered(neighbour, room) && Births(room, side.Dir)?.Count == 0)
                    yield return ($"{path}.{nameof(room.SceneJson)}", $"{room.SceneJson} has no {side.Dir}BirthPosition, where heroes appear who come from {neighbour.SceneJson}");
            }
        }
        for (int i = 0; i < level.Map.Count; i++)
            for (int j = 0; j < level.Map[i].Count; j++)
                if (level.Map[i][j] is not 0 and var id && !level.Rooms.Exists(room => room.GlobalId == id))
                    yield return ($"{nameof(level.Map)}[{i}][{j}]", $"there is no room {id}");
    }

    /// <summary>Whether a level can be won, and all of its heroes have a place: others would appear at the origin of the world.</summary>
    public IEnumerable<(string Path, string Text)> Check(BattleSetup setup)
    {
        if (setup.Faults.Count == 0 && _fights.Contains(setup.LevelInfo.LevelId)
            && !setup.Rooms.Exists(room => ActionsOf(room.Scene).Any(action => action.actionType == LevelSceneActionType.BulletTime))
            && !scripts.Uses(nameof(BattleManager.ReqWinBattle)) && !scripts.Uses(nameof(BattleManager.ReqFinishBattle)))
            yield return ("levelInfo.roomConfig", $"nobody can win it: none of its rooms has the action {LevelSceneActionType.BulletTime}, which ends a level");
        foreach (var (room, _) in setup.Rooms)
            foreach (var side in Sides(room))
                if (setup.Rooms.Exists(other => other.Room.GlobalId == side.Neighbour && IsEntered(other.Room, room))
                    && Births(room, side.Dir) is { Count: > 0 } births && births.Count < setup.Seats.Count)
                    yield return ("seats", $"{room.SceneJson} has {side.Dir}BirthPosition for {births.Count} of the {setup.Seats.Count} seats");
    }

    private static (string Field, List<LevelMapPosData> Births)[] BirthsOf(LevelSceneDatabase scene) =>
    [
        (nameof(scene.BirthPosition), scene.BirthPosition), (nameof(scene.LeftBirthPosition), scene.LeftBirthPosition), (nameof(scene.RightBirthPosition), scene.RightBirthPosition),
        (nameof(scene.TopBirthPosition), scene.TopBirthPosition), (nameof(scene.BottomBirthPosition), scene.BottomBirthPosition),
    ];

    /// <summary>The phases that a kind of room runs, when its scene has only others.</summary>
    private static string? LostPhases(LevelRoomType type, LevelSceneDatabase scene)
    {
        var (name, count) = type switch
        {
            LevelRoomType.MonsterRoom => (nameof(scene.PhaseGroups), scene.PhaseGroups.Count),
            LevelRoomType.NPCRoom => (nameof(scene.ShopPhases), scene.ShopPhases.Count),
            _ => (nameof(scene.BossPhases), scene.BossPhases.Count),
        };
        return count == 0 && scene.PhaseGroups.Count + scene.ShopPhases.Count + scene.BossPhases.Count > 0 ? $"runs the {name}" : null;
    }

    private static IEnumerable<int> Parameters(LevelScenePhaseDatabase phase, LevelSceneActionType kind) =>
        phase.behaviors.SelectMany(behavior => behavior.actionList).Where(action => action.actionType == kind).SelectMany(action => action.intParams ?? []);

    private static (string Field, int Neighbour, LevelScenePortalDirType Dir)[] Sides(LevelRoomDatabase room) =>
    [
        (nameof(room.LeftDestGlobalId), room.LeftDestGlobalId, LevelScenePortalDirType.Left),
        (nameof(room.RightDestGlobalId), room.RightDestGlobalId, LevelScenePortalDirType.Right),
        (nameof(room.TopDestGlobalId), room.TopDestGlobalId, LevelScenePortalDirType.Top),
        (nameof(room.BottomDestGlobalId), room.BottomDestGlobalId, LevelScenePortalDirType.Bottom),
    ];

    private bool IsEntered(LevelRoomDatabase from, LevelRoomDatabase room) =>
        Array.Exists(Sides(from), side => side.Neighbour == room.GlobalId && HasPortal(from, side.Dir));

    private bool HasPortal(LevelRoomDatabase room, LevelScenePortalDirType dir) => scenes.GetValueOrDefault(room.SceneJson ?? "")?.Entitys
        .Exists(entity => entity is LevelSceneBattlePortalDatabase { RegionType: LevelSceneRegionConfigType.BattlePortal } portal && portal.Dir == dir) == true;

    private List<LevelMapPosData>? Births(LevelRoomDatabase room, LevelScenePortalDirType dir) => scenes.GetValueOrDefault(room.SceneJson ?? "") is not { } scene ? null
        : dir switch
        {
            LevelScenePortalDirType.Left => scene.LeftBirthPosition,
            LevelScenePortalDirType.Right => scene.RightBirthPosition,
            LevelScenePortalDirType.Top => scene.TopBirthPosition,
            _ => scene.BottomBirthPosition,
        };

    private IEnumerable<(string Path, string Text)> Check(Phases phases, LevelScenePhaseDatabase phase, string path)
    {
        for (int i = 0; i < phase.entityIds.Count; i++)
            if (Miss(phases, phase, "entity", phase.entityIds[i]) is { } text)
                yield return ($"{path}.{nameof(phase.entityIds)}[{i}]", text);
        for (int i = 0; i < phase.behaviors.Count; i++)
        {
            var behavior = phase.behaviors[i];
            string place = $"{path}.{nameof(phase.behaviors)}[{i}]";
            var parameters = behavior.enterCondition
                .Select((one, at) => ($"{nameof(behavior.enterCondition)}[{at}]", one.isCustom ? default(Enum) : one.enterCondition, one.intParams, one.stringParams))
                .Concat(behavior.conditions.Select((one, at) => ($"{nameof(behavior.conditions)}[{at}]", (Enum?)one.conditionType, one.intParams, one.stringParams)))
                .Concat(behavior.actionList.Select((one, at) => ($"{nameof(behavior.actionList)}[{at}]", (Enum?)one.actionType, one.intParams, one.stringParams)));
            for (int at = 0; at < behavior.enterCondition.Count; at++)
                if (behavior.enterCondition[at] is { isCustom: true } custom && content.Miss(custom.customEvent ?? "", ContentIndex.EventSender) is { } unsent && !scripts.Says(custom.customEvent ?? ""))
                    yield return ($"{place}.{nameof(behavior.enterCondition)}[{at}].{nameof(custom.customEvent)}", unsent);
            foreach (var (at, kind, ints, texts) in parameters)
            {
                if (kind is LevelBehaviorEnterConditionType.SceneBossDead or LevelScenePhaseConditionType.SceneBossDead && !HasBoss(phases.Scene))
                    yield return ($"{place}.{at}", $"{kind} holds at once: no monster here has the {nameof(MonsterConfig.type)} {(int)MONSTER_TYPE.Boss}");
                if (kind?.GetType().GetField(kind.ToString())?.GetCustomAttribute<TakesAttribute>() is { } takes)
                    foreach (var (field, text) in Check(phases, phase, kind, takes, ints ?? [], texts ?? []))
                        yield return ($"{place}.{at}.{field}", text);
            }
        }
    }

    private IEnumerable<(string Field, string Text)> Check(Phases phases, LevelScenePhaseDatabase phase, Enum kind, TakesAttribute takes, int[] ints, string[] texts)
    {
        const string intParams = nameof(LevelScenePhaseAction.intParams), stringParams = nameof(LevelScenePhaseAction.stringParams);
        if (takes.Ints != "" && !Fits(takes.Ints, ints.Length))
            yield return (intParams, $"{kind} takes the numbers \"{takes.Ints}\", not {ints.Length}");
        if (takes.Texts != "" && !Fits(takes.Texts, texts.Length))
            yield return (stringParams, $"{kind} takes the texts \"{takes.Texts}\", not {texts.Length}");
        for (int i = 0; i < ints.Length; i++)
            if (Miss(phases, phase, Word(takes.Ints, i), ints[i]) is { } text)
                yield return ($"{intParams}[{i}]", text);
        if (takes.Texts == "field" && texts is [var name, ..] && content.Miss(name, ContentIndex.AiField) is { } unread && !scripts.Says(name))
            yield return ($"{stringParams}[0]", unread);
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
        return all[Math.Min(place, all.Length - 1)].TrimEnd('.');
    }

    /// <summary>What is wrong with a number that stands for something; null when nothing is.</summary>
    private string? Miss(Phases phases, LevelScenePhaseDatabase phase, string word, int id)
    {
        var entities = phases.Scene.Entitys;
        return word switch
        {
            "phase" => Miss(word, id, phases.List.Select(one => one.GlobalId)),
            "entity" => Miss(word, id, entities.Select(one => one.Globalid)),
            "spawn" => Miss("spawn point", id, entities.OfType<LevelSceneMonsterDatabase>().Select(one => one.Globalid)),
            "region" => Miss(word, id, entities.OfType<LevelSceneRegionDatabase>().Select(one => one.Globalid)),
            "behaviour" => Miss(word, id, phase.behaviors.Select(one => one.GlobalId)),
            ContentIndex.Dialogue or ContentIndex.Tip => content.Miss($"{id}", word),
            _ => null,
        };
    }

    private static string? Miss(string word, int id, IEnumerable<int> known)
    {
        int[] all = [.. known];
        if (all.Contains(id))
            return null;
        return all.Length == 0 ? $"there is no {word} {id}, nor any other" : $"there is no {word} {id} here: there are {string.Join(", ", all)}";
    }
}
