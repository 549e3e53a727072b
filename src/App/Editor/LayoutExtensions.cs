namespace Frameward.App.Editor;

/// <summary>Extension methods for finding controls in an editor layout. They throw an exception if a control is missing.</summary>
internal static class LayoutExtensions
{
    public static SceneObject GetRequired(this SceneObject layout, string path) =>
        layout.Find(path) ?? throw new InvalidDataException($"The layout {layout.Name} has no object \"{path}\".");

    public static T GetRequired<T>(this SceneObject layout, string path) where T : Component =>
        layout.GetRequired(path).Get<T>() ?? throw new InvalidDataException($"The object \"{path}\" in the layout {layout.Name} has no {typeof(T).Name}.");

    public static void AddClickHandler(this SceneObject layout, string path, Action action) => layout.GetRequired<Button>(path).Click.Add(action);

    /// <summary>Sets the initial state of a toggle and registers a callback that is called when it changes.</summary>
    public static void BindToggle(this SceneObject layout, string path, bool isOn, Action<bool> action)
    {
        var toggle = layout.GetRequired<Toggle>(path);
        toggle.SetWithoutSignal(isOn);
        toggle.Changed.Add(action);
    }

    public static void ToggleActive(this SceneObject panel) => panel.Active = !panel.Active;
}
