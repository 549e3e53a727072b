/*
 * Checks the entities, positions, bounds and phases of scene files, and yields findings as a path
 * with a message. For each entity, Check joins the results of CheckEntity and CheckPosition with
 * its own tests for repeated ids and NPCs; the room layout and the results of PhaseChecker follow.
 * The lookup tables are built at construction from the scenes and records, so both must be loaded
 * by then. Where a battle setup defines the monsters, CheckEntity is skipped, because the scene
 * file does not decide what appears.
 */
using Frameward.Game.Battle.Levels;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.LevelFiles;

namespace Frameward.ContentPipeline;

/// <summary>Checks the entities, phases and bounds of scene files.</summary>
internal sealed class LevelSceneChecker(ContentIndex content, IReadOnlyDictionary<string, LevelSceneDatabase> scenes, IReadOnlyCollection<object> records)
{
    /// <summary>Half the visible width in metres at the front edge of a room, where the view is narrowest.</summary>
    private const float HalfVisibleWidthMetres = 5;

    /// <summary>A smaller radius of a spawn area is probably meant in metres, as for regions.</summary>
    private const int MinSpawnRadiusMillimetres = 100;

    /// <summary>
    /// Used for entities and birth positions alike; the path tells which of them is meant.
    /// </summary>
    private const string BlockedCellMessage = "the cell is blocked, or outside of XSize and YSize";

    /// <summary>
    /// Collects the custom events sent by the phases of every loaded scene, not just the one being
    /// checked, before any phase is examined.
    /// </summary>
    private readonly PhaseChecker _phaseChecker = new(content,
        scenes.Values.SelectMany(scene => PhaseList.GetStringParameters(scene, LevelSceneActionType.SendCustomBehaviorEvent)).ToHashSet());
    /// <summary>
    /// Keeps the first row for an id, because ToDictionary throws on a duplicate key.
    /// </summary>
    private readonly Dictionary<int, SceneRegionConfig> _regionsById = records.OfType<SceneRegionConfig>().DistinctBy(region => region.id)
        .ToDictionary(region => region.id);

    /// <summary>The scenes whose monsters are defined by a battle setup instead of the scene file.</summary>
    private readonly HashSet<LevelSceneDatabase?> _scenesPopulatedByBattleSetup =
    [
        .. records.OfType<BattleSetup>().SelectMany(setup => setup.LevelInfo.RoomInfos)
            .Select(room => scenes.GetValueOrDefault(room.SceneInfo?.SceneConfig ?? "")),
    ];

    public IEnumerable<(string Path, string Text)> Check(LevelSceneDatabase scene)
    {
        var lists = PhaseList.GetPhaseLists(scene);
        var phases = lists.SelectMany(list => list.Phases).ToList();
        // The set can contain null, from rooms whose SceneConfig matches no loaded scene, but that
        // does not match a scene checked here.
        bool isServerDefined = _scenesPopulatedByBattleSetup.Contains(scene);
        for (int i = 0; i < scene.Entitys.Count; i++)
        {
            var entity = scene.Entitys[i];
            // The collection expression evaluates both checks at once for this entity. Positions
            // are checked even if a setup defines the monsters, because they are read from the
            // scene file either way.
            IEnumerable<(string Field, string Text)> warnings = [.. isServerDefined ? [] : CheckEntity(entity, phases), .. CheckPosition(scene, entity)];
            // FindIndex gives the first entity with the id, so later ones are reported: with the
            // ids 4, 5, 4, the finding is at index 2. Prepend puts it first, because the tests by
            // id cannot tell such entities apart.
            if (scene.Entitys.FindIndex(other => other.Globalid == entity.Globalid) < i)
                warnings = warnings.Prepend((nameof(entity.Globalid), $"another entity has the id {entity.Globalid}"));
            // Compares within the NPCs, so another kind of entity may share the Resid. The first
            // NPC is not faulted, because the index found is then its own.
            if (entity.Type == LevelSceneEntityType.NPC && scene.Entitys.FindIndex(other => other.Type == entity.Type && other.Resid == entity.Resid) < i)
                warnings = warnings.Append((nameof(entity.Resid), $"the NPC never appears, because the room already has the NPC {entity.Resid}"));
            foreach (var (field, text) in warnings)
                yield return ($"{nameof(scene.Entitys)}[{i}].{field}", text);
        }
        // Concat is lazy, so the phases are examined after the layout findings have been handed
        // out. A broken room layout does not keep the phases from being checked.
        foreach (var warning in CheckRoomLayout(scene).Concat(lists.SelectMany(list => _phaseChecker.Check(list, isServerDefined))))
            yield return warning;
    }

