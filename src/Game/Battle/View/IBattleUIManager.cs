namespace Frameward.Game.Battle.View;

/// <summary>Shows and updates the UI screens of a battle.</summary>
public interface IBattleUIManager
{
    void Show<T>() { }
    void ShowEditor() { }
    void Update(int delta) { }
    void Dispose() { }
}
