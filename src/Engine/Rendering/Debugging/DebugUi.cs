namespace Frameward.Engine;

public enum DebugUiKind { Box, Text, Button }

/// <summary>An element of a debug overlay. Its area is in screen pixels, with y up.</summary>
public readonly record struct DebugUiElement(DebugUiKind Kind, Rect Area, string Text, bool Held);

/// <summary>
/// Draws simple panels and buttons for debugging. They must be drawn again in each frame, in
/// <c>OnDebugUi</c>. Positions are in pixels from the top left corner.
/// </summary>
[Scripted]
public static class DebugUi
{
    private static readonly List<DebugUiElement> _pieces = [];
    private static bool _open;

    internal static IReadOnlyList<DebugUiElement> Pieces => _pieces;

    public static void Box(Rect r, string text = "") => Add(DebugUiKind.Box, r, text, false);

    public static void Text(Rect r, string text) => Add(DebugUiKind.Text, r, text, false);

    /// <summary>Draws a button. Returns true in the frame in which it is clicked.</summary>
    public static bool Button(Rect r, string text)
    {
        bool held = false, pressed = false;
        foreach (Pointer pointer in Input.Pointers)
        {
            if (!FromTop(r).Contains(pointer.Position))
                continue;
            held |= pointer.IsDown;
            pressed |= pointer.IsReleased;
        }
        Add(DebugUiKind.Button, r, text, held);
        return _open && pressed;
    }

    internal static void Open() => _open = true;

    internal static void Close()
    {
        _open = false;
        _pieces.Clear();
    }

    private static void Add(DebugUiKind kind, Rect r, string text, bool held)
    {
        if (_open)
            _pieces.Add(new DebugUiElement(kind, FromTop(r), text, held));
    }

    private static Rect FromTop(Rect r) => r with { Y = Screen.Height - r.Y - r.Height };
}
