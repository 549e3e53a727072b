namespace Frameward.Engine;

/// <summary>A window: it draws the scene and feeds input. The game never asks it for anything.</summary>
public interface IViewer
{
    void Read(InputFeed into);
    void Draw();
    Pixels Grab();
    Vec2 Measure(string text, float size);
    void Forget(Asset asset);
    void Close();
}
