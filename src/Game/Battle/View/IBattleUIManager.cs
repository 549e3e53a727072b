namespace Frameward.Game.Battle.View;

/// <summary>Opens the battle editor, and shows and updates the debug views of a battle.</summary>
public interface IBattleUIManager
{
    void Show<T>() { }
    void ShowEditor() { }
    void Update(int delta) { }
    void Dispose() { }
}