    /// <summary>Reports entities that are not spawned by any phase, and entities that lack required values.</summary>
    private IEnumerable<(string Field, string Text)> CheckEntity(LevelSceneEntityDatabase entity, List<LevelScenePhaseDatabase> phases)
    {
        int id = entity.Globalid;
        // An action is the second way into a room besides entityIds, and it brings limits of its
        // own: the tests for waves and destructibles below depend on this flag.
        bool isAddedByAction = phases.Exists(phase => PhaseList.GetIntParameters(phase, LevelSceneActionType.AddEntity).Contains(id));
        if (entity.Type != LevelSceneEntityType.NPC && !isAddedByAction && !phases.Exists(phase => phase.entityIds.Contains(id)))
            yield return (nameof(entity.Globalid), $"the entity never appears: add {id} to the {nameof(LevelScenePhaseDatabase.entityIds)} of a phase");
        if (entity is LevelSceneMonsterDatabase spawn)
        {
            // Looks at the last wave alone. A spawn without waves does not match the pattern.
            if (spawn.Waves is [.., { Groups.Count: 0 }])
                yield return (nameof(spawn.Waves), "the last wave has no monsters: add Groups to it");
            // Refuses empty waves too, so a spawn added by an action whose last wave is empty gets
            // both findings.
            if (isAddedByAction && spawn.Waves.Exists(wave => wave.Groups.Count != 1))
                yield return (nameof(spawn.Waves), $"{LevelSceneActionType.AddEntity} requires exactly one group in each wave");
            // The phase must both spawn this entity and wait for the monsters; a wait in another
            // phase does not count. A spawn with both flags passes.
            if (spawn is { UnlimitedWaves: true, IgnoreMonsterClean: false }
                && phases.Exists(phase => PhaseList.GetSpawnedEntityIds(phase).Contains(id) && WaitsUntilMonstersAreDefeated(phase)))
                yield return (nameof(spawn.UnlimitedWaves),
                    $"the phase waits for the last monster, but the waves never end: set {nameof(spawn.IgnoreMonsterClean)} as well");
        }
        else if (entity.Resid == 0)
            yield return (nameof(entity.Resid), "a value is required here");
        // Stands apart from the branches above, so a destructible without a Resid can get both
        // findings.
        if (isAddedByAction && entity is LevelSceneDestructibleDatabase)
            yield return (nameof(entity.Globalid), $"{LevelSceneActionType.AddEntity} cannot add a destructible");
        // A Resid without a row is skipped, as there is nothing to compare it with.
        if (entity is LevelSceneRegionDatabase region && _regionsById.TryGetValue(region.Resid, out var row)
            && FindRegionError(region.RegionType, row) is { } text)
            yield return (nameof(region.Resid), text);
    }

    private static string? FindRegionError(LevelSceneRegionConfigType type, SceneRegionConfig row)
    {
        var rowType = (LevelSceneRegionConfigType)row.type;
        // A row of type 0 names no kind and is not compared. Otherwise both must be portals or
        // neither, so two kinds on the same side pass.
        if (rowType != 0 && LevelScenePhaseData.IsPortal(rowType) != LevelScenePhaseData.IsPortal(type))
            return $"region {row.id} is a {rowType}, but the RegionType is {type}";
        // The kind comes from the RegionType in the scene and not from the row, so a row of type 0
        // is covered too.
        bool needsScript = type is LevelSceneRegionConfigType.Buff or LevelSceneRegionConfigType.Trap or LevelSceneRegionConfigType.Halo;
        return needsScript && row.pandoraId == 0 ? $"region {row.id} has no effect in a level, because it has no {nameof(row.pandoraId)}" : null;
    }

    /// <summary>
    /// The wait can be an enter condition or an ordinary condition of a behavior. A custom enter
    /// condition is ruled out whatever its enterCondition says. The or belongs to the pattern, so
    /// !one.isCustom applies to both values.
    /// </summary>
    private static bool WaitsUntilMonstersAreDefeated(LevelScenePhaseDatabase phase) => phase.behaviors.Exists(behavior =>
        behavior.enterCondition.Exists(one => !one.isCustom
            && one.enterCondition is LevelBehaviorEnterConditionType.MonstersClean or LevelBehaviorEnterConditionType.MonstersCleanRightNow)
        || behavior.conditions.Exists(one =>
            one.conditionType is LevelScenePhaseConditionType.MonstersClean or LevelScenePhaseConditionType.MonstersCleanRightNow));

