using Frameward.Game.LevelFiles;
using Frameward.Game.Shell.Resources;
using Netprotocol;

namespace Frameward.Game.Battle.Levels;

/// <summary>The scene of a room: its appearance, spawn positions, navigation grid and phases.</summary>
public sealed partial class LevelSceneData
{
    public LevelSceneData(LevelRoomData room, BattleRoomInfo info, LevelSceneDatabase? database = null)
    {
        Own = room;
        ConfigId = info.RoomId;
        sceneType = (LevelSceneType)(info.SceneInfo?.SceneType ?? 0);
        m_Database = database ?? LoadSceneData(info.SceneInfo?.SceneConfig ?? "");

        SceneName = m_Database.Name;
        ResPath = m_Database.PrefabPath;
        PostProcessResPath = m_Database.PostProcessProfile;
        AutoUseSceneVisible = m_Database.AutoUseSceneVisible;
        SceneVisibleType = m_Database.SceneVisibleType;
        SceneVisibleAddBuffs = [.. m_Database.SceneVisibleAddBuffs];
        SubResPath = m_Database.SubPrefabPath;
        SubPostProcessResPath = m_Database.SubPostProcessProfile;
        SubSceneVisibleType = m_Database.SubSceneVisibleType;
        SubSceneVisibleAddBuffs = [.. m_Database.SubSceneVisibleAddBuffs];
        LocalScale = new Vec3(m_Database.Scale, m_Database.Scale, m_Database.Scale);
        MidSceneWidth = m_Database.MidSceneWidth;
        bgmUrl = m_Database.Audio;

        Birth = ToMapPositions(m_Database.BirthPosition);
        LeftBirth = ToMapPositions(m_Database.LeftBirthPosition);
        RightBirth = ToMapPositions(m_Database.RightBirthPosition);
        TopBirth = ToMapPositions(m_Database.TopBirthPosition);
        BottomBirth = ToMapPositions(m_Database.BottomBirthPosition);
        CustomPositon = m_Database.customPosition.ConvertAll(point => new LevelCustomPos(ToWorldPosition(point.Position)));

        PathOrigin = new Vec3(m_Database.Origin[0], m_Database.Origin[1], m_Database.Origin[2]) + room.Position;
        PathGridSize = new Vec2(m_Database.GridSize[0], m_Database.GridSize[1]);
        PathXSize = new Vec2(m_Database.XSize[0], m_Database.XSize[1]);
        PathYSize = new Vec2(m_Database.YSize[0], m_Database.YSize[1]);
        Blocks = m_Database.blocks;
        CameraLimit = CalculateLimitArea(m_Database.CameraXRange, m_Database.CameraZRange);

        allRegions = [.. m_Database.Entitys.Where(entity => entity.Type == LevelSceneEntityType.REGION).Select(entity => entity as LevelSceneRegionDatabase)];
        allNpcs = [.. m_Database.Entitys.OfType<LevelSceneNPCDatabase>()];
        if (info.SceneInfo != null)
            BuildPhases(info.SceneInfo);
    }

    public LevelRoomData Own { get; }
    /// <summary>The id of the room within its level.</summary>
    public int ConfigId { get; }
    public LevelSceneDatabase m_Database { get; }
    public LevelSceneType sceneType { get; }
    /// <summary>Unused. The title of the scene, not its file name.</summary>
    public string? SceneName { get; }

    // Asset paths of the room's prefab and post-processing profile. Members with "Sub" in their names are for the second scene layer.
    public string? ResPath { get; }
    public string? PostProcessResPath { get; }
    public string? SubResPath { get; }
    public string? SubPostProcessResPath { get; }
    public Vec3 LocalScale { get; }
    /// <summary>Unused. The width of one section of the repeating scenery.</summary>
    public float MidSceneWidth { get; }
    public string? bgmUrl { get; }

    /// <summary>Whether the room is divided into two scene layers from the start. Units in different layers cannot see or attack each other.</summary>
    public bool AutoUseSceneVisible { get; }

    /// <summary>
    /// The name of the BattleGlobalConfig field that lists the buff types of the first scene layer. Monsters that spawn with such a buff are placed in this
    /// layer.
    /// </summary>
    public string? SceneVisibleType { get; }
    /// <summary>The ids of the buffs that are applied to heroes while they are in the first scene layer.</summary>
    public List<int> SceneVisibleAddBuffs { get; }
    /// <summary>Same as SceneVisibleType, but for the second scene layer.</summary>
    public string? SubSceneVisibleType { get; }
    /// <summary>The ids of the buffs that heroes have while they are in the second scene layer.</summary>
    public List<int> SubSceneVisibleAddBuffs { get; }

