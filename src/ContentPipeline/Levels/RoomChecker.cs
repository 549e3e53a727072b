/*
 * Reports layout mistakes in levels and scenes as pairs of a path and a text. One Check overload
 * takes a scene and finds the rooms that use it; the other takes a level and looks up the scene of
 * each room. Both read neighbours through GetNeighbours, where the id 0 stands for no neighbour.
 * They are iterators, so the checks run only while the caller enumerates the result.
 */
using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.LevelFiles;

namespace Frameward.ContentPipeline;

/// <summary>Checks the rooms of a level for missing neighbours, portals without a destination, and missing phases.</summary>
internal sealed class RoomChecker(IReadOnlyDictionary<string, LevelSceneDatabase> scenes, IReadOnlyCollection<object> records)
{
    private readonly LevelRoomDatabase[] _rooms = [.. records.OfType<LevelRoomsDatabase>().SelectMany(level => level.Rooms)];

    /// <summary>Reports portals that do not lead to another room.</summary>
    public IEnumerable<(string Path, string Text)> Check(LevelSceneDatabase scene)
    {
        // Several rooms can share a scene, so a portal is reported only if none of them has a
        // neighbour in its direction: with the Left ids 0 and 5, a Left portal passes. The length
        // test below skips scenes without rooms, for which All would hold and rooms[0] would
        // throw.
        var rooms = Array.FindAll(_rooms, room => scenes.GetValueOrDefault(room.SceneJson ?? "") == scene);
        for (int i = 0; i < scene.Entitys.Count; i++)
            if (rooms.Length > 0 && scene.Entitys[i] is LevelSceneBattlePortalDatabase { RegionType: LevelSceneRegionConfigType.BattlePortal } portal
                && rooms.SelectMany(GetNeighbours).All(neighbour => neighbour.Dir != portal.Dir || neighbour.Id == 0))
                yield return ($"{nameof(scene.Entitys)}[{i}].{nameof(portal.Dir)}",
                    $"the portal leads nowhere: room {rooms[0].GlobalId} has no neighbour in the direction {portal.Dir}");
    }

    public IEnumerable<(string Path, string Text)> Check(LevelRoomsDatabase level)
    {
        string knownRoomIds = string.Join(", ", level.Rooms.Select(room => room.GlobalId));
        for (int i = 0; i < level.Rooms.Count; i++)
        {
            var room = level.Rooms[i];
            string path = $"{nameof(level.Rooms)}[{i}]";
            // FindIndex gives the first room with the id, so only later duplicates are reported:
            // the ids 7, 8, 7 give one finding, at index 2.
            if (level.Rooms.FindIndex(other => other.GlobalId == room.GlobalId) < i)
                yield return ($"{path}.{nameof(room.GlobalId)}", $"another room has the id {room.GlobalId}");
            // A null SceneJson is looked up as an empty key, because a null key would throw. Rooms
            // whose scene is not found skip this check.
            if (scenes.GetValueOrDefault(room.SceneJson ?? "") is { } scene && FindMissingPhaseList(room.RoomType, scene) is { } missing)
                yield return ($"{path}.{nameof(room.RoomType)}", $"a {room.RoomType} requires {missing} in the scene {room.SceneJson}");
            foreach (var (_, field, id) in GetNeighbours(room))
                if (id == room.GlobalId)
                    yield return ($"{path}.{field}", "a room cannot be its own neighbour");
                else if (id != 0 && !level.Rooms.Exists(other => other.GlobalId == id))
                    yield return ($"{path}.{field}", $"there is no room {id}: the rooms are {knownRoomIds}");
        }
        // Each row is measured by itself, so rows may differ in length. Cells with 0 name no room
        // and are skipped.
        for (int i = 0; i < level.Map.Count; i++)
            for (int j = 0; j < level.Map[i].Count; j++)
                if (level.Map[i][j] is not 0 and var id && !level.Rooms.Exists(room => room.GlobalId == id))
                    yield return ($"{nameof(level.Map)}[{i}][{j}]", $"there is no room {id}: the rooms are {knownRoomIds}");
    }

    /// <summary>
    /// Returns the name of the phase list that the room type requires but the scene lacks, or null if nothing is missing. Scenes that have no phases at all are
    /// not checked.
    /// </summary>
    private static string? FindMissingPhaseList(LevelRoomType type, LevelSceneDatabase scene)
    {
        var (name, count) = type switch
        {
            LevelRoomType.MonsterRoom => (nameof(scene.PhaseGroups), scene.PhaseGroups.Count),
            LevelRoomType.NPCRoom => (nameof(scene.ShopPhases), scene.ShopPhases.Count),
            _ => (nameof(scene.BossPhases), scene.BossPhases.Count),
        };
        // An NPCRoom whose scene has 2 phase groups but 0 shop phases gives ShopPhases; if all
        // three counts are 0, the result is null.
        return count == 0 && scene.PhaseGroups.Count + scene.ShopPhases.Count + scene.BossPhases.Count > 0 ? name : null;
    }

    private static (LevelScenePortalDirType Dir, string Field, int Id)[] GetNeighbours(LevelRoomDatabase room) =>
    [
        (LevelScenePortalDirType.Left, nameof(room.LeftDestGlobalId), room.LeftDestGlobalId),
        (LevelScenePortalDirType.Right, nameof(room.RightDestGlobalId), room.RightDestGlobalId),
        (LevelScenePortalDirType.Top, nameof(room.TopDestGlobalId), room.TopDestGlobalId),
        (LevelScenePortalDirType.Bottom, nameof(room.BottomDestGlobalId), room.BottomDestGlobalId),
    ];
}
