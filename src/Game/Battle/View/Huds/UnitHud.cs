namespace Frameward.Game.Battle.View.Huds;

/// <summary>
/// The base class for HUD elements above a unit. They are initially hidden. UnitHudManager destroys their scene objects, so Dispose only releases other
/// resources, such as effects.
/// </summary>
/// <param name="node">The scene object of the element.</param>
public abstract class UnitHud(SceneObject node)
{
    public bool m_CanShow = true;

    /// <summary>Whether this element is enabled. Can be true while the unit's HUD is hidden.</summary>
    public bool IsActive => Node.Active;

    protected SceneObject Node { get; } = node;

    public virtual void SetActive(bool active) => Node.Active = active && m_CanShow;
    /// <summary>Displays a value and its maximum, for example as a bar or as text.</summary>
    public virtual void SetProgress(int cur, int max) { }
    public virtual void UpdateGraphic(int delta) { }
    public virtual void Dispose() { }
}

/// <summary>The label above a dropped item.</summary>
public abstract class DropHud
{
    /// <summary>Sets the scene object that the label follows.</summary>
    public virtual void Create(SceneObject transform) { }
    public virtual void SetDropName(string? text, Color color) { }
    public virtual void SetPosY(float y) { }
    public virtual void Dispose() { }
}

/// <summary>The drop label for headless mode.</summary>
public sealed class NullDropHud : DropHud
{
    public static readonly DropHud Instance = new NullDropHud();
}
