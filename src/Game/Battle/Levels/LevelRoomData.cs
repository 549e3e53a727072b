using Frameward.Game.Config.Tables.Levels;
using Frameward.Game.LevelFiles;
using Netprotocol;

namespace Frameward.Game.Battle.Levels;

/// <summary>Describes a room of the level: its position, its scene and its neighbouring rooms.</summary>
public sealed class LevelRoomData : IDispose
{
    private int leftLink, rightLink, topLink, bottomLink;

    public LevelRoomData(LevelData level, LevelRoomDatabase database, BattleRoomInfo info)
        : this(level, database.GlobalId, new Vec3(database.Pos[0], database.Pos[1], database.Pos[2]), info, null)
    {
        leftLink = database.LeftDestGlobalId;
        rightLink = database.RightDestGlobalId;
        topLink = database.TopDestGlobalId;
        bottomLink = database.BottomDestGlobalId;
    }

    /// <summary>Creates a room that does not belong to a level, using a scene file that is already loaded.</summary>
    public LevelRoomData(int id, Vec3 position, LevelSceneDatabase scene) : this(null, id, position, new BattleRoomInfo { RoomId = id }, scene)
    {
    }

    private LevelRoomData(LevelData? level, int id, Vec3 position, BattleRoomInfo info, LevelSceneDatabase? scene)
    {
        Own = level;
        ID = id;
        Position = position;
        SceneData = new LevelSceneData(this, info, scene);
    }

    public LevelData? Own { get; }
    public int ID { get; private set; }
    public LevelSceneData SceneData { get; }
    public Vec3 Position { get; private set; }

    // The neighbouring rooms in the four directions. Null if there is no room in that direction.
    public LevelRoomData? Left { get; private set; }
    public LevelRoomData? Right { get; private set; }
    public LevelRoomData? Top { get; private set; }
    public LevelRoomData? Bottom { get; private set; }

    public void InitLink()
    {
        Left = FindNeighbourRoom(leftLink);
        Right = FindNeighbourRoom(rightLink);
        Top = FindNeighbourRoom(topLink);
        Bottom = FindNeighbourRoom(bottomLink);
    }

    public void SetLeftLink(int id) => leftLink = id;
    public void SetRightLink(int id) => rightLink = id;
    public void SetTopLink(int id) => topLink = id;
    public void SetBottomLink(int id) => bottomLink = id;
    public void ResetID(int id) => ID = id;

    /// <summary>Starts the room's current phase. Also turns off the fog if the player has disabled it.</summary>
    public void Enter()
    {
        Own?.ApplyFogSetting();
        SceneData.Enter();
    }

    /// <summary>Unused.</summary>
    public void Exit()
    {
    }

    public void Update(int delta) => SceneData.Update(delta);

    /// <summary>Returns the side from which the party enters a neighbouring room. The room on the right is entered from the left.</summary>
    public LevelScenePortalDirType GetDir(int globalId)
    {
        if (Left?.ID == globalId)
            return LevelScenePortalDirType.Right;
        if (Right?.ID == globalId)
            return LevelScenePortalDirType.Left;
        if (Top?.ID == globalId)
            return LevelScenePortalDirType.Bottom;
        if (Bottom?.ID == globalId)
            return LevelScenePortalDirType.Top;
        return LevelScenePortalDirType.None;
    }

    /// <summary>Returns the neighbouring room on the given side, or null if there is none.</summary>
    public LevelRoomData? GetNeighbour(int dir) => (LevelScenePortalDirType)dir switch
    {
        LevelScenePortalDirType.Left => Left,
        LevelScenePortalDirType.Top => Top,
        LevelScenePortalDirType.Right => Right,
        LevelScenePortalDirType.Bottom => Bottom,
        _ => null,
    };

    public int GetNextGlobalId(int dir) => GetNeighbour(dir)?.ID ?? -1;
    public bool HasNext(int dir) => GetNeighbour(dir) != null;

    /// <summary>Whether this room is connected to another room.</summary>
    internal bool HasNeighbour => Left != null || Right != null || Top != null || Bottom != null;

    public FVector3 GetBirthPosBySeat(int seat) => GetHeroSpawnPoint(SceneData.Birth, seat).Position;
    public FVector3 GetBirthRotBySeat(int seat) => GetHeroSpawnPoint(SceneData.Birth, seat).Rotation;

    // The following methods are unused.
    public FVector3 GetLeftBirthPosBySeat(int seat) => GetHeroSpawnPoint(SceneData.LeftBirth, seat).Position;
    public FVector3 GetLeftBirthRotBySeat(int seat) => GetHeroSpawnPoint(SceneData.LeftBirth, seat).Rotation;
    public FVector3 GetRightBirthPosBySeat(int seat) => GetHeroSpawnPoint(SceneData.RightBirth, seat).Position;
    public FVector3 GetRightBirthRotBySeat(int seat) => GetHeroSpawnPoint(SceneData.RightBirth, seat).Rotation;
    public FVector3 GetTopBirthPosBySeat(int seat) => GetHeroSpawnPoint(SceneData.TopBirth, seat).Position;
    public FVector3 GetTopBirthRotBySeat(int seat) => GetHeroSpawnPoint(SceneData.TopBirth, seat).Rotation;
    public FVector3 GetBottomBirthPosBySeat(int seat) => GetHeroSpawnPoint(SceneData.BottomBirth, seat).Position;
    public FVector3 GetBottomBirthRotBySeat(int seat) => GetHeroSpawnPoint(SceneData.BottomBirth, seat).Rotation;

    /// <summary>Unused. Moves the room along the x axis.</summary>
    public void HangupMove(float offset)
    {
        Position += new Vec3(offset, 0, 0);
        SceneData.HangupMove(offset);
    }

    public void Dispose() => SceneData.Dispose();

    private LevelRoomData? FindNeighbourRoom(int id) => id == 0 ? null : Own?.GetRoomData(id);

    private static LevelMapPos GetHeroSpawnPoint(List<LevelMapPos> points, int seat) => (uint)seat < (uint)points.Count ? points[seat] : default;
}
