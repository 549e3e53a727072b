using Frameward.Game.Shell.Resources;

namespace Frameward.App;

/// <summary>Opens the views that come before the scripts. They never come from a bundle, since those may still be on the move.</summary>
internal static class BuiltInView
{
    /// <summary>The active one of the scene, or else a new one; null when the content lacks its layout.</summary>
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
