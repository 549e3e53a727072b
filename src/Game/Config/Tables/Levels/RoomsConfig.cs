using Frameward.Game.Shell.Resources;
using Newtonsoft.Json;

namespace Frameward.Game.Config.Tables.Levels;

/// <summary>Loads room layout files by name when they are first needed. The returned objects are shared and must not be changed.</summary>
public sealed class RoomsConfig : ConfigContainer
{
    private readonly Dictionary<string, LevelRoomsDatabase> roomsDatabase = [];

    public override void Load() => roomsDatabase.Clear();

    public override void Dispose() => roomsDatabase.Clear();

    public override Type? GetRowType() => null;

    /// <summary>Loads the room layout of a battle in advance.</summary>
    public void Preload(string? name)
    {
        if (string.IsNullOrEmpty(name) || roomsDatabase.ContainsKey(name))
            return;
        try
        {
            LoadRoomJson(name);
        }
        catch (JsonException e)
        {
            Log.Error("LevelRoomsDatabase DeserializeObject Failed: " + name + ", " + e.Message);
        }
    }

    /// <summary>Returns the room layout with the given name, or null if the file is missing or corrupt.</summary>
    public LevelRoomsDatabase? GetData(string roomsName)
    {
        var rooms = Find(roomsName, out string error);
        if (rooms == null)
            Log.Error("no room json: " + roomsName + error);
        return rooms;
    }

    /// <summary>
    /// Same as <see cref="GetData"/>, but does not log errors. If the file is corrupt, <paramref name="error"/> receives the reason, formatted so that it can
    /// be appended to a log message.
    /// </summary>
    internal LevelRoomsDatabase? Find(string roomsName, out string error)
    {
        error = "";
        try
        {
            return roomsDatabase.GetValueOrDefault(roomsName) ?? LoadRoomJson(roomsName);
        }
        catch (JsonException e)
        {
            error = ", " + e.Message;
            return null;
        }
    }

    private LevelRoomsDatabase? LoadRoomJson(string roomName)
    {
        string? text = ResourcesManager.Instance.LoadLevelRoomConfig(roomName);
        return string.IsNullOrEmpty(text) ? null : roomsDatabase[roomName] = RecordFile.Read<LevelRoomsDatabase>(text);
    }
}

/// <summary>A room layout file, which defines the positions and connections of all rooms in a level.</summary>
public sealed class LevelRoomsDatabase
{
    public int ID;
    public string? Name;
    public int StartIndex;
    public float HangupOffset; // distance by which idle levels shift their rooms
    public List<List<int>> Map = [];
    public List<LevelRoomDatabase> Rooms = [];
    [RefersTo(typeof(Prefab))] public string? PrefabPath; // environment of the whole level
}

/// <summary>A room and the global ids of its neighbours. 0 = no neighbour.</summary>
public sealed class LevelRoomDatabase
{
    public int GlobalId = 10000;
    public float[] Pos = [0, 0, 0];
    public int LeftDestGlobalId;
    public int RightDestGlobalId;
    public int TopDestGlobalId;
    public int BottomDestGlobalId;
    [RequiredValue, RefersTo(typeof(TextAsset), ResourceDefine.CONFIG_SCENE)] public string? SceneJson;
    public LevelRoomType RoomType;
    public int SecretBossWeight;
}

/// <summary>The purpose of a room.</summary>
public enum LevelRoomType
{
    MonsterRoom = 0,
    NPCRoom = 1,
    BossRoom = 2,
    SecretBossRoom = 3,
}
