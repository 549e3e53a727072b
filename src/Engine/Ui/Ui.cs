using System.Text;

namespace Frameward.Engine;

/// <summary>Functions for the whole UI.</summary>
[Scripted]
public static class Ui
{
    /// <summary>
    /// The time in seconds for which a view must be visible before it accepts clicks. Players cannot react faster. It is about as
    /// long as a double-click.
    /// </summary>
    private const double MinVisibleSeconds = 0.3;

    private static Control? _focusedControl;

    /// <summary>The control that has the keyboard focus.</summary>
    public static Control? FocusedControl
    {
        get => _focusedControl;
        set
        {
            if (_focusedControl == value)
                return;
            Control? before = _focusedControl;
            _focusedControl = value;
            before?.FocusLost.Emit();
            if (_focusedControl == value)
                value?.FocusGained.Emit();
        }
    }

    /// <summary>Returns the frontmost object that blocks pointers at a screen position.</summary>
    public static SceneObject? HitTest(Vec2 screen)
    {
        ReadOnlyList<Canvas> canvases = RenderList.Canvases;
        for (int i = canvases.Count - 1; i >= 0; i--)
        {
            if (canvases[i].HitTest(screen) is { } top)
                return top;
        }
        return null;
    }

    /// <summary>
    /// Returns whether the view that contains an object has been visible long enough to accept input. Earlier presses were meant
    /// for what was visible before. A view is an object directly below a canvas.
    /// </summary>
    public static bool IsReadyForInput(SceneObject o)
    {
        SceneObject view = o;
        while (view.Parent is { } above && above.Get<Canvas>() == null)
            view = above;
        return view.Get<LayoutBox>() is not { } box || Clock.PreviousRealNow - box.EnabledTime >= MinVisibleSeconds;
    }

    /// <summary>Returns a text with one line for each active object below the given root, or on all canvases.</summary>
    public static string Describe(SceneObject? root = null)
    {
        var text = new StringBuilder();
        if (root != null)
            Describe(root, 0, text);
        else
        {
            foreach (Canvas canvas in RenderList.Canvases)
                Describe(canvas.Object, 0, text);
        }
        return text.ToString();
    }

    private static void Describe(SceneObject o, int depth, StringBuilder text)
    {
        if (!o.Active)
            return;
        text.Append(' ', depth * 2).Append(o.Name);
        foreach (UiComponent piece in o.Get<LayoutBox>()?.Components ?? [])
        {
            if (piece.EnabledInScene)
                text.Append(", ").Append(piece.Describe());
        }
        text.Append('\n');
        foreach (SceneObject child in o.Children)
            Describe(child, depth + 1, text);
    }
}
