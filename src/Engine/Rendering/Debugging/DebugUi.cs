namespace Frameward.Engine;

public enum DebugUiElementKind { Box, Text, Button }

/// <summary>An element of a debug overlay. Its area is in screen pixels, with y up.</summary>
public readonly record struct DebugUiElement(DebugUiElementKind Kind, Rect Area, string Text, bool IsHeld);

/// <summary>An immediate-mode UI for debugging. Call its methods only in <c>OnDebugUi</c>. Positions are in pixels from the top left corner.</summary>
[ScriptAccessible]
public static class DebugUi
{
    private static readonly List<DebugUiElement> _elements = [];
    private static bool _canDraw;

    internal static IReadOnlyList<DebugUiElement> Elements => _elements;

    public static void Box(Rect rect, string text = "") => Add(DebugUiElementKind.Box, rect, text, false);

    public static void Text(Rect rect, string text) => Add(DebugUiElementKind.Text, rect, text, false);

    /// <summary>Draws a button. Returns whether it was clicked in this frame.</summary>
    public static bool Button(Rect rect, string text)
    {
        bool held = false, pressed = false;
        foreach (Pointer pointer in Input.Pointers)
        {
            if (!FlipY(rect).Contains(pointer.Position))
                continue;
            held |= pointer.IsDown;
            pressed |= pointer.IsReleased;
        }
        Add(DebugUiElementKind.Button, rect, text, held);
        return _canDraw && pressed;
    }

    internal static void Open() => _canDraw = true;

    internal static void Close()
    {
        _canDraw = false;
        _elements.Clear();
    }

    private static void Add(DebugUiElementKind kind, Rect rect, string text, bool held)
    {
        if (_canDraw)
            _elements.Add(new DebugUiElement(kind, FlipY(rect), text, held));
    }

    private static Rect FlipY(Rect rect) => rect with { Y = Screen.Height - rect.Y - rect.Height };
}
