using System.Runtime.InteropServices;

namespace Frameward.Engine;

/// <summary>What the player does on keyboard, mouse and touch screen, as of this frame.</summary>
[Scripted]
public static class Input
{
    [Flags]
    private enum State : byte { Held = 1, Down = 2, Up = 4 }

    private static readonly State[] _keys = new State[Keys.Count];
    private static readonly List<Pointer> _pointers = [new Pointer()];
    private static readonly InputFeed _feed = new();

    /// <summary>The key went down in this frame. It may go up in the same frame: ask for down first.</summary>
    public static bool Down(Key key) => Of(key).HasFlag(State.Down);
    public static bool Up(Key key) => Of(key).HasFlag(State.Up);
    public static bool Held(Key key) => Of(key).HasFlag(State.Held);

    /// <summary>Text typed in this frame.</summary>
    public static string Typed { get; private set; } = "";

    /// <summary>Notches that the mouse wheel turned in this frame, y up.</summary>
    public static Vec2 Wheel { get; private set; }

    /// <summary>The mouse first, then the fingers on the screen, those that were lifted in this frame too.</summary>
    public static IReadOnlyList<Pointer> Pointers => _pointers;

    /// <summary>The script that feeds input besides the devices.</summary>
    public static InputScript? Script { get; set; }

    /// <summary>Takes in what the viewer and the script report, then lets the interface react to it.</summary>
    internal static void Advance()
    {
        Forget();
        Loop.Viewer?.Read(_feed);
        Script?.Play(_feed);
        foreach (InputFeed.Event e in _feed.Events)
            Apply(e);
        PointerRouter.React(_feed.Events);
        _feed.Events.Clear();
    }

    internal static void Reset()
    {
        Array.Clear(_keys);
        _pointers.Clear();
        _pointers.Add(new Pointer());
        _feed.Events.Clear();
        Script = null;
        Typed = "";
        Wheel = default;
        PointerRouter.Reset();
    }

    internal static void SetOver(int id, SceneObject? over)
    {
        foreach (ref Pointer pointer in CollectionsMarshal.AsSpan(_pointers))
            if (pointer.Id == id)
                pointer.Over = over;
    }

    private static State Of(Key key) => (uint)key < Keys.Count ? _keys[(int)key] : 0;

    private static void Forget()
    {
        foreach (ref State key in _keys.AsSpan())
            key &= State.Held;
        for (int i = _pointers.Count - 1; i > 0; i--)
            if (_pointers[i].Ended)
                _pointers.RemoveAt(i);
        foreach (ref Pointer pointer in CollectionsMarshal.AsSpan(_pointers))
        {
            pointer.Began = pointer.Ended = false;
            pointer.Moved = default;
        }
        Typed = "";
        Wheel = default;
    }

    private static void Apply(in InputFeed.Event e)
    {
        switch (e.Kind)
        {
            case InputFeed.Kind.KeyDown when (uint)e.Number < Keys.Count:
                _keys[e.Number] |= State.Held | State.Down;
                break;
            case InputFeed.Kind.KeyUp when (uint)e.Number < Keys.Count:
                Release(ref _keys[e.Number]);
                break;
            case InputFeed.Kind.Text:
                Typed += e.Text;
                break;
            case InputFeed.Kind.Wheel:
                Wheel += e.At;
                break;
            case InputFeed.Kind.PointerDown or InputFeed.Kind.PointerMove or InputFeed.Kind.PointerUp:
                ref Pointer pointer = ref Find(e.Number, e.At);
                pointer.Moved += e.At - pointer.At;
                pointer.At = e.At;
                if (e.Kind == InputFeed.Kind.PointerDown)
                    pointer.Began = pointer.Held = true;
                if (e.Kind == InputFeed.Kind.PointerUp && pointer.Held)
                    (pointer.Held, pointer.Ended) = (false, true);
                break;
            case InputFeed.Kind.Focus:
                Application.Focused = e.Number != 0;
                if (!Application.Focused)
                    ReleaseAll();
                break;
            case InputFeed.Kind.Pause:
                Application.Paused = e.Number != 0;
                break;
            case InputFeed.Kind.Resize:
                Screen.SetSize((int)e.At.X, (int)e.At.Y);
                break;
            case InputFeed.Kind.Close:
                Application.Quit();
                break;
        }
    }

    private static void Release(ref State key)
    {
        if (key.HasFlag(State.Held))
            key = (key | State.Up) & ~State.Held;
    }

    /// <summary>A window without the focus hears no key go up.</summary>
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
        _pointers.Add(new Pointer { Id = id, At = at });
        return ref CollectionsMarshal.AsSpan(_pointers)[^1];
    }
}
