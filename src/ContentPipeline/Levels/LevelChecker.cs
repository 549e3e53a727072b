/*
 * Searches scene files for settings that have no effect, and yields each finding as a path with a
 * message. Check on a scene sends every entity to the test for its kind, then examines the room
 * bounds and birth places, and hands the phase lists to PhaseChecker. The tests share lookup
 * tables built once from the records and scenes. A scene that a battle setup describes gets fewer
 * entity tests, since the setup then says what appears. A second Check judges a region row by
 * whether a scene places it, and two static helpers answer questions about a scene's deaths and
 * events.
 */
using Frameward.Game.Battle.Levels;
using Frameward.Game.Battle.Scripts;
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Config.Tables.Units;
using Frameward.Game.LevelFiles;

namespace Frameward.ContentPipeline;

/// <summary>Looks for what the file of a room's scene says to no effect: entities that never appear, places that nobody can reach or see.</summary>
internal sealed class LevelChecker(ContentIndex content, ScriptChecker scripts, IReadOnlyDictionary<string, LevelSceneDatabase> scenes, IReadOnlyCollection<object> records)
{
    /// <summary>In thousandths of a world unit, as it counts for spawn points alone: a smaller circle is meant in world units.</summary>
    private const float LeastRadius = 50;

    /// <summary>In world units. No region is larger than a few rooms, unless it is meant in thousandths; and no hero can stand in a smaller one.</summary>
    private const float MostArea = 500, LeastArea = 0.3f;

    /// <summary>How far from the middle of the picture a hero is still visible at the front of a room, where the picture is narrowest.</summary>
    private const float HalfPicture = 5;

    /// <summary>
    /// Shared by NPCs, destructibles and regions. Spawn points and birth places have texts of their
    /// own, because their units still appear, just elsewhere.
    /// </summary>
    private const string Unreachable = "nobody can reach it: its cells are blocked, or lie outside of XSize and YSize";

    private readonly PhaseChecker _phases = new(content, scripts);
    /// <summary>
    /// Copied to an array because IsServers searches the setups again for each scene.
    /// </summary>
    private readonly BattleSetup[] _setups = [.. records.OfType<BattleSetup>()];
    private readonly HashSet<int> _bosses = [.. records.OfType<MonsterConfig>().Where(monster => monster.type == (int)MONSTER_TYPE.Boss).Select(monster => monster.id)];
    /// <summary>
    /// Group id to monster ids. The first row with an id wins, as a duplicate key would make
    /// ToDictionary throw. A row without monsters becomes an empty array, which keeps it distinct
    /// from an unknown group: BringsBoss treats the two differently.
    /// </summary>
    private readonly Dictionary<int, int[]> _groups = records.OfType<MonsterGroupConfig>().DistinctBy(group => group.id).ToDictionary(group => group.id, group => group.monsters ?? []);
    /// <summary>
    /// Ids that summon rows refer to. A boss among them may enter a scene without standing in it,
    /// so HasBoss consults this set.
    /// </summary>
    private readonly HashSet<int> _summoned = [.. records.OfType<SummonConfig>().Select(summon => summon.relatedId)];
    /// <summary>
    /// Region rows by id, the first one winning. A scene may name a Resid that has no row, so
    /// lookups use TryGetValue and skip the comparison.
    /// </summary>
    private readonly Dictionary<int, SceneRegionConfig> _regions = records.OfType<SceneRegionConfig>().DistinctBy(region => region.id).ToDictionary(region => region.id);
    /// <summary>
    /// Gathered over the scenes as a whole, so the Check of a region row can tell whether a level
    /// places it without searching them again.
    /// </summary>
    private readonly HashSet<int> _placedRegions = [.. scenes.Values.SelectMany(scene => scene.Entitys).OfType<LevelSceneRegionDatabase>().Select(region => region.Resid)];

