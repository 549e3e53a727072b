namespace Frameward.Engine;

/// <summary>Queues the input events from the window and the input script. The queued events are processed once per frame.</summary>
public sealed class InputQueue
{
    internal enum EventKind { KeyDown, KeyRepeat, KeyUp, Text, PointerDown, PointerMove, PointerUp, Wheel, Focus, Pause, Resize, Close }

    internal readonly record struct Event(EventKind Kind, int Id = 0, Vec2 Position = default, string Text = "");

    internal List<Event> Events { get; } = [];

    public void AddKeyDownEvent(Key key) => Events.Add(new(EventKind.KeyDown, (int)key));

    /// <summary>Adds a repetition of a key that is held down. Only text fields react to it.</summary>
    public void AddKeyRepeatEvent(Key key) => Events.Add(new(EventKind.KeyRepeat, (int)key));

    public void AddKeyUpEvent(Key key) => Events.Add(new(EventKind.KeyUp, (int)key));

    /// <summary>Adds text that the player typed. Unlike key events, it depends on the keyboard layout.</summary>
    public void AddTextEvent(string text) => Events.Add(new(EventKind.Text, Text: text));

    /// <summary>Adds a pointer event. Positions are in screen pixels with y up. Id 0 is the mouse, and higher ids are touches.</summary>
    public void AddPointerDownEvent(int id, Vec2 position) => Events.Add(new(EventKind.PointerDown, id, position));
    public void AddPointerMoveEvent(int id, Vec2 position) => Events.Add(new(EventKind.PointerMove, id, position));
    public void AddPointerUpEvent(int id, Vec2 position) => Events.Add(new(EventKind.PointerUp, id, position));

    /// <summary>Adds a mouse wheel event. The distance is in notches, and Y is positive when scrolling up.</summary>
    public void AddWheelEvent(Vec2 notches) => Events.Add(new(EventKind.Wheel, Position: notches));

    public void AddFocusEvent(bool focused) => Events.Add(new(EventKind.Focus, focused ? 1 : 0));
    public void AddPauseEvent(bool paused) => Events.Add(new(EventKind.Pause, paused ? 1 : 0));
    public void AddResizeEvent(int width, int height) => Events.Add(new(EventKind.Resize, Position: new(width, height)));

    /// <summary>Adds a request to close the window.</summary>
    public void AddCloseEvent() => Events.Add(new(EventKind.Close));
}
