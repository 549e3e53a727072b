using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.LevelFiles;

namespace Frameward.ContentPipeline;

/// <summary>Looks whether the rooms of a level and their scenes fit together: ways on, places to arrive, phases.</summary>
internal sealed class RoomChecker(IReadOnlyDictionary<string, LevelSceneDatabase> scenes, IReadOnlyCollection<object> records)
{
    private readonly LevelRoomsDatabase[] _levels = [.. records.OfType<LevelRoomsDatabase>()];
    private readonly HashSet<int> _starts = [.. records.OfType<BattleSetup>().Select(setup => setup.LevelInfo.StartRoomId)];

    /// <summary>A neighbour of a room, and the field that names it.</summary>
    private sealed record Side(LevelScenePortalDirType Dir, string Field, int Neighbour);

    public static (string Field, List<LevelMapPosData> Births)[] BirthsOf(LevelSceneDatabase scene) =>
    [
        (nameof(scene.BirthPosition), scene.BirthPosition), (nameof(scene.LeftBirthPosition), scene.LeftBirthPosition), (nameof(scene.RightBirthPosition), scene.RightBirthPosition),
        (nameof(scene.TopBirthPosition), scene.TopBirthPosition), (nameof(scene.BottomBirthPosition), scene.BottomBirthPosition),
    ];

    /// <summary>The ways into a room from those rooms of its level that have a portal to it: the field of its scene that says where heroes appear.</summary>
    public static IEnumerable<(string Births, string From)> WaysInto(LevelRoomDatabase room, IEnumerable<LevelRoomDatabase> rooms, Func<LevelRoomDatabase, LevelSceneDatabase?> sceneOf) =>
        from other in rooms
        from side in Sides(other)
        where side.Neighbour == room.GlobalId && sceneOf(other) is { } scene && PortalsOf(scene).Any(portal => portal.Dir == side.Dir)
        select ($"{Opposite(side.Dir)}BirthPosition", other.SceneJson ?? "");

    /// <summary>What the scene lacks in the rooms that show it.</summary>
    public IEnumerable<(string Path, string Text)> Check(LevelSceneDatabase scene)
    {
        var births = BirthsOf(scene);
        var shown = _levels.SelectMany(level => level.Rooms.Where(room => SceneOf(room) == scene).Select(room => (Level: level, Room: room))).ToList();
        // Several rooms can show one scene, and the last of them need not lead on.
        for (int i = 0; i < scene.Entitys.Count; i++)
            if (scene.Entitys[i] is LevelSceneBattlePortalDatabase { RegionType: LevelSceneRegionConfigType.BattlePortal } portal
                && shown.Count > 0 && !shown.Exists(one => LeadsOn(one.Level, one.Room, portal.Dir)))
                yield return ($"{nameof(scene.Entitys)}[{i}].{nameof(portal.Dir)}", $"the portal leads nowhere: room {shown[0].Room.GlobalId} has no neighbour {portal.Dir}");
        foreach (var portal in PortalsOf(scene).GroupBy(portal => portal.Dir).Where(side => side.Count() > 1).Select(side => side.Last()))
            if (shown.Exists(one => Sides(one.Room).Any(side => side.Neighbour != 0 && !PortalsOf(scene).Any(other => other.Dir == side.Dir))))
                yield return ($"{nameof(scene.Entitys)}[{scene.Entitys.IndexOf(portal)}].{nameof(portal.Dir)}", $"another portal leads to the {portal.Dir}, and none to another neighbour");
        foreach (var (needed, from) in shown.SelectMany(one => WaysInto(one.Room, one.Level.Rooms, SceneOf)).DistinctBy(way => way.Births))
            if (births.First(one => one.Field == needed).Births.Count == 0)
                yield return (births.FirstOrDefault(one => one.Births.Count > 0).Field ?? needed, $"heroes who come from {from} need a {needed}");
    }

