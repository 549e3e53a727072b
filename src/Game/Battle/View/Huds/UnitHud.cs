namespace Frameward.Game.Battle.View.Huds;

/// <summary>One display element over a unit. All start hidden.</summary>
public abstract class UnitHud
{
    public bool m_CanShow = true;

    public bool IsActive { get; protected set; }

    public virtual void SetActive(bool active) => IsActive = active;
    public virtual void SetProgress(int cur, int max) { }
    public virtual void UpdateGraphic(int delta) { }

    /// <summary>Hides or shows the element with its unit and leaves its own state alone.</summary>
    public virtual void ShowWithOwner(bool show) { }

    public virtual void Dispose() { }
}

/// <summary>The label over something that was dropped.</summary>
public abstract class DropHud
{
    public virtual void Create(SceneObject transform) { }
    public virtual void SetDropName(string? text, Tint color) { }
    public virtual void SetPosY(float y) { }
    public virtual void Dispose() { }
}

/// <summary>The label of a drop that nobody sees.</summary>
public sealed class NoDropHud : DropHud
{
    public static readonly DropHud One = new NoDropHud();
}
