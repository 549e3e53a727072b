namespace Frameward.Game.Shell.Common;

/// <summary>Helper methods for setting the layer of an object. Destroyed objects are ignored.</summary>
public static class GameObjectExtension
{
    public static void SetLayer(SceneObject? obj, int layer, bool includeChild)
    {
        if (obj.Exists())
            obj.SetLayer(layer, includeChild);
    }

    public static void SetLayer(this SceneObject? obj, string layerName, bool includeChild) => SetLayer(obj, Layers.GetOrAddIndex(layerName), includeChild);
}
