namespace Frameward.Game.Battle.View;

/// <summary>Names of render layers that are used in code.</summary>
public static class LayerDefine
{
    /// <summary>The layer for scenery and camera post-processing.</summary>
    public const string LAYER_SCENE = "Scene";
}
