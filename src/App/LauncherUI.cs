namespace Frameward.App;

/// <summary>The loading view that is shown until the scripts open their first view.</summary>
public sealed class LauncherUI : Component
{
    private static LauncherUI? instance;

    /// <summary>Returns the launcher and creates it if necessary, even after it was destroyed. Returns null if the content has no such view.</summary>
    public static LauncherUI? Instance => instance.Exists() ? instance : instance = BuiltInView.Open<LauncherUI>("LauncherView", nameof(LauncherUI));

    public void Show(Action? callback) => callback?.Invoke();

    /// <summary>Destroys the whole view, not only this component.</summary>
    public new void Destroy()
    {
        instance = null;
        Object.Active = false; // prevents other code from finding it until the end of the frame
        Object.Destroy();
    }
}
