namespace Frameward.Engine;

/// <summary>What happened on the devices since the last frame, in order. Viewers and input scripts write it.</summary>
public sealed class InputQueue
{
    internal enum Kind { KeyDown, KeyUp, Text, PointerDown, PointerMove, PointerUp, Wheel, Focus, Pause, Resize, Close }

    internal readonly record struct Event(Kind Kind, int Id = 0, Vec2 Position = default, string Text = "");

    internal List<Event> Events { get; } = [];

    public void KeyDown(Key key) => Events.Add(new(Kind.KeyDown, (int)key));
    public void KeyUp(Key key) => Events.Add(new(Kind.KeyUp, (int)key));

    /// <summary>Text as it was typed, after the keyboard layout did its work.</summary>
    public void Text(string text) => Events.Add(new(Kind.Text, Text: text));

    /// <summary>Places are pixels of the screen, y up; the mouse is pointer 0, fingers count from 1.</summary>
    public void PointerDown(int id, Vec2 at) => Events.Add(new(Kind.PointerDown, id, at));
    public void PointerMove(int id, Vec2 at) => Events.Add(new(Kind.PointerMove, id, at));
    public void PointerUp(int id, Vec2 at) => Events.Add(new(Kind.PointerUp, id, at));

    /// <summary>Notches of the mouse wheel, y up.</summary>
    public void Wheel(Vec2 notches) => Events.Add(new(Kind.Wheel, Position: notches));

    public void Focus(bool focused) => Events.Add(new(Kind.Focus, focused ? 1 : 0));
    public void Pause(bool paused) => Events.Add(new(Kind.Pause, paused ? 1 : 0));
    public void Resize(int width, int height) => Events.Add(new(Kind.Resize, Position: new(width, height)));

    /// <summary>The player asked the window to close.</summary>
    public void Close() => Events.Add(new(Kind.Close));
}
