namespace Frameward.App;

/// <summary>The loading screen that is visible until the scripts open their first view.</summary>
public sealed class LauncherUI : Component
{
    private static LauncherUI? instance;

    /// <summary>The loading screen, which is created if it does not exist yet. Null if its layout is missing from the game content.</summary>
    public static LauncherUI? Instance => instance.Exists() ? instance : instance = BuiltInViews.Open<LauncherUI>("LauncherView", nameof(LauncherUI));

    public void Show(Action? callback) => callback?.Invoke();

    /// <summary>Destroys the whole scene object of the loading screen, not only this component.</summary>
    public new void Destroy()
    {
        instance = null;
        SceneObject.Active = false; // so that it cannot be found in the rest of this frame
        SceneObject.Destroy();
    }
}
