using System.Runtime.InteropServices;

namespace Frameward.Engine;

/// <summary>What the player does on keyboard, mouse and touch screen, as of this frame.</summary>
[Scripted]
public static class Input
{
    [Flags]
    private enum State : byte { Held = 1, Down = 2, Up = 4 }

    private static readonly State[] keys = new State[Keys.Count];
    private static readonly List<Pointer> pointers = [new Pointer()];
    private static readonly InputFeed feed = new();

    /// <summary>The key went down in this frame. It may go up in the same frame: ask for down first.</summary>
    public static bool Down(Key key) => Of(key).HasFlag(State.Down);
    public static bool Up(Key key) => Of(key).HasFlag(State.Up);
    public static bool Held(Key key) => Of(key).HasFlag(State.Held);

    /// <summary>Text typed in this frame.</summary>
    public static string Typed { get; private set; } = "";

    /// <summary>Notches that the mouse wheel turned in this frame, y up.</summary>
    public static Vec2 Wheel { get; private set; }

    /// <summary>The mouse first, then the fingers on the screen, those that were lifted in this frame too.</summary>
    public static IReadOnlyList<Pointer> Pointers => pointers;

    /// <summary>The script that feeds input besides the devices.</summary>
    public static InputScript? Script { get; set; }

    /// <summary>Takes in what the viewer and the script report, then lets the interface react to it.</summary>
    internal static void Advance()
    {
        Forget();
        Loop.Viewer?.Read(feed);
        Script?.Play(feed);
        foreach (InputFeed.Event e in feed.Events) Apply(e);
        PointerRouter.React(feed.Events);
        feed.Events.Clear();
    }

    internal static void Reset()
    {
        Array.Clear(keys);
        pointers.Clear();
        pointers.Add(new Pointer());
        feed.Events.Clear();
        Script = null;
        Typed = "";
        Wheel = default;
        PointerRouter.Reset();
    }

    internal static void SetOver(int id, SceneObject? over)
    {
        foreach (ref Pointer pointer in CollectionsMarshal.AsSpan(pointers))
            if (pointer.Id == id) pointer.Over = over;
    }

    private static State Of(Key key) => (uint)key < Keys.Count ? keys[(int)key] : 0;

    private static void Forget()
    {
        foreach (ref State key in keys.AsSpan()) key &= State.Held;
        for (int i = pointers.Count - 1; i > 0; i--)
            if (pointers[i].Ended) pointers.RemoveAt(i);
        foreach (ref Pointer pointer in CollectionsMarshal.AsSpan(pointers))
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
                keys[e.Number] |= State.Held | State.Down;
                break;
            case InputFeed.Kind.KeyUp when (uint)e.Number < Keys.Count:
                Release(ref keys[e.Number]);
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
                if (e.Kind == InputFeed.Kind.PointerDown) pointer.Began = pointer.Held = true;
                if (e.Kind == InputFeed.Kind.PointerUp && pointer.Held) (pointer.Held, pointer.Ended) = (false, true);
                break;
            case InputFeed.Kind.Focus:
                Application.Focused = e.Number != 0;
                if (!Application.Focused) ReleaseAll();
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
        if (key.HasFlag(State.Held)) key = (key | State.Up) & ~State.Held;
    }

    /// <summary>A window without the focus hears no key go up.</summary>
    private static void ReleaseAll()
    {
        foreach (ref State key in keys.AsSpan()) Release(ref key);
    }

    private static ref Pointer Find(int id, Vec2 at)
    {
        for (int i = 0; i < pointers.Count; i++)
            if (pointers[i].Id == id) return ref CollectionsMarshal.AsSpan(pointers)[i];
        pointers.Add(new Pointer { Id = id, At = at });
        return ref CollectionsMarshal.AsSpan(pointers)[^1];
    }
}
