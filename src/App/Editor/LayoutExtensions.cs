namespace Frameward.App.Editor;

/// <summary>Finds the controls of a tool in its layout. One that is missing is a mistake in the content, and is named.</summary>
internal static class LayoutExtensions
{
    public static SceneObject GetRequired(this SceneObject layout, string path) =>
        layout.Find(path) ?? throw new InvalidDataException($"{layout.Name} has no \"{path}\".");

    public static T GetRequired<T>(this SceneObject layout, string path) where T : Component =>
        layout.GetRequired(path).Get<T>() ?? throw new InvalidDataException($"\"{path}\" of {layout.Name} is no {typeof(T).Name}.");

    public static void OnClick(this SceneObject layout, string path, Action action) => layout.GetRequired<Button>(path).Click.Add(action);

    /// <summary>Lets a toggle show a value, and tell of the next ones.</summary>
    public static void OnToggle(this SceneObject layout, string path, bool isOn, Action<bool> action)
    {
        var toggle = layout.GetRequired<Toggle>(path);
        toggle.SetWithoutSignal(isOn);
        toggle.Changed.Add(action);
    }

    public static void ToggleActive(this SceneObject panel) => panel.Active = !panel.Active;
}
