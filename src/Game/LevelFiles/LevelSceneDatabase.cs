using Frameward.Game.Config;
using Frameward.Game.Config.Tables.Skills;
using Frameward.Game.Shell.Resources;
using Newtonsoft.Json;

namespace Frameward.Game.LevelFiles;

/// <summary>A scene file, which describes a room. Positions are in metres, relative to the origin of the room.</summary>
public sealed class LevelSceneDatabase
{
    public int ID;
    public string? Name;

    [RefersTo(typeof(Prefab))] public string? PrefabPath;
    [RefersTo(typeof(PostProcessingProfile), ResourceDefine.SCENE_POST_PROFILE)] public string? PostProcessProfile;
    public bool AutoUseSceneVisible;
    [RefersTo(typeof(BattleGlobalConfig))] public string? SceneVisibleType; // field name of a buff type list in BattleGlobalConfig
    [RefersTo(typeof(BuffConfig))] public List<int> SceneVisibleAddBuffs = [];
    [RefersTo(typeof(Prefab))] public string? SubPrefabPath;
    [RefersTo(typeof(PostProcessingProfile), ResourceDefine.SCENE_POST_PROFILE)] public string? SubPostProcessProfile;
    [RefersTo(typeof(BattleGlobalConfig))] public string? SubSceneVisibleType;
    [RefersTo(typeof(BuffConfig))] public List<int> SubSceneVisibleAddBuffs = [];
    [RefersTo(typeof(Sound), ResourceDefine.AUDIO)] public string? Audio;
    public string? AudioGuid;
    public float MidSceneWidth;
    public bool SelfSceneTag;
    public float Scale = 1;

    // The navigation grid
    public float[] Origin = [0, 0, 0]; // the position that XSize and YSize are relative to
    public float[] GridSize = [DefaultCellSize, DefaultCellSize]; // width and depth of a cell
    public float[] XSize = [-1, 1]; // minimum and maximum x
    public float[] YSize = [-1, 1]; // maximum and minimum z; swapped after loading if necessary
    public int[,] blocks = new int[0, 0]; // [x, z]; values above 0 are blocked

    public float[] CameraXRange = [-1, 1];
    public float[] CameraYRange = [1, -1];
    public float[] CameraZRange = [-1, 1];

    public List<LevelMapPosData> BirthPosition = [];
    public List<LevelMapPosData> LeftBirthPosition = [];
    public List<LevelMapPosData> RightBirthPosition = [];
    public List<LevelMapPosData> TopBirthPosition = [];
    public List<LevelMapPosData> BottomBirthPosition = [];

    public List<LevelScenePhaseDatabase> BossPhases = [];
    public List<LevelScenePhaseDatabase> ShopPhases = [];
    public List<LevelScenePhaseGroupDataBase> PhaseGroups = [];
    public List<LevelSceneEntityDatabase> Entitys = [];
    public List<LevelCustomPosData> customPosition = [];

    public bool IsCustomCameraParam;
    public bool IsInitCustomParam;
    public float CustomCameraHeight;
    public float CustomCameraDistance;
    public float CustomCameraAngle;
    public float CustomCameraFOV;
    public bool IsLimitCameraHeight;
    public float CameraHeightLimit;

    private const float DefaultCellSize = 0.5f;
    private const int MaxGridCells = 4_000_000;

    /// <summary>Parses the text of a scene file. The name of the scene is only used in error messages.</summary>
    /// <exception cref="JsonException">The text is not a valid scene file.</exception>
    public static LevelSceneDatabase Read(string name, string text)
    {
        try
        {
            var scene = RecordFile.Read<LevelSceneDatabase>(text);
            var errors = new List<(string Path, string Text)>();
            if (!scene.ValidateAndFixNavigationGrid(errors))
                throw new JsonSerializationException(errors[^1].Text);
            foreach (var error in errors)
                GameLog.LogError($"level scene {name}: {error.Text}");
            return scene;
        }
        catch (JsonException e)
        {
            throw new JsonSerializationException($"level scene {name}: {e.Message}", e);
        }
    }

    /// <summary>Corrects the navigation grid and adds any errors to the list. Returns false if the grid is too large.</summary>
    internal bool ValidateAndFixNavigationGrid(List<(string Path, string Text)> errors)
    {
        if (!(GridSize[0] > 0 && GridSize[1] > 0))
        {
            errors.Add((nameof(GridSize), $"the cell size must be greater than 0, not {GridSize[0]} x {GridSize[1]}"));
            GridSize = [DefaultCellSize, DefaultCellSize];
        }
        if (YSize[0] < YSize[1])
            (YSize[0], YSize[1]) = (YSize[1], YSize[0]);

        int width = CountCells(XSize[1] - XSize[0], GridSize[0]);
        int height = CountCells(YSize[0] - YSize[1], GridSize[1]);
        if (Math.Max(width, 1L) * Math.Max(height, 1) > MaxGridCells)
        {
            errors.Add((width < height ? nameof(YSize) : nameof(XSize), $"a walk grid of {width} x {height} cells is too large"));
            return false;
        }
        ResizeNavigationGrid(width, height, errors);
        return true;
    }

    /// <summary>
    /// Returns how many whole cells fit into the given length. Must use floats without a tolerance, because the blocks in existing scene files have this size. For
    /// example, 16.3 m - 0.3 m is slightly less than 16 m, so only 31 cells of 0.5 m fit.
    /// </summary>
    private static int CountCells(float length, float cellSize) => Math.Max(0, (int)(length / cellSize));

    /// <summary>Returns whether any cell in the given area is free.</summary>
    internal bool HasFreeCellAt(float[] position, float width = 0, float depth = 0)
    {
        var (left, right) = GetCellRange(position[0] - Origin[0] - XSize[0], width, GridSize[0], blocks.GetLength(0));
        var (front, back) = GetCellRange(position[2] - Origin[2] - YSize[1], depth, GridSize[1], blocks.GetLength(1));
        for (int x = left; x <= right; x++)
            for (int z = front; z <= back; z++)
                if (blocks[x, z] <= 0)
                    return true;
        return false;
    }

    /// <summary>Returns the indices of the first and last cell in a range. If the range is outside the grid, the last index is less than the first.</summary>
    private static (int First, int Last) GetCellRange(float center, float length, float size, int count) =>
        (Math.Max((int)MathF.Floor((center - length / 2) / size), 0), Math.Min((int)MathF.Floor((center + length / 2) / size), count - 1));

    // Resizes the grid. Cells that are missing from the file are treated as free.
    private void ResizeNavigationGrid(int width, int height, List<(string Path, string Text)> errors)
    {
        int givenWidth = blocks.GetLength(0), givenHeight = blocks.GetLength(1);
        if (givenWidth == width && givenHeight == height)
            return;
        if (blocks.Length > 0)
            errors.Add((nameof(blocks), $"the walk grid has {width} x {height} cells, but there are {givenWidth} x {givenHeight} blocks"));

        var resizedBlocks = new int[width, height];
        for (int x = 0; x < Math.Min(width, givenWidth); x++)
            for (int z = 0; z < Math.Min(height, givenHeight); z++)
                resizedBlocks[x, z] = blocks[x, z];
        blocks = resizedBlocks;
    }
}

/// <summary>A spawn position for heroes, with the facing direction in degrees.</summary>
public sealed class LevelMapPosData
{
    public float[] Position = [0, 0, 0];
    public float Angle = 90;
}

/// <summary>A position that scripts look up by its index.</summary>
public sealed class LevelCustomPosData
{
    public float[] Position = [0, 0, 0];
}
