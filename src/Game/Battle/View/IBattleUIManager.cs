namespace Frameward.Game.Battle.View;

/// <summary>Manages all views of a battle except for the top view.</summary>
public interface IBattleUIManager
{
    void Show<T>() { }
    void ShowEditor() { }
    void Update(int delta) { }
    void Dispose() { }
}
