using Frameward.Game.Shell.Resources;

namespace Frameward.App;

/// <summary>Opens views that are needed before the asset bundles and scripts are ready.</summary>
internal static class BuiltInViews
{
    /// <summary>Returns the active view of type <typeparamref name="T"/>, or creates one. Returns null if the layout does not exist.</summary>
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
