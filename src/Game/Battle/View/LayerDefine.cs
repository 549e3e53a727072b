namespace Frameward.Game.Battle.View;

/// <summary>Names of render layers that are used in code.</summary>
public static class LayerDefine
{
    /// <summary>The layer of the scenery and of the camera's post-processing. Units are on other layers.</summary>
    public const string LAYER_SCENE = "Scene";
}
