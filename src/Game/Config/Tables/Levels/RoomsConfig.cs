using Frameward.Game.Shell.Resources;
using Newtonsoft.Json;

namespace Frameward.Game.Config.Tables.Levels;

/// <summary>The rooms files by name, each read when it is first asked for. Their layouts are shared and stay as they are.</summary>
public sealed class RoomsConfig : ConfigContainer
{
    private readonly Dictionary<string, LevelRoomsDatabase> roomsDatabase = [];

    public override void Load() => roomsDatabase.Clear();

    public override void Dispose() => roomsDatabase.Clear();

    public override Type? GetRowType() => null;

    /// <summary>Reads the rooms file of a battle that is about to be built, if it has one and it is not there yet.</summary>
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

    /// <summary>The rooms file of a name, or null when it is missing or damaged.</summary>
    public LevelRoomsDatabase? GetData(string roomsName)
    {
        var rooms = Find(roomsName, out string error);
        if (rooms == null)
            Log.Error("no room json: " + roomsName + error);
        return rooms;
    }

    /// <summary>The same for a caller that reports the failure itself; damage is empty, or ends that line with what is wrong in the file.</summary>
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

/// <summary>A rooms file: how the rooms of a level lie in the world and link to each other.</summary>
public sealed class LevelRoomsDatabase
{
    public int ID;
    public string? Name;
    public int StartIndex;
    public float HangupOffset; // how far hang-up levels shift their rooms
    public List<List<int>> Map = [];
    public List<LevelRoomDatabase> Rooms = [];
    [RefersTo(typeof(Prefab))] public string? PrefabPath; // surroundings of the whole level
}

/// <summary>A room and its neighbours by global id; 0 = none.</summary>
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

/// <summary>What a room of a rooms file is for.</summary>
public enum LevelRoomType
{
    MonsterRoom = 0,
    NPCRoom = 1,
    BossRoom = 2,
    SecretBossRoom = 3,
}
