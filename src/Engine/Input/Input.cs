using System.Runtime.InteropServices;

namespace Frameward.Engine;

/// <summary>The state of the keyboard, mouse and touch screen in the current frame.</summary>
[Scripted]
public static class Input
{
    [Flags]
    private enum State : byte { Held = 1, Down = 2, Up = 4 }

    private static readonly State[] _keys = new State[Keys.Count];
    private static readonly List<Pointer> _pointers = [new Pointer()];
    private static readonly InputQueue _feed = new();

    /// <summary>Returns whether the key was pressed in this frame. A key can be pressed and released in the same frame.</summary>
    public static bool IsKeyPressed(Key key) => Of(key).HasFlag(State.Down);
    public static bool IsKeyReleased(Key key) => Of(key).HasFlag(State.Up);
    public static bool IsKeyDown(Key key) => Of(key).HasFlag(State.Held);

    /// <summary>The text that was typed in this frame.</summary>
    public static string TypedText { get; private set; } = "";

    /// <summary>The movement of the mouse wheel in this frame, in notches. Y is positive when scrolling up.</summary>
    public static Vec2 WheelDelta { get; private set; }

    /// <summary>The mouse, followed by the fingers on the screen, including fingers that were lifted in this frame.</summary>
    public static IReadOnlyList<Pointer> Pointers => _pointers;

    /// <summary>A script that simulates input in addition to the real devices.</summary>
    public static InputScript? Script { get; set; }

    /// <summary>Processes the input of the window and the input script, then sends pointer events to the UI.</summary>
    internal static void Advance()
    {
        Forget();
        MainLoop.Window?.ReadInput(_feed);
        Script?.Play(_feed);
        foreach (InputQueue.Event e in _feed.Events)
            Apply(e);
        PointerRouter.Dispatch(_feed.Events);
        _feed.Events.Clear();
    }

    internal static void Reset()
    {
        Array.Clear(_keys);
        _pointers.Clear();
        _pointers.Add(new Pointer());
        _feed.Events.Clear();
        Script = null;
        TypedText = "";
        WheelDelta = default;
        PointerRouter.Reset();
    }

    internal static void SetHoveredObject(int id, SceneObject? over)
    {
        foreach (ref Pointer pointer in CollectionsMarshal.AsSpan(_pointers))
            if (pointer.Id == id)
                pointer.HoveredObject = over;
    }

    private static State Of(Key key) => (uint)key < Keys.Count ? _keys[(int)key] : 0;

    private static void Forget()
    {
        foreach (ref State key in _keys.AsSpan())
            key &= State.Held;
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

    private static void Apply(in InputQueue.Event e)
    {
        switch (e.Kind)
        {
            case InputQueue.Kind.KeyDown when (uint)e.Id < Keys.Count:
                _keys[e.Id] |= State.Held | State.Down;
                break;
            case InputQueue.Kind.KeyUp when (uint)e.Id < Keys.Count:
                Release(ref _keys[e.Id]);
                break;
            case InputQueue.Kind.Text:
                TypedText += e.Text;
                break;
            case InputQueue.Kind.Wheel:
                WheelDelta += e.Position;
                break;
            case InputQueue.Kind.PointerDown or InputQueue.Kind.PointerMove or InputQueue.Kind.PointerUp:
                ref Pointer pointer = ref Find(e.Id, e.Position);
                pointer.Delta += e.Position - pointer.Position;
                pointer.Position = e.Position;
                if (e.Kind == InputQueue.Kind.PointerDown)
                    pointer.IsPressed = pointer.IsDown = true;
                if (e.Kind == InputQueue.Kind.PointerUp && pointer.IsDown)
                    (pointer.IsDown, pointer.IsReleased) = (false, true);
                break;
            case InputQueue.Kind.Focus:
                Application.IsFocused = e.Id != 0;
                if (!Application.IsFocused)
                    ReleaseAll();
                break;
            case InputQueue.Kind.Pause:
                Application.IsPaused = e.Id != 0;
                break;
            case InputQueue.Kind.Resize:
                Screen.SetSize((int)e.Position.X, (int)e.Position.Y);
                break;
            case InputQueue.Kind.Close:
                Application.Quit();
                break;
        }
    }

    private static void Release(ref State key)
    {
        if (key.HasFlag(State.Held))
            key = (key | State.Up) & ~State.Held;
    }

    /// <summary>Releases all keys when the window loses focus, because it then receives no more key events.</summary>
    private static void ReleaseAll()
    {
        foreach (ref State key in _keys.AsSpan())
            Release(ref key);
    }

    private static ref Pointer Find(int id, Vec2 at)
    {
        for (int i = 0; i < _pointers.Count; i++)
            if (_pointers[i].Id == id)
                return ref CollectionsMarshal.AsSpan(_pointers)[i];
        _pointers.Add(new Pointer { Id = id, Position = at });
        return ref CollectionsMarshal.AsSpan(_pointers)[^1];
    }
}
