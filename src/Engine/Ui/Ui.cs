using System.Text;

namespace Frameward.Engine;

/// <summary>The interface as a whole.</summary>
[Scripted]
public static class Ui
{
    /// <summary>Nobody sees and presses faster. A double-click is about as long.</summary>
    private const double MinVisibleSeconds = 0.3;

    private static Control? _focusedControl;

    /// <summary>The control that gets the keyboard.</summary>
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

    /// <summary>The object that stops a pointer at this place of the screen.</summary>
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
    /// The view that an object lies in has been there long enough to be seen. Before that a press was meant for what
    /// was there before, and does nothing. A view is whatever lies directly on a canvas.
    /// </summary>
    public static bool IsReadyForInput(SceneObject o)
    {
        SceneObject view = o;
        while (view.Parent is { } above && above.Get<Canvas>() == null)
            view = above;
        return view.Get<LayoutBox>() is not { } box || Clock.PreviousRealNow - box.EnabledTime >= MinVisibleSeconds;
    }

    /// <summary>Everything that is active below an object, or on all canvases, as text: one line for each object.</summary>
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
