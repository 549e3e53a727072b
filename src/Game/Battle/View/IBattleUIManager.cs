namespace Frameward.Game.Battle.View;

/// <summary>Manages all battle views except for the overlay.</summary>
public interface IBattleUIManager
{
    void Show<T>() { }
    void ShowEditor() { }
    void Update(int delta) { }
    void Dispose() { }
}
