namespace Frameward.Presentation;

/// <summary>The battle's top view.</summary>
public partial class BattleUIOrnament : IBattleUIOrnament
{
    private SceneObject? m_View;

    public void Show()
    {
        if (!m_View.Exists())
        {
            m_View = ResourcesManager.Instance.LoadUI("BattleView")?.Make(World.Find("UI/UIRoot"));
            m_View?.Add<BattleHud>();
        }
        Display();
    }

    public void Display() => SetShown(true);
    public void Hide() => SetShown(false);

    public void Dispose()
    {
        m_View?.Destroy();
        m_View = null;
    }

    private void SetShown(bool shown)
    {
        if (m_View.Exists()) m_View.Active = shown;
    }
}
