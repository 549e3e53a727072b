using System.Runtime.InteropServices;

namespace Frameward.Engine;

/// <summary>The state of the keyboard, mouse and touch screen in the current frame.</summary>
[ScriptAccessible]
public static class Input
{
    [Flags]
    private enum KeyState : byte { Down = 1, Pressed = 2, Released = 4 }

    private static readonly KeyState[] _keys = new KeyState[Keys.Count];
    private static readonly List<Pointer> _pointers = [new Pointer()];
    private static readonly InputQueue _queue = new();

    /// <summary>Returns whether the key was pressed in this frame, even if it is no longer down.</summary>
    public static bool IsKeyPressed(Key key) => GetState(key).HasFlag(KeyState.Pressed);
    public static bool IsKeyReleased(Key key) => GetState(key).HasFlag(KeyState.Released);
    public static bool IsKeyDown(Key key) => GetState(key).HasFlag(KeyState.Down);

    /// <summary>The text that was typed in this frame.</summary>
    public static string TypedText { get; private set; } = "";

    /// <summary>The movement of the mouse wheel in this frame, in notches. Y is positive when scrolling up.</summary>
    public static Vec2 WheelDelta { get; private set; }

    /// <summary>The mouse, followed by all touches, including touches that ended in this frame.</summary>
    public static IReadOnlyList<Pointer> Pointers => _pointers;

    /// <summary>A script that provides simulated input in addition to the input from real devices.</summary>
    public static InputScript? Script { get; set; }

    /// <summary>Processes input from the window and the input script, then sends pointer events to the UI.</summary>
    internal static void Advance()
    {
        ClearFrameState();
        MainLoop.Window?.ReadInput(_queue);
        Script?.Advance(_queue);
        foreach (InputQueue.Event e in _queue.Events)
            ApplyEvent(e);
        InputRouter.Dispatch(_queue.Events);
        _queue.Events.Clear();
    }

    internal static void Reset()
    {
        Array.Clear(_keys);
        _pointers.Clear();
        _pointers.Add(new Pointer());
        _queue.Events.Clear();
        Script = null;
        TypedText = "";
        WheelDelta = default;
        InputRouter.Reset();
    }

    /// <summary>Hides a key press from all code that reads the keys later in this frame.</summary>
    internal static void ConsumeKeyPress(Key key)
    {
        if ((uint)key < Keys.Count)
            _keys[(int)key] &= ~KeyState.Pressed;
    }

    internal static void SetHoveredObject(int id, SceneObject? hovered)
    {
        foreach (ref Pointer pointer in CollectionsMarshal.AsSpan(_pointers))
            if (pointer.Id == id)
                pointer.HoveredObject = hovered;
    }

    private static KeyState GetState(Key key) => (uint)key < Keys.Count ? _keys[(int)key] : 0;

    private static void ClearFrameState()
    {
        foreach (ref KeyState key in _keys.AsSpan())
            key &= KeyState.Down;
        for (int i = _pointers.Count - 1; i > 0; i--)
            if (_pointers[i].IsReleased)
                _pointers.RemoveAt(i);
        foreach (ref Pointer pointer in CollectionsMarshal.AsSpan(_pointers))
        {
            pointer.IsPressed = pointer.IsReleased = false;
            pointer.Delta = default;
        }
        TypedText = "";
        WheelDelta = default;
    }

    private static void ApplyEvent(in InputQueue.Event e)
    {
        switch (e.Kind)
        {
            case InputQueue.EventKind.KeyDown when (uint)e.Id < Keys.Count:
                _keys[e.Id] |= KeyState.Down | KeyState.Pressed;
                break;
            case InputQueue.EventKind.KeyUp when (uint)e.Id < Keys.Count:
                Release(ref _keys[e.Id]);
                break;
            case InputQueue.EventKind.Text:
                TypedText += e.Text;
                break;
            case InputQueue.EventKind.Wheel:
                WheelDelta += e.Position;
                break;
            case InputQueue.EventKind.PointerDown or InputQueue.EventKind.PointerMove or InputQueue.EventKind.PointerUp:
                ref Pointer pointer = ref GetOrAddPointer(e.Id, e.Position);
                pointer.Delta += e.Position - pointer.Position;
                pointer.Position = e.Position;
                if (e.Kind == InputQueue.EventKind.PointerDown)
                    pointer.IsPressed = pointer.IsDown = true;
                if (e.Kind == InputQueue.EventKind.PointerUp && pointer.IsDown)
                    (pointer.IsDown, pointer.IsReleased) = (false, true);
                break;
            case InputQueue.EventKind.Focus:
                Application.IsFocused = e.Id != 0;
                if (!Application.IsFocused)
                    ReleaseAllKeys();
                break;
            case InputQueue.EventKind.Pause:
                Application.IsPaused = e.Id != 0;
                break;
            case InputQueue.EventKind.Resize:
                Screen.SetSize((int)e.Position.X, (int)e.Position.Y);
                break;
            case InputQueue.EventKind.Close:
                Application.Quit();
                break;
        }
    }

    private static void Release(ref KeyState key)
    {
        if (key.HasFlag(KeyState.Down))
            key = (key | KeyState.Released) & ~KeyState.Down;
    }

    /// <summary>Releases all keys when the window loses focus, because it then receives no more key events.</summary>
    private static void ReleaseAllKeys()
    {
        foreach (ref KeyState key in _keys.AsSpan())
            Release(ref key);
    }

    private static ref Pointer GetOrAddPointer(int id, Vec2 at)
    {
        for (int i = 0; i < _pointers.Count; i++)
            if (_pointers[i].Id == id)
                return ref CollectionsMarshal.AsSpan(_pointers)[i];
        _pointers.Add(new Pointer { Id = id, Position = at });
        return ref CollectionsMarshal.AsSpan(_pointers)[^1];
    }
}
