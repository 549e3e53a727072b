namespace Frameward.Presentation;

/// <summary>The battle's top view.</summary>
public partial class BattleUIOrnament : IBattleUIOrnament
{
    private SceneObject? _view;

    public void Show()
    {
        if (!_view.Exists())
        {
            _view = ResourcesManager.Instance.LoadUI("BattleView")?.Make(World.Find("UI/UIRoot"));
            _view?.Add<BattleHud>();
        }
        Display();
    }

    public void Display() => SetShown(true);
    public void Hide() => SetShown(false);

    public void Dispose()
    {
        _view?.Destroy();
        _view = null;
    }

    private void SetShown(bool shown)
    {
        if (_view.Exists())
            _view.Active = shown;
    }
}
