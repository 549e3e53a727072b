using System.Numerics;
using Raylib_cs;

namespace Frameward.Desktop.Host;

/// <summary>Reads input from the keyboard, mouse and touchscreen, and detects window events.</summary>
internal sealed class InputDevices
{
    private const uint GestureEventType = 17; // the library's event type for setting the current gesture
    private const Gesture SentinelGesture = Gesture.PinchIn;

    private readonly List<int> _pressedKeyCodes = [];
    private readonly Dictionary<int, Vec2> _touchPositions = [];
    private Vec2 _mousePosition;
    private bool _isFocused = true, _isMinimized;

    /// <summary>
    /// Whether a mouse button was held when the window lost the focus. The library reports its release immediately, and again when the player releases it.
    /// </summary>
    private bool _isSecondReleaseExpected;

    public void ReadInto(InputQueue queue)
    {
        ResetClickDetection();
        Raylib.PollInputEvents();
        ReadWindowEvents(queue);
        ReadKeys(queue);
        if (Raylib.GetTouchPointCount() > 0 || _touchPositions.Count > 0)
            ReadTouches(queue);
        else
            ReadMouse(queue);
    }

    private void ReadWindowEvents(InputQueue queue)
    {
        (int width, int height) = (Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        if (width != Engine.Screen.Width || height != Engine.Screen.Height)
            queue.AddResizeEvent(width, height);
        if (Raylib.IsWindowFocused() != _isFocused)
        {
            queue.AddFocusEvent(_isFocused = !_isFocused);
            if (!_isFocused)
                _isSecondReleaseExpected = IsAnyMouseButton(Raylib.IsMouseButtonReleased);
        }
        if (Raylib.IsWindowMinimized() != _isMinimized)
            queue.AddPauseEvent(_isMinimized = !_isMinimized);
        if (Raylib.WindowShouldClose())
            queue.AddCloseEvent();
    }

    /// <summary>Reads key presses from raylib's queue, so that keys pressed and released between two frames are not missed.</summary>
    private void ReadKeys(InputQueue queue)
    {
        for (int code; (code = Raylib.GetKeyPressed()) != 0;)
        {
            if (KeyCodeMap.GetKey(code) == Key.None)
                continue;
            // If the key is still marked as pressed, it was released and pressed again between two frames. Add the missing release event first.
            if (_pressedKeyCodes.Contains(code))
                queue.AddKeyUpEvent(KeyCodeMap.GetKey(code));
            else
                _pressedKeyCodes.Add(code);
            queue.AddKeyDownEvent(KeyCodeMap.GetKey(code));
        }
        for (int i = _pressedKeyCodes.Count - 1; i >= 0; i--)
        {
            if (Raylib.IsKeyPressedRepeat((KeyboardKey)_pressedKeyCodes[i]))
                queue.AddKeyRepeatEvent(KeyCodeMap.GetKey(_pressedKeyCodes[i]));
            if (Raylib.IsKeyDown((KeyboardKey)_pressedKeyCodes[i]))
                continue;
            queue.AddKeyUpEvent(KeyCodeMap.GetKey(_pressedKeyCodes[i]));
            _pressedKeyCodes.RemoveAt(i);
        }
        for (int character; (character = Raylib.GetCharPressed()) != 0;)
            queue.AddTextEvent(char.ConvertFromUtf32(character));
    }

    private void ReadMouse(InputQueue queue)
    {
        Vec2 position = ToScreenPosition(Raylib.GetMousePosition());
        if (position != _mousePosition)
            queue.AddPointerMoveEvent(0, _mousePosition = position);
        if (IsAnyMouseButton(Raylib.IsMouseButtonPressed))
            _isSecondReleaseExpected = false;
        if (Raylib.IsMouseButtonPressed(MouseButton.Left))
            queue.AddPointerDownEvent(0, position);
        if (Raylib.IsMouseButtonReleased(MouseButton.Left))
            queue.AddPointerUpEvent(0, position);
        if (WasClickedBetweenFrames())
        {
            queue.AddPointerDownEvent(0, position);
            queue.AddPointerUpEvent(0, position);
        }
        Vector2 wheel = Raylib.GetMouseWheelMoveV();
        if (wheel != default)
            queue.AddWheelEvent(new Vec2(wheel.X, wheel.Y));
    }

    /// <summary>
    /// Sets raylib's current gesture to a value that clicks never produce. If the gesture has changed by the next check, a click has occurred, even if it was
    /// shorter than a frame.
    /// </summary>
    private static unsafe void ResetClickDetection()
    {
        var marker = new AutomationEvent { Type = GestureEventType };
        marker.Params[0] = (int)SentinelGesture;
        Raylib.PlayAutomationEvent(marker);
    }

    private bool WasClickedBetweenFrames()
    {
        if (Raylib.GetGestureDetected() == SentinelGesture)
            return false;
        if (IsAnyMouseButton(Raylib.IsMouseButtonDown) || IsAnyMouseButton(Raylib.IsMouseButtonReleased))
            return false;
        bool wasClicked = !_isSecondReleaseExpected;
        _isSecondReleaseExpected = false;
        return wasClicked;
    }

    private static bool IsAnyMouseButton(Func<MouseButton, CBool> hasState)
    {
        for (MouseButton button = MouseButton.Left; button <= MouseButton.Back; button++)
            if (hasState(button))
                return true;
        return false;
    }

    private void ReadTouches(InputQueue queue)
    {
        var activeIds = new List<int>();
        for (int i = 0; i < Raylib.GetTouchPointCount(); i++)
        {
            int id = Raylib.GetTouchPointId(i) + 1;
            Vec2 position = ToScreenPosition(Raylib.GetTouchPosition(i));
            if (!_touchPositions.TryGetValue(id, out Vec2 previous))
                queue.AddPointerDownEvent(id, position);
            else if (position != previous)
                queue.AddPointerMoveEvent(id, position);
            _touchPositions[id] = position;
            activeIds.Add(id);
        }
        foreach (int id in _touchPositions.Keys.Except(activeIds).ToArray())
        {
            queue.AddPointerUpEvent(id, _touchPositions[id]);
            _touchPositions.Remove(id);
        }
    }

    /// <summary>Converts window coordinates to pixels and flips the y axis.</summary>
    private static Vec2 ToScreenPosition(Vector2 position)
    {
        float scale = Raylib.GetRenderHeight() / (float)Math.Max(1, Raylib.GetScreenHeight());
        return new Vec2(position.X * scale, Raylib.GetRenderHeight() - position.Y * scale);
    }
}