    /// <summary>
    /// Findings come lazily and in a fixed order: entities, places, then phases. One entity can
    /// bring several, since the tests in the loop exclude each other just where an else joins them.
    /// </summary>
    public IEnumerable<(string Path, string Text)> Check(LevelSceneDatabase scene)
    {
        var lists = PhaseList.Of(scene);
        var phases = lists.SelectMany(list => list.Phases).ToList();
        // Turns off the tests for entities that never appear, lack a Resid or end in an empty
        // wave. The tests for each kind of entity and for the places still run.
        bool isServers = IsServers(scene);
        // Ids named by AddEntity actions. They face stricter rules than entities placed by a
        // phase: exactly one group in each wave, and no destructibles.
        int[] added = [.. phases.SelectMany(phase => PhaseList.Parameters(phase, LevelSceneActionType.AddEntity))];
        int[] placed = [.. phases.SelectMany(PhaseList.EntitiesOf)];
        for (int i = 0; i < scene.Entitys.Count; i++)
        {
            var entity = scene.Entitys[i];
            string path = $"{nameof(scene.Entitys)}[{i}]";
            // FindIndex returns the first entity with the id, so the test holds for the second and
            // later ones: with the ids 7, 8, 7, index 2 is reported. The else spares a duplicate
            // the next test, which goes by the id and so could not tell the two apart.
            if (scene.Entitys.FindIndex(other => other.Globalid == entity.Globalid) < i)
                yield return ($"{path}.{nameof(entity.Globalid)}", $"{entity.Globalid} is taken by another entity, which is found in its place");
            else if (entity.Type != LevelSceneEntityType.NPC && !isServers && !placed.Contains(entity.Globalid))
                yield return ($"{path}.{nameof(entity.Globalid)}", $"it never appears: no phase has {entity.Globalid} among its {nameof(LevelScenePhaseDatabase.entityIds)}, and no action adds it");
            // Monster spawns are exempt, because their monsters come from the groups of their
            // Waves.
            if (!isServers && entity is { Resid: 0 } and not LevelSceneMonsterDatabase)
                yield return ($"{path}.{nameof(entity.Resid)}", "without a value here it is left out");
            // The list pattern looks at the last wave alone, and does not match a spawn without
            // waves.
            if (!isServers && entity is LevelSceneMonsterDatabase { Waves: [.., { Groups.Count: 0 }] })
                yield return ($"{path}.{nameof(LevelSceneMonsterDatabase.Waves)}", "the last wave brings nobody: it has no groups");
            // Arms are tried from the top, so a destructible in a blocked cell is reported for its
            // Position and not for AddEntity as well. Fields start with a dot, or are empty to
            // mean the entity itself, so they can be appended as they are: Entitys[2] and
            // .Position.
            foreach (var (field, text) in entity switch
            {
                LevelSceneMonsterDatabase spawn => CheckSpawn(scene, spawn, added.Contains(entity.Globalid), phases),
                LevelSceneRegionDatabase region => CheckRegion(scene, region, phases),
                LevelSceneNPCDatabase npc when !scene.HasRoomAt(npc.Position, npc.MaxFindRange[0], npc.MaxFindRange[1]) => [($".{nameof(npc.Position)}", Unreachable)],
                LevelSceneDestructibleDatabase when !scene.HasRoomAt(entity.Position) => [($".{nameof(entity.Position)}", Unreachable)],
                LevelSceneDestructibleDatabase when added.Contains(entity.Globalid) => [("", $"{LevelSceneActionType.AddEntity} brings no destructibles")],
                _ => [],
            })
                yield return (path + field, text);
        }
        foreach (var fault in CheckPlaces(scene))
            yield return fault;
        // The boss question is passed as a delegate, so the search through entities and scripts
        // runs when PhaseChecker asks for it. For a scene described by a setup the answer is true
        // without a search.
        foreach (var list in lists)
            foreach (var fault in _phases.Check(list, isServers, () => isServers || HasBoss(scene), BringsBoss))
                yield return fault;
    }

