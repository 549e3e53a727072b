using System.Text;

namespace Frameward.Engine;

/// <summary>Manages the keyboard focus and finds UI objects.</summary>
[ScriptAccessible]
public static class Ui
{
    /// <summary>The delay before a new view accepts clicks, to ignore the second click of a double-click.</summary>
    private const double NewViewInputDelaySeconds = 0.3;

    private static Control? _focusedControl;

    /// <summary>The control that has the keyboard focus.</summary>
    public static Control? FocusedControl
    {
        get => _focusedControl;
        set
        {
            if (_focusedControl == value)
                return;
            Control? previous = _focusedControl;
            _focusedControl = value;
            previous?.FocusLost.Emit();
            if (_focusedControl == value)
                value?.FocusGained.Emit();
        }
    }

    /// <summary>Whether a text field has the keyboard focus.</summary>
    public static bool IsTyping => FocusedControl is TextField;

    /// <summary>Returns the frontmost object that blocks pointer input at a screen position.</summary>
    public static SceneObject? HitTest(Vec2 screen)
    {
        ReadOnlyList<Canvas> canvases = RenderRegistry.Canvases;
        for (int i = canvases.Count - 1; i >= 0; i--)
        {
            if (canvases[i].HitTest(screen) is { } top)
                return top;
        }
        return null;
    }

    /// <summary>Makes a view ignore clicks for the given time. By default, this is as long as after the view has appeared.</summary>
    public static void DelayInput(SceneObject view, double seconds = NewViewInputDelaySeconds) =>
        view.Get<LayoutBox>()?.InputDelayStart = Clock.RealTime + seconds - NewViewInputDelaySeconds;

    /// <summary>
    /// Returns whether the view that contains the given object has been visible long enough to accept input. A view is a direct child of the canvas.
    /// </summary>
    public static bool IsReadyForInput(SceneObject o)
    {
        SceneObject view = o;
        while (view.Parent is { } above && above.Get<Canvas>() == null)
            view = above;
        return view.Get<LayoutBox>() is not { } box || Clock.PreviousFrameRealTime - box.InputDelayStart >= NewViewInputDelaySeconds;
    }

    /// <summary>Returns a description of the root and its active descendants, or of all canvases if the root is null.</summary>
    public static string Describe(SceneObject? root = null)
    {
        var text = new StringBuilder();
        if (root != null)
            Describe(root, 0, text);
        else
        {
            foreach (Canvas canvas in RenderRegistry.Canvases)
                Describe(canvas.SceneObject, 0, text);
        }
        return text.ToString();
    }

    private static void Describe(SceneObject o, int depth, StringBuilder text)
    {
        if (!o.Active)
            return;
        text.Append(' ', depth * 2).Append(o.Name);
        foreach (UiComponent component in o.Get<LayoutBox>()?.Components ?? [])
        {
            if (component.EnabledInScene)
                text.Append(", ").Append(component.Describe());
        }
        text.Append('\n');
        foreach (SceneObject child in o.Children)
            Describe(child, depth + 1, text);
    }
}
