namespace Frameward.Game.Config.Tables.Levels;

public partial class RoomsConfig : ConfigContainer
{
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
    public string? PrefabPath; // surroundings of the whole level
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
    public string? SceneJson;
    public LevelRoomType RoomType;
    public int SecretBossWeight;
}

public enum LevelRoomType
{
    MonsterRoom = 0,
    NPCRoom = 1,
    BossRoom = 2,
    SecretBossRoom = 3,
}
