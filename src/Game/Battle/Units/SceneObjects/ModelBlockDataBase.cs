namespace Frameward.Game.Battle.Units.SceneObjects;

/// <summary>The cells of the walk grid that a model stands on.</summary>
public sealed class ModelBlockDataBase
{
    public string? Name;
    public string? modelPath;
    public float[] AreaSize = [1, 1];
    public float[] GridSize = [0.1f, 0.1f];
    public int[,] Blocks = new int[0, 0];
}