    /// <summary>Whether something in a scene happens only once its monsters are dead, and no action kills them.</summary>
    public static bool AwaitsDeaths(LevelSceneDatabase scene) =>
        PhaseList.BehaviorsOf(scene).Any(static behavior => PhaseChecker.AwaitedBy(behavior).Any(PhaseChecker.IsClean))
        && !PhaseList.ActionsOf(scene).Any(static action => action.actionType == LevelSceneActionType.KillAllSceneMonster);

    /// <summary>The custom events that the phases of a scene send.</summary>
    public static IEnumerable<string> EventsOf(LevelSceneDatabase scene) =>
        from action in PhaseList.ActionsOf(scene)
        where action.actionType == LevelSceneActionType.SendCustomBehaviorEvent
        from name in action.stringParams ?? []
        select name;

    /// <summary>A region that levels place has nobody in whose name it could hit or give buffs.</summary>
    public IEnumerable<(string Path, string Text)> Check(SceneRegionConfig region) =>
        region is { pandoraId: 0, type: (int)LevelSceneRegionConfigType.Buff or (int)LevelSceneRegionConfigType.Trap or (int)LevelSceneRegionConfigType.Halo } && _placedRegions.Contains(region.id)
            ? [(nameof(region.pandoraId), "without a script it does nothing in a level")] : [];

    /// <param name="isAdded">An action brings it, which can do less than a phase.</param>
    private IEnumerable<(string Field, string Text)> CheckSpawn(LevelSceneDatabase scene, LevelSceneMonsterDatabase spawn, bool isAdded, List<LevelScenePhaseDatabase> phases)
    {
        // These tests are independent, so one spawn can bring several findings.
        if (!scene.HasRoomAt(spawn.Position))
            yield return ($".{nameof(spawn.Position)}", "its monsters appear elsewhere: this cell is blocked, or lies outside of XSize and YSize");
        // Looks through the actions of the whole scene, since the one that wakes the monsters may
        // belong to another phase than the one that places them.
        if (spawn.IsDisabledAIOnCreat && !PhaseList.ActionsOf(scene).Any(action => action.actionType is LevelSceneActionType.EnableAllMonsterAI or LevelSceneActionType.DialogView))
            yield return ($".{nameof(spawn.IsDisabledAIOnCreat)}", $"its monsters never wake: that takes {LevelSceneActionType.EnableAllMonsterAI}, or the end of a {LevelSceneActionType.DialogView}");
        // Exactly one: a wave without groups is refused just like a wave with two.
        if (isAdded && spawn.Waves.Exists(wave => wave.Groups.Count != 1))
            yield return ($".{nameof(spawn.Waves)}", $"{LevelSceneActionType.AddEntity} brings it only with exactly one group in each wave");
        // Spares spawns whose waves bring a single monster each, as one monster needs no circle. A
        // Radius of 0 passes too. For 2 the message suggests 2000, the same length in thousandths.
        if (spawn is { SwapType: LevelSceneMonsterSwapType.CIRCLE_SWAP, Radius: > 0 and < LeastRadius } && !spawn.Waves.TrueForAll(BringsOne))
            yield return ($".{nameof(spawn.Radius)}", $"its monsters appear all in one place: {spawn.Radius * 1000:0} is the radius of a circle of {spawn.Radius}");
        // The area [1, 1] stands for a file that gives none, so it is not faulted.
        if (spawn.SwapType != LevelSceneMonsterSwapType.RECT_SWAP && !IsUnset(spawn.Rect))
            yield return ($".{nameof(spawn.Rect)}", $"it counts only with the {nameof(spawn.SwapType)} {LevelSceneMonsterSwapType.RECT_SWAP}");
        // Compares two truth values, whether swapParam is set and whether the condition is Timmer,
        // and reports when they differ: a swapParam of 3 with another condition, or Timmer with a
        // swapParam of 0.
        for (int i = 0; i < spawn.Waves.Count; i++)
            if (spawn.Waves[i].swapOp is var next && next.swapParam != 0 != (next.conditionType == LevelSceneMonsterWaveSwapConditionType.Timmer))
                yield return ($".{nameof(spawn.Waves)}[{i}].{nameof(LevelSceneMonsterWaveDatabase.swapOp)}",
                    $"{nameof(next.swapParam)} and the {nameof(next.conditionType)} {LevelSceneMonsterWaveSwapConditionType.Timmer} count only together");
        // Catches sides given in thousandths: 1500 exceeds MostArea, 1.5 does not.
        if (spawn.SwapType == LevelSceneMonsterSwapType.RECT_SWAP && spawn.Rect.Max() > MostArea)
            yield return ($".{nameof(spawn.Rect)}", "it is in world units, unlike the radius of a circle");
        // Waves without end keep a waiting phase from finishing, unless the spawn is left out of
        // the count. The first such phase is named, so the reader knows where the battle would
        // hang.
        if (spawn is { UnlimitedWaves: true, IgnoreMonsterClean: false } && phases.Find(phase => Awaits(phase, spawn.Globalid)) is { } waiting)
            yield return ($".{nameof(spawn.UnlimitedWaves)}", $"phase {waiting.GlobalId} waits forever for its end: {nameof(spawn.IgnoreMonsterClean)} belongs here too");
    }

