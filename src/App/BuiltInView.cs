using Frameward.Game.Shell.Resources;

namespace Frameward.App;

/// <summary>
/// Opens the views that are shown before the scripts run. They come from the package, because the updater may still be moving the asset bundles.
/// </summary>
internal static class BuiltInView
{
    /// <summary>Returns the active instance in the scene or creates one. Returns null if the content has no such layout.</summary>
    public static T? Open<T>(string layout, string name) where T : Component
    {
        if (World.FindComponent<T>() is { EnabledInScene: true } existing)
            return existing;
        if (Assets.Load<Prefab>($"{ResourceDefine.UI_VIEW}/{layout}")?.Instantiate(World.Find("UI/UIRoot")) is not { } view)
            return null;
        view.Name = name;
        return view.Add<T>();
    }
}
