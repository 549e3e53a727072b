namespace Frameward.Game.Battle.View.Huds;

/// <summary>One display element over a unit. All start hidden.</summary>
/// <param name="node">Its object on the unit's plate.</param>
public abstract class UnitHud(SceneObject node)
{
    public bool m_CanShow = true;

    public bool IsActive => Node.Active;

    protected SceneObject Node { get; } = node;

    public virtual void SetActive(bool active) => Node.Active = active && m_CanShow;
    public virtual void SetProgress(int cur, int max) { }
    public virtual void UpdateGraphic(int delta) { }
    public virtual void Dispose() { }
}

/// <summary>The label over something that was dropped.</summary>
public abstract class DropHud
{
    public virtual void Create(SceneObject transform) { }
    public virtual void SetDropName(string? text, Color color) { }
    public virtual void SetPosY(float y) { }
    public virtual void Dispose() { }
}

/// <summary>The label of a drop that nobody sees.</summary>
public sealed class NullDropHud : DropHud
{
    public static readonly DropHud Instance = new NullDropHud();
}