    /// <summary>
    /// A phase waits for a spawn in one of two ways: it holds the spawn and a behavior awaits the
    /// end of the monsters, or a MonsterDead condition names the spawn's id. The second counts even
    /// if another phase places the spawn, because &amp;&amp; binds tighter than || and the
    /// EntitiesOf test belongs to the first way alone.
    /// </summary>
    private static bool Awaits(LevelScenePhaseDatabase phase, int spawn) =>
        PhaseList.EntitiesOf(phase).Contains(spawn) && phase.behaviors.Exists(behavior => PhaseChecker.AwaitedBy(behavior).Any(PhaseChecker.IsClean))
        || Awaits(phase, LevelScenePhaseConditionType.MonsterDead, spawn);

    /// <summary>
    /// Comparing with true turns a condition without intParams into a plain mismatch, since null
    /// does not equal true.
    /// </summary>
    private static bool Awaits(LevelScenePhaseDatabase phase, LevelScenePhaseConditionType condition, int entity) =>
        phase.behaviors.Exists(behavior => behavior.conditions.Exists(one => one.conditionType == condition && one.intParams?.Contains(entity) == true));

    private IEnumerable<(string Field, string Text)> CheckRegion(LevelSceneDatabase scene, LevelSceneRegionDatabase region, List<LevelScenePhaseDatabase> phases)
    {
        bool isRectangle = region.RegionShape == LevelSceneRegionType.Rectangle;
        // Brings both shapes to a width and a depth, so one size test and one reach test serve
        // both. A circle counts with its diameter: a Radius of 0.1 gives 0.2, below LeastArea, and
        // 1500 gives 3000, above MostArea.
        var (width, depth) = isRectangle ? (region.Rect[0], region.Rect[1]) : (region.Radius * 2, region.Radius * 2);
        // At most one of these three is reported. Size comes before position, because the reach
        // test uses the size and would mislead with a wrong one. A region that a script may move
        // can start in a blocked place.
        if (!isRectangle && !IsUnset(region.Rect))
            yield return ($".{nameof(region.Rect)}", $"it counts only with the {nameof(region.RegionShape)} {LevelSceneRegionType.Rectangle}");
        else if (Math.Max(width, depth) > MostArea || Math.Min(width, depth) < LeastArea)
            yield return ($".{(isRectangle ? nameof(region.Rect) : nameof(region.Radius))}", $"it is {width} wide and {depth} deep: that is in world units");
        else if (!scene.HasRoomAt(region.Position, width, depth) && !IsMoved(region))
            yield return ($".{nameof(region.Position)}", Unreachable);
        // What must agree is being a portal or not, so two kinds on the same side may differ
        // without a finding. A row of type 0 names no kind and is skipped.
        if (_regions.TryGetValue(region.Resid, out var row) && row.type != 0 && LevelScenePhaseData.IsPortal((LevelSceneRegionConfigType)row.type) != LevelScenePhaseData.IsPortal(region.RegionType))
            yield return ($".{nameof(region.Resid)}", $"{region.Resid} is a {(LevelSceneRegionConfigType)row.type}, but {nameof(region.RegionType)} says {region.RegionType}");
        // If the lookup above found no row, the pattern fails on null. The finding needs a phase
        // that waits for someone to enter this region and also lists monsters whose AI is active,
        // since such a monster may walk in first and start the countdown.
        if (row is { timeLife: > 0, timeLifeType: (int)RegionLifeType.ActiveStart } && phases.Exists(phase => Awaits(phase, LevelScenePhaseConditionType.RangeEnter, region.Globalid)
            && scene.Entitys.Exists(entity => entity is LevelSceneMonsterDatabase { IsDisabledAIOnCreat: false } && phase.entityIds.Contains(entity.Globalid))))
            yield return ($".{nameof(region.Resid)}", $"a monster may use it up before a hero comes: {region.Resid} ends {row.timeLife} ms after its first visitor. One with the {nameof(row.timeLife)} -1 stays");
    }