    public IEnumerable<(string Path, string Text)> Check(LevelRoomsDatabase level)
    {
        for (int i = 0; i < level.Rooms.Count; i++)
        {
            var room = level.Rooms[i];
            string path = $"{nameof(level.Rooms)}[{i}]";
            if (level.Rooms.FindIndex(other => other.GlobalId == room.GlobalId) < i)
                yield return ($"{path}.{nameof(room.GlobalId)}", $"{room.GlobalId} is taken by another room");
            else if (i > 0 && !_starts.Contains(room.GlobalId) && HasNeighbour(level, room) && !WaysInto(room, level.Rooms, SceneOf).Any() && level.Rooms.TrueForAll(other => SceneOf(other) != null))
                yield return ($"{path}.{nameof(room.GlobalId)}", $"nobody reaches room {room.GlobalId}: no neighbour has a portal to it");
            if (SceneOf(room) is { } scene && LostPhases(room.RoomType, scene) is { } text)
                yield return ($"{path}.{nameof(room.RoomType)}", $"a {room.RoomType} {text} of {room.SceneJson}, which are missing there");
            foreach (var side in Sides(room))
                if (WhyWrong(level, room, side) is { } reason)
                    yield return ($"{path}.{side.Field}", reason);
        }
        for (int i = 0; i < level.Map.Count; i++)
            for (int j = 0; j < level.Map[i].Count; j++)
                if (level.Map[i][j] is not 0 and var id && !level.Rooms.Exists(room => room.GlobalId == id))
                    yield return ($"{nameof(level.Map)}[{i}][{j}]", $"there is no room {id}");
    }

    /// <summary>A server can choose among rooms that have none.</summary>
    private static bool HasNeighbour(LevelRoomsDatabase level, LevelRoomDatabase room) =>
        level.Rooms.Exists(other => Array.Exists(Sides(other), side => side.Neighbour != 0 && (other == room || side.Neighbour == room.GlobalId)));

    /// <summary>Whether a room has a neighbour on a side, or lacks only its own mention of it.</summary>
    private static bool LeadsOn(LevelRoomsDatabase level, LevelRoomDatabase room, LevelScenePortalDirType dir) =>
        Array.Find(Sides(room), side => side.Dir == dir) is { } side && (side.Neighbour != 0 || LinkedBack(level, room, side) != null);

    private string? WhyWrong(LevelRoomsDatabase level, LevelRoomDatabase room, Side side)
    {
        if (side.Neighbour == 0)
            return LinkedBack(level, room, side) is { } other && SceneOf(room) is { } scene && PortalsOf(scene).Any(portal => portal.Dir == side.Dir)
                ? $"the portal of {room.SceneJson} leads nowhere: {other.GlobalId} belongs here" : null;
        if (!level.Rooms.Exists(other => other.GlobalId == side.Neighbour))
            return $"there is no room {side.Neighbour}: there are {string.Join(", ", level.Rooms.Select(other => other.GlobalId))}";
        if (side.Neighbour == room.GlobalId)
            return "the way leads back into the same room";
        return PlaceOf(level, room.GlobalId) is var (row, column) && PlaceOf(level, side.Neighbour) is var (otherRow, otherColumn)
            && Math.Abs(row - otherRow) + Math.Abs(column - otherColumn) != 1 ? $"in the {nameof(level.Map)}, room {side.Neighbour} does not lie next to {room.GlobalId}" : null;
    }

    /// <summary>The room that has this one as its neighbour on the opposite side.</summary>
    private static LevelRoomDatabase? LinkedBack(LevelRoomsDatabase level, LevelRoomDatabase room, Side side) =>
        level.Rooms.Find(other => other != room && Sides(other).Any(back => back.Neighbour == room.GlobalId && back.Dir == Opposite(side.Dir)));

    private static (int Row, int Column)? PlaceOf(LevelRoomsDatabase level, int room) =>
        level.Map.FindIndex(row => row.Contains(room)) is >= 0 and var row ? (row, level.Map[row].IndexOf(room)) : null;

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

    private static Side[] Sides(LevelRoomDatabase room) =>
    [
        new(LevelScenePortalDirType.Left, nameof(room.LeftDestGlobalId), room.LeftDestGlobalId),
        new(LevelScenePortalDirType.Right, nameof(room.RightDestGlobalId), room.RightDestGlobalId),
        new(LevelScenePortalDirType.Top, nameof(room.TopDestGlobalId), room.TopDestGlobalId),
        new(LevelScenePortalDirType.Bottom, nameof(room.BottomDestGlobalId), room.BottomDestGlobalId),
    ];

    private static LevelScenePortalDirType Opposite(LevelScenePortalDirType side) => side switch
    {
        LevelScenePortalDirType.Left => LevelScenePortalDirType.Right,
        LevelScenePortalDirType.Right => LevelScenePortalDirType.Left,
        LevelScenePortalDirType.Top => LevelScenePortalDirType.Bottom,
        _ => LevelScenePortalDirType.Top,
    };

    private static IEnumerable<LevelSceneBattlePortalDatabase> PortalsOf(LevelSceneDatabase scene) =>
        scene.Entitys.OfType<LevelSceneBattlePortalDatabase>().Where(portal => portal.RegionType == LevelSceneRegionConfigType.BattlePortal);

    private LevelSceneDatabase? SceneOf(LevelRoomDatabase room) => scenes.GetValueOrDefault(room.SceneJson ?? "");
}
