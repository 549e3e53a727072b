namespace Frameward.Engine;

/// <summary>A window: it draws the scene and feeds input. The game never asks it for anything.</summary>
public interface IViewer
{
    void Read(InputFeed into);
    void Draw();

    /// <summary>The picture as it was drawn, before it is presented.</summary>
    Pixels Grab();

    /// <summary>Puts the drawn picture on the screen: after the frame's captures, before the wait for the next frame.</summary>
    void Present();

    /// <summary>Length of a piece of one line, in the unit of its size.</summary>
    float Measure(ReadOnlySpan<char> text, float size, Face face);

    /// <summary>It was read and may soon be seen. What drawing it needs can be made before, a little in each frame.</summary>
    void Expect(Asset asset) { }

    void Forget(Asset asset);
    void Close();
}