    /// <summary>Both regions and spawn points have this area when the file gives none.</summary>
    private static bool IsUnset(float[] area) => area is [1, 1];

    /// <summary>Whether heroes appear where they should, and the camera follows them everywhere.</summary>
    private static IEnumerable<(string Path, string Text)> CheckPlaces(LevelSceneDatabase scene)
    {
        // XSize counts from the Origin, so adding them gives the ends of the room: an Origin of 10
        // with an XSize of [0, 20] gives 10 to 30. Camera ranges and birth positions are compared
        // with these ends.
        var (left, right) = (scene.Origin[0] + scene.XSize[0], scene.Origin[0] + scene.XSize[1]);
        if (left >= right)
        {
            yield return (nameof(scene.XSize), "the left end comes first, and then the right one: nobody can walk here");
            // The tests below need the ends in order, and the share of a birth place divides by
            // right - left, which could be 0 here.
            yield break;
        }
        // YSize is the depth of the room and runs along z, hence Origin[2]. Min and Max accept the
        // camera range in either order, unlike CameraXRange below.
        if (scene.CameraZRange.Min() > scene.Origin[2] + scene.YSize[0] || scene.CameraZRange.Max() < scene.Origin[2] + scene.YSize[1])
            yield return (nameof(scene.CameraZRange), "the camera stays beside the room: it lies outside of YSize");
        // One fault is reported, the coarsest first. In a room from 10 to 30, a camera range of 15
        // to 25 passes, while 16 to 25 is reported, since 16 - 10 exceeds HalfPicture.
        if (scene.CameraXRange[0] > scene.CameraXRange[1])
            yield return (nameof(scene.CameraXRange), "the left end comes first, and then the right one");
        else if (scene.CameraXRange[0] > right || scene.CameraXRange[1] < left)
            yield return (nameof(scene.CameraXRange), "the camera stays beside the room: it lies outside of XSize");
        else if (scene.CameraXRange[0] - left > HalfPicture || right - scene.CameraXRange[1] > HalfPicture)
            yield return (nameof(scene.CameraXRange), $"who stands at the end of the room is out of sight: it reaches from {left} to {right}");
        // The first matching branch wins, so a blocked place is not reported as the wrong end or a
        // portal too. For IsWrongEnd the position becomes a share of the width: 25 in a room from
        // 10 to 30 gives 0.75, too far right for LeftBirthPosition.
        foreach (var (field, births) in RoomChecker.BirthsOf(scene))
            for (int i = 0; i < births.Count; i++)
                if (!scene.HasRoomAt(births[i].Position))
                    yield return ($"{field}[{i}]", "heroes appear elsewhere: this cell is blocked, or lies outside of XSize and YSize");
                else if (Math.Abs(births[i].Angle) > 360)
                    yield return ($"{field}[{i}].{nameof(LevelMapPosData.Angle)}", "it is in degrees");
                else if (IsWrongEnd(field, (births[i].Position[0] - left) / (right - left)))
                    yield return ($"{field}[{i}]", "heroes appear at the other end of the room than they come in");
                else if (scene.Entitys.Find(entity => entity is LevelSceneBattlePortalDatabase portal && Holds(portal, births[i].Position)) is { } portal)
                    yield return ($"{field}[{i}]", $"heroes appear in the portal {portal.Globalid}, which takes them away");
    }

