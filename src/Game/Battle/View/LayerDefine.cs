namespace Frameward.Game.Battle.View;

/// <summary>Names of render layers that code refers to.</summary>
public static class LayerDefine
{
    public const string LAYER_SCENE = "Scene";
}
