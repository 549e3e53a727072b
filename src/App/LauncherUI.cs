namespace Frameward.App;

/// <summary>What the player sees from the first frame until the scripts show something of their own.</summary>
public sealed class LauncherUI : Component
{
    private static LauncherUI? instance;

    /// <summary>Asking shows it, also after it was destroyed. Null when the content has no such view.</summary>
    public static LauncherUI? Instance => instance.Exists() ? instance : instance = BuiltInView.Open<LauncherUI>("LauncherView", nameof(LauncherUI));

    public void Show(Action? callback) => callback?.Invoke();

    /// <summary>Takes the whole view away.</summary>
    public new void Destroy()
    {
        instance = null;
        Object.Active = false; // so that nobody finds it in the rest of this frame
        Object.Destroy();
    }
}
