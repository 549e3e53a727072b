namespace Frameward.Game.Battle.View;

/// <summary>Shows and updates the battle views, which are separate UI screens.</summary>
public interface IBattleUIManager
{
    void Show<T>() { }
    void ShowEditor() { }
    void Update(int delta) { }
    void Dispose() { }
}
