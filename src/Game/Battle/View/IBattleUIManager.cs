namespace Frameward.Game.Battle.View;

/// <summary>The views that belong to a battle but are not its top view.</summary>
public interface IBattleUIManager
{
    void Show<T>() { }
    void ShowEditor() { }
    void Update(int delta) { }
    void Dispose() { }
}