    /// <summary>Reports positions that units cannot reach, and spawn areas without a size. Ignores regions with a script, because the script can move the region.</summary>
    private IEnumerable<(string Field, string Text)> CheckPosition(LevelSceneDatabase scene, LevelSceneEntityDatabase entity)
    {
        // The scripted region must come before the shapes, or it would be reported for its
        // starting place. Without a row, null > 0 is false, and the region is tested by its shape.
        // A circle is tested as a square of its diameter: a Radius of 2 becomes 4 by 4.
        bool isFree = entity switch
        {
            LevelSceneRegionDatabase region when _regionsById.GetValueOrDefault(region.Resid)?.pandoraId > 0 => true,
            LevelSceneRegionDatabase { RegionShape: LevelSceneRegionType.Rectangle } region =>
                scene.HasFreeCellAt(region.Position, region.Rect[0], region.Rect[1]),
            LevelSceneRegionDatabase region => scene.HasFreeCellAt(region.Position, region.Radius * 2, region.Radius * 2),
            LevelSceneNPCDatabase npc => scene.HasFreeCellAt(npc.Position, npc.MaxFindRange[0], npc.MaxFindRange[1]),
            _ => scene.HasFreeCellAt(entity.Position),
        };
        if (!isFree)
            yield return (nameof(entity.Position), BlockedCellMessage);
        // A Radius of 1.5 is reported and 1500 passes. Zero and negative values are reported as
        // well. Spawns with another SwapType are not tested.
        if (entity is LevelSceneMonsterDatabase { SwapType: LevelSceneMonsterSwapType.CIRCLE_SWAP, Radius: < MinSpawnRadiusMillimetres } spawn)
            yield return (nameof(spawn.Radius), "all monsters spawn at the same point: the radius of a spawn point is in mm, for example 1500");
    }

    private static IEnumerable<(string Path, string Text)> CheckRoomLayout(LevelSceneDatabase scene)
    {
        const string invalidRangeMessage = "the left end must be less than the right end";
        // XSize is relative to the Origin: an Origin of 5 with an XSize of [0, 12] gives a room
        // from 5 to 17.
        var (left, right) = (scene.Origin[0] + scene.XSize[0], scene.Origin[0] + scene.XSize[1]);
        if (left >= right)
        {
            yield return (nameof(scene.XSize), invalidRangeMessage);
            // Without a valid width, comparing the camera with the ends would give misleading
            // findings, so the birth positions are left unchecked too.
            yield break;
        }
        // YSize is measured along z, so it is added to Origin[2] and not to Origin[1].
        if (scene.CameraZRange.Min() > scene.Origin[2] + scene.YSize[0] || scene.CameraZRange.Max() < scene.Origin[2] + scene.YSize[1])
            yield return (nameof(scene.CameraZRange), "the camera never shows the room: the range is outside of YSize");
        // One fault is reported, the coarsest first. In a room from 5 to 17, a camera range that
        // starts at 10 passes, and one that starts at 11 leaves 6 metres, more than
        // HalfVisibleWidthMetres.
        if (scene.CameraXRange[0] > scene.CameraXRange[1])
            yield return (nameof(scene.CameraXRange), invalidRangeMessage);
        else if (scene.CameraXRange[0] > right || scene.CameraXRange[1] < left)
            yield return (nameof(scene.CameraXRange), "the camera never shows the room: the range is outside of XSize");
        else if (scene.CameraXRange[0] - left > HalfVisibleWidthMetres || right - scene.CameraXRange[1] > HalfVisibleWidthMetres)
            yield return (nameof(scene.CameraXRange), $"heroes at the end of the room are off-screen: the room reaches from {left} to {right}");
        // Each list is paired with its field name, so one loop covers them and the path still
        // names the right one. An empty list gives no finding.
        foreach (var (field, birthPositions) in (IEnumerable<(string, List<LevelMapPosData>)>)[
            (nameof(scene.BirthPosition), scene.BirthPosition),
            (nameof(scene.LeftBirthPosition), scene.LeftBirthPosition), (nameof(scene.RightBirthPosition), scene.RightBirthPosition),
            (nameof(scene.TopBirthPosition), scene.TopBirthPosition), (nameof(scene.BottomBirthPosition), scene.BottomBirthPosition)])
            for (int i = 0; i < birthPositions.Count; i++)
                if (!scene.HasFreeCellAt(birthPositions[i].Position))
                    yield return ($"{field}[{i}]", BlockedCellMessage);
    }
}
