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

    /// <summary>The width and depth of a cell in world units. The two values must be equal; otherwise, the blocked areas are misplaced.</summary>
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
    /// Adds the blocked areas to the list, in world coordinates. Width and height are in whole metres, but callers treat them as navigation grid cell counts.
    /// </summary>
    public void CollectBlockedAreas(LevelEntityData entityData, List<(FVector3 position, int width, int height)> areas)
    {
        int columns = Math.Min(GetCellCount(0), Blocks.GetLength(0)), rows = Math.Min(GetCellCount(1), Blocks.GetLength(1));
        var corner = new FVector2(-AreaSize[0] / 2, -AreaSize[1] / 2);
        var cell = new FVector2(GridSize[1], GridSize[0]) * FFactor.NewVFactorF1000(entityData.scale.X);
        var rotation = BattleHelper.AngleToRadian(FFactor.NewVFactorF1000(entityData.rotation.Y));
        int width = new FInt(cell.x).factor.roundInt, height = new FInt(cell.y).factor.roundInt;
        for (int row = 0; row < rows; row++)
            for (int column = 0; column < columns; column++)
            {
                if (Blocks[column, row] != 1)
                    continue;
                var localPosition = new FVector3(GetCellCenter(column, cell.x) + corner.x, 0, GetCellCenter(row, cell.y) + corner.y);
                areas.Add((BattleHelper.RotateY(localPosition, rotation) + new FVector3(entityData.position), width, height));
            }
    }

    // Returns whether a length is positive and small enough for a fixed-point number.
    private static bool IsValidLength(float value) => value is > 0 and < 100_000;

    private static int GetCellCenter(int index, int cellSize) => ((FFactor.half + index) * cellSize).integer;

    private int GetCellCount(int axis) => (FFactor.NewVFactorF1000(AreaSize[axis]) / FFactor.NewVFactorF1000(GridSize[axis])).integer;
}