    /// <param name="share">How far to the right the place is.</param>
    private static bool IsWrongEnd(string births, float share) =>
        births == nameof(LevelSceneDatabase.LeftBirthPosition) && share > 0.7f || births == nameof(LevelSceneDatabase.RightBirthPosition) && share < 0.3f;

    /// <summary>
    /// Measures on the floor and ignores the height, index 1. Rect holds full sides, hence the
    /// halves; the circle compares squares, which needs no root. The limits are strict, so a place
    /// exactly on the edge is outside.
    /// </summary>
    private static bool Holds(LevelSceneRegionDatabase region, float[] place)
    {
        var (x, z) = (Math.Abs(place[0] - region.Position[0]), Math.Abs(place[2] - region.Position[2]));
        return region.RegionShape == LevelSceneRegionType.Rectangle ? x < region.Rect[0] / 2 && z < region.Rect[1] / 2 : x * x + z * z < region.Radius * region.Radius;
    }

    /// <summary>Whether a set-up describes the room as a server does, which then says what appears in it.</summary>
    private bool IsServers(LevelSceneDatabase scene) =>
        _setups.Any(setup => setup.LevelInfo.RoomInfos.Any(room => scenes.GetValueOrDefault(room.SceneInfo?.SceneConfig ?? "") == scene));

    /// <summary>
    /// Adds up the monsters in the groups of the wave, where an unknown group adds 0. Two groups of
    /// one monster each give 2, so that wave does not qualify.
    /// </summary>
    private bool BringsOne(LevelSceneMonsterWaveDatabase wave) => wave.Groups.Sum(group => _groups.GetValueOrDefault(group.ID)?.Length ?? 0) == 1;

    /// <summary>Whether the region has a script that may take it elsewhere.</summary>
    private bool IsMoved(LevelSceneRegionDatabase region) =>
        _regions.TryGetValue(region.Resid, out var row) && row.pandoraId != 0 && scripts.Uses(nameof(PandoraSystem.ForceSetPosition), ScriptChecker.BattleScripts);

    /// <summary>Whether a boss stands in a scene, or may be called into it by a script or a skill.</summary>
    private bool HasBoss(LevelSceneDatabase scene) =>
        scene.Entitys.OfType<LevelSceneMonsterDatabase>().SelectMany(spawn => spawn.Waves).Any(BringsBoss)
        || _bosses.Any(boss => _summoned.Contains(boss) || scripts.Uses($"{boss}", ScriptChecker.BattleScripts));

    /// <summary>
    /// An unknown group counts as bringing a boss, because its monsters cannot be looked up. A
    /// known group without monsters does not.
    /// </summary>
    private bool BringsBoss(LevelSceneMonsterWaveDatabase wave) =>
        wave.Groups.Exists(group => !_groups.TryGetValue(group.ID, out int[]? monsters) || monsters.Any(_bosses.Contains));
}
