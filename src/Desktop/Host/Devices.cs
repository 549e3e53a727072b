using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Host;

/// <summary>Reads keyboard, mouse, fingers and the window's own events, once a frame.</summary>
internal sealed class Devices
{
    private const uint GestureEvent = 17; // the library's number for "a gesture begins"
    private const Gesture Untouched = Gesture.PinchIn;

    private readonly List<int> _held = [];
    private readonly Dictionary<int, Vec2> _fingers = [];
    private Vec2 _mouse;
    private bool _focused = true, _hidden;

    public void Read(InputQueue into)
    {
        MarkGesture();
        Raylib.PollInputEvents();
        ReadWindow(into);
        ReadKeys(into);
        if (Raylib.GetTouchPointCount() > 0 || _fingers.Count > 0)
            ReadFingers(into);
        else
            ReadMouse(into);
    }

    private void ReadWindow(InputQueue into)
    {
        (int width, int height) = (Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        if (width != Engine.Screen.Width || height != Engine.Screen.Height)
            into.Resize(width, height);
        if (Raylib.IsWindowFocused() != _focused)
            into.Focus(_focused = !_focused);
        if (Raylib.IsWindowMinimized() != _hidden)
            into.Pause(_hidden = !_hidden);
        if (Raylib.WindowShouldClose())
            into.Close();
    }

    /// <summary>The queue also holds keys that went down and up between two frames; asking key by key would miss them.</summary>
    private void ReadKeys(InputQueue into)
    {
        for (int code; (code = Raylib.GetKeyPressed()) != 0;)
        {
            if (KeyCodes.Of(code) == Key.None)
                continue;
            // The queue has no repeats, so a held key in it was released and pressed again since the last frame.
            if (_held.Contains(code))
                into.KeyUp(KeyCodes.Of(code));
            else
                _held.Add(code);
            into.KeyDown(KeyCodes.Of(code));
        }
        for (int i = _held.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyDown((KeyboardKey)_held[i]))
                continue;
            into.KeyUp(KeyCodes.Of(_held[i]));
            _held.RemoveAt(i);
        }
        for (int letter; (letter = Raylib.GetCharPressed()) != 0;)
            into.Text(char.ConvertFromUtf32(letter));
    }

    private void ReadMouse(InputQueue into)
    {
        Vec2 at = OnScreen(Raylib.GetMousePosition());
        if (at != _mouse)
            into.PointerMove(0, _mouse = at);
        if (Raylib.IsMouseButtonPressed(MouseButton.Left))
            into.PointerDown(0, at);
        if (Raylib.IsMouseButtonReleased(MouseButton.Left))
            into.PointerUp(0, at);
        if (HasMissedClick())
        {
            into.PointerDown(0, at);
            into.PointerUp(0, at);
        }
        Vector2 wheel = Raylib.GetMouseWheelMoveV();
        if (wheel != default)
            into.Wheel(new Vec2(wheel.X, wheel.Y));
    }

    /// <summary>
    /// The library does not tell of a button that went down and up between two frames, as a tap on a touchpad does. But its gestures follow every
    /// button, so a mark in their place, which no mouse can make, is gone afterwards.
    /// </summary>
    private static unsafe void MarkGesture()
    {
        var mark = new AutomationEvent { Type = GestureEvent };
        mark.Params[0] = (int)Untouched;
        Raylib.PlayAutomationEvent(mark);
    }

    private static bool HasMissedClick()
    {
        if (Raylib.GetGestureDetected() == Untouched)
            return false;
        for (MouseButton button = MouseButton.Left; button <= MouseButton.Back; button++)
            if (Raylib.IsMouseButtonDown(button) || Raylib.IsMouseButtonReleased(button))
                return false;
        return true;
    }

    private void ReadFingers(InputQueue into)
    {
        var seen = new List<int>();
        for (int i = 0; i < Raylib.GetTouchPointCount(); i++)
        {
            int id = Raylib.GetTouchPointId(i) + 1;
            Vec2 at = OnScreen(Raylib.GetTouchPosition(i));
            if (!_fingers.TryGetValue(id, out Vec2 before))
                into.PointerDown(id, at);
            else if (at != before)
                into.PointerMove(id, at);
            _fingers[id] = at;
            seen.Add(id);
        }
        foreach (int id in _fingers.Keys.Except(seen).ToArray())
        {
            into.PointerUp(id, _fingers[id]);
            _fingers.Remove(id);
        }
    }

    /// <summary>Pixels with y up; the window may count in larger points.</summary>
    private static Vec2 OnScreen(Vector2 at)
    {
        float scale = Raylib.GetRenderHeight() / (float)Math.Max(1, Raylib.GetScreenHeight());
        return new Vec2(at.X * scale, Raylib.GetRenderHeight() - at.Y * scale);
    }
}