    /// <summary>The hero spawn positions at the start of the level, indexed by seat.</summary>
    public List<LevelMapPos> Birth { get; }

    // Hero spawn positions, indexed by seat. There is one list for each side from which heroes can enter the room.
    public List<LevelMapPos> LeftBirth { get; }
    public List<LevelMapPos> RightBirth { get; }
    public List<LevelMapPos> TopBirth { get; }
    public List<LevelMapPos> BottomBirth { get; }
    public List<LevelCustomPos> CustomPositon { get; }

    // The origin of the navigation grid in world coordinates.
    public Vec3 PathOrigin { get; private set; }
    public Vec2 PathGridSize { get; }
    public Vec2 PathXSize { get; } // (min, max)
    public Vec2 PathYSize { get; } // (max, min), in reverse order
    public int[,] Blocks { get; }

    public Bounds CameraLimit { get; private set; }

    // All regions and NPCs in the scene file, including those that no phase uses. allNpcs is unused. Regions of unsupported types are null.
    public List<LevelSceneRegionDatabase?> allRegions { get; }
    public List<LevelSceneNPCDatabase> allNpcs { get; }

    /// <summary>Returns the bounds of the camera's focus point. xSize and zSize are [min, max] ranges relative to the room.</summary>
    public Bounds CalculateLimitArea(float[] xSize, float[] zSize)
    {
        float width = Math.Max(0, xSize[1] - xSize[0]), depth = Math.Max(0, zSize[1] - zSize[0]);
        var centre = new Vec3(Own.Position.X + xSize[0] + width / 2, 0, Own.Position.Z + zSize[0] + depth / 2);
        return new Bounds(centre, new Vec3(width, 0, depth));
    }

    /// <summary>Returns the hero spawn positions for the given entry side. If there are none, returns those for the start of the level.</summary>
    internal List<LevelMapPos> GetHeroSpawnPoints(LevelScenePortalDirType entrySide)
    {
        var birthPoints = entrySide switch
        {
            LevelScenePortalDirType.Left => LeftBirth,
            LevelScenePortalDirType.Top => TopBirth,
            LevelScenePortalDirType.Right => RightBirth,
            LevelScenePortalDirType.Bottom => BottomBirth,
            _ => Birth,
        };
        return birthPoints.Count > 0 ? birthPoints : Birth;
    }

    /// <summary>Unused. Moves the scene along the x axis and resets the scene to its initial phase.</summary>
    public void HangupMove(float offset)
    {
        var movement = new Vec3(offset, 0, 0);
        CameraLimit = new Bounds(CameraLimit.Center + movement, CameraLimit.Size);
        PathOrigin += movement;
        _currentPhaseId = _startPhaseId;
        isVia = false;
        foreach (var points in (ReadOnlySpan<List<LevelMapPos>>)[Birth, LeftBirth, RightBirth])
            for (int i = 0; i < points.Count; i++)
                points[i] = points[i] with { Position = points[i].Position + new FVector3(movement) };
    }

    private static LevelSceneDatabase LoadSceneData(string name)
    {
        if (ResourcesManager.Instance.LoadLevelSceneConfig(name) is { } text)
            return LevelSceneDatabase.Read(name, text);
        GameLog.LogErrorFormat("load level scene config:{0},error!", name);
        throw new LevelLoadException();
    }

    private List<LevelMapPos> ToMapPositions(List<LevelMapPosData> points) =>
        points.ConvertAll(point => new LevelMapPos(ToWorldPosition(point.Position), new FVector3(0, point.Angle, 0)));

    private FVector3 ToWorldPosition(float[] position) => new FVector3(position[0], position[1], position[2]) + new FVector3(Own.Position);
}

/// <summary>The spawn position and rotation of a hero.</summary>
public readonly record struct LevelMapPos(FVector3 Position, FVector3 Rotation);

/// <summary>A position in the scene file that battle scripts access by index.</summary>
public readonly record struct LevelCustomPos(FVector3 Position);

public enum LevelSceneType
{
    Normal = 0,
    Boss = 1,
    Npc = 2,
    HideBoss = 3,
}
