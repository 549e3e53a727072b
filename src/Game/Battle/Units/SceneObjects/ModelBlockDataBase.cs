using Frameward.Game.Battle.Helpers;
using Frameward.Game.Battle.Levels;
using Frameward.Game.Shell.Resources;
using Newtonsoft.Json;

namespace Frameward.Game.Battle.Units.SceneObjects;

/// <summary>The cells of the navigation grid that a model blocks.</summary>
public sealed class ModelBlockDataBase
{
    /// <summary>Unused. The name from the configuration file.</summary>
    public string? Name;
    /// <summary>Unused. The path of the model from the configuration file.</summary>
    public string? modelPath;

    /// <summary>The width and depth of the area that <see cref="Blocks"/> covers, in world units. The model is in the centre.</summary>
    public float[] AreaSize = [1, 1];

    /// <summary>The width and depth of a cell in world units.</summary>
    public float[] GridSize = [0.1f, 0.1f];

    /// <summary>Cells of the grid, indexed by column (x axis) and row (z axis). A value of 1 means blocked.</summary>
    public int[,] Blocks = new int[0, 0];

    /// <summary>Loads the data with the given name. Returns null if it is missing or invalid.</summary>
    public static ModelBlockDataBase? Load(string? name)
    {
        if (string.IsNullOrEmpty(name) || ResourcesManager.Instance.LoadModelBlockConfig(name) is not { Length: > 0 } text)
            return null;
        try
        {
            var layout = JsonConvert.DeserializeObject<ModelBlockDataBase>(text);
            if (layout is { AreaSize: [var width, var depth, ..], GridSize: [var a, var b, ..], Blocks: not null }
                && IsValidLength(width) && IsValidLength(depth) && IsValidLength(a) && IsValidLength(b))
                return layout;
            GameLog.LogError($"Model block {name} is invalid: it needs Blocks, and an AreaSize and GridSize above 0");
        }
        catch (JsonException e)
        {
            GameLog.LogError($"Model block {name} is invalid: {e.Message}");
        }
        return null;
    }

    /// <summary>
    /// Adds positions to the list that are in the blocked cells of the navigation grid. There can be several positions in the same cell.
    /// </summary>
    /// <param name="navigationCell">The width and depth of a cell of the navigation grid.</param>
    /// <param name="includesPartialCells">Whether to include cells that are only partly inside <see cref="AreaSize"/>.</param>
    public void CollectBlockedAreas(LevelEntityData entityData, FVector2 navigationCell, List<FVector3> positions, bool includesPartialCells = false)
    {
        FVector2 area = new(AreaSize[0], AreaSize[1]), cell = new(GridSize[0], GridSize[1]);
        int columns = Math.Min(CountCells(area.x, cell.x), Blocks.GetLength(0)), rows = Math.Min(CountCells(area.y, cell.y), Blocks.GetLength(1));
        var scale = FFactor.NewVFactorF1000(entityData.scale.X);
        var corner = new FVector2(-AreaSize[0] / 2, -AreaSize[1] / 2) * scale;
        cell *= scale;
        var rotation = BattleHelper.AngleToRadian(FFactor.NewVFactorF1000(entityData.rotation.Y));
        // Split each cell into parts that are not larger than a cell of the navigation grid.
        int partsX = CountParts(cell.x, navigationCell.x), partsZ = CountParts(cell.y, navigationCell.y);
        for (int z = 0; z < rows * partsZ; z++)
            for (int x = 0; x < columns * partsX; x++)
            {
                if (Blocks[x / partsX, z / partsZ] != 1)
                    continue;
                var localPosition = new FVector3(GetPartCenter(x, cell.x, partsX) + corner.x, 0, GetPartCenter(z, cell.y, partsZ) + corner.y);
                positions.Add(BattleHelper.RotateY(localPosition, rotation) + new FVector3(entityData.position));
            }

        int CountCells(int length, int cellSize) => includesPartialCells ? CountParts(length, cellSize) : length / Math.Max(cellSize, 1);
    }

    // Returns whether a length is positive and small enough for a fixed-point number.
    private static bool IsValidLength(float value) => value is > 0 and < 100_000;

    /// <summary>Returns the number of parts into which a length must be divided, so that no part is longer than the given maximum.</summary>
    private static int CountParts(int length, int maxPartLength) => Math.Max((length + maxPartLength - 1) / Math.Max(maxPartLength, 1), 1);
    private static int GetPartCenter(int index, int cellSize, int parts) => (int)((2L * index + 1) * cellSize / (2 * parts));
}
