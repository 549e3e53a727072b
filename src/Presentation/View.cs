namespace Frameward.Presentation;

/// <summary>Base class for views. <see cref="BattleUIManager"/> creates a view from its UI layout and updates it.</summary>
public abstract class View
{
    public ViewLayer Layer { get; protected set; }

    public SceneObject Trans { get; private set; } = null!;

    public void Init(SceneObject trans)
    {
        Trans = trans;
        OnInit();
    }

    public void Show()
    {
        Trans.Active = true;
        OnShow();
    }

    public void Hide()
    {
        Trans.Active = false;
        OnHide();
    }

    public void Update(int delta) => OnUpdate(delta);

    public void Destroy()
    {
        OnDestroy();
        Trans.Destroy();
    }

    protected virtual void OnInit() { }
    protected virtual void OnShow() { }
    protected virtual void OnHide() { }
    protected virtual void OnUpdate(int delta) { }
    protected virtual void OnDestroy() { }
}

/// <summary>The layer on which a view is displayed. Only one view on the default layer is visible at a time.</summary>
public enum ViewLayer
{
    Default = 0,
    OverLay = 1,
}
